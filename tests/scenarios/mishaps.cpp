/*
 * Puts each deed of a table through the mishap of the running test and compares the books of
 * client and servers around it. keepsBooks takes one of three ways: suffer spoils the answer on
 * the line, refuse makes the server say no, and otherwise the deed just runs. After a quiet while
 * the books have to agree again. The rows share one Evening and one account, which is found by the
 * client's own LoginData, so nobody may log out in between.
 */
#include "scenarios/mishaps.h"

#include <bit>

#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "harness/patience.h"

namespace solvane {

using standin::Fault;

namespace {

constexpr double quietSeconds = 30;
constexpr int inTheBag = 1;  // or worn

// For as long as it lives the player has neither money nor goods, energy nor rank, and the client hasn't heard of it.
class SilentLoss {
  public:
    explicit SilentLoss(Evening& evening) : evening_(evening) {
        atServer([this](standin::Account& account) {
            // The whole account is copied before anything is taken, and the destructor puts the
            // whole copy back. Whatever the server changes in the account meanwhile is therefore
            // undone as well.
            before_ = account;
            account.gold = account.coin = account.contribution = 0;
            account.energy = account.vipLevel = 0;
            std::erase_if(account.goods, [](const auto& item) { return item.second.position <= inTheBag; });
            account.worn.clear();
            account.props.clear();
            account.weapons.clear();
        });
    }
    ~SilentLoss() {
        atServer([this](standin::Account& account) { account = before_; });
    }

  private:
    void atServer(const std::function<void(standin::Account&)>& deed) {
        evening_.servers.run(
            [&, mid = LoginData::instance().mid](standin::Stage& stage) { deed(*stage.world.find(mid)); });
    }

    Evening& evening_;
    standin::Account before_;
};

// For no reason. Web servers do so whatever they are asked.
bool refuseForNothing(Evening& evening, const PlayersDeed& deed) {
    // The case of the first letter decides: "GameMember.getMissionPrize" belongs to the web, "game
    // 8001" to the game server.
    const bool isOfTheWeb = deed.answer.starts_with("Game") || deed.answer.ends_with(".php");
    evening.servers.run([&](standin::Stage& stage) {
        if (isOfTheWeb) stage.gateway.refused = deed.answer;
        if (deed.refuse) deed.refuse(stage);
    });
    // False means that no way to refuse was found. The caller then has to take away what the deed
    // would cost.
    return isOfTheWeb || deed.refuse;
}

void suffer(Evening& evening, const PlayersDeed& deed, const Mishap& mishap) {
    // Set before the deed runs, so that the first answer of this name meets it.
    evening.servers.fault(deed.answer, *mishap.fault);
    FrameLoop::instance().run(deed.act);
    auto hasMet = [&] {
        bool left = false;
        // A fault that is no longer in the list has met its answer. Waiting for that keeps the
        // outage from starting too early, when it would hit the request and not the time after.
        evening.servers.run([&](standin::Stage& stage) { left = stage.faults.has(deed.answer); });
        return !left;
    };
    evening.player.waitFor("the answer " + deed.answer, hasMet, 5);
    if (mishap.outage == 0) return;
    auto setUp = [&](bool up) {
        evening.servers.run([&](standin::Stage& stage) {
            // Whatever doesn't begin with "copy" takes down the game server, answers of the web
            // included.
            deed.answer.starts_with("copy") ? stage.copy.setUp(up) : stage.game.setUp(up);
        });
    };
    setUp(false);
    evening.player.seconds(mishap.outage);
    setUp(true);
}

}  // namespace

void Books::refuse(Evening& evening, const PlayersDeed& deed) {
    const bool isForNothing = refuseForNothing(evening, deed);
    {
        // The loss lasts to the end of this block. The goods have to be back before client and
        // servers are compared below.
        std::optional<SilentLoss> loss;
        if (!isForNothing) loss.emplace(evening);
        // Taken after the loss, as the books have to be compared with the robbed account and not
        // with the full one.
        const std::string before = booksOfServers(evening.servers);
        FrameLoop::instance().run(deed.act);
        // Gives the request time to reach the server while the goods are still away.
        evening.player.seconds(1);
        EXPECT_EQ(booksOfServers(evening.servers), before) << "it was to be refused";
    }
    if (!isForNothing) PendingChanges::instance().markStale(Holding::all);  // the refusal may have told of the loss
    evening.player.seconds(isForNothing ? 3 : quietSeconds);                // or was silence
    EXPECT_EQ(differences(evening.servers), "") << "refused";
    // What was taken is back by now, so this time the deed should succeed. keepsBooks then
    // compares the books that it leaves.
    if (deed.refusal == PlayersDeed::thenAgain) FrameLoop::instance().run(deed.act);
}

void Books::keepsBooks(Evening& evening, const std::vector<PlayersDeed>& deeds) {
    const Mishap& mishap = GetParam();
    const std::uint32_t who = LoginData::instance().mid;
    evening.player.complaints.expectBadLine();
    for (const PlayersDeed& deed : deeds) {
        SCOPED_TRACE(deed.name + ", whose answer " + deed.answer + " is " + mishap.name);
        // Stops the whole table, since a difference left by one deed would otherwise be blamed on
        // the next.
        ASSERT_EQ(differences(evening.servers), "") << "before";
        Owner ear;
        Holdings stale = 0;
        // Gathers the parts that the client marks as stale during this deed. The set starts empty
        // for each row.
        PendingChanges::instance().stale.add(&ear, [&](Holdings parts) { stale |= parts; });
        if (mishap.fault) {
            suffer(evening, deed, mishap);
        } else if (mishap.isRefusal && deed.refusal != PlayersDeed::never) {
            refuse(evening, deed);
        } else {
            FrameLoop::instance().run(deed.act);
        }
        evening.player.seconds(quietSeconds);
        // All comes with the answer or by itself, but for one thing at most that the server doesn't tell.
        if (!mishap.fault && !mishap.isRefusal) {
            // Each part is one bit: 0100 passes as one part, 0110 fails as two.
            EXPECT_LE(std::popcount(stale), 1) << stale << " is asked for on a good line";
        }
        // Comes after the count above, to which it would otherwise add a part of its own.
        PendingChanges::instance().markStale(Holding::missions);  // the button's dialog would have counted for them
        evening.player.seconds(2);
        EXPECT_EQ(differences(evening.servers), "");
        EXPECT_EQ(LoginData::instance().mid, who) << "logged out";
    }
}

// The names become part of the tests' names, for which GoogleTest allows letters, digits and
// underscores and wants no two alike. "late" answers 4.5 seconds after the client has given up,
// and "cut" is followed by 3 seconds without a line.
INSTANTIATE_TEST_SUITE_P(Mishaps, Books,
                         testing::Values(Mishap{"none", {}},
                                         Mishap{"late", Fault{.kind = Fault::delay, .seconds = outOfPatience + 4.5}},
                                         Mishap{"lost", Fault{.kind = Fault::drop}},
                                         Mishap{"cut", Fault{.kind = Fault::refuse}, 3},
                                         Mishap{"twice", Fault{.kind = Fault::twice}}, Mishap{"refused", {}, 0, true}),
                         [](const auto& mishap) { return mishap.param.name; });

}  // namespace solvane
