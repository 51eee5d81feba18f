/*
 * Runs the one menu bar that passes from screen to screen. show() remembers the screen, moves the
 * bar into the given group and lays it out by the screen's bar(); dispose() lets go of both.
 * Presses come from the two button groups as MENU_BUTTON_TOUCH notices, and pressed() turns them
 * into doors, settings, faces or folding. The news methods look a button up by name and mark it,
 * whether or not the bar is on a screen. Code that uses screen_ has to reckon with null between
 * two screens.
 */
#include "game/hall/mainmenu.h"

#include "game/data/playerdatalist.h"
#include "game/gateway/recharge.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/followwindow.h"
#include "game/shell/staticstring.h"
#include "game/ui/dimming.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "game/ui/settings.h"
#include "platform/display/display.h"
#include "platform/kit/kept.h"

namespace solvane {

MainMenu& MainMenu::instance() { return theOnly<MainMenu>(); }

MainMenu::MainMenu() {
    AssetManager& assets = Assets::sAsset();
    return_ = make<Button>(assets.texture("back0"), assets.texture("back1"));
    return_->name = "returnBtn";
    return_->on(Event::tap).add(this, &MainMenu::onReturnBtn);
    buildLayout("publicComponent", "mainMenu");
    content().add(return_);
    // Both groups wrap parts of the view that buildLayout() has just made, so they can't be
    // created before it.
    left_ = make<LeftMenu>(Ref<Group>(&groupOf(*this, "leftPart")));
    right_ = make<RightMenu>(Ref<Group>(&groupOf(*this, "rightPart")));
    // This listener is added once and stays while the bar has no screen, which is why pressed()
    // looks for a parent first. A notice that carries something other than a MenuButton is
    // ignored.
    EventCenter::GameEvent().add(GameEvent::MENU_BUTTON_TOUCH, this, "press", [this](const Notice& notice) {
        if (auto* button = notice.as<Ref<MenuButton>>()) pressed(**button);
    });
    stepAsideForDialogs(*this);
    followWindow(*this, [this] {
        // The window may change while no screen has the bar, and layOut() reads screen_ without a
        // check.
        if (screen_) layOut();
    });
}

// The groups, the return button and the listeners stay for the next show(). Touch is switched on
// again, so that a screen which had called isEnable(false) doesn't leave the next one with a dead
// bar.
void MainMenu::dispose() {
    screen_ = nullptr;
    isEnable(true);
    if (faces_) faces_->dispose();
    faces_ = nullptr;  // their pictures go with the room
    removeFromParent();
}

void MainMenu::show(IMainMenu& screen, Group& over) {
    // Has to be set before layOut(), which asks the screen for its bar().
    screen_ = &screen;
    return_->setVisible(false);
    over.add(this);
    layOut();
}

void MainMenu::layOut() {
    constexpr double sideOfNarrowScreens = 170.5;
    const Point bottomLeft = Assets::leftBottom(), bottomRight = Assets::rightBottom(), top = Assets::leftTop();
    Group &left = left_->content(), &right = right_->content();
    const IMainMenu::Bar bar = screen_->bar();
    right_->showScale(bar == IMainMenu::Bar::room ? 0.9 : 1);
    // The lower edge lies on the bottom of the window: with the bottom at 640 and a height of 80,
    // y is 560.
    left.setPosition(bottomLeft.x, bottomLeft.y - left.height());
    right.setPosition(bottomRight.x - right.width(), bottomRight.y - right.height());
    return_->setPosition(top.x + 10, top.y + 10);

    // Visibility is set in each case, also where all are shown, because the buttons still carry
    // what the previous screen chose.
    if (bar == IMainMenu::Bar::room) {
        left_->showAll();
    } else {
        left_->showMenuItems({LeftMenu::MESSAGEBUTTON});
    }
    if (bar == IMainMenu::Bar::lobby) {
        right_->showMenuItems({});
    } else {
        right_->showAll();
    }
    // The hall keeps both groups in the corners. Lobby and room move them inwards, x only: were
    // the stage 1000 wide and the right group 300, its x would be 1000 - 170.5 - 300 = 529.5.
    if (bar == IMainMenu::Bar::hall) return;
    left.setX(sideOfNarrowScreens);
    right.setX(stageWidth - sideOfNarrowScreens - right.width());
}

// Set on the groups and not on the buttons, whose own touchable flags belong to the folding in
// RightMenu::showButtons().
void MainMenu::isEnable(bool enabled) {
    left_->content().setTouchable(enabled);
    right_->content().setTouchable(enabled);
}

// Null when neither group has the name, for instance because the layout lacks that button.
MenuButton* MainMenu::button(std::string_view name) const {
    MenuButton* found = left_->button(name);
    return found ? found : right_->button(name);
}

// ---- the buttons

void MainMenu::pressed(const MenuButton& button) {
    if (!parent()) return;
    const std::string& name = button.name();
    if (name == LeftMenu::MESSAGEBUTTON) onMessageBtn();
    if (name == LeftMenu::EMOTIONBUTTON) toggleFaces();
    if (name == RightMenu::EXCHANGEBUTTON) openDoor("exchange");
    if (name == RightMenu::BACKPACKBUTTON) onPackageBtn();
    if (name == RightMenu::MISSIONBUTTON) onMissionBtn();
    if (name == RightMenu::EMAILBUTTON) openDoor("mail");
    if (name == RightMenu::FRIENDBUTTON) onFriendsBtn();
    if (name == RightMenu::SETBUTTON) openSettings();
    if (name == RightMenu::MENUBUTTON) fold();
}

void MainMenu::openDoor(std::string_view name) {
    // The dialog opens in the group that holds the bar, the `over` of show(); without one nothing
    // happens.
    if (parent()) openDialog(name, *parent());
}

void MainMenu::onMessageBtn() { openDoor("chat"); }
void MainMenu::onPackageBtn() { openDoor("backpack"); }
void MainMenu::onMissionBtn() {
    if (right_->folded()) right_->showButtons(true);  // from the activity page: a mission may lead to the other buttons
    openDoor("mission");
}
void MainMenu::onFriendsBtn() { openDoor("friends"); }
void MainMenu::onRechargeBtn() { openRecharge(); }

// Also called by the profile dialog to change the account. The guide is stopped and its position
// set back before the screen is told to exit.
void MainMenu::onReturnBtn() {
    HallGuide::instance().stop();
    _guideOptionsData().pos = "mission";
    if (screen_) screen_->exit();
}

void MainMenu::openSettings() {
    // A second press while the dialog is on the stage opens no other; once it is closed, a new one
    // is made.
    if (settings_ && settings_->stage()) return;
    auto dialog = make<GameConfigDlg>();
    settings_ = dialog;
    dialog->open();
}

void MainMenu::toggleFaces() {
    Button* opener = button(LeftMenu::EMOTIONBUTTON)->imageBtn();
    // Made at the first press and dropped by dispose(), so each screen that wants faces gets a new
    // panel.
    if (!faces_) {
        faces_ = make<Emoticon>(*opener);
        content().add(faces_);
    }
    constexpr double gap = 10;
    // The opener's corner is converted to the coordinates of content(), where the panel lies. Its
    // board ends 10 above the button: a corner at y 500 and a board 200 high give 290.
    const Point corner = opener->pointTo(&content(), {0, 0});
    faces_->setPosition(corner.x, corner.y - faces_->faceBorad().height() - gap);
    faces_->toggle();
}

void MainMenu::fold() {
    const bool isNew = selfData().level() < StaticString::GUIDE_LEVEL;
    if (right_->folded()) {
        Display::forgetTap();  // a double tap leaves it unfolded
        // The screen is told only after the buttons have arrived, half a second later. It may have
        // left the bar by then, hence the second look at screen_.
        return right_->showButtons(true, {this, [this, isNew] {
                                              if (isNew && screen_) screen_->posGuide();
                                          }});
    }
    right_->showButtons(false);
    if (isNew && _guideOptionsData().pos == "mission") HallGuide::instance().stop();
}

// ---- news

void MainMenu::showMissionFinishNum(int count) {
    if (MenuButton* missions = button(RightMenu::MISSIONBUTTON)) missions->setTipNum(count);
}

void MainMenu::missionBtnHightLight(bool on) {
    if (MenuButton* missions = button(RightMenu::MISSIONBUTTON)) missions->showTipAni(on);
}

void MainMenu::mailBtnHighLight(bool on) {
    if (MenuButton* mail = button(RightMenu::EMAILBUTTON)) mail->showTipAni(on);
}

void MainMenu::onMessageCome(int unseen) {
    if (MenuButton* chat = button(LeftMenu::MESSAGEBUTTON)) chat->setTipNum(unseen);
}

void MainMenu::guideProcess(std::string_view) {
    constexpr int stepInMenu = 10;
    HallGuide& guide = HallGuide::instance();
    const MissionKind kind = guide.getMissionFlag();
    // Only these two kinds of mission lead through the menu bar: one to the friends button, the
    // other to the backpack.
    if (kind != MissionKind::friendMission && kind != MissionKind::usePropMission) return;
    MenuButton* target =
        button(kind == MissionKind::friendMission ? RightMenu::FRIENDBUTTON : RightMenu::BACKPACKBUTTON);
    if (target) guide.announce({{target->imageBtn(), stepInMenu}});
}

}  // namespace solvane
