// The rules of a stage for one player that need no screen.
#include <gtest/gtest.h>

#include <set>

#include "game/copies/single/copyprize.h"
#include "game/copies/single/mirror.h"
#include "game/copies/single/waves.h"
#include "platform/client.h"

namespace solvane {
namespace {

// The first wave comes at once. While its monsters live, two beginnings of their turn pass in vain
// and the third brings the next wave.
TEST(Waves, ComeWholeWhenNoneLivesOrTheRestIsOver) {
    const CopyMonster row{7, 5, 2, 2, {}};
    Waves waves;
    EXPECT_TRUE(waves.take(row));
    for (bool isDue : {false, false, true}) {
        waves.monstersTurnBegun();
        EXPECT_EQ(waves.take(row), isDue);
    }
    // Two come with each wave, so four live when the dying starts, and the fourth death calls the
    // third wave. It comes whole, which makes 2 + 2 + 2 = 6; the row is then used up, and the last
    // two deaths bring nobody.
    for (bool isDue : {false, false, false, true, false, false}) {  // of five, six come
        waves.died(row.roleid);
        EXPECT_EQ(waves.take(row), isDue);
    }
}

TEST(CopyPrize, StarsGoByTheTime) {
    // Both limits belong to the lower grade: 90 seconds give two stars and 150 give one.
    for (const auto& [seconds, stars] : {std::pair(89.9, 3), {90, 2}, {149.9, 2}, {150, 1}})
        EXPECT_EQ(CopyPrize::getGrade(seconds), stars);
}

TEST(MirrorPlan, FollowsTheFirstRuleThatFits) {
    Client client;
    Client::Scope here(client);
    using Places = std::vector<std::set<double>>;  // what each of its skills may be
    const std::set<double> few{0, 1, 3}, more{0, 1, 3, 5}, all{0, 1, 3, 5, 6, 7, 8};
    // Where the plan is to walk, the goal lies 100 from the fourth number, on the side of the
    // third: 725 + 100 = 825 and 725 - 100 = 625. Where that would give 50 or 1250, the other side
    // is taken, hence 250 and 1050.
    const std::tuple<MirrorPlan::Situation, Places, std::optional<double>> cases[] = {
        {{10, 100, 400, 700, 2}, {{10}}, {}},
        {{19, 100, 400, 450}, {{11}, {99}, few, few}, {}},
        {{49, 100, 400, 1200}, {{11}, few, few}, {}},
        {{100, 100, 400, 1101}, {{10}}, {}},
        {{100, 100, 400, 1101, 0, true}, {all, all}, {}},
        {{100, 100, 800, 725}, {}, 825},
        {{100, 100, 700, 725}, {}, 625},
        {{100, 100, 90, 150}, {}, 250},
        {{100, 100, 1200, 1150}, {}, 1050},
        {{76, 100, 400, 700}, {all}, {}},
        {{75, 100, 400, 700}, {more, more, more}, {}}};
    for (const auto& [situation, expected, walkTo] : cases) {
        Places seen(expected.size());
        // The skills are drawn by chance, so many plans are made for one situation: every
        // permitted value has to turn up, and no other may.
        for (int i = 0; i < 400; ++i) {
            const MirrorPlan plan = MirrorPlan::of(situation);
            ASSERT_EQ(plan.walkTo, walkTo);
            // This check must stop the test, as the loop below uses the same index for both lists.
            ASSERT_EQ(plan.skills.size(), seen.size());
            for (std::size_t k = 0; k < seen.size(); ++k) seen[k].insert(plan.skills[k]);
        }
        EXPECT_EQ(seen, expected);
    }
}

}  // namespace
}  // namespace solvane
