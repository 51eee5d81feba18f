// Bases of the game's views.
#pragma once
#include <string_view>

#include "game/ui/dlgmark.h"
#include "game/ui/hooks.h"
#include "game/ui/layoututil.h"
#include "game/ui/parts.h"
#include "platform/display/node.h"

namespace solvane {

// Raises a tap of its own when a touch that began on it ends over one of its visible, touchable parts, unless the
// finger has dragged a list around it.
class ClickSprite : public Group {
  public:
    ClickSprite();
};

// A window: while it is on the stage the guide knows that the screen below is covered.
class GuideSprite : public ClickSprite {
  protected:
    void onStageChanged(bool on) override;
};

// A window whose look is a layout. It builds itself in its constructor:
//
//     FriendDlg::FriendDlg() {
//         buildLayout("FriendDlg", "FriendLayout");
//         showMark();
//         addCloseButtonEvent();
//     }
//
// Closing takes it off the screen and ends it.
class UIExportSprite : public GuideSprite, public Parts {
  public:
    UIExportSprite();

    void buildLayout(std::string_view data, std::string_view layout);  // from the shared assets

    // Dims what lies below; a touch there closes the window.
    void showMark();
    DlgMark* mark() const { return mark_.get(); }
    void addCloseButtonEvent(std::string_view name = "btnS_close");
    virtual void onCloseHandle() { removeSelf(); }
    void removeSelf() { dispose(); }

  private:
    Ref<DlgMark> mark_;
};

// For a dialog that lies on the stage: ends it with the screen over which it is opened now.
void endWithScreen(Node& dialog);

// Gives life to a group that lies in somebody else's view: a menu bar, a health bar. Ends when the group leaves its
// parent, whatever leaves the group itself.
class EasyFunctions : public Owner, public RefCounted, public Parts {
  public:
    explicit EasyFunctions(Ref<Group> view);
    void showScale(double scale = 1) { content().setScale(scale); }
};

}  // namespace solvane
