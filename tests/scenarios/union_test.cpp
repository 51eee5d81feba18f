// Finding, founding and running a union.
#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/wallet.h"
#include "game/social/chat/chatlist.h"
#include "platform/native/extension.h"
#include "scenarios/socialways.h"
#include "scenarios/unionist.h"

namespace solvane {
namespace {

using standin::Stage;

// Searches the list's items and not the rows in view, so a member further down is found as well.
// The first of that name is tapped. If there is none, the failure is noted but the calling test
// goes on.
void chooseMember(Player& player, const std::string& ant) {
    List& members = listAt(player, "members");
    for (int i = 0; i < members.size(); ++i) {
        if (members.item(i).as<Ref<PlayerData>>()->babyName == ant) return tapRow(player, "members", i);
    }
    FAIL() << ant << " isn't listed";
}

// Puts the whole channel into one text, a line for each message, so that a single comparison
// covers speakers, words, order and anything that shouldn't be there. A channel without messages
// gives an empty text.
std::string said(ChatChannel channel) {
    std::string lines;
    for (const ChatData& line : ChatList::instance().getListData(channel)) lines += line.name + ": " + line.msg + "\n";
    return lines;
}

TEST(Union, IsFoundedGivenToRaisedAndDismissed) {
    Evening evening("union-found");
    Player& player = evening.player;
    evening.start();
    // The account is made on the server before the client enters, because the sums below depend on
    // what it owns: founding takes all 200000 of the gold, and of the 800 coins 750 are given away
    // and 50 stay.
    evening.servers.run([device = "1 " + deviceIdentifier("")](Stage& stage) {
        standin::Account& bimo = stage.world.login(device);
        stage.world.giveRole(bimo, "Bimo", 0);
        stage.world.furnish(bimo, 15);
        bimo.gold = 200000;
        bimo.coin = 800;
    });
    evening.enter("Bimo");
    enterUnion(player);
    EXPECT_FALSE(player.see("chatBtn"));
    // Listening has to begin before the founding, or its reports would be missed. The reference
    // shows whatever is added later.
    const auto& reports = HeardReports::listen(player);
    openRoom(player, founding);
    player.picture("create");
    // Each name is refused with a toast of its own while the dialog stays open. None of them may
    // cost gold, as there is just enough for the one founding that follows.
    const std::pair<const char*, const char*> badNames[] = {
        {"  ", "unionNameCon"}, {"Semut Api", "unionCreateErrorTip2"}, {"AnakKebun", "UnionNameIsWrong"}};
    for (const auto& [name, key] : badNames) {
        retype(player, "createUnionLayOut/unionNameTF", name);
        player.tap("btnS_createByCoinBtn");
        expectToast(player, key);
    }
    // Blanks around a name are cut off, whereas the one within "Semut Api" made it invalid.
    retype(player, "createUnionLayOut/unionNameTF", " WWWWWWWWWWWWWWWW ");
    player.tap("btnS_createByCoinBtn");
    expectToast(player, "createUnionOK");
    awaitDialog(player, "unionMainLayOut");
    EXPECT_EQ(AccountData::instance().gameGold(), 0);
    EXPECT_EQ(textOf(player, "unionNameTF"), "WWWWWWWWWWWWWWWW");
    EXPECT_TRUE(player.see("chatBtn"));
    player.picture("longest-name");
    openChat(player);
    // While the chat is open, the hall's title and its way back must not show.
    EXPECT_FALSE(player.see("unionMainTitle") || player.see("btnS_unionBack"));
    closeWindow(player, "chatRoom");
    // The founding must be reported exactly once. For the joining, one report or more will do.
    EXPECT_EQ(std::ranges::count(reports, MissionReport::unionCreated), 1);
    EXPECT_TRUE(std::ranges::count(reports, MissionReport::unionJoined));

    // An empty fund leads to the donation.
    player.tap("btnS_unionLevelBtn");
    sayYes(player);
    expectToast(player, "noContributor");
    awaitDialog(player, donation.layout);
    player.type("numTF", "750");
    player.tap("btnS_unionManagerSubmitBtn");
    expectToast(player, "endowOK");
    EXPECT_EQ(myContribution(), 750);
    // The new balance may come later than the toast, so it is awaited and not read at once.
    player.waitFor(
        "the coins that are left", [] { return AccountData::instance().kestuCoin() == 50; }, 1);
    player.tap("donatePos");
    player.type("numTF", "9000");
    // A touch elsewhere leaves the field, and 9000 is cut to the 750 that the player has. The
    // texts then read 750 to give, 0 left for himself, and 0+750 for the union.
    player.tapAt({682, 470});
    EXPECT_EQ(textOf(player, "numTF") + " " + textOf(player, "personTF") + " " + textOf(player, "unionTF"),
              "750 0 0+750");
    player.tap("btnS_unionManagerSubmitBtn");
    expectToast(player, "endowOK");
    player.tap("btnS_unionManagerSubmitBtn");  // nothing is left
    expectToast(player, "yourContributorLess");
    closeRoom(player, donation);
    // The button that led to the donation before now raises the level, since the fund holds 750.
    player.tap("btnS_unionLevelBtn");
    sayYes(player);
    expectToast(player, "uplevelOK");
    EXPECT_EQ(textOf(player, "LevelTF"), "2");
    // The new level has used up the whole 750: neither the fund nor the player's own contribution
    // keeps any of it.
    EXPECT_EQ(myUnion().cdevote + myContribution(), 0);

    // Robots have applied meanwhile. Those who were dealt with aren't sent again.
    evening.servers.run([](Stage& stage) { stage.pass(20); });
    openRoom(player, UnionRoom::office);
    openRoom(player, applications);
    // The rows below are reached by their number, so the test stops here if there aren't three.
    ASSERT_EQ(listAt(player, "listPos").size(), 3);
    // All three are ticked and the first is unticked again, so the refusal takes two and leaves
    // one. That one has no tick, which is why accepting only asks for a choice.
    player.tap("allPos");
    tapRow(player, "listPos", 0, "tickPos");
    player.tap("btnS_unionManagerApplyListDel");
    expectToast(player, "refuseOK");
    EXPECT_EQ(listAt(player, "listPos").size(), 1);
    player.tap("btnS_unionManagerApplyListOk");
    expectToast(player, "selectUnionMember");
    closeRoom(player, applications);
    EXPECT_EQ(textOf(player, "unionManagerApplyNumTF"), "1");

    // The chairman is the only member, so his leaving would end the union, and the question has to
    // say so.
    player.tap("btnS_unionManagerExitBtn");
    EXPECT_TRUE(player.reads(LangManager::t("dismissUnion")));
    sayYes(player);
    awaitDialog(player, "applyUnionLayOut");
    EXPECT_FALSE(player.see(UnionRoom::office.layout) || player.see("chatBtn"));
    EXPECT_EQ(listAt(player, "unionList").size(), 5);
    EXPECT_TRUE(player.see("noneAsked"));
}

TEST(Union, SomebodyAloneAppliesIsInvitedAndFindsCompany) {
    Evening evening("union-alone");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 20);
    // With the robots at rest, the numbers of invitations and messages below change only through
    // the test itself.
    evening.servers.run([](Stage& stage) { unionsOf(stage).robotsAct = false; });
    enterUnion(player);
    tapRow(player, "unionList", 2, "btnS_applyUnionBtn");
    expectToast(player, "applyOK");
    EXPECT_EQ(textOf(player, "applyList/unionNameTF"), "SayapCapung");
    // A second application to the same union is refused while the first one stands.
    tapRow(player, "unionList", 2, "btnS_applyUnionBtn");
    expectToast(player, "unionErrorTip1");
    player.picture("list");

    // The gateway may name a union's own titles, and leave out what stays.
    auto wanted = listAt(player, "unionList").item(2).as<UnionListItemModel>();
    EXPECT_EQ(wanted.honorName.fir, LangManager::t("chairman"));
    // Only title 1 is named here, so the first changes to "Ratu" and the fourth keeps its default.
    // The chairman's number comes as text and has to be read as 12.
    wanted.createData({{"captainmid", "12"}, {"conf", {{"1", "Ratu"}}}});
    EXPECT_EQ(wanted.honorName.fir, "Ratu");
    EXPECT_EQ(wanted.honorName.four, LangManager::t("commonMember"));
    EXPECT_EQ(wanted.captionmid, 12u);
    EXPECT_EQ(wanted.cname, "");
    // The cid wasn't in the data above and must have stayed as it was, for the cancelling relies
    // on it. That the same union can then be applied to again shows that it did.
    FrameLoop::instance().run([&] { UnionManager::getInstance().cancelApplyUnion(wanted.cid); });
    player.seconds(0.5);
    tapRow(player, "unionList", 2, "btnS_applyUnionBtn");
    expectToast(player, "applyOK");

    // Looks the badge up anew at each call instead of keeping the node, which may be replaced when
    // the number changes. It is the last child of the door, and its own last child is the text.
    auto badge = [&] { return dynamic_cast<Group&>(player.waitFor(invitations.door)).at(-1); };
    auto badgeText = [&] { return dynamic_cast<TextBox&>(*dynamic_cast<Group&>(*badge()).at(-1)).text(); };
    EXPECT_EQ(badgeText(), "2");
    evening.servers.run([](Stage& stage) {  // another one comes meanwhile
        // The third invitation is written straight into the server's data. The badge has said 2,
        // and the list has to show 3 as soon as the room is opened.
        standin::Union& group = std::prev(unionsOf(stage).all().end())->second;
        group.invitations[stage.world.named("Bimo")->mid] = group.chairman();
    });
    openRoom(player, invitations);
    EXPECT_EQ(listAt(player, "listPos").size(), 3);
    tapRow(player, "listPos", 1);
    player.picture("invitations");
    player.tap("btnS_refuseInviteBtn");
    player.waitFor("one invitation less", [&] { return badgeText() == "2"; });
    // The refusal has also taken the choice away, so accepting brings only a toast until another
    // row is tapped.
    player.tap("btnS_acceptInviteBtn");
    expectToast(player, "unionInvitedTip0");
    tapRow(player, "listPos", 0);
    player.tap("btnS_acceptInviteBtn");
    expectToast(player, "unionInvitedTip1");
    awaitDialog(player, "unionMainLayOut");
    EXPECT_EQ(textOf(player, "unionNameTF"), "RangrangSakti");
    // He has joined as an ordinary member, so the button answers with a toast and asks no
    // question.
    player.tap("btnS_unionLevelBtn");
    expectToast(player, "canUplevelUnion");

    openRoom(player, UnionRoom::board);
    openRoom(player, writing);
    player.type("unionSendMessageLayOut/titleTF", "Halo, semua");
    player.type("contentTF", "Salam kenal dari Bimo");
    player.tap("btnS_unionSendMessageBtn");
    expectToast(player, "unionMessageTip0");
    // The comma is all that changes between the two attempts, so it alone is what the first one
    // was refused for.
    retype(player, "unionSendMessageLayOut/titleTF", "Halo semua");
    player.picture("writing");
    player.tap("btnS_unionSendMessageBtn");
    player.waitFor("the new message",
                   [&] { return !player.see(writing.layout) && listAt(player, "listPos").size() == 4; });
    // Opened twice, since closing the message must not spoil the next look at it. A message that
    // has been sent can be read but not sent again.
    for (int twice = 0; twice < 2; ++twice) {
        tapRow(player, "listPos", 0);
        awaitDialog(player, writing.layout);
        EXPECT_EQ(textOf(player, "contentTF"), "Salam kenal dari Bimo");
        EXPECT_FALSE(player.see("btnS_unionSendMessageBtn"));
        closeRoom(player, writing);
    }
    atUnion(evening, [](standin::Union& own, std::uint32_t) {
        // Forty more lines make the first message longer than its window, and copies of the last
        // one fill the board up to 12, enough for the list to scroll.
        for (int line = 0; line < 40; ++line) own.board.front().text += "\nSalam";
        own.board.resize(12, own.board.back());
    });
    for (const double place : {0, 90}) {  // the list stays where it stands
        listAt(player, "listPos").scrollTo(0, place);
        openRoom(player, writing);
        closeRoom(player, writing);
        // The second leaves time for a late refresh, which mustn't move the list either.
        player.seconds(1);
        EXPECT_EQ(listAt(player, "listPos").position().y, place);
    }
    tapRow(player, "listPos", 0);
    awaitDialog(player, writing.layout);
    player.picture("long-message");
    // At more than 20 units a line, forty lines need over 800, so a text that was cut off would
    // fail here.
    EXPECT_GT(dynamic_cast<TextBox&>(player.waitFor("contentTF")).textBounds().height, 40 * 20);
    closeRoom(player, writing);
    closeRoom(player, UnionRoom::board);

    // The donation can be reached from any screen; the next account knows nothing of this union.
    leaveUnion(player);
    // The offer is made after leaving the union's screen, and a yes must still lead to the
    // donation.
    Wallet::offerMore(5);
    sayYes(player);
    awaitDialog(player, donation.layout);
    closeRoom(player, donation);
    evening.logout();
    // The server knows an account by its device. Once Bimo's has another, the same client can
    // enter as somebody new.
    evening.servers.run([](Stage& stage) { stage.world.named("Bimo")->device = "another"; });
    // With this answer dropped, nothing can overwrite what the last account has left behind. The
    // checks below hold only if the logout itself has cleared it.
    evening.servers.fault("GameConsortion.getConsortion", {.kind = standin::Fault::drop});
    evening.enter("Sari", 20);
    EXPECT_FALSE(UnionManager::getInstance().isHave);
    EXPECT_EQ(myUnion().cname, "");
}

TEST(Union, AnApplicantRisesToTheChair) {
    Company people("union-chair", {"Bimo", "Sari"});
    enterBoth(people, 30, 20, 3);
    readyUnion(people.servers(), {"Bimo"});
    // What stands inside as() concerns the client of that player: the managers and sums read there
    // are hers and not Bimo's.
    people.as(1, [](Player& sari) {
        enterUnion(sari);
        tapRow(sari, "unionList", 1, "btnS_applyUnionBtn");
        expectToast(sari, "applyOK");
    });
    people.as(0, [](Player& bimo) {
        enterUnion(bimo);
        openRoom(bimo, UnionRoom::office);
        openRoom(bimo, applications);
        bimo.tap("tickPos");
        bimo.tap("btnS_unionManagerApplyListOk");
        expectToast(bimo, "acceptOK");
        closeRoom(bimo, applications);
    });

    // As a VIP she has two worships more, which go first.
    people.as(1, [](Player& sari) {
        tapRow(sari, "unionList", 0, "btnS_applyUnionBtn");  // she hasn't heard yet
        openRoom(sari, UnionRoom::worship);
        List& elders = listAt(sari, "listPos");
        // The rows below are tapped by number, and the chairman has to be the first of them.
        ASSERT_EQ(elders.item(0).as<Ref<PlayerData>>()->babyName, "Bimo");
        // She starts with three ordinary worships and two as a VIP. The first leaves 3 and 1, the
        // second 3 and 0, and only then do the ordinary ones go down to 0. Five times 20 make the
        // 100 checked afterwards, and the button takes no more touches.
        for (const auto& [ordinary, vip] : {std::pair{3, 1}, {3, 0}, {2, 0}, {1, 0}, {0, 0}}) {
            tapRow(sari, "listPos", 0, "btnS_UnionWorshipItemBtn");
            expectToast(sari, "worshipReceiveMyDevote", {20});
            EXPECT_EQ(textOf(sari, "leftTF"), LangManager::t("UnionWorshipLeftNum", {ordinary}));
            EXPECT_EQ(textOf(sari, "vipTimeTF"), LangManager::t("UnionWorshipVipLeft", {vip}));
        }
        EXPECT_EQ(myContribution(), 100);
        EXPECT_FALSE(sari.see("btnS_UnionWorshipItemBtn")->touchable());
        closeRoom(sari, UnionRoom::worship);

        openRoom(sari, UnionRoom::office);
        // These doors are for officers, and she is an ordinary member.
        for (const UnionRoom* hidden : {&applications, &inviting, &demands, &handOver}) {
            EXPECT_FALSE(sari.see(hidden->door));
        }
        chooseMember(sari, "Sari");
        // There is nothing to do with one's own row, and with the chairman's a member gets no
        // button for putting him out.
        EXPECT_FALSE(sari.see("actions"));
        chooseMember(sari, "Bimo");
        EXPECT_FALSE(sari.see("UnionOfficeBtnInfoOut"));
        sari.tap("UnionOfficeBtnInfoAddFriend");
        expectToast(sari, "teamList6");
        // Chosen again after the request, Bimo counts as a friend, so the button for adding him is
        // gone while the private chat remains.
        chooseMember(sari, "Bimo");
        EXPECT_FALSE(sari.see("UnionOfficeBtnInfoAddFriend"));
        sari.tap("UnionOfficeBtnInfoPrivateChack");
        sari.waitFor("txtFriend");
        sayInChat(sari, "Terima kasih");
    });

    people.as(0, [](Player& bimo) {
        bimo.waitFor("her private line", [] { return said(ChatChannel::single) == "Sari: Terima kasih\n"; });
        closeRoom(bimo, UnionRoom::office);
        openRoom(bimo, UnionRoom::worship);
        // Her five worships bring him 10 each, which lifts his contribution from 1000 to 1050.
        EXPECT_EQ(textOf(bimo, "numTF"), LangManager::t("UnionWorshipNum", {5}));
        bimo.tap("btnS_UnionWorshipRewardBtn");
        expectToast(bimo, "worshipReceiveMyDevote", {50});
        EXPECT_EQ(myContribution(), 1050);
        closeRoom(bimo, UnionRoom::worship);

        openRoom(bimo, UnionRoom::office);
        // With others in the union, the chairman can't leave before somebody else has the chair,
        // unlike the founder who was alone.
        bimo.tap("btnS_unionManagerExitBtn");
        expectToast(bimo, "appointChairman");
        chooseMember(bimo, "Sari");
        bimo.tap("UnionOfficeBtnInfoUp");
        expectToast(bimo, "upPosOK");
        EXPECT_GT(listAt(bimo, "members").position().y, 0);  // stays where she is seen
        // Another member can't be raised after Sari, because the places for vice-chairmen are
        // taken.
        tapRow(bimo, "members", 5);
        bimo.tap("UnionOfficeBtnInfoUp");
        expectToast(bimo, "vicechairmanFull");

        openRoom(bimo, handOver);
        bimo.tap("btnS_unionManagerSubmitBtn");
        expectToast(bimo, "appointVicechairman");
        // The chair goes to one person, so after ticks in two rows the question must name Sari and
        // nobody else.
        for (int row : {0, 1, 1}) tapRow(bimo, "listPos", row, "tickPos");
        bimo.tap("btnS_unionManagerSubmitBtn");
        EXPECT_TRUE(bimo.reads(LangManager::t("stepDownSure", {"Sari"})));
        sayYes(bimo);
        expectToast(bimo, "stepDownChairman");
        // He loses the chairman's doors at once but stays an officer, who still sees the
        // applications.
        EXPECT_FALSE(bimo.see(handOver.door) || bimo.see("btnS_unionManagerDisposeBtn"));
        EXPECT_TRUE(bimo.see(applications.door));
        bimo.tap("btnS_unionManagerExitBtn");
        sayYes(bimo);
        bimo.waitFor("the town", [] { return isOn("HALL"); });
        EXPECT_EQ(PlayerDataList::instance().selfData().cid, 0);
    });

    // Who is put out while standing in the hall sees the list as soon as the client learns of it.
    people.servers().run([](Stage& stage) {
        standin::Account& sari = *stage.world.named("Sari");
        auto& members = unionsOf(stage).unionOf(sari)->members;
        EXPECT_EQ(members.at(sari.mid), UnionPosition::chairman);
        members.erase(sari.mid);
        // Somebody has to take the chair she leaves. This comes after the erasing, as she might
        // have been the first entry herself.
        members.begin()->second = UnionPosition::chairman;
    });
    people.as(1, [](Player& sari) {
        closeWindow(sari, "chatRoom");
        // The server's change isn't announced, so the client learns of it only by asking.
        UnionManager::getInstance().isHaveUnion();
        awaitDialog(sari, "applyUnionLayOut");
        EXPECT_TRUE(sari.reads(LangManager::t("unionGone")));
        sari.tap(invitations.door);
        expectToast(sari, "noApplyIniteNote");
    });
}

// While the player reads what his leaving means, others come, and the chair moves.
TEST(Union, AWayOutDoesWhatTheQuestionHasSaid) {
    Evening evening("union-out", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    std::uint32_t other = 0;
    evening.servers.run([&](Stage& stage) { other = stage.world.create("Sari", 1, 0).mid; });
    // Replaces all the members at the server without telling the client, so the screen goes on
    // showing what it knew before.
    const auto settle = [&](int own, int others) {  // positions; 0: nobody else is there
        atUnion(evening, [&](standin::Union& group, std::uint32_t bimo) {
            group.members = {{bimo, own}};
            if (others != 0) group.members[other] = others;
        });
    };
    using Position = UnionPosition;
    // Each case gives the positions when the question is asked and those when it is answered. In
    // the first he is alone and asked about dismissing the union, then Sari comes in: his yes must
    // not dismiss it with her inside, but tell him to appoint a chairman. In the last he loses the
    // chair meanwhile, so he is asked a new question, about leaving.
    const struct {
        const char* button;
        int own, others;
        const char* question;
        int ownLater, othersLater;
        const char* then;  // a toast, or the next question
    } cases[] = {
        {"Exit", Position::chairman, 0, "dismissUnion", Position::chairman, Position::member, "appointChairman"},
        {"Exit", Position::viceChairman, Position::chairman, "exitUnionInfo", Position::chairman, Position::member,
         "appointChairman"},
        {"Dispose", Position::chairman, Position::member, "makeSureUnlayUnionInfo", Position::member,
         Position::chairman, "exitUnionInfo"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.question);
        settle(each.own, each.others);
        openRoom(player, UnionRoom::office);
        player.tap(std::string("btnS_unionManager") + each.button + "Btn");
        EXPECT_TRUE(player.reads(LangManager::t(each.question)));
        settle(each.ownLater, each.othersLater);
        sayYes(player);
        player.waitFor(each.then, [&] { return player.reads(LangManager::t(each.then)); });
        player.seconds(0.5);
        // Two cases in a row end with the same toast, and an old one still showing would satisfy
        // the next round too early.
        TextTip::instance().reset();
        // Only a case that ends in another question has a no to tap.
        if (player.see("btnNo")) player.tap("btnNo");
        // Both are still members, so no yes has put anybody out or ended the union.
        atUnion(evening, [](const standin::Union& group, std::uint32_t) { EXPECT_EQ(group.members.size(), 2u); });
        closeRoom(player, UnionRoom::office);
    }
}

// Nobody tells the player of his position, nor of another union.
TEST(Union, WhatHasChangedCountsFromTheNextLook) {
    Evening evening("union-changed", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    const auto become = [&](int position) {
        atUnion(evening, [&](standin::Union& own, std::uint32_t bimo) {
            // The chair goes to the first member before Bimo's position is written, so that his
            // own counts even if he is that first one.
            own.members.begin()->second = UnionPosition::chairman;
            own.members[bimo] = position;
        });
    };
    // Asks the server for the union's state and gives the answer half a second to arrive and be
    // shown.
    const auto hear = [&] {
        UnionManager::getInstance().isHaveUnion();
        player.seconds(0.5);
    };
    become(UnionPosition::member);
    hear();
    become(UnionPosition::viceChairman);
    // The client last heard that he is a member. Opening the office has to ask again, or the door
    // to the applications would be missing.
    openRoom(player, UnionRoom::office);
    EXPECT_TRUE(player.see(applications.door) && !player.see(handOver.door));
    // With the office open, a lost position takes the door away, but a regained one doesn't bring
    // it back before the room is opened again.
    for (const int position : {UnionPosition::member, UnionPosition::viceChairman}) {  // what is lost stays so
        become(position);
        hear();
        EXPECT_FALSE(player.see(applications.door));
    }

    const auto leave = [&] {
        atUnion(evening, [](standin::Union& own, std::uint32_t bimo) { own.members.erase(bimo); });
    };
    std::string name;
    const auto joinAnother = [&] {
        evening.servers.run([&](Stage& stage) {
            standin::Union& another = unionsOf(stage).all().begin()->second;
            unionsOf(stage).join(another, *stage.world.named("Bimo"));
            name = another.name;
        });
    };
    // He changes unions between two looks, so the client never sees him without one. It must still
    // show the new name and close the office of the old union.
    leave();
    joinAnother();
    hear();
    awaitDialog(player, "unionMainLayOut");
    EXPECT_EQ(textOf(player, "unionNameTF"), name);
    EXPECT_FALSE(player.see(UnionRoom::office.layout));
    leave();
    hear();
    awaitDialog(player, "applyUnionLayOut");
    // He is taken in while the client still shows the list, so his attempt to found a union ends
    // in the hall of the one he already has.
    joinAnother();
    openRoom(player, founding);
    player.type("createUnionLayOut/unionNameTF", "Api");
    player.tap("btnS_createByBYCoinBtn");
    awaitDialog(player, "unionMainLayOut");
}

TEST(Union, ItsChatAndItsNewsReachOnlyItsMembers) {
    Company people("union-chat", {"Bimo", "Sari", "Joko"});
    people.enter();
    readyUnion(people.servers(), {"Bimo", "Sari"});
    for (std::size_t who : {0, 1, 2}) {
        people.as(who, [who](Player& player) {
            // Only the two members have a union to ask about. Joko stays without one for the whole
            // test.
            if (who < 2) UnionManager::getInstance().isHaveUnion();
            openChat(player);
            if (who != 1) player.tap("tabBar2");  // his line has brought her there
            sayInChat(player, who == 0 ? "Ayo lawan bos" : "Siap");
            player.frames(2);
        });
    }
    // The last lines need some frames to reach everybody before the channels are compared.
    people.frames(5);
    for (std::size_t who : {0, 1, 2}) {
        people.as(who, [who](Player& player) {
            player.picture("chat");
            // Joko has spoken in the same tab, yet his line may appear nowhere: the members have
            // exactly two lines, and he has none, not even his own.
            EXPECT_EQ(said(ChatChannel::guild), who < 2 ? "Bimo: Ayo lawan bos\nSari: Siap\n" : "");
            const std::string news = LangManager::t("welcomeJoinUnion", {"Sari"});
            // The news must be there for both members and missing for Joko, so one comparison
            // checks both directions.
            EXPECT_EQ(said(ChatChannel::system).find(news) != std::string::npos, who < 2);
        });
    }
}

TEST(Union, OfficersSetDemandsInviteAndReadTheLog) {
    Evening evening("union-office");
    Player& player = evening.player;
    enterAsChairman(evening);
    player.picture("hall");
    openRoom(player, UnionRoom::worship);
    player.picture("worship");
    closeRoom(player, UnionRoom::worship);
    openRoom(player, UnionRoom::board);
    player.picture("board");
    closeRoom(player, UnionRoom::board);
    openRoom(player, UnionRoom::office);
    tapRow(player, "members", 2);
    player.seconds(0.6);
    player.picture("office");
    // A finger that moves 100 units is no tap and must not bring up the question, while one that
    // slips by 8 still counts.
    player.drag("UnionOfficeBtnInfoOut", 0, 100);
    EXPECT_FALSE(player.see("btnYes"));
    player.drag("UnionOfficeBtnInfoOut", 8, 0);  // a finger is never quite still
    // Taken before the yes, as the later numbers are all measured against it: one less now, two
    // less after the next loss, and the same again at the end.
    const int before = myUnion().memnum;
    sayYes(player);
    expectToast(player, "outOK");
    EXPECT_EQ(textOf(player, "unionManagerMemberNumTF"), std::to_string(before - 1));
    evening.servers.run([](Stage& stage) {
        auto& members = unionsOf(stage).unionOf(*stage.world.named("Bimo"))->members;
        // The projection compares the positions in the map, so the first ordinary member found is
        // taken out, whoever that is.
        members.erase(std::ranges::find(members, UnionPosition::member, &std::pair<const std::uint32_t, int>::second));
    });
    UnionManager::getInstance().isHaveUnion();
    player.waitFor("one member less", [&] { return listAt(player, "members").size() == before - 2; });

    openRoom(player, demands);
    player.picture("demands");
    // The highest values allowed are 44 and 110000, and one more of either is refused. 4294967297
    // is 2 to the 32nd plus 1: cut to 32 bits it would become 1 and pass, so it must be refused as
    // too high.
    const struct {
        const char *level, *power, *key;
    } cases[] = {{"", "", "writeApplyRestrict"},
                 {"45", "0", "levelNotOverforty"},
                 {"4294967297", "0", "levelNotOverforty"},
                 {"44", "110001", "fightNotOver"},
                 {"44", "110000", "editOK"}};
    for (const auto& [level, power, key] : cases) {
        retype(player, "reqlevelTF", level);
        retype(player, "reqcapTF", power);
        player.tap("submitBtn");
        expectToast(player, key);
    }
    EXPECT_EQ(myUnion().reqlevel, 44);

    openRoom(player, inviting);
    for (int row : {0, 9}) tapRow(player, "listPos", row, "tickPos");
    player.picture("invite");
    // The same ticks are sent twice, and the second time the players have already been invited.
    for (const char* key : {"sendInviteUnion", "hadInviteFriend"}) {
        player.tap("btnS_unionManagerInviteLayoutInviteBtn");
        expectToast(player, key);
    }
    closeRoom(player, inviting);
    evening.servers.run([](Stage& stage) {
        unionsOf(stage).robotsAct = true;
        stage.pass(60);
    });
    openRoom(player, applications);
    player.picture("applications");
    closeRoom(player, applications);
    // Two members were lost and two players invited, so with the robots active again the number is
    // back where it began.
    EXPECT_EQ(listAt(player, "members").size(), before);
    for (const UnionRoom* popUp : {&eventLog, &handOver, &donation}) {
        openRoom(player, *popUp);
        player.picture(popUp->layout);
        closeRoom(player, *popUp);
    }
}

}  // namespace
}  // namespace solvane
