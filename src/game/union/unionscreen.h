// The screen behind the union building: the hall of the player's union, or the list of unions for whoever has none. It
// raises "complete" to go back to the town. The dialogs of the hall lie on it.
#pragma once
#include <optional>

#include "game/hall/mainmenu.h"
#include "game/ui/screenfiles.h"
#include "game/union/common/unionrequest.h"
#include "platform/kit/navigator.h"

namespace solvane {

class UnionScreen : public Screen, public IMainMenu {
  public:
    void dispose() override {
        files_.dispose();
        Screen::dispose();
    }

  protected:
    void initialize() override;

  private:
    void loadView(Callback<> ready);
    void askMembership();
    void showView();
    void onRefresh();
    void leave() { raise(Event::complete); }

    ScreenFiles files_;
    UnionRequest membership_;
    std::optional<int> shown_;  // the union whose hall it is, 0 = the list; none while the membership is asked for
};

}  // namespace solvane
