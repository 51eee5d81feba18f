// Two people play against each other, each at a client of his own, from the login to the cards.
#include <gtest/gtest.h>

#include "scenarios/duellists.h"

namespace solvane {
namespace {

TEST(Versus, FromTheLoginToTheCardsAndIntoAnotherFight) {
    Duellists town("duel");
    Evening &bimo = town.bimo, &joko = town.joko;
    town.openRoom();
    town.startFight();

    const int seats[] = {town.world(bimo).localController()->siteID(), town.world(joko).localController()->siteID()};
    for (int turn = 0; turn < 4; ++turn) {
        SCOPED_TRACE(turn);
        int now = -1;
        town.wait("a turn", [&] {
            for (int i : {0, 1}) {
                if (town.fighter(*town.both[i], seats[i]).isCtrl()) now = i;
            }
            return now >= 0;
        });
        Evening& shooter = *town.both[now];
        town.as(shooter, [&] {
            shooter.player.hold(now == 0 ? "rightBtn" : "leftBtn", 0.5);
            shooter.shootAt(seats[1 - now]);
        });
        town.wait("the next turn", [&] { return town.fighter(*town.both[1 - now], seats[1 - now]).isCtrl(); });
        for (int seat : seats) {
            EXPECT_EQ(town.fighter(bimo, seat).character()->position(),
                      town.fighter(joko, seat).character()->position());
            EXPECT_EQ(town.fighter(bimo, seat).hp(), town.fighter(joko, seat).hp());
        }
        EXPECT_EQ(town.world(bimo).scene().terrain().hash(), town.world(joko).scene().terrain().hash());
    }
    for (Evening* who : town.both) town.as(*who, [&] { who->player.picture("fight"); });

    town.as(joko, [&] { town.fighter(joko, seats[1]).character()->moveTo({500, 5000}); });  // falls out of the map
    town.wait("the cards", [&] { return town.as(bimo, [&] { return bimo.player.see("card11") != nullptr; }); });
    town.as(bimo, [&] { bimo.player.picture("cards"); });
    town.wait("the room again", [&] { return town.isOn(bimo, "BTROOM") && town.isOn(joko, "BTROOM"); });
    town.frames(30);

    town.startFight();  // another one, which Joko breaks off
    town.as(joko, [&] { joko.leaveFight(); });
    town.wait("the room", [&] { return town.isOn(bimo, "BTROOM"); });
}

TEST(Versus, SideBySideAgainstRobotsTheOneWhoStaysGoesOn) {
    Duellists town("team");
    Evening &bimo = town.bimo, &joko = town.joko;
    town.enter(bimo, "Bimo");
    town.enter(joko, "Joko");
    town.as(bimo, [&] {
        bimo.player.tap("createRoomBtn");
        bimo.player.tap("choice1");
        bimo.player.tap("choice3");
        bimo.player.tap("btnS_btHallCreateButton");
        bimo.player.waitFor("startButton");
    });
    town.as(joko, [&] {
        joko.player.tap("refreshBtn");
        joko.player.tap("joinButton");
        joko.player.tap("readyButton");
    });
    town.frames(30);
    town.as(bimo, [&] { bimo.player.tap("startButton"); });
    town.wait("the fight",
              [&] { return town.isOn(bimo, "ROBOT_2VS2_BATTLEFIELD") && town.isOn(joko, "ROBOT_2VS2_BATTLEFIELD"); });
    town.wait("a turn", [&] { return town.fighter(bimo, 0).isCtrl() || town.fighter(joko, 1).isCtrl(); });
    town.as(joko, [&] { joko.player.picture("robots"); });

    town.as(bimo, [&] { bimo.leaveFight(); });  // whose client has decided all
    town.wait("the news", [&] { return !town.world(joko).scene().controllerOf(0); });
    town.wait("a turn of the other's own", [&] { return town.fighter(joko, 1).isCtrl(); });
    town.as(joko, [&] {
        joko.player.picture("alone");
        FrameLoop::instance().run([&] {
            for (int robot : {2, 3}) town.fighter(joko, robot).setHp(0);
        });
        joko.shootAt(2);
    });
    town.wait("the cards", [&] { return town.as(joko, [&] { return joko.player.see("card11") != nullptr; }); });
    town.wait("the room", [&] { return town.isOn(joko, "BTROOM"); });
}

}  // namespace
}  // namespace solvane
