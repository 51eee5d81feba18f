// A challenge in the arena: the rival's ant in its clothes, the fight, the new place and the reward.
#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battlefield/versusworld.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/roomline.h"
#include "game/shell/lang.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

TEST(Arena, AWonChallengeMovesUpAndIsRewarded) {
    Evening evening("arena");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    player.tap("mrt");
    player.waitFor("rows");
    player.tap("rankOtherBtn");
    // The list holds the player himself as well, so a size of two means that the rival has
    // arrived.
    player.waitFor("the rival's ant", [] { return PlayerDataList::instance().list().size() == 2; });
    player.seconds(1);
    player.picture("rival");
    player.tap("fightBtn");
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    player.seconds(1);
    player.tap("emotionIcon");
    player.tap("3");
    BattleServer::instance().sendMsg(RoomLine::write("halo"));
    for (const char* said : {"face", "bubble"}) player.waitFor(said, 1);
    auto& world = dynamic_cast<VersusWorld&>(*Navigator::instance().activeScreen());
    // Rival and place are read before the fight is over, since the place he holds now is the one
    // that Bimo must have afterwards.
    const Ref<PlayerData> rival = PlayerDataList::instance().getRobotData();
    const int place = rival->ranking;
    // With one point left the next hit ends the fight. The change is made inside the frame loop,
    // where the world is at work.
    FrameLoop::instance().run([&] { world.scene().controllerOf(Evening::robot)->setHp(1); });
    evening.shootRobot();
    player.waitFor(
        "the arena", [] { return !isOn("ROBOTBATTLEFIELD"); }, 60);

    evening.servers.run([&](standin::Stage& stage) {
        const standin::Account& bimo = *stage.world.named("Bimo");
        // A failed ASSERT leaves only this lambda, so the test goes on with the reward. It keeps
        // the next lines from reading an empty list.
        ASSERT_EQ(bimo.rankFights.size(), 1u);  // told once
        EXPECT_TRUE(bimo.rankFights[0].won);
        EXPECT_EQ(stage.world.player(bimo)->ranking, place);
    });
    player.tap("rankRewardBtn");
    player.waitFor("rewardBtn");
    EXPECT_FALSE(player.see("nobody"));  // who stands for an empty list
    player.seconds(1);
    player.tap("rewardBtn");
    EXPECT_FALSE(player.see("playerActions")) << "only a tap on the row opens them";
    // The name comes from the shop's data and not from a literal, so the test follows a change of
    // wording.
    player.waitFor("the reward", [&] { return player.reads(ShopDataList::instance().getSingleData(15, 1013)->name); });
    player.picture("reward");
}

}  // namespace
}  // namespace solvane
