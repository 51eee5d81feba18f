// Every call about unions when it goes wrong: the wait ends, the player is told, and nothing changes but what the
// server has done.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/gateway/resync.h"
#include "scenarios/books.h"
#include "scenarios/unionist.h"

namespace solvane {
namespace {

using standin::Fault;
using standin::Stage;
using Deed = std::function<void(Player&)>;

// One row of a table for tryAll: a server method, how the player gets it sent, and what he must be
// told when it fails. A null knownKey leaves out the try with knownCode. The strings are held as
// bare pointers, so they must be literals or live as long as the table.
struct Call {
    const char* method;
    Deed prepare;  // once
    Deed send;     // for each mishap
    Deed undo;     // after each
    int knownCode;
    const char* knownKey;
    const char* otherKey = "unionFailed";  // none: the server's own words
    // This picks the tries a call goes through. isAsked is for questions: a cut-off, refused or
    // lost answer must end in words, and they can be put again. isDone is for deeds: the answer is
    // lost after the server has acted, so loseAnswer checks that the client learns the result.
    // leadsAway gets neither, just the answers that every row gets.
    enum Loss { isAsked, isDone, leadsAway } loss = isDone;
};

const Deed nothing = [](Player&) {};
Deed taps(std::vector<std::string> paths) {
    return [paths](Player& player) {
        for (const std::string& path : paths) player.tap(path);
    };
}
// The room is captured by reference, so it must outlive the deed. The constants of unionist.h and
// UnionRoom do; a temporary would dangle.
Deed opens(const UnionRoom& room) {
    return [&room](Player& player) { openRoom(player, room); };
}
Deed closes(const UnionRoom& room) {
    return [&room](Player& player) { closeRoom(player, room); };
}
// Joins deeds into one that runs them from left to right, so a + b + c is a, then b, then c. Both
// are copied, so temporaries may be joined.
Deed operator+(const Deed& first, const Deed& then) {
    return [=](Player& player) { first(player), then(player); };
}
Deed types(const char* path, const char* text) {
    return [=](Player& player) { retype(player, path, text); };
}
// For a question that opening a room puts to the server. It sends with a bare tap on the door
// instead of openRoom, which would sit through the wait that tryAll wants to watch. Closing the
// room after each mishap lets the next tap ask again.
Call onOpening(const char* method, Deed prepare, const UnionRoom& room, int code = 0, const char* key = nullptr,
               const char* otherKey = "unionFailed") {
    return {method, std::move(prepare), taps({room.door}), closes(room), code, key, otherKey, Call::isAsked};
}

// Packs the client's view of the union, the position, the contribution and the purse into one
// string, so that a single comparison shows whether a failed call changed something. What isn't
// listed here can change unnoticed.
std::string allThatIsKnown() {
    const UnionListItemModel& own = myUnion();
    const AccountData& account = AccountData::instance();
    return writeJson(Value{UnionManager::getInstance().isHave, PlayerDataList::instance().selfData().cid, own.clevel,
                           own.cdevote, own.position, own.reqlevel, myContribution(), account.gameGold(),
                           account.kestuCoin()});
}

// Starts a resync with every holding marked stale, so that the client takes over what the server
// did while its answers were being falsified.
void askForAll() {
    Resync::instance().begin();
    PendingChanges::instance().markStale(Holding::all);
}

// The server has done it, and the client finds that out.
void loseAnswer(Evening& evening, const Call& call) {
    SCOPED_TRACE(call.method + std::string(" without an answer"));
    evening.servers.fault(std::string("GameConsortion.") + call.method, {.kind = Fault::drop});
    call.send(evening.player);
    // The clock has to leap before the toast is looked for: with the answer dropped, the client
    // speaks up when its patience ends.
    waitInVain(evening.player);
    expectToast(evening.player, "unionNoAnswer");
    askForAll();
    // Comparing earlier would find differences that the resync is still about to remove, so both
    // its end and the end of the waiting sign are needed.
    evening.player.waitFor("the truth", [] { return Resync::instance().isDone() && !LoadData::isUp(); });
    EXPECT_EQ(differences(evening.servers), "");
}

// Runs the rows in order in one evening. Each row is prepared once, then sent and undone for each
// mishap, and at last the client is brought level with the server. A row starts on the screen
// where the row before it ended, so moving or removing one can break the prepare of the next.
void tryAll(Evening& evening, const std::vector<Call>& calls) {
    evening.player.complaints.expectBadLine();
    auto say = [](std::string body) { return Fault{.kind = Fault::say, .body = std::move(body)}; };
    for (const Call& call : calls) {
        // 7777 stands for a code the client has no words for: it shows otherKey or, where that is
        // null, the server's msg. So createConsortion must show "Tutup", while most rows show a
        // text of the client's. The answer "false" holds neither code nor msg, so it gives
        // unionFailed in each row, even where otherKey is something else.
        std::vector<std::pair<Fault, std::string>> mishaps = {
            {say(R"({"ret":7777,"msg":"Tutup"})"), call.otherKey ? LangManager::t(call.otherKey, {5}) : "Tutup"},
            {say("false"), LangManager::t("unionFailed")}};
        if (call.knownKey) {
            mishaps.emplace_back(say(writeJson(Value{{"ret", call.knownCode}})), LangManager::t(call.knownKey, {5}));
        }
        // A question has three more ways to fail. JSON that breaks off counts as a bad answer and
        // gives unionFailed; a refused or dropped request gives noAnswer.
        if (call.loss == Call::isAsked) {
            mishaps.emplace_back(say(R"({"ret":0,"li)"), LangManager::t("unionFailed"));
            mishaps.emplace_back(Fault{.kind = Fault::refuse}, LangManager::t("noAnswer"));
            mishaps.emplace_back(Fault{.kind = Fault::drop}, LangManager::t("noAnswer"));
        }
        // This runs once for all mishaps, so send and undo together must lead back to the state it
        // leaves, or the second mishap starts from the wrong screen.
        call.prepare(evening.player);
        Resync::instance().end();  // the server has done what it is made to deny, and isn't to be found out yet
        for (const auto& [fault, words] : mishaps) {
            SCOPED_TRACE(call.method + (": " + fault.body));
            const std::string before = allThatIsKnown();
            evening.servers.fault(std::string("GameConsortion.") + call.method, fault);
            // Several mishaps of a row can expect the same words. Without the reset, a toast left
            // from before could pass for the new one.
            TextTip::instance().reset();
            call.send(evening.player);
            if (fault.kind == Fault::drop) waitInVain(evening.player);
            expectWords(evening.player, words);
            // This has to come before undo, which may itself change what is known: enrich, for
            // one, fetches the union anew.
            EXPECT_EQ(allThatIsKnown(), before);
            call.undo(evening.player);
        }
        call.loss == Call::isDone ? loseAnswer(evening, call) : askForAll();
    }
}

TEST(UnionCalls, FailOnTheWayIn) {
    Evening evening("union-calls-in", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo", 20);
    evening.player.seconds(2);  // the invitations have come; nobody accepts an applicant
    evening.servers.run([](Stage& stage) { unionsOf(stage).robotsAct = false; });
    // Strikes Bimo from the members at the server after each try, so that the same invitation can
    // be accepted again. The pointer is checked because he may be in no union by then.
    const Deed outAgain = [&](Player&) {  // the server has let him in, whatever it was made to say
        evening.servers.run([](Stage& stage) {
            const standin::Account& bimo = *stage.world.named("Bimo");
            if (standin::Union* own = unionsOf(stage).unionOf(bimo)) own->members.erase(bimo.mid);
        });
    };
    const Deed enter = taps({"gh"}), backInTown = [](Player&) { EXPECT_TRUE(isOn("HALL")); };
    // The first three rows start from the town and end there, so "gh" can be tapped again each
    // time. From apply4Consortion on, the player stays in the list of unions, and createConsortion
    // first closes the invitations that dealInvite opened. It stands last because its lost answer
    // leaves Bimo with a union.
    tryAll(evening,
           {{"getConsortion", nothing, enter, backInTown, 0, nullptr, "unionFailed", Call::isAsked},
            {"getConsortionList", nothing, enter, leaveUnion, 0, nullptr, "unionFailed", Call::isAsked},
            {"getApplyInfo", nothing, enter, leaveUnion, 100, "noApplyIniteNote", "unionFailed", Call::isAsked},
            {"apply4Consortion", enterUnion, taps({"btnS_applyUnionBtn"}), nothing, 203, "unionErrorTip3",
             "unionErrorTip9"},
            {"dealInvite", opens(invitations) + taps({"invitedItemLayout"}), taps({"btnS_acceptInviteBtn"}), outAgain,
             1111, "unionPeopleFull", "unionFailed", Call::leadsAway},
            {"createConsortion", closes(invitations) + opens(founding) + types("createUnionLayOut/unionNameTF", "Api"),
             taps({"btnS_createByBYCoinBtn"}), nothing, 1033, "joinUnionCon", nullptr}});
    // The founding was the last call and its answer was lost. Once the resync has told the client
    // of the union, the hall must open by itself.
    awaitDialog(evening.player, "unionMainLayOut");  // without another tap
}

// Its founder leaves for the town after a player's patience.
TEST(UnionCalls, AFoundedUnionIsAskedForUntilItIsToldButNotForEver) {
    constexpr const char* membership = "GameConsortion.getConsortion";
    Evening evening("union-calls-founded", {.takesPictures = false});
    Player& player = evening.player;
    player.complaints.expectBadLine();
    evening.start();
    evening.enter("Bimo", 20);
    enterUnion(player);
    openRoom(player, founding);
    retype(player, "createUnionLayOut/unionNameTF", "Api");
    // The founding itself is answered, but the first three questions about membership after it are
    // lost. isHave can become true only if the client goes on asking.
    evening.servers.fault(membership, {.kind = Fault::drop, .times = 3});
    player.tap("btnS_createByBYCoinBtn");
    player.waitFor(
        "his union", [] { return UnionManager::getInstance().isHave; }, 60);

    // Twelve losses are more than the client should use up. If the fault is still there after 300
    // seconds, fewer than twelve questions were asked, so the client has given up.
    evening.servers.fault(membership, {.kind = Fault::drop, .times = 12});
    UnionManager::getInstance().isHaveUnion();
    player.seconds(300);
    evening.servers.run([](Stage& stage) { EXPECT_TRUE(stage.faults.has(membership)) << "it is asked on and on"; });
}

TEST(UnionCalls, FailInTheHall) {
    Evening evening("union-calls-hall", {.takesPictures = false});
    enterAsChairman(evening);
    // What stands on the board isn't offered for sending again.
    const Deed postedAfterAll = [](Player& player) {
        player.waitFor("the sheet to go", [&] { return !player.see(writing.layout) && !LoadData::isUp(); });
    };
    // The server has raised it each time, whatever it was made to say.
    const Deed enrich = [&](Player& player) {
        // Puts the union back to level 6 with 20000 in its fund, then has the client fetch that.
        // It serves as prepare and as undo, so each try raises the same level with the same means,
        // and the snapshot in tryAll is taken from a known state.
        evening.servers.run([](Stage& stage) {
            standin::Union& own = *unionsOf(stage).unionOf(*stage.world.named("Bimo"));
            own.fund = 20000;
            own.level = 6;
        });
        UnionManager::getInstance().isHaveUnion();
        player.frames(5);
    };
    const Deed withAGift = [&](Player&) {
        // The forged answer lists one worshipper, so there is a gift to receive. It must be set
        // before the room opens, since opening it is what asks for getWorship.
        const std::string info = R"({"ret":0,"oddtimes":3,"extratimes":0,"worshiped":[1]})";
        evening.servers.fault("GameConsortion.getWorship", {.kind = Fault::say, .body = info});
    };
    // The rows pass from the hall to the board, to the writing sheet and then to the worship room.
    // getWorship waits for the sheet to go before it closes the board beneath it, and worship
    // needs no prepare because receiveWorshipGifts leaves its room open.
    tryAll(evening,
           {{"upConsortionLevel", enrich, taps({"btnS_unionLevelBtn"}) + sayYes, enrich, 0, nullptr},
            onOpening("getConsortionMsgLists", nothing, UnionRoom::board),
            {"leaveConsortionMsg",
             opens(UnionRoom::board) + opens(writing) + types("unionSendMessageLayOut/titleTF", "A") +
                 types("contentTF", "B"),
             taps({"btnS_unionSendMessageBtn"}), nothing, 102, "unionmessageFull"},
            onOpening("getWorship", postedAfterAll + closes(UnionRoom::board), UnionRoom::worship, 0, nullptr, nullptr),
            {"receiveWorshipGifts", withAGift + opens(UnionRoom::worship), taps({"btnS_UnionWorshipRewardBtn"}),
             nothing, 0, nullptr, nullptr},
            {"worship", nothing, taps({"btnS_UnionWorshipItemBtn"}), nothing, 0, nullptr, "unionworshipLevel"}});
}

TEST(UnionCalls, FailInTheOffice) {
    Evening evening("union-calls-office", {.takesPictures = false});
    enterAsChairman(evening);
    // Puts one applicant in the union, so that the list of applications has somebody to tick for
    // dealApply.
    evening.servers.run([](Stage& stage) {
        unionsOf(stage).unionOf(*stage.world.named("Bimo"))->applicants[stage.world.ranks[3]] = 0;
    });
    const Deed demoteAMember = [](Player& player) {
        tapRow(player, "members", 4);
        player.tap("UnionOfficeBtnInfoDown");
    };
    // getConsortionMembers closes the office after each try, so manageMember opens it for good,
    // and the later doors are tapped from inside it. Ticks and typed text belong to prepare: a
    // failed send must leave them in place, since the next try only taps the button again.
    tryAll(evening,
           {onOpening("getConsortionMembers", nothing, UnionRoom::office),
            {"manageMember", opens(UnionRoom::office), demoteAMember, nothing, 125, "vicechairmanFull", nullptr},
            onOpening("getcevents", nothing, eventLog, 100, "contributeDetailTips"),
            onOpening("getApplyMemList", nothing, applications),
            {"dealApply", opens(applications) + taps({"allPos"}), taps({"btnS_unionManagerApplyListOk"}), nothing, 1213,
             "overRecruitPeople", "noRights"},
            {"invite", closes(applications) + opens(inviting) + taps({"allPos"}),
             taps({"btnS_unionManagerInviteLayoutInviteBtn"}), nothing, 104, "overTenInvite", "unionFailed",
             Call::isAsked},
            {"editlimit", closes(inviting) + opens(demands) + types("reqlevelTF", "30"), taps({"submitBtn"}), nothing,
             0, nullptr},
            {"devoteConsortion", opens(donation), taps({"btnS_unionManagerSubmitBtn"}), nothing, 0, nullptr,
             "yourContributorLess"}});
}

TEST(UnionCalls, TheListsOfMembersAndCandidatesMayComeLateOrNever) {
    Evening evening("union-calls-candidates", {.takesPictures = false});
    enterAsChairman(evening);
    const auto refuseMembers = [&] {
        evening.servers.fault("GameConsortion.getConsortionMembers", {.kind = Fault::say, .body = R"({"ret":7})"});
    };
    // The first question is refused, yet the members must appear, so the list has to ask again
    // without the player's help.
    refuseMembers();
    openRoom(evening.player, UnionRoom::office);
    evening.player.waitFor("its members", [&] { return listAt(evening.player, "members").size() > 0; });
    // Removes an ordinary member at the server and makes the client fetch the new number. An
    // ordinary member must be left each time, as the result of find goes to erase unchecked; the
    // loop below takes four.
    const auto loseAMember = [&] {
        evening.servers.run([](Stage& stage) {
            auto& members = unionsOf(stage).unionOf(*stage.world.named("Bimo"))->members;
            members.erase(std::ranges::find(members, UnionPosition::member, [](const auto& m) { return m.second; }));
        });
        UnionManager::getInstance().isHaveUnion();
        evening.player.seconds(0.3);
    };
    // With 1 the list comes late, with 99 it comes after every wait has given up. In both rounds a
    // second member goes 0.3 seconds after the first, and the rows must still end up equal to
    // memnum.
    for (const double late : {1, 99}) {  // their number changes while the list is on its way
        evening.servers.fault("GameConsortion.getConsortionMembers", {.kind = Fault::delay, .seconds = late});
        loseAMember();
        loseAMember();
        evening.player.waitFor("all of them",
                               [&] { return listAt(evening.player, "members").size() == myUnion().memnum; });
    }
    closeRoom(evening.player, UnionRoom::office);
    // One refusal was made good in silence above; nine in a row must end in a single toast.
    // expectToast takes it away, so a tip seen three seconds later would be a new one.
    for (int again = 0; again < 9; ++again) refuseMembers();
    openRoom(evening.player, UnionRoom::office);
    expectToast(evening.player, "unionFailed");
    evening.player.seconds(3);
    EXPECT_FALSE(TextTip::instance().isUp());  // it isn't asked on and on
    // The candidates come as messages of the game server, not as the answer to a call. With both
    // the part and the end dropped nothing arrives, and the wait must end by itself.
    for (const char* part : {"game 1023", "game 1024"}) evening.servers.fault(part, {.kind = Fault::drop});
    evening.player.tap(inviting.door);
    waitInVain(evening.player);
    expectToast(evening.player, "noAnswer");
    closeRoom(evening.player, inviting);
}

TEST(UnionCalls, ListsAreReadAlsoWhereAnEntryWasTakenOut) {
    Evening evening("union-calls-gap", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    // Forges the answer, opens the room that asks for it, looks for the text and closes the room
    // again. The fault has to be set before the door is tapped.
    const auto expectShown = [&](const char* text, const UnionRoom& room, const char* method, const std::string& told) {
        evening.servers.fault(std::string("GameConsortion.") + method, {.kind = Fault::say, .body = told});
        openRoom(player, room);
        EXPECT_TRUE(player.reads(text)) << method;
        closeRoom(player, room);
    };
    // The entries come here as an object whose keys start at 1 or 2, not as an array, so reading
    // them by position from 0 would miss them. For the worship room the two entries "1" and "2"
    // must be counted as 2.
    expectShown("Rapat", UnionRoom::board, "getConsortionMsgLists", R"({"ret":0,"list":{"1":{"title":"Rapat"}}})");
    expectShown("Hormat untukmu: 2", UnionRoom::worship, "getWorship", R"({"ret":0,"worshiped":{"1":7,"2":8}})");
    // The doors to the applications and the event log are in the office, so it stays open for
    // both.
    openRoom(player, UnionRoom::office);
    expectShown("Didi", applications, "getApplyMemList", R"({"ret":0,"list":{"2":[8,"",0,"","Didi"]}})");
    expectShown("Didi pergi", eventLog, "getcevents", R"({"ret":0,"list":{"1":{"econtent":"Didi pergi","etime":1}}})");
}

TEST(UnionCalls, CandidatesComeInAnyNumberOfParts) {
    Evening evening("union-calls-parts", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    openRoom(player, UnionRoom::office);
    evening.servers.fault("game 1023", {.kind = Fault::drop});  // only the end: there is nobody
    openRoom(player, inviting);
    EXPECT_TRUE(player.see("txt_nothing"));
    closeRoom(player, inviting);

    // One part more takes no tick away.
    evening.servers.fault("game 1024", {.kind = Fault::drop});
    openRoom(player, inviting);
    // The same list object is watched throughout. The extra part must add one row to it, first +
    // 1, and not replace the rows that are there.
    const List& candidates = listAt(player, "listPos");
    const int first = candidates.size();
    tapRow(player, "listPos", 0, "tickPos");
    evening.servers.run([](Stage& stage) {
        stage.game.linkOf(stage.world.named("Bimo"))->send(fromGame::PlayersWithoutUnion{{{1, "Cici", 9, 80, 0}}});
    });
    player.waitFor("the others", [&] { return candidates.size() == first + 1; });
    // The invitation needs a ticked candidate, so its success shows that the tick on row 0 has
    // outlived the new part.
    player.tap("btnS_unionManagerInviteLayoutInviteBtn");
    expectToast(player, "sendInviteUnion");
}

TEST(UnionCalls, ALateAnswerBelongsToItsOwnQuestion) {
    Evening evening("union-calls-late", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening, 10);
    const char* oneGift = R"({"ret":0,"oddtimes":3,"extratimes":0,"worshiped":[1]})";
    evening.servers.fault("GameConsortion.getWorship", {.kind = Fault::say, .body = oneGift});
    // Two answers are made to cross. The members come 18 seconds after the tap, the answer about
    // the gift 9 seconds after the first wait has ended. If that wait lasts 15 seconds, for
    // example, they come at 18 and 24, so the members arrive while the gift is awaited. The
    // patience must lie between 9 and 18 seconds for this order.
    evening.servers.fault("GameConsortion.getConsortionMembers", {.kind = Fault::delay, .seconds = 18});
    player.tap(UnionRoom::worship.door);
    player.waitFor("the end of its patience", [&] { return player.see("numTF") && !LoadData::isUp(); });
    evening.servers.fault("GameConsortion.receiveWorshipGifts", {.kind = Fault::delay, .seconds = 9});
    player.tap("btnS_UnionWorshipRewardBtn");
    player.waitFor("the members", [&] { return listAt(player, "listPos").size() > 0; });
    // The late members may fill their own list but must not pass for the answer about the gift, so
    // the number is still 1.
    EXPECT_EQ(textOf(player, "numTF"), LangManager::t("UnionWorshipNum", {1}));
}

TEST(UnionCalls, InvitationsOpenOnceHoweverLateTheyAre) {
    Evening evening("union-calls-invitations", {.takesPictures = false});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 20);
    enterUnion(player);
    evening.servers.fault("GameConsortion.getApplyInfo", {.kind = Fault::delay, .seconds = 18});
    openRoom(player, invitations);
    // Leaves time for a late answer to open the dialog a second time. closeRoom would then still
    // see the layout after its tap and wait in vain.
    player.seconds(4);
    closeRoom(player, invitations);
}

TEST(UnionCalls, TheNewestQueryCountsAndAPositionLimitsWhatIsDone) {
    Evening evening("union-calls-rights", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    UnionManager& manager = UnionManager::getInstance();
    Owner test;
    int heard = 0;
    // The first answer says nothing of a union, the second is the true one. An asker who was
    // called while isHave is false would add 0, so heard reaches 2 only if both are told what the
    // newer answer says.
    evening.servers.fault("GameConsortion.getConsortion", {.kind = Fault::say, .body = R"({"ret":0})"});
    for (int twice = 0; twice < 2; ++twice) manager.isHaveUnion({&test, [&] { heard += manager.isHave; }});
    player.waitFor("both askers' answers", [&] { return heard == 2; });

    std::uint32_t chairman = 0, member = 0;
    // Gives Bimo the position at the server alone and makes the first entry chairman in his place.
    // It counts on at least four members, with Bimo neither the first nor the fourth.
    auto become = [&](int position) {
        evening.servers.run([&](Stage& stage) {
            const standin::Account& bimo = *stage.world.named("Bimo");
            auto& members = unionsOf(stage).unionOf(bimo)->members;
            members[bimo.mid] = position;
            members.begin()->second = UnionPosition::chairman;
            chairman = members.begin()->first;
            member = std::next(members.begin(), 3)->first;
        });
    };
    // Calls the game table directly, past the screens, so that it is the server that must refuse.
    // The optional tells "no answer yet" from a refusal, which is an answer of false.
    auto isDone = [&](auto call, auto... arguments) {
        std::optional<bool> done;
        (Remoting::instance().gameTable().*call)(arguments...,
                                                 {&test, [&](const Value& reply) { done = succeeded(reply); }});
        player.waitFor("the answer", [&] { return done.has_value(); });
        return *done;
    };
    // An ordinary member is refused everything, a vice chairman just what is the chairman's or
    // another's own: promoting, expelling the chairman, making somebody leave. The empty lists
    // test the right without touching anybody. Expelling the member comes last because it succeeds
    // for the vice chairman, and the refusals before it need him there.
    for (const int position : {UnionPosition::member, UnionPosition::viceChairman}) {
        const bool officer = position == UnionPosition::viceChairman;
        become(position);
        EXPECT_EQ(isDone(&GameTable::editUnionlimit, "1", "1"), officer);
        EXPECT_EQ(isDone(&GameTable::getNoUnionPlayers), officer);
        EXPECT_EQ(isDone(&GameTable::dealUnionApply, std::vector<std::uint32_t>{}, false), officer);
        EXPECT_EQ(isDone(&GameTable::invitePlayerToUnion, std::vector<std::uint32_t>{}), officer);
        EXPECT_FALSE(isDone(&GameTable::manageUnionMember, member, GameTable::promote));
        EXPECT_FALSE(isDone(&GameTable::manageUnionMember, chairman, GameTable::expel));
        EXPECT_FALSE(isDone(&GameTable::manageUnionMember, member, GameTable::leave));
        EXPECT_EQ(isDone(&GameTable::manageUnionMember, member, GameTable::expel), officer);
    }
}

}  // namespace
}  // namespace solvane
