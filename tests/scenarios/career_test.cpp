// A newcomer has the first lesson and then only follows the missions: up to level 2, or to that which LEVEL names
// (./test --career). He is never stuck, and no claim of his is refused.
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

#include "game/data/playerdatalist.h"
#include "platform/base/numbers.h"
#include "scenarios/follower.h"
#include "scenarios/missionways.h"

namespace solvane {
namespace {

TEST(Career, TheMissionsLeadANewcomerUpTheLevels) {
    const char* asked = std::getenv("LEVEL");
    const int goal = asked ? toInt(asked) : 2, mostTries = 2 * goal * goal;
    Follower bimo("career");
    bimo.start();
    bimo.learn("Bimo");
    bimo.claimAll();
    const PlayerData& self = PlayerDataList::instance().selfData();
    for (int tries = 0; self.level() < goal; ++tries) {
        ASSERT_LT(tries, mostTries) << "the missions lead no further";
        const int id = bimo.tryNextMission();
        std::printf("minute %3.0f, level %2d: %d %s\n", bimo.player.time->now / 60, self.level(), id,
                    mission(id).submissions.front().progress().c_str());
        std::fflush(stdout);
        EXPECT_EQ(countedOtherwise(bimo.player), "");
        bimo.claimAll();
    }
}

}  // namespace
}  // namespace solvane
