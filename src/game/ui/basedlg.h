// The base of modal dialogs: a dim mask over the stage and the content above it, faded in and out.
#pragma once
#include "game/ui/layoututil.h"
#include "game/ui/views.h"

namespace solvane {

class BaseDlg : public GuideSprite, public Parts {
  public:
    // Raised on the dialog when it has faded in, and when it closes.
    static constexpr std::string_view DLG_ACTIVE_DONE = "DLG_ACTIVE_DONE", DLG_DEACTIVE_DONE = "DLG_DEACTIVE_DONE";

    // With autoDispose closing ends the dialog; else it stays where it is, and its owner takes it off or shows it
    // again.
    explicit BaseDlg(bool autoDispose = true);

    void active();                // fades in
    void deactive();              // fades out, then closes
    virtual void deActiveDone();  // closes at once
    virtual void activeDone();

    // After building: lets the part "btnS_close" close the dialog, if there is one.
    void initCommandButton();
    void setDisplayObjectInMiddle();  // the content on the 1365 × 768 stage
    void setMarkBgVisible(bool visible) { markBg_->setVisible(visible); }

  protected:
    void onStageChanged(bool on) override;
    Quad& markBg() const { return *markBg_; }

  private:
    Ref<Quad> markBg_;
    bool autoDispose_;
};

}  // namespace solvane
