/*
 * Checks the town's own screen: the panel, the foldable menu, the guide's finger and the profile
 * dialogs. The tests act through a Townsman's simulated player, but also change client data
 * directly, such as gold or experience, to see the display follow. Animations get a fixed time to
 * end before positions are compared. The win rate is tested alone, without servers.
 */
#include "game/hall/personnalinfodlg.h"
#include "unit/hall/town.h"

namespace solvane {
namespace {

// Counts the nodes of this name at all depths below the group, but not the group itself. A dialog
// that was added twice would show up as a count of 2.
int countNamed(const Group& group, const std::string& name) {
    int found = 0;
    for (int i = 0; i < group.count(); ++i) {
        found += group.at(i)->name == name;
        if (auto* inner = dynamic_cast<Group*>(group.at(i))) found += countNamed(*inner, name);
    }
    return found;
}

TEST_F(HallTest, PanelMenuAndDoorsOfTheTown) {
    Townsman ann(servers, "Ann");
    ann.openTown();
    ann.player.seconds(1);
    ann.player.picture("hall");

    AccountData::instance().setGameGold(123);
    EXPECT_TRUE(ann.player.reads("123"));

    for (const char* closed :
         {"wdj", "mwsl", "jh", "backPackBtn"}) {  // what lies behind them is no part of this program
        ann.player.tap(closed);
        EXPECT_TRUE(TextTip::instance().isUp()) << closed;
        EXPECT_EQ(TextTip::instance().text(), LangManager::t("unpoen")) << closed;
        // Without this the tip of one door would still be up at the next and hide that it says
        // nothing.
        TextTip::instance().reset();
    }

    Button& mail = *MainMenu::instance().button("emailBtn")->imageBtn();
    const double home = mail.x();
    const double arrow = ann.player.see("menuBtn")->bounds(nullptr).x;
    ann.player.tap("menuBtn");
    // The fold is animated; its end values hold only after it has run out.
    ann.player.seconds(0.7);
    EXPECT_EQ(mail.alpha(), 0);
    EXPECT_FALSE(mail.touchable());
    EXPECT_NE(mail.x(), home);
    // Leaves the town with the menu folded. On return the arrow must be where it was at first, and
    // one more tap must bring the mail button back to its old place.
    ann.enterLobby();
    ann.player.tap("backBtn");
    EXPECT_EQ(ann.player.waitFor("menuBtn").bounds(nullptr).x, arrow);
    ann.player.tap("menuBtn");
    ann.player.seconds(0.7);
    EXPECT_EQ(mail.alpha(), 1);
    EXPECT_TRUE(mail.touchable());
    EXPECT_EQ(mail.x(), home);

    ann.player.tap("setBtn");
    ann.player.seconds(1);
    ann.player.picture("settings");
}

TEST_F(HallTest, NewPlayersAreShownTheWayAndOthersOnlyWhenTheyAsk) {
    Townsman ann(servers, "Ann");
    // The recording guide has to be in place before the town opens, since opening already points
    // at the missions.
    auto& finger = ann.player.client.use<HallGuide>(std::make_unique<Finger>());
    ann.openTown();
    const std::string missions = "missionBtn: " + LangManager::t("guide4");
    EXPECT_EQ(finger.at, missions);

    auto& hall = dynamic_cast<Hall&>(*Navigator::instance().activeScreen());
    // With this much experience she is no longer new, so posGuide points at nothing.
    ann.self().setExp(100000);
    hall.posGuide();
    EXPECT_EQ(finger.at, "");
    _guideOptionsData().inGuide = true;
    _guideOptionsData().pos = "forge";
    hall.posGuide();
    EXPECT_EQ(finger.at, "wqgf: " + LangManager::t("guide6"));
    // The request for "forge" is used up by the first call, so the second clears the finger.
    hall.posGuide();
    EXPECT_EQ(finger.at, "");
}

TEST_F(HallTest, ProfilesOfTheOwnAndOfOthers) {
    Townsman ann(servers, "Ann");
    std::uint32_t bob = 0;
    servers.run([&](standin::Stage& stage) { bob = stage.world.create("Bob", 1, 5000).mid; });
    ann.openTown();
    // The first pass closes the dialog and raises the experience; the second leaves it open for
    // the checks that follow.
    for (int i = 0; i < 2; ++i) {  // the same dialog twice
        ann.player.tap("playerInfo");
        ann.player.seconds(0.5);
        EXPECT_EQ(countNamed(Display::game().stage(), "btn_shop"), 1);
        EXPECT_FALSE(ann.player.see("btn_addFriend"));
        if (i > 0) break;
        ann.player.tap("btnS_close");
        ann.self().setExp(1'000'000'000);  // the last level
    }
    EXPECT_EQ(dynamic_cast<TextBox&>(ann.player.waitFor("txtExp")).text(), "1000000000");
    ann.player.picture("profile");
    ann.player.tap("btn_account");
    EXPECT_TRUE(ann.session->loggedOut);

    // The dialog is filled by the answer to getMemStatus, so Bob's name appears only some frames
    // later.
    auto other = make<PersonnalInfoDlg>();
    Display::game().stage().add(other);
    Remoting::instance().getMemStatus(bob, {other.get(), &PersonnalInfoDlg::showPlayerInfo});
    ann.player.waitFor("Bob's profile", [&] { return ann.player.reads("Bob"); });
    ann.player.picture("other");
    EXPECT_FALSE(ann.player.see("btn_shop"));
    ann.player.tap("btn_addFriend");
    // The dialog goes at once, before the server has answered the request.
    EXPECT_FALSE(other->stage());
    ann.player.waitFor("a new friend", [] { return TextTip::instance().text() == LangManager::t("teamList6"); });
}

// The arguments are wins and losses, not wins and total: 1 and 2 give 1/3, cut to 33%. No fights
// give "0" without a sign. For 29 and 21, 0.58 * 100 lies just below 58 as a double and is cut to
// 57. The last sum, 4'000'000'000, exceeds a signed 32-bit integer.
TEST(Profile, WinRate) {
    EXPECT_EQ(winRate(0, 0), "0");
    EXPECT_EQ(winRate(1, 1), "50%");
    EXPECT_EQ(winRate(1, 2), "33%");
    EXPECT_EQ(winRate(29, 21), "57%");
    EXPECT_EQ(winRate(2'000'000'000, 2'000'000'000), "50%");
}

}  // namespace
}  // namespace solvane
