// Teams against the two bosses: every client sees the same fight, whoever leaves, falls or is late.
#include <gtest/gtest.h>

#include <set>

#include "game/battlefield/loadout.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/lang.h"
#include "game/ui/hooks.h"
#include "platform/display/display.h"
#include "scenarios/missionways.h"
#include "scenarios/teamway.h"
#include "servers/features/bossfights.h"

namespace solvane {
namespace {

// Seats 0 to 3 belong to the players, 4 to the boss, and the helpers it calls follow from 5 on.
constexpr int boss = 4;
// The tests use an index into this list as `who`, meaning a client. It is not a seat: if somebody
// else opens the room, the same person sits elsewhere.
const std::vector<std::string> ants = {"Bimo", "Sari", "Joko", "Dewi"};

struct Raid : Team {
    // Takes the first `players` names, so no more than four may be asked for. The gear is tempered
    // at the server before gather(), so that the clients meet with their final equipment.
    Raid(const std::string& name, std::size_t players, const City& city, int level, bool hero = false,
         const Player::Options& options = {})
        : Team(name, {ants.begin(), ants.begin() + static_cast<std::ptrdiff_t>(players)}, city, level, hero, options) {
        servers().run([](standin::Stage& stage) {
            for (standin::Account* account : stage.world.players()) stage.world.temper(*account);
        });
        gather();
    }

    // Replaces the boss's coming skills at the server, in the order in which they are to be used.
    // A test that films the boss sets them first, or it couldn't know which attack it gets.
    void nextSkills(const std::deque<int>& skills) {
        servers().run(
            [&](standin::Stage& stage) { stage.features.get<standin::BossFightRules>().nextSkills = skills; });
    }
    // Runs the deed on the server's own combatant in the fight that this player is in. An empty
    // seat is passed over in silence, so a caller that reads a value must give it a default
    // beforehand.
    template <class F>
    void onServer(std::size_t who, int seat, F deed) {
        servers().run([&](standin::Stage& stage) {
            auto& fights = stage.features.get<standin::BossFightRules>();
            if (standin::Combatant* found = fights.combatant(*stage.world.named(ants[who]), seat)) deed(*found);
        });
    }
    // An empty seat and a fallen combatant both give 0, and so does health below zero.
    // agreedTurn() reckons the server's figure in the same way, so the two can be compared for any
    // seat.
    int health(std::size_t who, int seat) {
        return as(who, [&](Player&) {
            const ICharacterCtrl* ctrl = world(who)->combatantAt(seat);
            return ctrl ? std::max(0, ctrl->hp()) : 0;
        });
    }
    void setHealth(int seat, int hp) {  // on the server and at all clients
        for (std::size_t who = 0; who < size(); ++who) {
            // Clients that are out of the fight are skipped. For the others the seat must be
            // taken, since the client's combatant is used unchecked, while the server's half
            // tolerates an empty one. The server's value is written once per client, each time the
            // same.
            if (!world(who)) continue;
            onServer(who, seat, [hp](standin::Combatant& found) { found.hp = hp; });
            as(who, [&](Player&) { world(who)->combatantAt(seat)->setHp(hp); });
        }
    }
    Point placeOf(std::size_t who, int seat) {
        return as(who, [&](Player&) { return world(who)->combatantAt(seat)->icharacter()->position(); });
    }

    bool standAlike = true;  // all have heard the same places of birth
    // The next turn, at which all clients that are in the fight agree with the server.
    bool agreedTurn() {
        // No further turn means that the fight is over, and this is what ends the loop in fight().
        if (!awaitTurn()) return false;
        const std::size_t first = *onTurn();
        // The seat on turn is read from the client whose turn it is, and the others are measured
        // against it.
        const int shooter = world(first)->localController()->siteID();
        for (std::size_t who = 0; who < size(); ++who) {
            // Whoever has left, or has lost the connection, can't be expected to know the current
            // turn.
            if (!world(who) || !as(who, [](Player&) { return CopyServer::instance().isConnect(); })) continue;
            EXPECT_EQ(world(who)->currentSite(), shooter) << ants[who];
            for (int seat = 0; seat < 16; ++seat) {
                // The 0 stays when the server has nobody in this seat, which matches what health()
                // gives for it.
                int decided = 0;
                onServer(who, seat, [&](standin::Combatant& found) { decided = std::max(0, found.hp); });
                EXPECT_EQ(health(who, seat), decided) << ants[who] << " of seat " << seat;
                // Places are compared for living players only. Monsters' places aren't checked
                // here, and none are when the clients have been told different places of birth.
                if (seat >= boss || decided == 0 || !standAlike) continue;
                EXPECT_EQ(placeOf(who, seat), placeOf(first, seat)) << ants[who] << " of seat " << seat;
            }
        }
        return true;
    }
    // Shoots once in each turn, after all have been compared, and returns the number of shots. A
    // test that wants a quick end sets the boss's health to 1 first.
    int fight() {
        int turns = 0;
        for (; agreedTurn(); ++turns) shoot();
        return turns;
    }
    // All pass, and the first player's pictures show what the monsters do.
    void film(const std::string& name) {
        while (world(0)->currentCtrl() == BossWorld::PLAYERS) onTurn() ? pass() : frames(1);
        // Looks every 0.7 seconds while the monsters act. The pictures are taken after 2.1 and 3.5
        // seconds and end in 2 and 4; a shorter attack gives fewer. The first player must still be
        // in the fight.
        for (int i = 0; world(0)->currentCtrl() != BossWorld::PLAYERS && !world(0)->isOver(); ++i) {
            seconds(0.7);
            if (i == 2 || i == 4) picture(0, name + std::to_string(i));
        }
    }
    void picture(std::size_t who, const std::string& name) {
        as(who, [&](Player& player) { player.picture(name); });
    }
    void fall(std::size_t who) {
        // Far below the map. He is moved at his own client alone, so the server and the others
        // have to hear of the fall from him.
        as(who, [&](Player&) { world(who)->localController()->character()->setY(3000); });
        frames(4);
    }
    void relive(std::size_t who, const std::string& question = "") {
        wait("the way back to life", who, [](Player& player) { return player.see("reliveBtn"); });
        as(who, [&](Player& player) {
            // The question needs a moment to open before it can be read and answered, and the
            // frames after the answer let the new life reach the others.
            player.tap("reliveBtn");
            player.seconds(0.4);
            EXPECT_TRUE(player.reads(question)) << question;
            player.tap("btnYes");
        });
        frames(4);
    }
    void leave(std::size_t who) {
        as(who, [&](Player&) { (*this)[who].leaveFight("TEAMLIST"); });
    }
};

TEST(Bosses, TheSpiderCallsHelpersAndComesDown) {
    Raid team("spider", 2, spiderCity, 45, true);
    // One skill for each film below: call, bite, web, stab and wild.
    team.nextSkills({0, 1, 2, 4, 6});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    team.picture(0, "turn");
    EXPECT_EQ(team.placeOf(1, boss), (Point{1230, 420}));
    // The full health is noted before anybody has shot; the shares below are taken from it.
    const int full = team.health(0, boss);

    team.film("call");
    ASSERT_TRUE(team.agreedTurn());
    EXPECT_GT(team.health(1, 5), 0);
    EXPECT_GT(team.health(1, 6), 0);
    // The boss and its two helpers make three monsters.
    team.as(0, [](Player& bimo) { EXPECT_TRUE(bimo.reads(LangManager::t("leftMonster") + "3")); });

    const struct {
        double share;
        const char *film, *stance;
        bool hovers;
    } states[] = {{0.7, "bite", "hangstand", true},
                  {0.5, "web", "hangstand", true},
                  {0.4, "stab", "landstand", false},
                  {0.3, "wild", "wildstand", false}};
    // The share of health decides how the spider stands, so it is set before each attack: at 0.7
    // and 0.5 it still hangs, at 0.4 it has landed, at 0.3 it is wild.
    for (const auto& state : states) {
        // Both players are brought to 5000 each time. That keeps them alive through the attack and
        // makes 10000 the sum that any hit must lower.
        for (int seat : {0, 1}) team.setHealth(seat, 5000);
        team.setHealth(boss, static_cast<int>(full * state.share));
        team.film(state.film);
        ASSERT_TRUE(team.agreedTurn());
        EXPECT_LT(team.health(0, 0) + team.health(0, 1), 10000) << state.film;
        const Point at = team.placeOf(0, boss);
        EXPECT_EQ(at, team.placeOf(1, boss));
        // Hanging, it must be at one exact point; on the ground any height from 680 down will do,
        // as y grows downwards.
        EXPECT_TRUE(state.hovers ? at == (Point{1230, 500}) : at.y >= 680) << state.film;
        EXPECT_EQ(team.world(1)->monsters().at(boss)->monster().status(), state.stance);
    }
}

TEST(Bosses, AWinBringsCardsAndLeadsBackToTheRoom) {
    Raid team("win", 2, spiderCity, 19);  // neither has beaten it before
    // The gateway refuses its prize: the win counts all the same.
    team.servers().fault("GameCopys.getMobileCopyPrize", {.kind = standin::Fault::say, .body = "false", .times = 2});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    team.as(0, [](Player& bimo) {
        for (const char* face : {"char0/btnHead", "mate1/btnHead"}) {  // one of them is on turn
            bimo.tap(face);
            bimo.waitFor("a profile", [&] { return bimo.see("txtName") && !bimo.see("btn_addFriend"); });
            bimo.tap("btnS_close");
        }
    });
    // With one point of health left, the next hit wins the fight.
    team.setHealth(boss, 1);
    const auto gold = team.as(1, [](Player&) { return AccountData::instance().gameGold(); });
    team.fight();
    team.wait("the cards", 1, [](Player& sari) { return sari.see("card5"); });
    team.seconds(0.5);
    team.as(0, [](Player& bimo) { bimo.tap("card2"); });
    team.as(1, [](Player& sari) { sari.tap("card4"); });
    team.seconds(1.5);
    for (std::size_t who : {0, 1}) {
        team.as(who, [](Player& player) {
            EXPECT_FALSE(player.see("card6"));
            // A turned card holds more than two parts. Each client must show both cards turned,
            // its own and the other player's.
            for (const char* card : {"card2", "card4"}) EXPECT_GT(dynamic_cast<Group&>(*player.see(card)).count(), 2);
        });
    }
    team.picture(0, "cards");
    team.wait(
        "the room", [&] { return team.isOn(0, "TEAMROOM") && team.isOn(1, "TEAMROOM"); }, 4);
    team.wait("the team", 1,
              [](Player& sari) { return sari.see("readyBtn") && sari.reads("Bimo") && sari.reads("57/60"); });
    team.as(1, [&](Player&) {
        const auto goldNow = AccountData::instance().gameGold();
        const int exp = PlayerDataList::instance().selfData().exp(),
                  stars = CopyList::instance().currentCopyData->owner_grade;
        // The gateway has refused its prize, so the gold needn't have grown; it must not have
        // shrunk.
        EXPECT_GE(goldNow, gold);
        team.servers().run([&](standin::Stage& stage) {
            const standin::Account& sari = *stage.world.named("Sari");
            // The 3 stands in the place of the stars, so one comparison checks gold, experience
            // and grade together.
            EXPECT_EQ(std::tuple(sari.gold, sari.exp, 3), std::tuple(goldNow, exp, stars));
        });
        EXPECT_EQ(countedOtherwise(team[1].player, {MissionReport::strengthened, MissionReport::minutesOnline}), "");
    });
    team.start();  // and the room can go again
}

// The seats, the map and the stage are others than in the fight before.
TEST(Bosses, ASecondFightElsewhereIsTheSameForAllAndCountsForItsStage) {
    enum : std::size_t { bimo, sari, joko };
    Raid team("second", 3, spriteCity, 45, false, {.takesPictures = false});
    // The automatic fight is used later on; the other test that taps its button gives Bimo the
    // same level first.
    team.servers().run([](standin::Stage& stage) { stage.world.named("Bimo")->vipLevel = 1; });
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    team.setHealth(boss, 1);
    team.fight();
    for (std::size_t who : {bimo, sari, joko}) {
        team.wait("the room", [&] { return team.isOn(who, "TEAMROOM"); });
        // Each leaves the room, the list and the city by hand and walks to the other boss, with
        // the client still running. Anything left over from the first fight would show in the
        // second.
        team.as(who, [](Player& player) {
            player.tap("btnS_close");
            player.seconds(0.4);
            player.tap("btnYes");
            player.waitFor("btn_quickPlay");
            player.seconds(0.6);
            player.tap("btn_close");
            leaveCity(player);
            openTeamList(player, spiderCity);
        });
    }

    // This time Joko opens the room, so the seats are dealt differently and an index of a client
    // no longer equals its seat.
    team.gather(joko);
    team.start(joko);
    auto pressAutoFight = [&] {
        team.as(bimo, [](Player& player) {
            player.tap("autoFightBtn");
            player.seconds(0.4);
            player.tap("btnYes");
        });
    };
    std::optional<int> whole;
    for (int bimosTurns = 0; bimosTurns < 2;) {
        ASSERT_TRUE(team.agreedTurn());
        // Known only when the fight is running, hence the optional. It is taken in the first turn
        // and restored in each later one.
        if (!whole) whole = team.health(joko, boss);
        team.setHealth(boss, *whole);  // lucky shots don't end it
        const std::size_t who = *team.onTurn();
        if (who == bimo) pressAutoFight();  // on, and off again
        // Traced for Bimo: in his first turn the count becomes 1 and the automatic fight has to
        // shoot; in his second it becomes 2, the automatic fight is off again, and he shoots by
        // hand. The count rises in his turns alone, because the right side is evaluated only for
        // him. Sari's turns simply run out.
        if (who == joko || (who == bimo && ++bimosTurns == 2)) {
            team.shoot();
        } else {
            team.wait("the automatic shot, or the time's end", [&] { return team.onTurn() != who; });
        }
    }
    team.leave(joko);
    // The two who stay must agree on the next turn without Joko before the boss is brought down.
    ASSERT_TRUE(team.agreedTurn());
    team.setHealth(boss, 1);
    team.fight();
    for (std::size_t who : {bimo, sari}) {
        team.wait("the room", [&] { return team.isOn(who, "TEAMROOM"); });
        // The raid has tempered their gear, and each has stood still while the others came.
        team.as(who, [](Player& player) {
            EXPECT_EQ(countedOtherwise(player, {MissionReport::strengthened, MissionReport::minutesOnline}), "");
        });
    }
}

TEST(Bosses, TheButterflyThrowsAntsAndARelivedOneOpensTheFightAgain) {
    Raid team("butterfly", 2, spriteCity, 30, false, {.width = 1024});
    // In order: the tornado, the shot, and the stars three times, once for each time that players
    // are to fall.
    team.nextSkills({2, 0, 1, 1, 1});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    team.picture(0, "turn");
    team.film("tornado");
    ASSERT_TRUE(team.agreedTurn());
    // The attack as Sari's client has heard it. Both clients must have put the boss and the thrown
    // ant where it says; for the ant only x is compared, as y depends on where it lands.
    const fromCopy::BossAttack attack = team.world(1)->getBossHitObject();
    for (std::size_t who : {0, 1}) {
        EXPECT_EQ(team.placeOf(who, boss), (Point{double(attack.bossPos[0]), double(attack.bossPos[1])}));
        EXPECT_EQ(team.placeOf(who, attack.siteId).x, attack.newPos[0]);
    }
    team.film("shot");
    ASSERT_TRUE(team.agreedTurn());

    // With one point each, the stars bring both down, and the fight counts as lost.
    for (int seat : {0, 1}) team.setHealth(seat, 1);
    team.film("stars");
    team.wait("the loss", 0, [](Player& bimo) { return bimo.see("copyGameTip"); });
    team.picture(0, "lost");
    const auto coins = team.as(1, [](Player&) { return AccountData::instance().kestuCoin(); });
    team.relive(1);
    ASSERT_TRUE(team.agreedTurn());
    // Sari is the only one alive, so the turn can be nobody else's.
    EXPECT_EQ(team.onTurn(), 1u);
    EXPECT_EQ(team.as(1, [](Player&) { return AccountData::instance().kestuCoin(); }), coins - 5);
    // Her return takes the news of the loss off Bimo's screen too, while he is still offered his
    // own way back.
    team.as(0, [](Player& bimo) { EXPECT_TRUE(!bimo.see("copyGameTip") && bimo.see("reliveBtn")); });

    // Who says yes just as the loss is told isn't shown it.
    team.setHealth(1, 1);
    // The question stays open while Sari, with one point left, passes and falls. His yes is given
    // a second after the loss, and he must return to the fight as the one on turn.
    team.as(0, [](Player& bimo) { bimo.tap("reliveBtn"); });
    team.pass();
    team.wait("the last ant", [&] { return team.health(0, 1) == 0; });
    team.seconds(1);
    team.as(0, [](Player& bimo) { bimo.tap("btnYes"); });
    ASSERT_TRUE(team.agreedTurn());
    EXPECT_EQ(team.onTurn(), 0u);

    // Now nobody comes back, so the loss stands and leads both to the room.
    team.setHealth(0, 1);
    team.pass();
    team.wait("the room", [&] { return team.isOn(0, "TEAMROOM") && team.isOn(1, "TEAMROOM"); });
}

TEST(Bosses, WhoIsCalledWhileTheFightLoadsKeepsHisSeat) {
    Raid team("called", 2, spiderCity, 30, false, {.takesPictures = false});
    team.as(1, [](Player& sari) { sari.tap("readyBtn"); });
    team.frames(4);
    team.as(0, [](Player& bimo) {
        // The two taps follow each other at once: the fight is called off and started again.
        bimo.tap("btnS_stopFight");
        bimo.tap("btnS_fight");
    });
    team.wait("the way into the fight", [&] { return team.world(0) && team.world(1); });
    // Sari's client stands still for 25 seconds, as when the phone rings. The server must keep the
    // seat, and the client must find its way into the running fight.
    team.as(1, [](Player&) { Display::game().stop(); });
    team.seconds(25);
    team.as(1, [](Player&) { Display::game().start(); });
    team.wait("his own turn", [&] { return team.onTurn() == 1u; });
    EXPECT_TRUE(team.agreedTurn());
}

TEST(Bosses, FourAgreeThoughOneHearsAWholeRoundAtOnce) {
    Raid team("late", 4, spiderCity, 30, false, {.takesPictures = false});
    team.nextSkills({0, 2});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    // The server waits a short time for turns and stragglers, so the fight goes on although one
    // client doesn't react.
    team.servers().run([](standin::Stage& stage) { stage.battle.patience = {.turn = 10, .stragglers = 1}; });
    team.setHealth(2, 2000);
    // From here on the fourth client hears nothing, until reset() lets the whole round in at once.
    team.stalled = 3;
    // The box is used while the fourth client is cut off. It has to reckon with it afterwards:
    // seat 2 goes from 2000 to 2300.
    team.as(0, [&](Player&) {
        FrameLoop::instance().run([&] { team.world(0)->localController()->useSkillById(heal300); });
    });
    // One full round, until it is the first player's turn again. The body runs before the first
    // check, because he is on turn at the start as well.
    do {
        team.onTurn() == 1u ? team.shoot() : team.pass();
    } while (team.awaitTurn() && team.onTurn() != 0u);
    team.stalled.reset();
    team.servers().run([](standin::Stage& stage) { stage.battle.patience = {}; });
    team.seconds(2);
    ASSERT_TRUE(team.agreedTurn());
    EXPECT_EQ(team.health(3, 2), 2300);
    // The second helper was called during the round that the late client has missed.
    EXPECT_GT(team.health(3, 6), 0);

    // The helpers are taken out too, so that only the boss is left to beat.
    for (int seat : {5, 6}) team.setHealth(seat, 0);
    team.setHealth(boss, 1);
    team.fight();
    EXPECT_EQ(team.health(3, boss), 0);
}

// Servers tell all of it, or only the others.
TEST(Bosses, ABoxForAllHealsEachOnceWhoeverIsTold) {
    Raid team("boxes", 2, spiderCity, 30, false, {.takesPictures = false});
    team.start();
    // The first user doesn't hear of his own box, the second does. In both cases everyone must
    // have 100 + 300 = 400 at each client; a box counted twice would give 700.
    for (const std::size_t user : {0, 1}) {
        ASSERT_TRUE(team.agreedTurn());
        // The loop relies on the turns going from the first player to the second.
        ASSERT_EQ(team.onTurn(), user);
        for (int seat : {0, 1}) team.setHealth(seat, 100);
        if (user == 0) team.servers().fault("copy 4100", {.kind = standin::Fault::drop});  // that to him comes first
        team.as(user, [&](Player&) {
            FrameLoop::instance().run([&] { team.world(user)->localController()->useSkillById(heal300); });
        });
        team.frames(10);
        for (std::size_t who : {0, 1}) {
            for (int seat : {0, 1}) EXPECT_EQ(team.health(who, seat), 400) << ants[who] << " of seat " << seat;
        }
        team.pass();
    }
}

TEST(Bosses, FourFightOnWhoeverLeavesOrFalls) {
    Raid team("leavers", 4, spriteCity, 30, false, {.takesPictures = false});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    // The owner, in his own turn. Servers may tell him, too, that he has left.
    team.as(0, [&](Player& bimo) {
        // He leaves from within the frame loop, and the server's two messages reach him on his way
        // out. They must not be shown to him as if he had been thrown out.
        FrameLoop::instance().run([] { RunningFight::instance().leave(); });
        team.servers().run([](standin::Stage& stage) {
            standin::Link& link = *stage.copy.linkOf(stage.world.named("Bimo"));
            link.send(fromCopy::PlayerExits{0, 0});
            link.send(fromCopy::LeaveRoom{1, 0, 0, 1});
        });
        bimo.waitFor("the list", [] { return isOn("TEAMLIST"); });
        EXPECT_FALSE(bimo.reads(LangManager::t("kickedOut")));
    });
    ASSERT_TRUE(team.agreedTurn());
    // The turn goes on to the next player, although the one who held it has gone.
    EXPECT_EQ(team.onTurn(), 1u);
    // The server cuts Joko off, and Dewi falls and comes back in the same turn. Joko's client must
    // end up in the city by itself.
    team.servers().run([](standin::Stage& stage) { stage.copy.linkOf(stage.world.named("Joko"))->close(); });
    team.fall(3);
    EXPECT_EQ(team.health(1, 3), 0);
    team.relive(3);
    team.shoot();
    team.wait("the city", [&] { return team.isOn(2, "SPRITECITY"); });

    team.stalled = 0;  // he only looks at the list
    ASSERT_TRUE(team.agreedTurn());
    team.setHealth(boss, 1);
    team.fight();
    // Sari and Dewi are left of the four, and they can still win and return to their room.
    EXPECT_EQ(team.health(1, boss), 0);
    team.wait("the cards", 1, [](Player& sari) { return sari.see("card5"); });
    team.seconds(0.5);
    team.as(1, [](Player& sari) { sari.tap("card0"); });
    team.wait("the room", 1, [](Player& sari) { return sari.see("btnS_invite") && sari.reads("Dewi"); });
}

TEST(Bosses, AVipRelivesForFreeAndKeepsTheWeaponThatHeHasChangedTo) {
    constexpr int bow = 1101;
    Raid team("vip", 2, spiderCity, 30, false, {.takesPictures = false});
    team.servers().run([&](standin::Stage& stage) {
        standin::Account& sari = *stage.world.named("Sari");
        sari.vipLevel = 4;  // one free relive a day
        // The bow is added and packed at the server, so the client must load its packed weapons
        // again before the fight starts.
        sari.weapons = {stage.world.give(sari, {11, bow, 1}).onlyID};
    });
    team.as(1, [](Player&) { WeaponChangeManager::instance().initWeapon(); });
    team.start();
    // Which weapon Sari carries, as Bimo's client and as his own see it. Both are compared,
    // because a change that only he saw would go unnoticed otherwise.
    auto weaponsOfSari = [&] {
        auto seenBy = [&](std::size_t who) {
            return team.as(who, [&](Player&) {
                return dynamic_cast<CharacterCtrl&>(*team.world(who)->combatantAt(1)).character()->wqGoods()->frameID;
            });
        };
        return std::pair(seenBy(0), seenBy(1));
    };
    auto coins = [&] { return team.as(1, [](Player&) { return AccountData::instance().kestuCoin(); }); };
    ASSERT_TRUE(team.agreedTurn());
    // Bimo gives up his turn so that Sari can change weapons in the next one.
    team.pass();
    ASSERT_TRUE(team.agreedTurn());
    // If he held the bow already, the change below would prove nothing.
    ASSERT_NE(weaponsOfSari().first, bow);
    team.as(1, [](Player& sari) {
        for (const char* button : {"skillBtn", "weaponBtn", "picker/btn", "closeBtn"}) {
            sari.tap(button);
            sari.seconds(0.3);
        }
    });
    team.frames(2);
    EXPECT_EQ(weaponsOfSari(), std::pair(bow, bow));

    const auto before = coins();
    team.fall(1);
    team.relive(1, LangManager::t("vipReliveCopyTip", {1}));
    EXPECT_EQ(coins(), before);
    EXPECT_EQ(weaponsOfSari(), std::pair(bow, bow));
    ASSERT_TRUE(team.agreedTurn());
    team.fall(1);
    team.relive(1, LangManager::t("reliveTip", {10}));  // the free one has counted
    // The free relive costs nothing but counts, so the next is charged as a second one: 10, where
    // the first paid relive in the butterfly's fight costs 5.
    EXPECT_EQ(coins(), before - 10);
}

TEST(Bosses, TheAutomaticFightShootsAndAUnionsRequestsChangeNothing) {
    Raid team("automatic", 2, spiderCity, 30, false, {.takesPictures = false});
    team.servers().run([](standin::Stage& stage) { stage.world.named("Bimo")->vipLevel = 1; });
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    team.setHealth(0, 500);
    team.as(0, [](Player& bimo) {
        // A request meant for another kind of fight. The next agreedTurn() would show it if it had
        // changed anybody's health at the server or at one client.
        CopyServer::instance().sendUnionFightUseProp(heal300);
        VipManager::instance().vipPowerData.autoFightTime = 1;
        bimo.tap("autoFightBtn");
        bimo.seconds(0.4);
        bimo.tap("btnYes");
    });
    // The turn must pass on within 16 seconds. That shows that the shot was fired and that the
    // turn didn't just run out.
    team.wait(
        "the turn's end, before its time is over", [&] { return team.onTurn() == 1u; }, 16);
    ASSERT_TRUE(team.agreedTurn());

    team.setHealth(boss, 1);
    team.fight();
    team.wait("the cards", 0, [](Player& bimo) { return bimo.see("card5"); });
    // Nobody taps a card here. The client has to turn one by itself, and the room must follow
    // within 8 seconds.
    auto isBack = [](Player& bimo) { return bimo.see("btnS_invite") != nullptr; };
    team.wait(
        "the room, since a card is turned", [&] { return team.as(0, isBack); }, 8);
}

TEST(Bosses, OneAloneCanWinAtTheirLevel) {
    // The list holds pointers because the cities aren't to be copied; its first pair sets the type
    // for the second.
    for (const auto& [city, level] : {std::pair{&spiderCity, 19}, {&spriteCity, 30}}) {
        Raid team("alone", 1, *city, level, false, {.takesPictures = false});
        team.start();
        const int turns = team.fight();
        EXPECT_EQ(team.health(0, boss), 0) << city->name;
        // More than two turns are asked for, so the boss isn't a walkover at this level.
        EXPECT_GT(turns, 2) << city->name;
    }
}

TEST(Bosses, WhatNoServerWouldSayIsDroppedAndTheFightGoesOn) {
    Raid team("nonsense", 2, spiderCity, 30, false, {.takesPictures = false});
    // One of the two clients gets an empty list of places, so from here on they stand differently
    // and standAlike is turned off. Otherwise agreedTurn() would report it.
    team.servers().fault("copy 4055", {.kind = standin::Fault::say, .body = writeBody(fromCopy::BornPoints{})});
    team.standAlike = false;
    team.servers().fault("copy 4056", {.kind = standin::Fault::drop, .times = 2});
    team.start();
    ASSERT_TRUE(team.agreedTurn());
    // Neither client has been told the boss's place, as both messages were dropped, so this is
    // where it stands by default.
    EXPECT_EQ(team.placeOf(1, boss), (Point{1350, 150}));
    // Everything goes to Sari's client alone. One message makes sense in part: the late place
    // moves the boss to 1200, 200. The others must leave no trace that the following turns would
    // disagree about.
    team.servers().run([&](standin::Stage& stage) {
        standin::Link& link = *stage.copy.linkOf(stage.world.named("Sari"));
        link.send(fromCopy::BossBornPoints{{{1200, 200}}});  // late, and too few
        link.send(fromCopy::Move{nullptr, 0, 99});
        link.send(fromCopy::UseProp{0, -1, heal300});
        link.send(fromCopy::SwitchControl{7});
        link.send(fromCopy::BombPoint{0, 0, 0, {{{-3}, 50}, {{0, 0, 0, 0, 0, 0, 0, 77}, 50}, {{0}, -50}}, 9});
        link.send(fromCopy::MonsterAttack{50, 0, 50});
        link.send(fromCopy::OtherRelives{0, 3});
        link.send(fromCopy::PlayerExits{0, 30000});
    });
    team.frames(2);
    EXPECT_EQ(team.placeOf(1, boss), (Point{1200, 200}));

    // The attack names seat 3 in a team of two.
    fromCopy::BossAttack odd{.siteId = 3, .skill = 44, .cpid = 2};
    team.nextSkills({3});
    team.servers().fault("copy 4150", {.kind = standin::Fault::say, .body = writeBody(odd)});
    team.wait(
        "the end of an idle turn", [&] { return !team.onTurn(); }, 18);
    ASSERT_TRUE(team.agreedTurn());

    // The last shooter hears that the ants are on again, but not yet who of them.
    for (double seconds : {0, 6})
        team.servers().fault("copy 4113", {.kind = standin::Fault::delay, .seconds = seconds});
    // Two faults of one name are used up one after the other: the first message of this kind goes
    // out at once, the second 6 seconds late. A second into that wait, the turn must already be
    // Bimo's.
    team.pass();
    ASSERT_TRUE(team.awaitTurn());
    team.seconds(1);
    EXPECT_EQ(team.onTurn(), 0u);

    // Nobody knows the first helper that the spider calls; the second has its seat all the same.
    constexpr int unheardOf = 999, snail = 17;
    const fromCopy::BossAttack call{.cpid = 2, .monsterArr = {unheardOf, snail}, .posX = 600};
    team.nextSkills({0});
    // Both clients get the altered call, hence twice. The server goes on with its own helpers, so
    // only awaitTurn() is used afterwards; agreedTurn() would find seat 5 alive at the server and
    // empty at the clients.
    team.servers().fault("copy 4150", {.kind = standin::Fault::say, .body = writeBody(call), .times = 2});
    for (std::size_t who : {0, 1}) team[who].player.complaints.expect("can't summon role 999");
    team.film("call");
    ASSERT_TRUE(team.awaitTurn());
    for (std::size_t who : {0, 1}) {
        EXPECT_EQ(team.health(who, 5), 0);
        EXPECT_GT(team.health(who, 6), 0);
    }
}

TEST(Bosses, AServerThatSaysNoMoreLocksNobodyIn) {
    for (const bool wasLost : {false, true}) {
        SCOPED_TRACE(wasLost ? "after a relive" : "in a turn");
        Raid team(wasLost ? "silence again" : "silence", 2, spriteCity, 30, false, {.takesPictures = false});
        team.nextSkills({1});
        team.start();
        ASSERT_TRUE(team.agreedTurn());
        if (wasLost) {
            // The second pass starts from a lost fight: with one point each, the stars bring both
            // down before the server falls silent.
            for (int seat : {0, 1}) team.setHealth(seat, 1);
            team.film("stars");
            team.wait("the loss", 0, [](Player& bimo) { return bimo.see("copyGameTip"); });
        }
        team.servers().run([](standin::Stage& stage) {
            const std::set<std::string> lives = {"copy " + std::to_string(fromCopy::ReliveInBossRoom::id),
                                                 "copy " + std::to_string(fromCopy::OtherRelives::id)};
            // This rule meets every answer that no single fault is set for. The names are captured
            // by value, since the function is kept at the server after this block has ended. Other
            // servers' answers and the two about coming back to life get through.
            stage.faults.otherwise = [lives](const std::string& what, std::uint32_t) -> std::optional<standin::Fault> {
                if (!what.starts_with("copy") || lives.contains(what)) return std::nullopt;
                return standin::Fault{.kind = standin::Fault::drop};
            };
        });
        if (wasLost) team.relive(1);
        // The clients must give up by themselves, within 130 seconds.
        team.wait(
            "the way out", [&] { return team.isOn(0, "TEAMLIST") && team.isOn(1, "TEAMLIST"); }, 130);
        // The rule is taken back, or it would go on swallowing the copy server's answers.
        team.servers().run([](standin::Stage& stage) { stage.faults.otherwise = nullptr; });
    }
}

TEST(Bosses, WhoSaysForEverThatHeLoadsHoldsNobody) {
    Raid team("loading", 2, spiderCity, 30, false, {.takesPictures = false});
    // Both messages that would begin the fight are lost, so the clients stay in the loading stage.
    team.servers().fault("copy " + std::to_string(fromCopy::FightBegins::id),
                         {.kind = standin::Fault::drop, .times = 2});
    team.as(1, [](Player& sari) { sari.tap("readyBtn"); });
    team.frames(4);
    team.wait("the map", [&] { return team.world(0) != nullptr; });
    int percent = 0;
    // Called again and again by the wait. Each call tells Bimo of new progress in seat 1, running
    // from 0 to 99 and round again, so it never reports 100. The link is looked up each time
    // because it is gone once he is out.
    auto isOut = [&] {
        percent = (percent + 1) % 100;
        team.servers().run([&](standin::Stage& stage) {
            if (standin::Link* link = stage.copy.linkOf(stage.world.named("Bimo")))
                link->send(fromCopy::MapProgress{.siteID = 1, .percent = percent});
        });
        return team.isOn(0, "TEAMLIST");
    };
    team.wait("the way out", isOut, 130);
}

TEST(Bosses, TheGradeFollowsTheTime) {
    // The borders belong to the lower grade: 299.9 seconds still give three stars, 300 give two,
    // and 480 give one.
    for (const auto& [seconds, stars] : {std::pair{299.9, 3}, {300, 2}, {479.9, 2}, {480, 1}})
        EXPECT_EQ(BossEnd::getGrade(seconds), stars) << seconds;
}

}  // namespace
}  // namespace solvane
