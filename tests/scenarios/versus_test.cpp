// Two people play against each other, each at a client of his own, from the login to the cards.
#include <gtest/gtest.h>

#include "game/battlefield/endclips.h"
#include "game/battlefield/numbers.h"
#include "game/data/basevalues.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/ui/texttip.h"
#include "game/ui/vipbadges.h"
#include "platform/base/numbers.h"
#include "platform/text/textbox.h"
#include "scenarios/duellists.h"
#include "scenarios/missionways.h"

namespace solvane {
namespace {

// Leads two clients on shared servers through duels and a fight against robots. Duellists::as
// makes one client the current one for a piece of work, while wait lets the game go on until a
// condition holds. A fight alternates between nextTurn, which finds out who has control and
// compares both clients' view of the field, and shoot, which uses that turn up. Both go by the
// index in town.both, so whoever replaces a player has to be put there first. Results are checked
// against what the servers hold.
std::string textIn(Player& player, const std::string& path) {
    return dynamic_cast<TextBox&>(player.waitFor(path)).text();
}

// "Bimo LV12 VIP3", as the room shows it.
std::string playerIn(Player& player, const std::string& seat) {
    // The badge is waited for because it is dereferenced unchecked below.
    player.waitFor(seat + "/vip");
    return textIn(player, seat + "/nameText") + " " + textIn(player, seat + "/levelText") + " VIP" +
           std::to_string(dynamic_cast<VipButton&>(*player.see(seat + "/vip")).level());
}

// The numbers of the result that are made of pictures.
std::vector<int> numbersOf(Group& group) {
    // Walks the tree depth first, so the numbers come in the order of the children; expectResult
    // relies on that order.
    std::vector<int> all;
    for (int i = 0; i < group.count(); ++i) {
        auto* inner = dynamic_cast<Group*>(group.at(i));
        if (!inner) continue;
        // A group that isn't a number is searched for numbers inside it; a number is read as a
        // whole and not entered further.
        if (!dynamic_cast<StaticNumerView*>(inner)) {
            for (int number : numbersOf(*inner)) all.push_back(number);
            continue;
        }
        std::string digits;
        for (int n = 0; n < inner->count(); ++n) {
            // The last character of the texture's name tells the digit, and pictures that end
            // otherwise are passed over. Pictures ending in 1, 2 and 0 make 120. A number without
            // any digit would make stoi throw.
            const char last = dynamic_cast<Picture&>(*inner->at(n)).texture()->name.back();
            if (last >= '0' && last <= '9') digits += last;
        }
        all.push_back(std::stoi(digits));
    }
    return all;
}

// Who fights where and how well he is, and the ground.
std::string fightOf(Evening& who) {
    return Duellists::as(who, [&] {
        BattleScene& scene = Duellists::world(who).scene();
        // The hash stands for the whole ground, so a single crater that only one client has makes
        // the texts differ.
        std::string all = std::to_string(scene.terrain().hash());
        for (int seat = 0; seat < 4; ++seat) {
            const ICharacterCtrl* ant = scene.controllerOf(seat);
            // An empty seat adds nothing, and since each entry begins with its seat number, a
            // missing ant can't be confused with another one.
            if (!ant) continue;
            const Point at = ant->icharacter()->position();
            // Positions are compared as text and without a tolerance, so the two clients must
            // arrive at the same values and not merely at close ones.
            for (double number : {double(seat), double(ant->hp()), at.x, at.y}) all += " " + numberText(number);
        }
        return all;
    });
}

// Who has control next; both clients agree on everything then.
std::size_t nextTurn(Duellists& town) {
    // 2 is no index of the two players and means that nobody has control yet.
    std::size_t now = 2;
    town.wait("a turn", [&] {
        for (std::size_t i : {0, 1}) {
            if (Duellists::world(*town.both[i]).localController()->isCtrl()) now = i;
        }
        return now < 2;
    });
    EXPECT_EQ(fightOf(*town.both[0]), fightOf(*town.both[1]));
    return now;
}

void shoot(Duellists& town, std::size_t who) {
    Evening &shooter = *town.both[who], &other = *town.both[1 - who];
    // The target's seat is asked of the other client, since each one knows only its own ant as the
    // local one.
    const int target = Duellists::world(other).localController()->siteID();
    Duellists::as(shooter, [&] {
        // Walks towards the other before the shot, so that movement, too, has to agree when the
        // next turn compares the clients.
        shooter.player.hold(who == 0 ? "rightBtn" : "leftBtn", 0.5);
        shooter.shootAt(target);
    });
    // Without this wait nextTurn could find the same player still in control and count one turn
    // twice.
    town.wait("the turn's end", [&] { return !Duellists::world(shooter).localController()->isCtrl(); });
}

void expectRightCounts(Duellists& town) {
    // Their minutes differ, since each has stood still while the other came.
    for (Evening* who : town.both)
        town.as(*who, [&] { EXPECT_EQ(countedOtherwise(who->player, {MissionReport::minutesOnline}), ""); });
}

void expectResult(Duellists& town) {
    town.wait("the result", [&] { return town.as(town.joko, [&] { return town.joko.player.reads("LV 12"); }); });
    std::array<int, 2> gained{};
    int withoutVip = 0;
    town.bimo.servers.run([&](standin::Stage& stage) {
        // What each has gained is the experience above the start of his level: level 12 begins at
        // getScoreByLevel(11), and level 9 at getScoreByLevel(8). This holds only for players who
        // entered with exactly that much.
        gained = {stage.world.named("Bimo")->exp - BaseValues::getScoreByLevel(11),
                  stage.world.named("Joko")->exp - BaseValues::getScoreByLevel(8)};
        // The plain reward for a lost duel at level 9, which is Joko's; what he gained beyond it
        // must come from his VIP level.
        withoutVip = stage.world.reward("duel lost", 9).exp;
    });
    town.as(town.joko, [&] {
        for (std::size_t i : {0, 1}) {
            const std::string row = "+" + std::to_string(gained[i]) + (i == 0 ? "\nLV 12\nBimo" : "\nLV 9\nJoko");
            EXPECT_NE(town.joko.player.texts().find(row), std::string::npos) << row;
        }
        // Joko's own sum, first whole and then in parts. With 100 as the plain reward and 120
        // gained, the screen has to show 120, 100, 0, 20 and 0.
        EXPECT_EQ(numbersOf(*Navigator::instance().activeScreen()),
                  (std::vector{gained[1], withoutVip, 0, gained[1] - withoutVip, 0}));
    });
}

// One client has been changed: it tells of shells without end that have all struck the other ant.
TEST(Versus, OneShotStrikesOnce) {
    Duellists town("cheat");
    town.openRoom();
    town.startFight();
    const std::size_t who = nextTurn(town);
    Evening& victim = *town.both[1 - who];
    const int seat = Duellists::world(victim).localController()->siteID();
    // Noted before the false reports go out; the loss is measured against it.
    const int health = Duellists::fighter(victim, seat).hp();
    town.as(*town.both[who], [&] {
        // Fifty shells, each said to have struck the same seat, and then the usual end of the
        // shot. The victim must lose some health, so one strike counts, but must not die of all
        // fifty.
        for (int bullet = 0; bullet < 50; ++bullet)
            BattleServer::instance().sendCannonball(500, 500, bullet, {{seat, 0, 0, 0, 0, 500, 500}});
        BattleServer::instance().sendComplete();
    });
    town.wait("the loss", [&] { return Duellists::fighter(victim, seat).hp() < health; });
    EXPECT_FALSE(Duellists::fighter(victim, seat).isDie());
}

TEST(Versus, FromTheLoginToTheCardsAndIntoAnotherFight) {
    Duellists town("duel");
    Evening &bimo = town.bimo, &joko = town.joko;
    town.openRoom();
    for (Evening* who : town.both) {
        town.as(*who, [&] {
            EXPECT_EQ(playerIn(who->player, "seat0"), "Bimo LV12 VIP3");
            EXPECT_EQ(playerIn(who->player, "seat1"), "Joko LV9 VIP5");
        });
    }
    town.startFight();
    // Every turn begins with nextTurn's comparison, so a difference shows in the turn after the
    // one that caused it.
    for (int turn = 0; turn < 4; ++turn) shoot(town, nextTurn(town));
    for (Evening* who : town.both) town.as(*who, [&] { who->player.picture("fight"); });

    town.as(joko, [&] { town.world(joko).localController()->character()->moveTo({500, 5000}); });  // out of the map
    expectResult(town);
    town.wait("the cards", [&] { return town.as(bimo, [&] { return bimo.player.see("card11") != nullptr; }); });
    town.as(bimo, [&] { bimo.player.picture("cards"); });
    bimo.servers.run([&](standin::Stage& stage) {  // one may be back in the room, and ready, before the other
        stage.battle.linkOf(stage.world.named("Bimo"))->send(fromBattle::PlayerReady{2, 1});
    });
    // Both replies are lost twice over, and the players must still find their way back to the
    // room.
    for (const char* room : {"battle 5", "battle 6"})
        bimo.servers.fault(room, {.kind = standin::Fault::drop, .times = 2});
    town.wait("the room again", [&] { return town.isOn(bimo, "BTROOM") && town.isOn(joko, "BTROOM"); });
    town.frames(30);
    // The readiness was announced before Bimo's room was on the screen again, and it must not have
    // been forgotten.
    town.as(bimo, [&] { EXPECT_TRUE(bimo.player.see("seat1/ready")); });
    expectRightCounts(town);

    // Another fight with somebody else, who lets a turn's time run out and leaves in another.
    const int firstMap = town.as(bimo, [] { return PlayerDataList::instance().mapId; });
    town.as(joko, [&] { joko.player.tap("backButton"); });
    // Built on Bimo's evening, so that she plays on the same servers and can meet him there.
    Evening dewi("duel-dewi", bimo);
    town.enter(dewi, "Dewi", 10);
    town.join(dewi);
    // From here on the helpers mean her when they speak of the second player.
    town.both[1] = &dewi;
    // By the same reckoning as in expectResult this is the start of level 11, while she entered
    // with 10. Bimo's client isn't told, so the comparison at each turn shows whether the fight
    // gives her the same health on both sides.
    const int nextLevel = BaseValues::getScoreByLevel(10);  // by a mission's reward, of which only she is told
    dewi.servers.run([&](standin::Stage& stage) { stage.world.named("Dewi")->exp = nextLevel; });
    town.as(dewi, [&] { FrameLoop::instance().run([&] { selfData().setExp(nextLevel); }); });
    town.startFight();
    EXPECT_NE(town.as(bimo, [] { return PlayerDataList::instance().mapId; }), firstMap);
    // Counts only her turns, since the increment isn't reached while Bimo has control. In her
    // first turn the count becomes 1 and she lets the time run out; in the second it becomes 2,
    // she shoots, and the loop ends.
    for (int dewisTurns = 0; dewisTurns < 2;) {
        const std::size_t now = nextTurn(town);
        if (now == 0 || ++dewisTurns == 2) {
            shoot(town, now);
        } else {
            // Nobody acts here: the turn has to pass on by the clock alone.
            town.wait("the time's end", [&] { return !town.world(dewi).localController()->isCtrl(); });
        }
    }
    town.as(dewi, [&] { dewi.leaveFight(); });
    town.wait("the word on its end", [&] {
        return town.as(bimo, [&] {
            const Group& world = town.world(bimo);
            // The last child lies on top, so this waits until the closing word covers everything
            // else in the fight.
            return dynamic_cast<const EndClip*>(world.at(world.count() - 1)) != nullptr;
        });
    });
    town.frames(12);
    town.as(bimo, [&] {  // the one has made room for the other
        EXPECT_FALSE(TextTip::instance().isUp());
        bimo.player.picture("left");
    });
    town.wait("the room", [&] { return town.isOn(bimo, "BTROOM"); });
    expectRightCounts(town);
}

TEST(Versus, SideBySideAgainstRobotsTheOneWhoStaysGoesOn) {
    Duellists town("team");
    Evening &bimo = town.bimo, &joko = town.joko;
    town.enter(bimo, "Bimo", 12);
    town.enter(joko, "Joko", 9);
    town.as(bimo, [&] {
        bimo.player.tap("createRoomBtn");
        bimo.player.tap("choice1");
        bimo.player.tap("choice3");
        bimo.player.tap("btnS_btHallCreateButton");
        bimo.player.waitFor("startButton");
    });
    town.as(joko, [&] {
        // His list of rooms may be older than Bimo's room, so he refreshes it before he joins.
        joko.player.tap("refreshBtn");
        joko.player.tap("joinButton");
        joko.player.tap("readyButton");
    });
    town.frames(30);
    town.as(bimo, [&] { bimo.player.tap("startButton"); });
    town.wait("the fight",
              [&] { return town.isOn(bimo, "ROBOT_2VS2_BATTLEFIELD") && town.isOn(joko, "ROBOT_2VS2_BATTLEFIELD"); });
    // Seats 0 and 1 are the two people, and 2 and 3 are the robots. Either person may be the first
    // to get control.
    town.wait("a turn", [&] { return town.fighter(bimo, 0).isCtrl() || town.fighter(joko, 1).isCtrl(); });
    town.as(joko, [&] { joko.player.picture("robots"); });

    town.as(bimo, [&] { bimo.leaveFight(); });  // whose client has decided all
    // Bimo's ant has to vanish from the other client before a turn there proves anything about
    // playing on alone.
    town.wait("the news", [&] { return !town.world(joko).scene().controllerOf(0); });
    town.wait("a turn of the other's own", [&] { return town.fighter(joko, 1).isCtrl(); });
    town.as(joko, [&] {
        joko.player.picture("alone");
        FrameLoop::instance().run([&] {
            // Leaves the robots without health on Joko's client, so that his next shot can end the
            // fight without many turns.
            for (int robot : {2, 3}) town.fighter(joko, robot).setHp(0);
        });
        joko.shootAt(2);
    });
    // He alone gets through the cards and back to the room, with nobody else's client left to
    // help.
    town.wait("the cards", [&] { return town.as(joko, [&] { return joko.player.see("card11") != nullptr; }); });
    town.wait("the room", [&] { return town.isOn(joko, "BTROOM"); });
}

}  // namespace
}  // namespace solvane
