// A fight that ends before its end: the line breaks, or the player has enough.
#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/versusworld.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "platform/base/log.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

// Each moment begins in the hall, opens a room, waits for the first turn, breaks the fight off and
// must end in the hall again. A complete fight afterwards shows that none of the breaks left
// anything behind.
TEST(Fight, LeadsToAHallThatWorksWheneverItBreaksOff) {
    Evening evening("breaks-off");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    auto cut = [&] {
        // Down and at once up again: the line breaks, but the server is there for the next room.
        for (bool up : {false, true}) evening.servers.run([up](standin::Stage& stage) { stage.battle.setUp(up); });
    };
    const std::pair<const char*, std::function<void()>> moments[] = {
        {"a shot under way",
         [&] {
             player.hold("shootBtn", 0.4);
             player.seconds(2);
             cut();
         }},
        {"the picker open",
         [&] {
             player.tap("skillBtn");
             player.seconds(0.5);
             cut();
         }},
        {"the victory shown",
         [&] {
             auto& world = dynamic_cast<VersusWorld&>(*Navigator::instance().activeScreen());
             // Seat 2 loses its last hp inside the frame loop, as a hit would do it. The blocked
             // input marks the victory, and the cut comes 1.5 seconds into it.
             FrameLoop::instance().run([&] { world.scene().controllerOf(2)->setHp(0); });
             player.waitFor("the end", [] { return DisableAll::instance().enabled(); });
             player.seconds(1.5);
             cut();
         }},
        {"the player's own wish", [&] { evening.leaveFight(); }},
    };
    for (const auto& [name, end] : moments) {
        SCOPED_TRACE(name);
        evening.openRoom();
        player.tap("startButton");
        player.waitFor("shootBtn", 90);
        end();
        player.waitFor("the hall", [] { return isOn("HALL"); });
        // A blocker left over from the fight would keep the hall from taking any touch. The three
        // seconds after it give late callbacks time to show themselves.
        EXPECT_FALSE(DisableAll::instance().enabled());
        player.seconds(3);
    }
    evening.openRoom();
    evening.fightRobot();

    // This fight is left running, so the evening is torn down in the middle of it. The sink makes
    // a test failure of each line at warnning or above that is logged on the way.
    player.tap("startButton");
    player.waitFor("shootBtn", 90);
    addLogSink([](LogLevel level, std::string_view, std::string_view line) {  // until the window has been closed
        if (level >= LogLevel::warnning) ADD_FAILURE() << line;
    });
}

}  // namespace
}  // namespace solvane
