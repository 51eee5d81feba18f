// The stages for one player can be won by an ant of their level. One of each kind is played; STAGES="1 2 …" names
// others, as ./test --stages does for all.
#include <gtest/gtest.h>

#include <sstream>

#include "platform/base/numbers.h"
#include "scenarios/raider.h"
#include "servers/table.h"

namespace solvane {
namespace {

std::vector<int> chosenStages() {
    const char* named = std::getenv("STAGES");
    std::istringstream list(named ? named : "4 6 16 29 35 59");  // eggs, gate, an eye, spiders, mirror, sprites
    return {std::istream_iterator<int>(list), {}};
}

int levelOf(int stage) {
    for (const standin::TableRow& row : standin::readTable(SOLVANE_SOURCE "/res/tables/stages.tsv")) {
        if (toInt(row.at("stage")) == stage) return toInt(row.at("level"));
    }
    return 0;
}

class Stages : public testing::TestWithParam<int> {};

TEST_P(Stages, CanBeWonAtItsLevelAndNotInPassing) {
    const int stage = GetParam();
    Raider raider("stage" + std::to_string(stage), levelOf(stage));
    raider.openStage(stage);
    ASSERT_TRUE(raider.awaitTurn());
    raider.player.picture("begun");
    const int turns = raider.fight();
    raider.player.picture("over");
    const SelfCharacterCtrl& self = raider.self();
    std::printf("stage %d at level %d: %d turns, %.0f s, %d %% of health left\n", stage, levelOf(stage), turns,
                raider.world().timePass(), 100 * std::max(0, self.hp()) / self.maxHp());
    EXPECT_EQ(raider.world().allMonsters(), 0);
    raider.player.waitFor("the stars", [] { return CopyList::instance().currentCopyData->owner_grade > 0; });
    EXPECT_GT(turns, 1);
}

INSTANTIATE_TEST_SUITE_P(Copy, Stages, testing::ValuesIn(chosenStages()), testing::PrintToStringParamName());

}  // namespace
}  // namespace solvane
