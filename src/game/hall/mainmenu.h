// The menu bar over most screens. There is one, which outlives its screens: each takes it along while it is shown.
//
//     MainMenu::instance().show(*this, *this);  // in initialize()
#pragma once
#include "game/battlefield/talk.h"
#include "game/hall/menuparts.h"
#include "game/ui/hooks.h"
#include "game/ui/views.h"

namespace solvane {

// A screen with the menu bar.
class IMainMenu {
  public:
    enum class Bar { hall, lobby, room };  // all but faces; only chat; everything, a little smaller
    virtual ~IMainMenu() = default;
    virtual Bar bar() const { return Bar::hall; }
    virtual void exit() {}      // the bar's return button, or the player's wish to change the account
    virtual void posGuide() {}  // the guide's finger may have to point elsewhere now
};

class MainMenu : public UIExportSprite, public IGuideProcess {
  public:
    static MainMenu& instance();
    MainMenu();

    // On top of `over`, which is the screen or a layer in it, with the buttons that the screen wants.
    void show(IMainMenu& screen, Group& over);
    IMainMenu* parentWin() const { return screen_; }  // none while no screen has the bar

    void isEnable(bool enabled);  // all but the return button
    MenuButton* button(std::string_view name) const;
    LeftMenu& leftMenu() const { return *left_; }
    RightMenu& rightMenu() const { return *right_; }
    Button& returnBtn() const { return *return_; }  // show() hides it; screens that want it show it then

    // ---- what the buttons do, for others too
    void onMessageBtn();
    void onPackageBtn();
    void onMissionBtn();
    void onFriendsBtn();
    void onRechargeBtn();
    void onReturnBtn();

    // ---- news
    void showMissionFinishNum(int count);
    void missionBtnHightLight(bool on);
    void mailBtnHighLight(bool on);
    void onMessageCome(int unseen);  // lines of the chat

    void guideProcess(std::string_view step = {}) override;
    void dispose() override;  // only leaves its screen, and can be used again

  private:
    void layOut();
    void pressed(const MenuButton& button);
    void openDoor(std::string_view name);
    void openSettings();
    void toggleFaces();
    void fold();

    IMainMenu* screen_ = nullptr;
    Ref<LeftMenu> left_;
    Ref<RightMenu> right_;
    Ref<Button> return_;
    Ref<Group> settings_;  // the dialog opened last
    Ref<Emoticon> faces_;  // made when a screen wants them first
};

}  // namespace solvane
