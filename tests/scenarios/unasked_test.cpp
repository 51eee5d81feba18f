// Dialogs that come by themselves, while a finger is on its way to something else, and those that it has asked for. How
// each of the game's does: sights_test.cpp.
#include <gtest/gtest.h>

#include "game/ui/systemtip.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/native/runtime.h"
#include "scenarios/itemsway.h"
#include "scenarios/unionist.h"
#include "servers/features/chat.h"

namespace solvane {
namespace {

using standin::Account;
using standin::Stage;

// Without a look at what has come.
void tapAtOnce(Player& player, std::string_view path) {
    Point place;
    const Node* node = player.see(path);
    // The assertion leaves only this helper. The calling test goes on, with the failure noted and
    // nothing touched.
    ASSERT_TRUE(node && findPlace(*node, place)) << path;
    // Press and release are sent apart, with frames between them, so that the button sees a whole
    // tap at the same point.
    for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
        FrameLoop::instance().run([&] { touchDisplays(1, phase, place.x, place.y); });
        player.frames();
    }
}

// Also when it has waited for the player in the town.
TEST(Unasked, AProposalIsNotAnsweredByTheTapThatWasOnItsWay) {
    Evening evening("unasked");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 20);
    player.seconds(1);
    for (const bool hasWaited : {false, true}) {
        // The flag is new in each round, so an answer to the first proposal can't count for the
        // second.
        bool isAnswered = false;
        evening.servers.run([&](Stage& stage) {
            // The hook hears of other requests too. As the result is or-ed in, a later one can't
            // wipe out an answer already seen.
            stage.faults.requested = [&](const std::string& what, std::uint32_t) { isAnswered |= what == "game 6004"; };
            const Account& suitor = *stage.world.find(stage.features.get<standin::ChatRules>().regulars().front());
            const fromGame::Proposal proposal{.uid = suitor.mid, .word = "Mau?"};
            const auto link = stage.game.linkOf(stage.world.named("Bimo"));
            hasWaited ? link->send(fromGame::ProposalsWaiting{{proposal}})
                      : link->send(fromGame::ProposalReceived{proposal});
        });
        // Only the waiting proposal gets a visit to the shop and back before its dialog is
        // awaited. The other has to come up without any tap.
        if (hasWaited) {
            openShop(player);
            player.tap("btnS_close");
        }
        player.waitFor("agreePopLayout/okBtn");
        // Five taps in quick succession fall into the time in which the new dialog takes none. It
        // must stay open after them, and no answer may have gone out.
        for (int i = 0; i < 5; ++i) {
            tapAtOnce(player, "agreePopLayout/okBtn");
            player.frames();
        }
        EXPECT_TRUE(player.see("agreePopLayout"));
        EXPECT_FALSE(isAnswered) << hasWaited;
        // The same tap counts a little later: the button is held back for a moment, not switched
        // off.
        player.seconds(0.3);
        tapAtOnce(player, "agreePopLayout/okBtn");
        player.seconds(0.5);
        EXPECT_FALSE(player.see("agreePopLayout"));
        EXPECT_TRUE(isAnswered);
        // The hook refers to isAnswered, which ends with this round, so it has to be taken out
        // first.
        evening.servers.run([](Stage& stage) { stage.faults = {}; });
    }
}

// Also when it first has to load its pictures, or to wait for a server.
TEST(Unasked, IsNothingThatATapHasOpened) {
    Evening evening("asked");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 20);
    // Requests now take 0.8 seconds, so dialogs that need an answer come well after the tap that
    // opened them.
    evening.servers.run([](Stage& stage) {
        stage.faults.otherwise = [](const std::string&, std::uint32_t) -> std::optional<standin::Fault> {
            return standin::Fault{.kind = standin::Fault::delay, .seconds = 0.8};
        };
    });
    // Taps as soon as the button can be touched, which is just when an unasked dialog would still
    // ignore it. The 1.5 seconds afterwards outlast the delay of 0.8, so the effect can be seen.
    const auto tapNext = [&](const char* button) {
        player.waitFor("a place to touch", [&] {
            Point place;
            const Node* node = player.see(button);
            return node && findPlace(*node, place);
        });
        tapAtOnce(player, button);
        player.seconds(1.5);
    };
    constexpr std::pair<const char*, const char*> ways[] = {
        {"emailBtn", "mailBox/btnS_close"}, {"jh", "weddingHall/closeBtn"}, {"gh", "applyUnionLayOut/btnS_close"}};
    for (const auto& [in, out] : ways) {
        player.tap(in);
        tapNext(out);
        // Had the quick tap been swallowed, the button for closing would still be there.
        EXPECT_FALSE(player.see(out)) << out;
        player.waitFor("yxdt");
    }
    enterUnion(player);
    openRoom(player, founding);
    player.type("createUnionLayOut/unionNameTF", "Api");
    player.tap("btnS_createByBYCoinBtn");
    // The union's hall also follows from a tap, though only after the server's answer, so its door
    // must open at the first touch.
    tapNext(UnionRoom::worship.door);
    EXPECT_TRUE(player.see(UnionRoom::worship.layout));
    evening.servers.run([](Stage& stage) { stage.faults = {}; });
}

// At the same place, with the same buttons.
TEST(Unasked, AQuestionThatFollowsAnotherTakesNoDoubleTap) {
    Evening evening("questions");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 20);
    Owner asker;
    int paid = 0;
    const Callback<> pay(&asker, [&] { ++paid; });
    // Yes to the first question puts up the second at the same place, where the other half of a
    // double tap would land on its yes and pay.
    SystemTip::instance().showSystemAlert("Beli?",
                                          {&asker, [&] { SystemTip::instance().showSystemAlert("Isi?", pay); }});
    player.seconds(0.5);
    player.tapTwice("btnYes");
    player.seconds(0.5);
    EXPECT_TRUE(player.reads("Isi?"));
    EXPECT_EQ(paid, 0);
    player.tap("btnYes");
    EXPECT_EQ(paid, 1);

    // What was awaited may come while an invitation is up.
    FrameLoop::instance().run([&] { SystemTip::instance().showSystemAlert("Ikut?", {&asker, [] {}}); });
    // After a second the invitation itself takes taps, so only the newly shown question can hold
    // back the one that follows.
    player.seconds(1);
    SystemTip::instance().showSystemAlert("Naikkan?", pay);
    player.frames(12);
    // This tap lands 12 frames after the question has changed: paid stays 1, and only the later
    // tap makes it 2.
    tapAtOnce(player, "btnYes");
    player.seconds(0.5);
    EXPECT_TRUE(player.reads("Naikkan?"));
    EXPECT_EQ(paid, 1);
    player.tap("btnYes");
    EXPECT_EQ(paid, 2);
}

}  // namespace
}  // namespace solvane
