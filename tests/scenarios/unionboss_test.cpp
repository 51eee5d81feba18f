// The union's boss: the way in, fights against the stand-in and against a server that the test speaks for, the ranking.
#include "servers/features/unionboss.h"

#include <gtest/gtest.h>

#include "game/battle/core/shotpower.h"
#include "game/battlefield/hud.h"
#include "game/battlefield/loadout.h"
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/union/boss/unionbossfightworld.h"
#include "game/union/boss/unionbossrank.h"
#include "harness/patience.h"
#include "scenarios/marksman.h"
#include "scenarios/unionist.h"

namespace solvane {
namespace {

using standin::Fault;
using standin::UnionBossRules;
constexpr int blood = 500'000, bossSeat = UnionBossFightWorld::bossSeat;

MonsterWorld& bossWorld() { return dynamic_cast<MonsterWorld&>(*Navigator::instance().activeScreen()); }

struct Challenger : Evening {
    explicit Challenger(const std::string& name, const Player::Options& options = {}, int edition = 3)
        : Evening(name, options, edition) {
        enterAsChairman(*this);
        servers.run([&](standin::Stage& all) { stage = &all; });
    }
    standin::Stage* stage = nullptr;

    standin::Account& account() { return *stage->world.named("Bimo"); }
    UnionBossRules& rules() { return stage->features.get<UnionBossRules>(); }
    void leaveBossWith(int hp) { rules().siege(myUnion().cid).damage = blood - hp; }
    template <class M>
    void hears(const M& message) {
        servers.run([&](standin::Stage& all) { all.copy.linkOf(&account())->send(message); });
        player.frames(2);
    }
    template <class M>
    void spoil(const M& instead) {
        servers.fault("copy " + std::to_string(M::id), {.kind = Fault::say, .body = writeBody(instead)});
    }
    bool isAtCopyServer() { return stage->copy.linkOf(&account()) != nullptr; }

    void fight() {
        solvane::openRoom(player, UnionRoom::boss);
        challengeUnionBoss(player);
    }
    SelfCharacterCtrl& ant() { return *bossWorld().localController(); }
    IMonsterCtrl& boss() { return *bossWorld().monsters().at(bossSeat); }
    void awaitTurn() {
        player.waitFor("the own turn", [&] { return ant().isCtrl(); });
    }
    void awaitUnion() { awaitDialog(player, "unionMainLayOut"); }
    void film(const std::string& scene, int pictures, double apart) {
        for (int i = 0; i < pictures; ++i) {
            player.seconds(apart);
            player.picture(scene + std::to_string(i));
        }
    }
};

TEST(UnionBoss, TurnsAlternateUntilItIsBeatenAndTheUnionClaimsItsReward) {
    Challenger bimo("unionboss");
    Player& player = bimo.player;
    bimo.leaveBossWith(300'000);
    openRoom(player, UnionRoom::boss);
    player.picture("entry");
    EXPECT_TRUE(textOf(player, "time1").ends_with(" 00:00-23:59"));
    challengeUnionBoss(player);
    EXPECT_EQ(bimo.boss().hp(), 300'000);
    player.picture("turn");
    bimo.shootAt(bossSeat);
    player.waitFor("a hit", [&] { return bimo.boss().hp() < 300'000; });
    bimo.film("hit", 1, 0.3);
    EXPECT_EQ(bimo.boss().hp(), bimo.rules().bossHp(myUnion().cid));
    EXPECT_TRUE(player.reads("HP:" + std::to_string(bimo.boss().hp())));
    player.waitFor("its attack", [&] { return bimo.boss().isAttacking(); });
    bimo.film("attack", 2, 0.6);

    unionsOf(*bimo.stage).robotsAct = true;  // the other members shoot too
    const int before = bimo.boss().hp();
    bimo.awaitTurn();
    EXPECT_LT(bimo.ant().hp(), bimo.ant().maxHp());
    player.tap("passBtn");
    bimo.awaitTurn();
    EXPECT_LT(bimo.boss().hp(), before);
    EXPECT_EQ(bossWorld().monsters().turns(), 2);

    bimo.leaveBossWith((300'000 - before) * 5 / 4);  // more than a plain hit takes
    constexpr int halfAsMuchAgain = 3;
    FrameLoop::instance().run([&] { bimo.ant().useSkillById(halfAsMuchAgain); });
    bimo.shootAt(bossSeat);
    player.waitFor("its end", [&] { return player.reads("HP:0"); });
    bimo.film("end", 2, 1.5);
    bimo.awaitUnion();
    EXPECT_FALSE(bimo.isAtCopyServer());
    EXPECT_GT(myContribution(), 1000);
    EXPECT_EQ(myContribution(), bimo.account().contribution);

    openRoom(player, UnionRoom::boss);
    player.tap("boss");
    sayYes(player);
    expectToast(player, "unionFightTip7");
    player.tap("rankBtn");
    player.waitFor("the ranks", [&] { return textOf(player, "myUnionRank") == "1"; });
    player.picture("ranks");
    const int fund = myUnion().cdevote;
    bimo.servers.fault("copy 5312", {.kind = Fault::delay, .seconds = 1});
    player.tap("btnS_reward");
    player.tryTap("btnS_reward");
    expectToast(player, "unionFightTip2", {1000});
    player.tap("btnS_reward");
    expectToast(player, "unionFightTip4");
    EXPECT_EQ(myUnion().cdevote, fund + 1000);
    EXPECT_EQ(unionsOf(*bimo.stage).find(myUnion().cid)->fund, fund + 1000);

    bimo.stage->passDays(1);
    EXPECT_EQ(bimo.rules().bossHp(myUnion().cid), blood);
}

TEST(UnionBoss, TheServerDecidesTurnsAndHealth) {
    Challenger bimo("unionboss_turns", {.width = 1024});
    Player& player = bimo.player;
    openRoom(player, UnionRoom::boss);
    player.picture("entry");
    challengeUnionBoss(player);
    player.picture("turn");

    // A second word about the same turn doesn't cost the boss its own.
    player.tap("passBtn");
    CopyServer::instance().sendUnionFightActionComplete();
    bimo.awaitTurn();
    EXPECT_EQ(bossWorld().monsters().turns(), 1);

    // Of two changes of turn the later counts; health that rises is taken as it is.
    bimo.hears(fromCopy::UnionFightSwitch{1, 1000});
    EXPECT_EQ(bimo.boss().hp(), 1000);
    EXPECT_FALSE(bimo.ant().isCtrl());
    bimo.hears(fromCopy::UnionFightSwitch{0, 4000});
    EXPECT_EQ(bimo.boss().hp(), 4000);
    bimo.awaitTurn();
    EXPECT_EQ(bossWorld().monsters().turns(), 1);

    // The countdown ends the turn; a blow that wasn't announced does nothing.
    const int health = bimo.ant().hp();
    bimo.servers.fault("copy 5304", {.kind = Fault::drop});
    player.waitFor(
        "the end of the countdown", [&] { return !bimo.ant().isCtrl(); }, 36);
    bimo.awaitTurn();
    EXPECT_EQ(bossWorld().monsters().turns(), 2);
    EXPECT_EQ(bimo.ant().hp(), health);

    // A blow that leaves nothing kills, however small it is.
    bimo.spoil(fromCopy::UnionFightBossAttack{1, 0, 0});
    player.tap("passBtn");
    player.waitFor("the ant's death", [&] { return bimo.ant().isDie(); });
    EXPECT_FALSE(bossWorld().isOver());
    bimo.film("lost", 2, 1.5);
    bimo.awaitUnion();
    EXPECT_FALSE(bimo.isAtCopyServer());
}

TEST(UnionBoss, ATurnIsReportedOnceAndOnlyTheFirstEndCounts) {
    Challenger bimo("unionboss_ends", {.takesPictures = false});
    Player& player = bimo.player;
    bimo.fight();

    // The server stays silent after the boss's turn, whose countdown runs out; a further report would bring a switch.
    player.tap("passBtn");
    player.waitFor("its attack", [&] { return bimo.boss().isAttacking(); });
    bimo.servers.fault("copy 5303", {.kind = Fault::drop});
    player.seconds(39);
    EXPECT_EQ(bossWorld().monsters().turns(), 1);

    bimo.hears(fromCopy::UnionFightSwitch{1, 1000});
    bimo.hears(fromCopy::UnionFightBossDead{});
    bimo.hears(fromCopy::UnionFightTimeOver{});
    EXPECT_FALSE(bossWorld().isOver());
    player.seconds(2.1);
    EXPECT_TRUE(bossWorld().isOver());
    EXPECT_EQ(bossWorld().monsters().turns(), 1);
    bimo.awaitUnion();

    bimo.fight();
    bimo.servers.run([](standin::Stage& stage) { stage.pass(UnionBossRules::secondsOfAFight); });
    player.frames(3);
    EXPECT_TRUE(bossWorld().isOver());
    bimo.awaitUnion();
}

TEST(UnionBoss, AShotThatOutlastsTheCountdownCountsAndEndsOneTurn) {
    Challenger bimo("unionboss_late", {.takesPictures = false});
    Player& player = bimo.player;
    bimo.fight();
    bimo.awaitTurn();
    Owner test;
    bool ranOut = false;
    TimerView& countdown = *bossWorld().controls()->timer();
    countdown.timeoverSignal.add(&test, [&] { ranOut = true; });
    bimo.ant().ctrlCompeleteSignal.add(&test, [&] {
        if (countdown.running()) countdown.start(1);  // as if it were a late one
    });
    bimo.shootAt(bossSeat);
    player.waitFor("a hit", [&] { return bimo.boss().hp() < blood; });
    EXPECT_TRUE(ranOut);
    bimo.awaitTurn();
    EXPECT_EQ(bossWorld().monsters().turns(), 1);
}

TEST(UnionBoss, ItsServerHearsOfANewWeaponAndOfEveryShellThatMisses) {
    std::map<std::string, int> heard;
    Challenger bimo("unionboss_told", {.takesPictures = false});
    Player& player = bimo.player;
    bimo.servers.run([&](standin::Stage& stage) {
        bimo.account().weapons = {stage.world.give(bimo.account(), {11, 1101, 1}).onlyID};
        stage.faults.requested = [&](const std::string& what, std::uint32_t) { ++heard[what]; };
    });
    WeaponChangeManager::instance().initWeapon();
    bimo.fight();
    bimo.awaitTurn();
    for (const char* button : {"skillBtn", "weaponBtn", "picker/btn", "closeBtn"}) {
        player.tap(button);
        player.seconds(0.3);
    }
    EXPECT_EQ(heard["copy 5315"], 1);

    heard.clear();
    FrameLoop::instance().run([&] {
        bimo.ant().useSkillById(threeShells);
        Marksman(bossWorld()).fire({.right = false, .speed = 56});  // off the map
    });
    player.waitFor("its attack", [&] { return bimo.boss().isAttacking(); });
    EXPECT_EQ(heard["copy 5306"], 3);
    EXPECT_EQ(heard["copy 5305"], 1);
    EXPECT_EQ(bimo.boss().hp(), blood);
}

TEST(UnionBoss, TwoMembersWearDownOneBoss) {
    Company people("unionboss_two", {"Bimo", "Sari"}, {.takesPictures = false});
    enterBoth(people, 20, 20);
    readyUnion(people.servers(), {"Bimo", "Sari"});
    for (std::size_t who : {0, 1}) {
        people.as(who, [](Player& player) {
            enterUnion(player);
            openRoom(player, UnionRoom::boss);
            challengeUnionBoss(player);
        });
    }
    auto bossHp = [] { return bossWorld().monsters().at(bossSeat)->hp(); };
    const int left = people.as(0, [&](Player& bimo) {
        people[0].shootAt(bossSeat);
        bimo.waitFor("his pay for a hit", [] { return myContribution() > 1000; });
        return bossHp();
    });
    EXPECT_LT(left, blood);

    // She sees his hit at her next change of turn, and deals the last blow.
    people.as(1, [&](Player& sari) {
        EXPECT_EQ(bossHp(), blood);
        sari.tap("passBtn");
        sari.waitFor("what he has done", [&] { return bossHp() == left; });
        sari.waitFor("her turn", [] { return bossWorld().localController()->isCtrl(); });
        people.servers().run([cid = myUnion().cid](standin::Stage& stage) {
            stage.features.get<UnionBossRules>().siege(cid).damage = blood - 1000;
        });
        people[1].shootAt(bossSeat);
        sari.waitFor("its end", [&] { return sari.reads("HP:0"); });
    });
    for (std::size_t who : {0, 1}) {
        people.as(who, [&](Player& player) {
            player.waitFor("its end", [&] { return bossHp() == 0; });
            awaitDialog(player, "unionMainLayOut");
            EXPECT_GT(myContribution(), 1000);
            openRoom(player, UnionRoom::boss);
            player.tap("rankBtn");
            player.waitFor("the ranks", [&] { return textOf(player, "myUnionRank") == "1"; });
            EXPECT_EQ(player.tryTap("btnS_reward"), who == 0);  // once for the union
            player.frames(3);
        });
    }
}

TEST(UnionBoss, AServerThatDoesNotPlayAlongLeavesNobodyStuck) {
    Challenger bimo("unionboss_faults", {.takesPictures = false});
    Player& player = bimo.player;

    // The game server names the copy server too late: nothing connects for a dialog that has gone.
    bimo.servers.fault("game 4", {.kind = Fault::delay, .seconds = outOfPatience + 0.5});
    player.tap(UnionRoom::boss.door);
    expectToast(player, "copyGameConnetFaile");
    player.seconds(2);
    EXPECT_FALSE(bimo.isAtCopyServer() || player.see(UnionRoom::boss.layout));

    // No event, no rank.
    bimo.spoil(fromCopy::UnionFightInfo{});
    openRoom(player, UnionRoom::boss);
    EXPECT_EQ(textOf(player, "time1"), "");
    bimo.servers.fault("copy 5309", {.kind = Fault::drop});
    player.tap("rankBtn");
    waitInVain(player);
    expectToast(player, "noAnswer");
    player.tap("btnS_reward");
    expectToast(player, "unionFightTip3");
    player.tap("unionRankLayout/btnS_close");
    player.tap("rankBtn");
    player.waitFor("the ranks", [&] { return player.reads(LangManager::t("unionFightTip6")); });
    EXPECT_FALSE(player.tryTap("btnS_reward"));
    player.tap("unionRankLayout/btnS_close");
    closeRoom(player, UnionRoom::boss);
    player.frames(2);
    EXPECT_FALSE(bimo.isAtCopyServer());

    // No server for it.
    std::vector<ServerData>& servers = bimo.stage->game.servers;
    const std::vector<ServerData> all = servers;
    std::erase_if(servers, [](const ServerData& one) { return one.svtype == ServerManager::UNION_BOSS; });
    player.tap(UnionRoom::boss.door);
    expectToast(player, "unionFightTip1");
    player.seconds(3);
    servers = all;

    // No word about the event, and none about the start.
    for (const char* request : {"copy 5310", "copy 5301"}) bimo.servers.fault(request, {.kind = Fault::drop});
    player.tap(UnionRoom::boss.door);
    player.waitFor(UnionRoom::boss.layout);
    waitInVain(player);
    expectToast(player, "noAnswer");
    player.tap("boss");
    sayYes(player);
    waitInVain(player);
    expectToast(player, "noAnswer");
    closeRoom(player, UnionRoom::boss);

    // A boss that the client doesn't know.
    bimo.spoil(fromCopy::UnionFightInfo{.flag = 1, .mapId = 210, .bossType = Species::leien, .bossHp = 5});
    player.complaints.expect("no boss of type");
    openRoom(player, UnionRoom::boss);
    player.tap("boss");
    sayYes(player);
    expectToast(player, "netSafetyError");
    bimo.awaitUnion();
    EXPECT_FALSE(bimo.isAtCopyServer());

    bimo.fight();
    bimo.awaitTurn();
    bimo.servers.fault("copy " + std::to_string(fromCopy::UnionFightBombPoint::id), {.kind = Fault::refuse});
    bimo.shootAt(bossSeat);
    player.waitFor("the town", [] { return isOn("HALL"); });
    player.seconds(3);
    EXPECT_GT(myContribution(), 1000);
    EXPECT_EQ(myContribution(), bimo.account().contribution);
}

// Somebody else deals the last blow, also while this client loads; and the server may leave with the boss.
TEST(UnionBoss, ItsFallIsAVictoryWheneverItIsToldAndWhoeverLeaves) {
    Challenger bimo("unionboss_fall", {.takesPictures = false});
    Player& player = bimo.player;
    const struct { bool isLoading, serverLeaves; } cases[] = {{true, false}, {true, true}, {false, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(&each - cases);
        openRoom(player, UnionRoom::boss);
        if (each.isLoading) {
            player.tap("unionBossLayout/boss");
            sayYes(player);
            player.waitFor("the fight", [] { return isOn("UNIONBOSSWORLD"); });
            ASSERT_FALSE(bossWorld().hasStarted());
        } else {
            challengeUnionBoss(player);
        }
        bimo.servers.run([&](standin::Stage& stage) {
            standin::Link& line = *stage.copy.linkOf(&bimo.account());
            line.send(fromCopy::UnionFightBossDead{});
            if (each.serverLeaves) line.close();
        });
        player.waitFor("the victory", [&] { return player.reads("HP:0") && bossWorld().isOver(); });
        EXPECT_FALSE(TextTip::instance().isUp());
        bimo.awaitUnion();
    }
}

TEST(UnionBoss, NobodyFightsItWithEmptyHands) {
    Challenger bimo("unionboss_hands", {.takesPictures = false});
    Player& player = bimo.player;
    const int weapon = GoodsList::instance().getGoodsByPosName("weapon")->onlyID;
    bimo.servers.run([&](standin::Stage& stage) { stage.world.take(bimo.account(), weapon); });  // it was rented
    PendingChanges::instance().markStale(Holding::goods);
    player.waitFor("empty hands", [] { return !GoodsList::instance().getGoodsByPosName("weapon"); });
    openRoom(player, UnionRoom::boss);
    player.tap("unionBossLayout/boss");
    expectToast(player, "noWeapon");
    EXPECT_FALSE(player.see("btnYes"));
}

TEST(UnionBoss, FightTimesShowOnlyThePlacesThatTheyNeed) {
    const std::pair<int, const char*> cases[] = {{0, "00"},          {59, "59"},         {60, "01:00"},
                                                 {3600, "01:00:00"}, {3605, "01:00:05"}, {-7, "00"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(UnionBossFightRankRender::fightTime(seconds), text);
}

}  // namespace
}  // namespace solvane
