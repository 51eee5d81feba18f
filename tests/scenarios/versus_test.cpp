// Two people play against each other, each at a client of his own, from the login to the cards.
#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/versusworld.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

struct Duellists {
    Evening bimo{"versus-bimo"};
    Evening joko{"versus-joko", bimo};
    std::array<Evening*, 2> both{&bimo, &joko};

    template <class F>
    static auto as(Evening& who, F deed) {
        Client::Scope here(who.player.client);
        return deed();
    }
    void frames(int n) {
        for (int i = 0; i < n; ++i) {
            for (Evening* who : both) as(*who, [&] { who->player.frames(); });
        }
    }
    template <class F>
    void wait(const std::string& what, F done) {
        for (int i = 0; i < 3000 && !done(); ++i) frames(1);
        if (!done()) throw std::runtime_error("waited in vain: " + what);
    }
    static bool isOn(Evening& who, const char* screen) {
        return as(who, [&] { return Navigator::instance().activeId() == screen; });
    }
    static VersusWorld& world(Evening& who) {
        return as(who, [] { return std::ref(dynamic_cast<VersusWorld&>(*Navigator::instance().activeScreen())); });
    }
    static CharacterCtrl& fighter(Evening& who, int seat) {
        return as(who, [&] { return std::ref(dynamic_cast<CharacterCtrl&>(*world(who).scene().controllerOf(seat))); });
    }
    void enter(Evening& who, const char* name) {
        as(who, [&] {
            who.start();
            who.enter(name);
            who.player.tap("yxdt");
            who.player.waitFor("createRoomBtn");
        });
    }
};

TEST(Versus, FromTheLoginToTheCards) {
    Duellists town;
    Evening &bimo = town.bimo, &joko = town.joko;
    town.enter(bimo, "Bimo");
    town.enter(joko, "Joko");
    town.as(bimo, [&] {
        bimo.player.tap("createRoomBtn");
        bimo.player.tap("btnS_btHallCreateButton");
        bimo.player.waitFor("startButton");
    });
    town.as(joko, [&] {
        joko.player.tap("refreshBtn");
        joko.player.tap("joinButton");
        joko.player.waitFor("readyButton");
    });
    town.frames(30);
    town.as(joko, [&] { joko.player.tap("readyButton"); });
    town.frames(30);
    town.as(bimo, [&] { bimo.player.tap("startButton"); });
    town.wait("the fight", [&] { return town.isOn(bimo, "BATTLEFIELD") && town.isOn(joko, "BATTLEFIELD"); });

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

    town.as(joko, [&] { joko.leaveFight(); });
    town.wait("the cards", [&] { return town.as(bimo, [&] { return bimo.player.see("card11") != nullptr; }); });
    town.as(bimo, [&] { bimo.player.picture("cards"); });
    town.wait("the room", [&] { return town.isOn(bimo, "BTROOM"); });
}

TEST(Versus, SideBySideAgainstRobotsTheOneWhoStaysGoesOn) {
    Duellists town;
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
