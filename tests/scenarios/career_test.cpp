// A newcomer has the first lesson and then does what the game shows him: up to level 3, or to that which LEVEL names
// (./test --career), with the luck that SEED deals. He is never stuck, never without a reward for long, and no claim of
// his is refused.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "game/data/playerdatalist.h"
#include "platform/base/numbers.h"
#include "scenarios/follower.h"
#include "scenarios/missionways.h"

namespace solvane {
namespace {

TEST(Career, TheGameLeadsANewcomerUpTheLevels) {
    constexpr int longestWay = 12;  // fights from one reward to the next
    const char* asked = std::getenv("LEVEL");
    const int goal = asked ? toInt(asked) : 3;
    Follower bimo("career");
    bimo.start();
    if (const char* seed = std::getenv("SEED"))
        bimo.servers.run([&](standin::Stage& stage) { stage.world.seed(toInt(seed)); });
    bimo.learn("Bimo");
    bimo.claimAll();
    const PlayerData& self = selfData();
    for (int rewarded = 0; self.level() < goal;) {
        const std::string mission = bimo.takeNextStep();
        EXPECT_EQ(countedOtherwise(bimo.player, {MissionReport::minutesOnline}), "");
        const int claims = bimo.claimAll();
        if (claims > 0) rewarded = bimo.fights();
        std::printf("minute %3.0f, level %2d, fight %3d: %s, %d rewards\n", bimo.player.time->now / 60, self.level(),
                    bimo.fights(), mission.c_str(), claims);
        std::fflush(stdout);
        ASSERT_LE(bimo.fights() - rewarded, longestWay) << "nothing was earned for a long time";
    }
}

}  // namespace
}  // namespace solvane
