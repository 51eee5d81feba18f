// From the town to wherever people meet: on screens of all shapes, and back from everywhere.
#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battlefield/versusworld.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

// Names of the buttons of which less than four fifths can be seen.
std::string cutOff(const Group& group) {
    // Both corners and the boxes below are compared in the stage's coordinates, so the size of the
    // window itself plays no part here.
    const Point corner = Assets::leftTop(), end = Assets::rightBottom();
    std::string names;
    for (int i = 0; i < group.count(); ++i) {
        Node& node = *group.at(i);
        // A hidden group is passed over with everything in it, so buttons of closed panels don't
        // count.
        if (!node.visible()) continue;
        // Button is asked for before Group: a node that is both counts as one button and isn't
        // searched for inner ones.
        if (dynamic_cast<Button*>(&node)) {
            const Rect box = node.bounds(node.stage());
            const double width = std::min(box.right(), end.x) - std::max(box.x, corner.x);
            const double height = std::min(box.bottom(), end.y) - std::max(box.y, corner.y);
            // The sides are tested before the area because a button beyond a corner overlaps by
            // two negative lengths, and -50 times -40 would pass as 2000. Otherwise a button of
            // 100 by 50 needs 4000 of its 5000 in view, and exactly 4000 is enough.
            if (std::min(width, height) <= 0 || width * height < 0.8 * box.width * box.height) names += node.name + " ";
        } else if (auto* inner = dynamic_cast<Group*>(&node)) {
            names += cutOff(*inner);
        }
    }
    return names;
}

// Leaves a picture of everything between the town and a fight.
void visitAll(const std::string& name, int width, int height) {
    Evening evening(name, {.width = width, .height = height, .package = {}, .pictures = {}});
    Player& player = evening.player;
    auto look = [&](const std::string& picture) {
        player.seconds(1);
        player.picture(picture);
        // The whole stage is searched, so a picture of a dialog also checks the visible buttons
        // behind it. The names in the message tell which ones fail.
        EXPECT_EQ(cutOff(Display::game().stage()), "") << picture;
    };
    evening.start();
    evening.enter("Bimo");
    look("hall");
    player.tap("playerInfo");
    look("profile");
    player.tap("btnS_close");

    player.tap("mrt");
    player.waitFor("rankAllBtn");
    look("arena");
    player.tap("rankOtherBtn");
    look("arena-near");
    player.tap("btnS_back");

    player.tap("yxdt");
    player.waitFor("createRoomBtn");
    look("lobby");
    player.tap("searchRoomBtn");
    look("searchroom");
    player.tap("btnS_close");
    player.tap("createRoomBtn");
    player.tap("choice3");
    look("createroom");
    player.tap("btnS_btHallCreateButton");
    player.waitFor("the room", [] { return isOn("BTROOM"); });
    player.waitFor("startButton");
    look("room");
    player.tap("emotionBtn");
    look("faces");
    player.tap("3");
    player.seconds(0.5);
    player.picture("face");
    player.tap("loadout");
    player.waitFor("BtSkillDlg/offers");
    look("loadout");
}

TEST(Town, FitsANarrowScreen) { visitAll("narrow", 1024, 768); }
TEST(Town, FitsAWideScreen) { visitAll("wide", 1536, 768); }

// Whatever holds to an edge moves with it, and an upright window loses no more of the stage than one of 4:3.
TEST(Town, FollowsTheWindow) {
    Evening evening("resized");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    // The toast and the loading overlay are put up before the first change of size, so they have
    // to move while they are showing.
    TextTip::instance().show("wait", false, false);
    LoadingOverlay::instance().showLoading();
    // The third number is the width of the stage that stays in view. The upright 512 by 900 has
    // the same 1024 as 1024 by 768, and half of what is lost goes at either side.
    for (const auto& [width, height, seen] : {std::tuple{1024, 768, 1024}, {1536, 768, 1365}, {512, 900, 1024}}) {
        SCOPED_TRACE(width);
        Display::game().resize(width, height);
        player.frames(10);
        const double left = (stageWidth - seen) / 2;
        EXPECT_EQ(cutOff(Display::game().stage()), "");
        EXPECT_EQ(player.waitFor("playerInfo").x(), left);
        const Node& across = player.waitFor("screenLoading");
        EXPECT_NEAR(across.bounds(across.stage()).x, left, 1);
        EXPECT_NEAR(across.bounds(across.stage()).width, seen, 1);
        // The toast is measured by its middle, since it holds to the centre of the stage and not
        // to an edge.
        const Rect toast = TextTip::instance().bounds(TextTip::instance().stage());
        EXPECT_NEAR(toast.x + toast.width / 2, stageWidth / 2, 1);
    }
}

TEST(Town, TheControlsOfAFightFollowTheWindow) {
    Evening evening("resized-fight");
    evening.start();
    evening.enter("Bimo");
    evening.openRoom();
    evening.player.tap("startButton");
    evening.player.waitFor("shootBtn", 120);
    // The size changes only once the fight's controls are there, so they have to move and can't
    // merely be placed well from the start.
    Display::game().resize(1024, 768);
    evening.player.frames(2);
    EXPECT_EQ(cutOff(Display::game().stage()), "");
}

// On the way into a fight, and in a challenge of the arena. (Breaking off fights has a test of its own.)
TEST(Town, ALostConnectionEndsInAHallThatWorks) {
    Evening evening("lost");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    auto enterLobby = [&] {
        player.tap("yxdt");
        player.waitFor("createRoomBtn");
    };
    auto startFight = [&] {
        enterLobby();
        player.tap("fightButton");
        player.tap("startButton");
    };
    // Each way starts in the hall, and the loop below has to end there again, or the next way
    // would find none of its buttons.
    const std::pair<const char*, std::function<void()>> places[] = {
        {"a dialog",
         [&] {
             enterLobby();
             player.tap("searchRoomBtn");
         }},
        {"the map's loading",
         [&] {
             startFight();
             player.waitFor("seat0/loading");
         }},
        {"a challenge",
         [&] {
             player.tap("mrt");
             player.tap("rankOtherBtn");
             player.tap("fightBtn");
             player.waitFor("shootBtn");
         }},
    };
    for (const auto& [place, goThere] : places) {
        SCOPED_TRACE(place);
        goThere();
        // The battle server goes down and comes up again in two separate runs: the first breaks
        // the connection, the second lets the next place be reached.
        for (bool up : {false, true}) evening.servers.run([up](standin::Stage& stage) { stage.battle.setUp(up); });
        player.waitFor(std::string("the hall after ") + place, [] { return isOn("HALL"); });
        EXPECT_TRUE(player.reads(LangManager::t("connectFail")));
        // Reading the message isn't enough: the hall must take touches again, on its menu as well
        // as on a dialog that is opened and closed.
        for (int i = 0; i < 2; ++i) {
            player.tap("menuBtn");
            player.seconds(0.6);
        }
        player.tap("playerInfo");
        player.tap("btnS_close");
    }
    startFight();
    player.waitFor("shootBtn");
    // The cast to a reference throws if another screen is active, so the test can't go on with the
    // wrong world.
    auto& world = dynamic_cast<VersusWorld&>(*Navigator::instance().activeScreen());
    // With no hit points left for the robot the fight ends without a shot, and the cards follow.
    FrameLoop::instance().run([&] { world.scene().controllerOf(Evening::robot)->setHp(0); });
    player.waitFor("card11");  // though the last fight was one of the arena, which has none
}

}  // namespace
}  // namespace solvane
