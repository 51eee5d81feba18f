#include "scenarios/mishaps.h"

#include "game/data/logindata.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "harness/patience.h"

namespace solvane {

using standin::Fault;

void Books::keepsBooks(Evening& evening, const std::vector<PlayersDeed>& deeds) {
    constexpr double quietSeconds = 30;
    const Mishap& mishap = GetParam();
    const std::uint32_t who = LoginData::instance().mid;
    evening.player.complaints.expectBadLine();
    for (const PlayersDeed& deed : deeds) {
        SCOPED_TRACE(deed.name + ", whose answer " + deed.answer + " is " + mishap.name);
        ASSERT_EQ(differences(evening.servers), "") << "before";
        evening.servers.fault(deed.answer, mishap.fault);
        FrameLoop::instance().run(deed.act);
        auto hasMet = [&] {
            bool left = false;
            evening.servers.run([&](standin::Stage& stage) { left = stage.faults.has(deed.answer); });
            return !left;
        };
        evening.player.waitFor("the answer " + deed.answer, hasMet, 5);
        auto setUp = [&](bool up) {
            evening.servers.run([&](standin::Stage& stage) {
                deed.answer.starts_with("copy") ? stage.copy.setUp(up) : stage.game.setUp(up);
            });
        };
        if (mishap.outage > 0) {
            setUp(false);
            evening.player.seconds(mishap.outage);
            setUp(true);
        }
        evening.player.seconds(quietSeconds);
        EXPECT_EQ(differences(evening.servers), "");
        EXPECT_EQ(LoginData::instance().mid, who) << "logged out";
    }
}

INSTANTIATE_TEST_SUITE_P(Mishaps, Books,
                         testing::Values(Mishap{"late", {.kind = Fault::delay, .seconds = outOfPatience + 4.5}},
                                         Mishap{"lost", {.kind = Fault::drop}},
                                         Mishap{"cut", {.kind = Fault::refuse}, 3},
                                         Mishap{"twice", {.kind = Fault::twice}}),
                         [](const auto& mishap) { return mishap.param.name; });

}  // namespace solvane
