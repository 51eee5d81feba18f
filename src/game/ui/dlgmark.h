// The dim mask under a dialog, a little larger than the stage. Its dialog puts it right below its own content or
// itself.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class DlgMark : public Group {
  public:
    DlgMark();
    // Called each time that a touch which began on the mask ends there too, not on what lies above it.
    template <class... X>
    void setTouchHandle(X&&... callback) {
        handle_ = Callback<>(std::forward<X>(callback)...);
    }

  private:
    void onStageChanged(bool on) override;
    Callback<> handle_;
};

}  // namespace solvane
