// From the proposal through the ceremony to the divorce.
#include <gtest/gtest.h>

#include "game/battle/gameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/data/accountdata.h"
#include "game/items/backpack/goodsactions.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "game/ui/blockers.h"
#include "game/ui/soundmanager.h"
#include "harness/patience.h"
#include "platform/kit/navigator.h"
#include "platform/kit/textinput.h"
#include "scenarios/itemsway.h"
#include "scenarios/missionways.h"
#include "scenarios/socialways.h"
#include "servers/features/chat.h"
#include "servers/features/weddings.h"

namespace solvane {
namespace {

using standin::ItemCount;
using standin::Stage;
// Type and frame of the goods. A longer list gives a number as well, as {36, 1081, 3} does further
// down.
constexpr ItemCount proposalProp{36, 1071}, divorceProp{36, 1081}, roses{34, 1081}, bambooRing{4, 1012},
    silverRing{4, 1022};

const PlayerData& self() { return PlayerDataList::instance().selfData(); }
// A total over the bag and not the size of one pile, so goods that came in several gifts are added
// together.
int unitsOf(ItemCount kind) { return GoodsList::instance().getConsumeGoods(kind.typeID, kind.frameID).total; }
bool has(ItemCount kind) { return static_cast<bool>(GoodsList::instance().getGoodsById(kind.typeID, kind.frameID)); }

// To the current client's player.
void give(Evening& evening, ItemCount goods) {
    // The name is taken when the lambda is made, on the side of the current client. Inside the run
    // the work is done on the servers' world, which has to be told whose account is meant.
    evening.servers.run([&, name = self().babyName](Stage& stage) {
        standin::Account& account = *stage.world.named(name);
        // The goods are put into the account first and then announced to the client. The frames
        // after the run let the news arrive.
        stage.world.arrived(account, stage.world.giveAll(account, goods));
    });
    evening.player.frames(3);
}
// Sets the number on both sides. No message is sent, so without the second line the client would
// go on judging by its old number of coins.
void setCoins(Evening& evening, int coins) {
    evening.servers.run([&, name = self().babyName](Stage& stage) { stage.world.named(name)->coin = coins; });
    AccountData::instance().setKestuCoin(coins);
}
// Sends a message as if the server had thought of it, to the client that is current. The server's
// own rules have no part in it, so a test can tell of partners and letters that exist in no
// account.
template <class M>
void tell(Evening& evening, const M& message) {
    evening.servers.run(
        [&, name = self().babyName](Stage& stage) { stage.game.linkOf(stage.world.named(name))->send(message); });
    evening.player.frames(3);
}
void sayYes(Player& player) {
    player.seconds(0.4);  // the question grows
    player.tap("btnYes");
}
// Goes straight to the server's rules, for tests that start with a couple and need no proposal.
// The frames let both clients hear of it.
void engage(TwoFriends& two) {
    two.servers().run([](Stage& stage) {
        stage.features.get<standin::WeddingRules>().engage(*stage.world.named("Bimo"), *stage.world.named("Sari"));
    });
    two.frames(3);
}
// Checks what each client believes, not what the server knows. The partner is found with 1 - who,
// which needs the two to be numbered 0 and 1; for singles the partner must be 0.
void expectBoth(TwoFriends& two, int state) {
    two.frames(3);
    for (std::size_t who : {two.bimo, two.sari}) {
        two.as(who, [&](Player&) {
            EXPECT_EQ(self().marryState(), state);
            EXPECT_EQ(self().partnerID, state == FriendData::single ? 0 : two.uid[1 - who]);
        });
    }
}

// The servers' next run knows the couple too.
void expectWeddedWhenSaved(TwoFriends& two) {
    // A second set of servers is started from what the first has saved. The couple is asked for in
    // both orders, so a marriage that was kept for one side alone would be noticed.
    standin::Options options{.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_SOURCE "/build/package/3"};
    two.servers().run([&](Stage& stage) { options.saved = stage.save(); });
    standin::Servers(options).run([](Stage& stage) {
        const auto& rules = stage.features.get<standin::WeddingRules>();
        const standin::Account &bimo = *stage.world.named("Bimo"), &sari = *stage.world.named("Sari");
        EXPECT_TRUE(rules.areCouple(bimo, sari) && rules.areCouple(sari, bimo));
        for (const standin::Account* spouse : {&bimo, &sari}) EXPECT_EQ(rules.marryState(*spouse), FriendData::wedded);
    });
}

TEST(Wedding, FromTheProposalThroughTheCeremonyToADivorceByForce) {
    TwoFriends two("wedding");
    two.as(two.bimo, [&](Player& player) {
        // Enough for the prop that is bought in the next steps; the party is paid for from coins
        // that are set later.
        setCoins(two[two.bimo], 20);
        openWeddingHall(player);
        player.picture("hall-proposal");
        // Without the prop this button leads to the shop's dialog. Once the prop is in the bag,
        // the same button opens the letter.
        player.tap("popInfo/popBtn");
        player.tap("buyDlg/btnS_Buy");
        player.waitFor("the prop", [] { return has(proposalProp); });
        // Clears the toast that may still be up, so that the next wait can't be met by an old one.
        TextTip::instance().reset();
        player.tap("popInfo/popBtn");
        // The letter is checked in two steps: without words the first message comes, and with
        // words but nobody chosen the second.
        player.tap("popInputLayout/okBtn");
        waitForToast(player, "weddingTipMsg");
        player.type("wordInput", "Maukah kamu berbagi gula denganku, di musim hujan maupun kemarau?");
        player.tap("popInputLayout/okBtn");
        waitForToast(player, "weddingTipMsg1");
        player.tap("chooseBtn");
        player.waitFor(rowOf(two.uid[two.sari]));
        player.picture("chooser");
        // A touch beside the chooser closes it without a choice. The letter must take text again
        // afterwards.
        player.tapAt({100, 300});
        EXPECT_TRUE(dynamic_cast<TextInput&>(player.waitFor("wordInput")).editable());
        player.tap("chooseBtn");
        player.tap(rowOf(two.uid[two.sari]));
        player.picture("proposal");
        player.tap("popInputLayout/okBtn");
        // The prop is spent when the proposal goes out, before there is an answer.
        player.waitFor("the prop to go", [] { return !has(proposalProp); });
    });
    two.as(two.sari, [&](Player& player) {
        EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("popMan")).text(), "Bimo");
        player.picture("proposal");
        player.tap("agreePopLayout/okBtn");
        waitForToast(player, "weddingTip7");
    });
    two.as(two.bimo, [&](Player& player) { waitForToast(player, "weddingTip5"); });
    expectBoth(two, FriendData::engaged);

    two.as(two.bimo, [&](Player& player) {
        // Whoever is engaged can't propose again, and is told so instead of being sold another
        // prop.
        player.tap("popInfo/popBtn");
        waitForToast(player, "weddingTip1");
        for (const char* button : {"weddingBtn", "leftBtn", "rightBtn", "rightBtn", "rightBtn", "leftBtn"})
            player.tap(button);
        player.picture("hall-party");
        // Sets the coins afresh, orders the party that is shown and confirms the price.
        const auto pay = [&](int coins) {
            setCoins(two[two.bimo], coins);
            player.tap("weddingSprite/okBtn");
            sayYes(player);
        };
        // One coin short of the price of 1999: the order is refused and nothing is lost. The
        // second try has exactly enough, which is why the account holds 0 in the end.
        pay(1998);
        waitForToast(player, "kestybz");
        pay(1999);

        player.waitFor("weddingOpening");
        // The ceremony lies over the hall and must swallow these touches. If one got through, the
        // hall would be closed already when closeWeddingHall is called at the end.
        for (const char* moment : {"ceremony1", "ceremony2", "ceremony3"}) {
            player.seconds(0.7);
            player.picture(moment);
            player.tapAt({1162, 68});  // on the hall's close button
        }
        // The three rounds take about 3 * 0.7 = 2.1 seconds. The picture must not be up by then,
        // but has to come within the next 0.6.
        EXPECT_FALSE(player.see("jh2"));
        player.waitFor("jh2", 0.6);
        player.seconds(0.25);
        player.picture("ceremony4");
        player.seconds(2);
        // A quiet moment between two parts: the opening has gone, and neither the fireworks nor
        // the paper has begun.
        EXPECT_FALSE(player.see("weddingOpening") || player.see("firework") || player.see("colorpapers"));
        player.picture("ceremony5");
        EXPECT_TRUE(SoundManager::instance().bgChannel()->playing());
        player.waitFor("firework", 3);
        // Three touches in all. After the first, and 3.1 seconds of waiting, the closing words are
        // not on the screen; the second brings them at once; the third ends the ceremony.
        player.tapAt({682, 400});
        player.seconds(3.1);
        EXPECT_FALSE(player.reads(LangManager::t("weddingTip12")));
        player.tapAt({682, 400});
        EXPECT_TRUE(player.reads(LangManager::t("weddingTip12")));
        player.picture("ceremony6");
        player.tapAt({682, 400});
        // The button that orders the party has to go together with the ceremony, since this
        // couple's party has now been held.
        EXPECT_FALSE(player.see("ceremony") || player.see("weddingSprite/okBtn"));
        player.seconds(1);
        EXPECT_GT(SoundManager::instance().bgChannel()->volume(), 0.9) << "the town's music is back";
        closeWeddingHall(player);
        player.frames(2);
        // Closing the hall is what lets go of the effects and the pictures. The two frames before
        // give it time to do so.
        EXPECT_FALSE(player.see("weddingEffects"));
        EXPECT_FALSE(Assets::sAsset().texture("jh2") || Assets::sAsset().atlas("wedding"));
    });
    expectBoth(two, FriendData::wedded);
    expectWeddedWhenSaved(two);
    two.servers().run([](Stage& stage) { EXPECT_EQ(stage.world.named("Bimo")->coin, 0); });

    two.as(two.sari, [&](Player& player) {
        // Exactly the price of a divorce by force, as the 0 at the end shows.
        setCoins(two[two.sari], 555);
        openWeddingHall(player, "divorceBtn");
        player.picture("hall-divorce");
        player.tap("forceDivorceBtn");
        sayYes(player);
        waitForToast(player, "weddingTip10");
    });
    // Bimo was not asked and did nothing, yet his client has to show him as single too.
    expectBoth(two, FriendData::single);
    two.servers().run([](Stage& stage) { EXPECT_EQ(stage.world.named("Sari")->coin, 0); });
}

TEST(Wedding, ADivorceByAgreementTakesTheOthersYesAndWaitsForALogin) {
    TwoFriends two("divorce");
    engage(two);
    // Used for both requests. The toast is cleared for the waits that follow, and the frames at
    // the end let the request reach the server before the other client is looked at.
    const auto ask = [&](Player& player) {
        TextTip::instance().reset();
        player.tap("divorceInfo/popBtn");
        player.type("wordInput", "Kamu menghabiskan semua gulaku.");
        player.picture("request");
        player.tap("divorceInputLayout/okBtn");
        player.frames(3);
    };
    two.as(two.bimo, [&](Player& player) {
        give(two[two.bimo], {36, 1081, 3});
        openWeddingHall(player, "divorceBtn");
        player.tap("divorceBtnsGroup/divorceBtn");
        player.picture("hall-agreement");
        ask(player);
        // One of the three props was spent by asking. Her refusal later does not undo that, so the
        // second request can still be paid with the two that are left.
        EXPECT_EQ(unitsOf(divorceProp), 2);
    });
    two.as(two.sari, [&](Player& player) {
        player.waitFor("agreeDivorceLayout/okBtn");
        player.picture("request");
        tell(two[two.sari], fromGame::DivorceReceived{two.uid[two.bimo], "again"});  // as after a reconnection
        // Closing the request counts as a refusal. One answer also does for the repeated request,
        // so no second window may be waiting behind it.
        player.tap("agreeDivorceLayout/closeBtn");
        waitForToast(player, "weddingTip9");
        EXPECT_FALSE(player.see("agreeDivorceLayout"));
        tell(two[two.sari], fromGame::WeddingInfo{});  // no party is held
    });
    expectBoth(two, FriendData::engaged);

    // She is away while he asks again, so the server has to keep the request and deliver it at her
    // next login.
    two.as(two.sari, [&](Player&) { two[two.sari].logout(); });
    two.as(two.bimo, ask);
    two.as(two.sari, [&](Player& player) {
        two[two.sari].enter("Sari");
        // The login alone tells her who her partner is; nothing else has been sent since she came
        // back.
        EXPECT_EQ(self().partnerID, two.uid[two.bimo]);
        player.tap("agreeDivorceLayout/okBtn");
        waitForToast(player, "weddingTip8");
        // An answer about the couple's party that arrives after the divorce. It names both of
        // them, and must not bind them again.
        tell(two[two.sari], fromGame::WeddingInfo{two.uid[two.sari], two.uid[two.bimo], 1});  // asked for before that
    });
    expectBoth(two, FriendData::single);

    // The login has told of the first engagement, and the server tells of the second by the answer alone.
    two.as(two.sari, [&](Player&) {
        tell(two[two.sari], fromGame::ProposalReceived{{two.uid[two.bimo], 0, "Maaf!"}});
        tell(two[two.sari], fromGame::AnswerProposal{two.uid[two.bimo], ProposalVerdict::hasAccepted});
        EXPECT_EQ(self().marryState(), FriendData::engaged);
    });
}

TEST(Wedding, ProposalsWaitForTheHallAndShowOnlyAsText) {
    TwoFriends two("proposals");
    // Away while the proposal is made, so that it reaches her among the waiting ones at login.
    two.as(two.sari, [&](Player&) { two[two.sari].logout(); });
    two.as(two.bimo, [&](Player& player) {
        give(two[two.bimo], proposalProp);
        openBackpack(player);
        // Uses the prop from the bag instead of the wedding hall. It is run inside the frame loop,
        // where the game's own calls come from.
        FrameLoop::instance().run(
            [] { GoodsActions::instance().useProp(GoodsList::instance().getGoodsById(36, 1071)); });
        player.type("wordInput", std::string(160, 'W'));
        // Of 160 letters typed, 150 are kept.
        EXPECT_EQ(dynamic_cast<TextInput&>(player.waitFor("wordInput")).text().size(), 150u);
        player.tap("chooseBtn");
        player.tap(rowOf(two.uid[two.sari]));
        player.tap("popInputLayout/okBtn");
        player.frames(3);
    });
    // Cleared in the account here and in her client below. The sender's name in the letter can
    // then not come from her list of friends.
    two.servers().run([](Stage& stage) { stage.world.named("Sari")->friends.clear(); });
    two.as(two.sari, [&](Player& player) {
        Evening& evening = two[two.sari];
        FriendsList::instance().forget();
        evening.enter("Sari");
        EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("popMan")).text(), "Bimo");
        player.picture("longest");
        tell(evening, fromGame::ProposalsWaiting{{{two.uid[two.bimo], 0, "again"}}});  // as after a reconnection
        player.tap("agreePopLayout/cancelBtn");
        waitForToast(player, "weddingTip6");
        // Coming back to the hall is what brings up a letter that is waiting. If the repeated
        // proposal had been kept, it would show now.
        openShop(player);
        leaveShop(player);
        EXPECT_FALSE(player.see("agreePopLayout"));

        // The second letter holds a separator, a run of line breaks and a byte that is no valid
        // UTF-8. It must be shown as plain words, within the height that is checked below.
        tell(evening, fromGame::ProposalsWaiting{{{1, 0, "first"}, {2, 0, "a|parma2\n\n\n\n\n\n\n\n\n\xff last"}}});
        // The letter that came last is shown first, and each return to the hall brings one.
        for (const char* words : {"last", "first"}) {
            openShop(player);
            leaveShop(player);
            EXPECT_LE(player.waitFor("agreePopLayout/inputText").height(), 210);
            EXPECT_TRUE(player.reads(words));
            // A touch beside the letter puts it away without an answer, so nothing is sent and no
            // toast appears.
            player.tapAt({200, 400});
            player.frames(3);
            EXPECT_FALSE(player.see("agreePopLayout") || TextTip::instance().isUp());  // no answer has gone out
        }
        // Letters belong to an account. One that still waits when the account changes must not be
        // shown to the next.
        tell(evening, fromGame::ProposalsWaiting{{{1, 0, "for the last account"}}});
        SessionControl::instance().accountChanged.dispatch();
        openShop(player);
        leaveShop(player);
        EXPECT_FALSE(player.see("agreePopLayout"));
    });
    // Her refusal reached him although he did nothing after sending the letter.
    two.as(two.bimo, [&](Player& player) { waitForToast(player, "weddingTip3"); });
    expectBoth(two, FriendData::single);
}

TEST(Wedding, LettersGoThatCanNoLongerBeAnswered) {
    Evening evening("wedding-letters");
    Player& player = evening.player;
    evening.start();
    evening.enter("Sari", 10, 0, 1);
    // Two letters from the same sender, the newer on top. One answer settles both.
    tell(evening, fromGame::ProposalReceived{{7, 0, "Mau?"}});
    tell(evening, fromGame::ProposalReceived{{7, 0, "Sungguh!"}});
    player.seconds(0.7);
    EXPECT_TRUE(player.reads("Sungguh!"));
    player.tap("agreePopLayout/cancelBtn");
    // The letters were only told to the client and the server has no such proposal, so this is its
    // reply to the answer.
    waitForToast(player, "weddingTip4");
    EXPECT_FALSE(player.see("agreePopLayout")) << "the first of two letters that had one answer";

    // This letter lies open when the engagement arrives and has to close. The one from 9 comes
    // during the engagement and is held back, not thrown away: it appears at the end, when she is
    // single again.
    tell(evening, fromGame::ProposalReceived{{8, 0, "Aku juga"}});
    EXPECT_TRUE(player.see("agreePopLayout"));
    tell(evening, fromGame::MarryState{7, FriendData::engaged});
    tell(evening, fromGame::ProposalsWaiting{{{9, 0, "Atau aku?"}}});
    openShop(player);
    leaveShop(player);
    player.seconds(0.5);
    EXPECT_FALSE(player.see("agreePopLayout")) << "she is engaged";

    tell(evening, fromGame::DivorceReceived{7, "Maaf"});
    EXPECT_TRUE(player.see("agreeDivorceLayout"));
    // The partner has gone by force while the request is still open. There is nothing left to
    // answer, so it closes by itself.
    tell(evening, fromGame::Divorce{7, DivorceCode::divorced});
    EXPECT_FALSE(player.see("agreeDivorceLayout")) << "by force, without waiting for her";
    openShop(player);
    leaveShop(player);
    player.waitFor("the one who has come late", [&] { return player.reads("Atau aku?"); });
}

TEST(Wedding, AMarriageIsTheSameWhicheverMessagesTellOfIt) {
    Evening evening("wedding-words");
    Player& player = evening.player;
    evening.start();
    evening.enter("Sari", 10, 0, 1);
    // The partner is 7 in each case here, so only the state and the reason for the check are
    // passed in.
    const auto expect = [](int state, const char* why) {
        EXPECT_EQ(self().marryState(), state) << why;
        EXPECT_EQ(self().partnerID, 7u) << why;
    };
    // To either of the two, whether the state is told, too, or not; and for the second time with the same partner.
    for (int yes : {ProposalVerdict::hasAccepted, ProposalVerdict::wasAccepted}) {
        // Engaged and divorced first, so that the proposal below comes from a partner she has
        // already had. What the client remembers of the first time must not stand in the way.
        tell(evening, fromGame::MarryState{7, FriendData::engaged});
        tell(evening, fromGame::Divorce{7, DivorceCode::divorced});
        EXPECT_EQ(self().partnerID, 0u);
        tell(evening, fromGame::ProposalsWaiting{{{7, 0, "Maaf!"}}});
        openShop(player);
        leaveShop(player);
        player.waitFor("agreePopLayout/okBtn");
        player.seconds(0.7);
        // The server's reply is replaced by the bare verdict, and no MarryState comes with it. The
        // client has to become engaged from that one message.
        evening.servers.fault("game 6004",
                              {.kind = standin::Fault::say, .body = writeBody(fromGame::AnswerProposal{7, yes})});
        player.tap("agreePopLayout/okBtn");
        player.seconds(1);
        expect(FriendData::engaged, "by the answer alone");
        EXPECT_FALSE(LoadData::isUp()) << yes;
        tell(evening, fromGame::Marry{7, MarryCode::wedded});
        // A party numbered 0 comes after the marriage and must not turn the couple back into an
        // engaged one.
        tell(evening, fromGame::WeddingInfo{ownUid(), 7, 0});
        expect(FriendData::wedded, "a party that isn't named");
        tell(evening, fromGame::DivorceReceived{7, "Maaf"});
        player.seconds(0.7);
        // No reply comes to her refusal. The client must not put up a loading sign for it, as
        // nothing would take the sign down.
        evening.servers.fault("game 6042", {.kind = standin::Fault::drop});
        player.tap("agreeDivorceLayout/closeBtn");
        player.seconds(1);
        EXPECT_FALSE(LoadData::isUp()) << "only the partner is told that she has refused";
    }
}

TEST(Wedding, EachEngagementHasAPartyOfItsOwnInTheSameHall) {
    Evening evening("wedding-parties");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 10);
    setCoins(evening, 5000);
    openWeddingHall(player, "weddingBtn");
    tell(evening, fromGame::WeddingInfo{ownUid(), 0, -1});  // as some servers answer singles
    EXPECT_FALSE(player.see("weddingSprite/okBtn"));
    // Two engagements one after the other while the hall stays open. The second has to offer the
    // party again, at the first price of 99, and not carry over what the first one left.
    for (std::uint32_t bride : {7, 8}) {
        tell(evening, fromGame::AnswerProposal{bride, ProposalVerdict::wasAccepted});
        player.waitFor("weddingSprite/leftBtn", 1);
        EXPECT_TRUE(player.reads(LangManager::replace("weddingPrice", 99)));
        player.tap("weddingSprite/okBtn");
        // Arrives while the question about the price is still open, so the "yes" that follows is
        // given by a single.
        tell(evening, fromGame::Divorce{bride, DivorceCode::divorced});
        sayYes(player);  // to a party for which nobody is left
        waitForToast(player, "weddingTip11");
        // A party that is named for someone without a partner must not bring the choice back.
        tell(evening, fromGame::WeddingInfo{ownUid(), 0, 1});
        EXPECT_FALSE(player.see("weddingSprite/leftBtn"));
    }
    tell(evening, fromGame::WeddingInfo{ownUid(), 0, -1});
    const fromGame::WeddingInfo named{ownUid(), 9, 2};
    // The request for the party is answered twice with one that is already named. The button to
    // order it has to appear all the same.
    evening.servers.fault("game 6039", {.kind = standin::Fault::say, .body = writeBody(named), .times = 2});
    tell(evening, fromGame::AnswerProposal{9, ProposalVerdict::wasAccepted});
    player.waitFor("weddingSprite/okBtn", 1);
    // This code, too, makes the two a wedded couple, like the plain one.
    tell(evening, fromGame::Marry{9, MarryCode::celebrate});
    EXPECT_EQ(self().marryState(), FriendData::wedded);
}

// Some servers name the party that a couple has chosen before it is paid for.
TEST(Wedding, APartyThatIsNamedIsStillToBeHeld) {
    TwoFriends two("wedding-named");
    engage(two);
    two.as(two.bimo, [&](Player& player) {
        const fromGame::WeddingInfo named{two.uid[two.bimo], two.uid[two.sari], 2};
        // Set for three requests, so the named party can be told again after the connection has
        // been lost and taken up.
        two.servers().fault("game 6039", {.kind = standin::Fault::say, .body = writeBody(named), .times = 3});
        setCoins(two[two.bimo], 5000);
        openWeddingHall(player, "weddingBtn");
        // Takes the server down and brings it back. The client learns its state anew and must not
        // take the named party for one that has been held.
        for (bool up : {false, true}) {
            two.servers().run([&](Stage& stage) { stage.game.setUp(up); });
            player.seconds(5);
        }
        EXPECT_EQ(self().marryState(), FriendData::engaged);
        player.tap("weddingSprite/okBtn");
        // Both messages that could tell him of the marriage are dropped, twice each. Within the 20
        // seconds the client has to find out in some other way that it took place.
        for (const char* word : {"game 6006", "game 6038"})
            two.servers().fault(word, {.kind = standin::Fault::drop, .times = 2});
        sayYes(player);
        player.seconds(20);
        EXPECT_EQ(self().marryState(), FriendData::wedded) << "none of the words has come";
    });
    two.as(two.sari, [&](Player& player) {  // she was away
        player.seconds(5);
        EXPECT_EQ(self().marryState(), FriendData::wedded);
    });
}

TEST(Wedding, RefusalsAndUnknownCodesChangeNothing) {
    Evening evening("wedding-codes");
    evening.start();
    evening.enter("Bimo", 10);
    give(evening, proposalProp);
    give(evening, divorceProp);
    // The first argument only picks the type of the message, and its content is not used. Each
    // code is sent from partner 7, and an empty key stands for no toast. The toast is cleared
    // after each round, so that a silent code is not judged by the one before. State and props
    // must stay as they were.
    const auto check = [&]<class M>(M, const std::map<int, std::string>& toasts) {
        for (const auto& [code, key] : toasts) {
            tell(evening, M{7, code});
            TextTip& tip = TextTip::instance();
            EXPECT_EQ(tip.isUp() ? tip.text() : "", key.empty() ? "" : LangManager::t(key)) << M::id << " " << code;
            EXPECT_TRUE(self().marryState() == FriendData::single && has(proposalProp) && has(divorceProp));
            tip.reset();
        }
    };
    check(fromGame::Propose{}, {{1, "weddingTip0"}, {2, "jsonerror"}, {3, ""}, {4, "weddingTip1"}, {5, "weddingTip2"}});
    check(fromGame::AnswerProposal{}, {{0, ""}, {3, "weddingTip2"}, {4, "weddingTip1"}, {5, "weddingTip4"}, {8, ""}});
    check(fromGame::Divorce{}, {{0, "kestybz"}, {2, "weddingTip0"}, {3, ""}});

    Player& player = evening.player;
    openWeddingHall(player, "weddingBtn");
    // Checked with the hall open, unlike the messages above.
    check(fromGame::Marry{}, {{0, "weddingError"}});
    // A party with a number of its own, told to a single. The buttons can be used, but the order
    // is turned down because there is nobody to marry.
    tell(evening, fromGame::WeddingInfo{0, 0, 4});
    player.tap("rightBtn");
    player.tap("weddingSprite/okBtn");
    waitForToast(player, "weddingTip11");
    tell(evening, fromGame::WeddingInfo{0, 0, -1});
    EXPECT_FALSE(player.see("rightBtn") || player.see("weddingSprite/okBtn"));
    // An unknown code that still means a marriage, and without a toast. It stands last because
    // check() demands a single.
    tell(evening, fromGame::Marry{7, 2});
    EXPECT_EQ(self().marryState(), FriendData::wedded);
    EXPECT_FALSE(TextTip::instance().isUp());
}

// Also one that lies open when the fight begins. Whoever is asked is single, though nobody has told him.
TEST(Wedding, LettersWaitForTheEndOfAFight) {
    Evening evening("wedding-fight");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 10);
    // Needed for the request further down: only a partner can ask for a divorce.
    tell(evening, fromGame::MarryState{7, FriendData::engaged});
    evening.openRoom();
    player.tap("startButton");
    tell(evening, fromGame::ProposalReceived{{8, 0, "marry"}});
    // The letter opens in the room, after the start was tapped. It has to be gone when the fight's
    // own button appears.
    player.waitFor("agreePopLayout");
    player.waitFor("setButton", 60);
    tell(evening, fromGame::DivorceReceived{7, "leave"});
    EXPECT_FALSE(player.see("agreePopLayout") || player.see("agreeDivorceLayout"));
    evening.leaveFight();
    // The request for the divorce comes before the proposal. Each is put away with a touch beside
    // it, and going to the shop and back brings up the next.
    for (const char* letter : {"agreeDivorceLayout/inputText", "agreePopLayout/inputText"}) {
        player.waitFor(letter);
        player.tapAt({200, 400});
        player.frames(3);
        openShop(player);
        leaveShop(player);
    }
}

// On a 4:3 screen, and led by the guide.
TEST(Wedding, WhoPlaysAloneMarriesARobotAndSeesTheCeremonyAgain) {
    Evening evening("wedding-alone", {.width = 1024, .height = 768});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 13);
    // Waits until the guide's arrow points at each control in turn and then taps what it points
    // at, so a wrong order in the guide fails here.
    const auto follow = [&](std::initializer_list<const char*> controls) {
        for (const char* control : controls) {
            player.waitFor(std::string("the arrow on ") + control, [&] { return evening.pointedAt() == control; });
            player.seconds(0.3);  // an arrow is deaf at first
            evening.tapPointed();
        }
    };
    // The sex is the index: 0 for the boy, 1 for the girl. The chat's regulars must include both,
    // or one entry would stay 0.
    std::uint32_t robot[2] = {};  // a boy and a girl
    evening.servers.run([&](Stage& stage) {
        for (std::uint32_t mid : stage.features.get<standin::ChatRules>().regulars())
            robot[stage.world.find(mid)->babySex] = mid;
        // Replaces his friends by the two robots, so that the chooser offers both.
        stage.world.named("Bimo")->friends.assign(robot, robot + 2);
    });
    give(evening, proposalProp);
    // Just the price of the first party.
    setCoins(evening, 99);
    chooseMission(player, 1113);
    player.tap("goBtn");
    follow({"jh", "popBtn", "chooseBtn"});
    // The row is tapped by name, as the guide does not point at a friend. After the choice the
    // letter has words of its own, so it can be sent without typing.
    player.tap(rowOf(robot[0]));
    EXPECT_TRUE(player.reads(LangManager::t("marryMe")));
    follow({"okBtn"});
    // The boy is turned down and the letter stays open. The girl is then chosen in the same letter
    // and accepts without anybody playing her.
    waitForToast(player, "popTip0");
    for (const std::string& next : {std::string("chooseBtn"), rowOf(robot[1]), std::string("popInputLayout/okBtn")})
        player.tap(next);
    waitForToast(player, "weddingTip5");
    closeWeddingHall(player);
    chooseMission(player, 1114);
    player.tap("goBtn");
    follow({"jh", "weddingBtn", "rightBtn"});
    EXPECT_EQ(evening.pointedAt(), "okBtn");
    // The guide has led one party further than 99 coins can pay for, so he goes back to the first
    // before he orders.
    for (const char* next : {"leftBtn", "weddingSprite/okBtn"}) player.tap(next);
    sayYes(player);
    // The hall's pressed building has this name too.
    EXPECT_GE(dynamic_cast<Picture&>(player.waitFor("jh1")).texture()->width(), 1365);
    player.seconds(6);
    player.picture("ceremony");
    for (int taps = 0; taps < 2; ++taps) player.tapAt({682, 400});
    closeWeddingHall(player);

    openWeddingHall(player, "weddingBtn");
    // Once wedded there is no party left to choose. The same button now shows the ceremony again,
    // without asking for a price, as he has no coins left.
    EXPECT_FALSE(player.see("rightBtn"));
    player.picture("wedded");
    player.tap("weddingSprite/okBtn");
    player.waitFor("jh1");
    player.waitFor("firework");
    // Leaves in the middle of the ceremony, from inside the frame loop. The window, the fireworks
    // and the pictures must go although nobody has closed the hall.
    FrameLoop::instance().run([] { SessionControl::instance().logout(); });
    player.seconds(1);
    EXPECT_FALSE(player.see("ceremony") || player.see("firework") || Assets::sAsset().texture("jhman1"));
}

TEST(Wedding, ARingAndRosesBecomeAFinerRingOnce) {
    Evening evening("rings");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 1);
    openWeddingHall(player, "exchangeBtn");
    player.picture("hall");
    // Tries the exchange and checks which goods are named as missing. The toast is read at once,
    // so the client decides this without asking the server.
    const auto lacks = [&](const char* goods) {
        player.tap("exchange0/rewardBtn");
        EXPECT_EQ(TextTip::instance().text(), LangManager::replace("exchangeRingTip2", goods));
        TextTip::instance().reset();
    };
    lacks("Cincin Bambu");
    give(evening, bambooRing);
    // The 200 roses with the mark do not count, and the other 98 are one short of the 99 needed.
    // With 52 more there are 98 + 52 = 150.
    give(evening, {34, 1081, 200, true});
    give(evening, {34, 1081, 98});
    lacks("Mawar");
    give(evening, {34, 1081, 52});

    // The reply is late: a second touch asks for nothing, and the bag is right before it comes.
    evening.servers.fault("game 3226", {.kind = standin::Fault::delay, .seconds = outOfPatience + 1.5});
    player.tap("exchange0/rewardBtn");
    EXPECT_FALSE(player.tryTap("exchange0/rewardBtn"));
    waitForToast(player, "goodsNoAnswer");
    closeWeddingHall(player);
    player.waitFor(
        "the finer ring", [] { return has(silverRing); }, 1.5);
    // Time for a second reply, if the touch that was refused had asked for one after all.
    player.seconds(5);
    EXPECT_TRUE(has(silverRing) && !has(bambooRing));
    // 150 - 99 = 51: the roses were taken once, and the 200 with the mark are not in the total.
    EXPECT_EQ(unitsOf(roses), 51);
}

TEST(Wedding, AVictoryBesideThePartnerCountsForTheMissions) {
    // Takes the place of the client's reports and counts them by action, whatever the other three
    // numbers are.
    struct Reports : MissionReport {
        void report(int action, int, int, int) override { ++counts[action]; }
        std::map<int, int> counts;
    };
    TwoFriends two("couple");
    engage(two);
    // The callback returns a std::ref, so what comes out is the object that the client now owns
    // and not a copy whose counts would stay empty. It is put in before the fight starts, so that
    // nothing is missed.
    Reports& reports = two.as(two.bimo, [](Player& player) {
        for (const char* next : {"yxdt", "createRoomBtn", "choice1", "choice3", "btnS_btHallCreateButton"})
            player.tap(next);
        player.waitFor("startButton");
        return std::ref(player.client.use<MissionReport>(std::make_unique<Reports>()));
    });
    two.as(two.sari, [](Player& player) {
        for (const char* next : {"yxdt", "refreshBtn", "joinButton", "readyButton"}) player.tap(next);
    });
    // Her readiness has to reach his client before he can start.
    two.frames(30);
    two.as(two.bimo, [](Player& player) { player.tap("startButton"); });
    // Null outside a battle, or if no fighter holds the seat. The calls below rely on the wait for
    // the battlefield and the two seconds after it.
    const auto fighter = [](int seat) {
        auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
        return world ? dynamic_cast<CharacterCtrl*>(world->scene().controllerOf(seat)) : nullptr;
    };
    two.wait("the fight", [&] { return two.isOn(two.bimo, "ROBOT_2VS2_BATTLEFIELD"); });
    two.seconds(3);
    two.as(two.bimo, [&](Player&) {
        FrameLoop::instance().run([&] {
            // The couple has the first two seats and the robots have 2 and 3. With both robots at
            // 0 the side of the couple wins.
            for (int robot : {2, 3}) fighter(robot)->setHp(0);
        });
    });
    two.wait("the victory", two.bimo, [&](Player&) { return reports.counts[MissionReport::coupleFightWon] > 0; });
    // The fight counts as played and as won, once each, even though the wait above has looked at
    // the counts many times.
    EXPECT_EQ(reports.counts[MissionReport::coupleFightPlayed], 1);
    EXPECT_EQ(reports.counts[MissionReport::coupleFightWon], 1);
}

}  // namespace
}  // namespace solvane
