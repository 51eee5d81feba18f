// Calls of the web gateway: what is sent, who gets the answer, what a failure does.
#include "game/gateway/remoting.h"

#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/gateway/phpevent.h"
#include "game/shell/eventcenter.h"
#include "unit/gateway/desk.h"

namespace solvane {
namespace {

// Sends calls through the real Remoting and answers them by hand, out of order if need be. What
// comes back to the caller is collected as text in heard, and what went out is read back from the
// request's form.
struct RemotingTest : DeskTest {
    Remoting& remoting = Remoting::instance();
    // The first member is the owner of the answer: once an owner is destroyed, its callback is no
    // longer run. The space after each answer keeps several of them apart in heard.
    Answer noted = {this, [this](const Value& answer) { heard += writeJson(answer) + " "; }};
    std::string heard;

    // The message travels as JSON in one form field. An index without a request throws, which
    // fails the test at once.
    Value sent(std::size_t request) { return *parseJson(fields(*net.requests.at(request))["win_param"]); }
};

TEST_F(RemotingTest, EachCallGetsItsOwnAnswer) {
    LoginData::instance().login(4000000000u, "k1");
    std::string board;
    // An answer goes to its caller and also to the listeners of this event, so board fills in the
    // same order as heard.
    EventCenter::PHPEvent().add(PHPEvent::getMemStatus, this,
                                [&](const Notice& notice) { board += *notice.as<std::string>() + " "; });
    remoting.getMemStatus(7, {this, [&](const Value& answer) { heard += "7:" + writeJson(answer) + " "; }});
    remoting.getMemStatus(8, {this, [&](const Value& answer) { heard += "8:" + writeJson(answer) + " "; }});
    // The later request is answered first. Each answer must still reach the callback given with
    // its own call.
    net.requests[1]->onDone(200, "[8]");
    net.requests[0]->onDone(200, "[7]");
    EXPECT_EQ(heard, "8:[8] 7:[7] ");
    EXPECT_EQ(board, "[8] [7] ");

    EXPECT_EQ(url(0), "http://web.test/solvanemobile/api/flashapi.php");
    EXPECT_EQ(fields(*net.requests[0])["sid"], "111");
    // The mid is sent as a signed 32-bit number: 4000000000 less 4294967296 is -294967296.
    EXPECT_EQ(sent(0), *parseJson(R"({"mid":-294967296,"sitekey":null,"group":"","mnick":"","key":"k1",
                                      "method":"GameFriends.getMemStatus","param":7})"));
}

TEST_F(RemotingTest, AnswersThatAreNoJsonBecomeErrors) {
    // A bare false becomes error 110, and what can't be parsed becomes 119. Other plain values
    // such as true and 0 are passed on as they are. The last case is cut off in the middle and
    // carries a session key.
    const std::pair<const char*, const char*> cases[] = {{"false", R"({"error":110} )"},
                                                         {"", R"({"error":119} )"},
                                                         {"<html>", R"({"error":119} )"},
                                                         {"true", "true "},
                                                         {"0", "0 "},
                                                         {R"({"sessionkey":"k2)", R"({"error":119} )"}};
    for (auto [text, wanted] : cases) {
        heard.clear();
        remoting.getNotice(noted);
        answer(text);
        EXPECT_EQ(heard, wanted) << text;
    }
    EXPECT_NE(log.find("GameMember.getNotice: status 200, <html>"), std::string::npos);
    // The unreadable HTML is logged to help a search for the cause, but the key in the broken
    // reply must be left out.
    EXPECT_EQ(log.find("k2"), std::string::npos);
    EXPECT_FALSE(succeeded(*parseJson(R"({"error":110})")));
    // A ret of "0" counts as success even as text, while an answer with an error does not.
    EXPECT_TRUE(succeeded(*parseJson(R"({"ret":"0"})")));
}

TEST_F(RemotingTest, TextsOfAnyLengthAreCut) {
    remoting.getFirends(1, noted);
    // A single text of 1048576 characters is shortened inside the parsed value. The cut mustn't
    // touch what follows, so the numbers and the second entry arrive whole.
    answer(R"([[7,3,")" + std::string(1 << 20, 'w') + R"(",0,3],{"a":"short"}])");
    EXPECT_LT(heard.size(), 30'000u);
    EXPECT_NE(heard.find(R"(w",0,3],{"a":"short"}])"), std::string::npos);
}

// Where one call differs from its neighbours: no argument, a bare one, a list, texts for numbers.
TEST_F(RemotingTest, ArgumentsHaveTheShapeThatEachMethodWants) {
    GameTable& unions = remoting.gameTable();
    // The flags don't follow one pattern: createUnion(true) sends 1, while dealUnionApply(...,
    // true) sends 0 and dealInvite(4, false) sends 1. Such a difference belongs to the one method
    // and can't be evened out.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { remoting.load(noted); }, R"("GameMember.load" [""])"},
        {[&] { remoting.getAccount(noted); }, R"("GameMember.getAccount")"},
        {[&] { remoting.create("Ann", 1, "1|1|1|1", noted); }, R"("GameMember.create" ["Ann",1,"1|1|1|1"])"},
        {[&] { remoting.getFirends(1, noted); }, R"("GameFriends.getFrds" 1)"},
        {[&] { remoting.addFriend(9, noted); }, R"("GameFriends.addFriend" [9])"},
        {[&] { remoting.getCopyGrade(noted); }, R"("GameCopys.getCopyGrade" [])"},
        {[&] { remoting.backBTProp({}, noted); }, R"("GameCopys.backProp" [])"},
        {[&] { remoting.changeWeaponInBox(true, 5, noted); }, R"("GameProps.handle_fight_weapons" [1,5])"},
        {[&] { remoting.gainReward(3, {}, noted); }, R"("GameMember.getMissionPrize" [3,[]])"},
        {[&] { unions.createUnion(true, "Ants"); },
         R"("GameConsortion.createConsortion" {"cname":"Ants","payfortype":1})"},
        {[&] { unions.dealInvite(4, false); }, R"("GameConsortion.dealInvite" {"confirm":1,"invitemid":4})"},
        {[&] {
             unions.dealUnionApply({4, 5}, true);
         },
         R"("GameConsortion.dealApply" [[4,5],0])"},
        {[&] { unions.editUnionlimit("12", ""); },
         R"("GameConsortion.editlimit" {"able":1,"reqcap":"","reqlevel":"12"})"},
        {[&] { unions.endowUnion(30, GameTable::contribution); }, R"("GameConsortion.devoteConsortion" [30,2])"},
        {[&] { unions.upUnionLevel(GameTable::warehouse); }, R"("GameConsortion.upConsortionLevel" 3)"},
    };
    for (const auto& [call, wanted] : cases) {
        call();
        const Value message = sent(net.requests.size() - 1);
        std::string seen = writeJson(message["method"]);
        // A call without an argument has no param at all, which is different from an empty list.
        // The text then ends after the method.
        if (message.contains("param")) seen += " " + writeJson(message["param"]);
        EXPECT_EQ(seen, wanted);
    }
}

TEST_F(RemotingTest, OnlyWithoutThePlayersRecordIsThereNoGame) {
    LoginData& login = LoginData::instance();
    // Joins two callbacks: one for the answer and one for the case that none will come. The plain
    // noted has no second one and stays silent on a failure.
    const Answer told = {noted, {this, [this] { heard += "lost "; }}};
    login.login(5, "k");
    remoting.mobileUpdate(noted);
    remoting.getNotice(told);
    remoting.load(noted);
    remoting.load(noted);
    // Requests 0 to 2 are the update, the notice and the first load. Of these just the failed load
    // ends the session, so "logout " is said once.
    for (int i = 0; i < 3; ++i) net.requests[i]->onFailed("down");
    EXPECT_EQ(session.said, "logout ");
    login.logout();
    net.requests[3]->onFailed("down");  // of the session that is over
    EXPECT_EQ(session.said, "logout ");

    login.login(5, "k");
    remoting.getAccount(told);
    login.login(6, "k");
    answer("{}");
    // told was passed twice, yet "lost " is heard once, and the "{}" meant for player 5 isn't
    // handed to player 6.
    EXPECT_EQ(heard, "lost ");
}

TEST_F(RemotingTest, WhatMustNotBeDoneTwiceReachesTheGatewayOnceAtMost) {
    remoting.getNotice(noted);
    remoting.create("Ann", 1, "1|1|1|1", noted);
    remoting.addFriend(9, noted);
    remoting.buyBTProp({1}, noted);
    remoting.gameTable().invitePlayerToUnion({9}, noted);
    // Request 0 merely reads and may be repeated. The four after it change something, and a silent
    // second try could do so twice.
    for (std::size_t i = 0; i < net.requests.size(); ++i) EXPECT_EQ(net.requests[i]->isOnce(), i > 0) << i;
}

TEST_F(RemotingTest, AChangeThatIsOverdueIsNotSentAgain) {
    LoginData::instance().login(5, "k");
    PendingChanges& changes = PendingChanges::instance();
    int asks = 0;
    changes.stale.add(this, [&] { ++asks; });
    const Answer told = {noted, {this, [this] { heard += "lost "; }}};
    // Runs the loop once before it reads heard, so what the loop delivers is included. An empty
    // result means that the purchase was sent and is still open.
    auto buy = [&] {
        remoting.buyBTProp({1}, told);
        FrameLoop::instance().pass();
        return std::exchange(heard, "");
    };
    EXPECT_EQ(buy(), "");
    EXPECT_EQ(buy(), "lost ");  // the first is under way
    // After a failure nobody knows whether the purchase was made. The caller is told that it is
    // lost, stale asks for the true state, and further purchases are turned down without a request
    // until resynced() is called.
    net.last().onFailed("down");
    EXPECT_EQ(std::exchange(heard, ""), "lost ");
    EXPECT_EQ(asks, 1);
    EXPECT_EQ(buy(), "lost ");
    EXPECT_EQ(net.requests.size(), 1u);
    changes.resynced(0);
    EXPECT_EQ(buy(), "");
    answer("{}");
    EXPECT_EQ(heard, "{} ");

    // The owner is gone before the answer comes, so "screen " isn't heard. Since the result went
    // to nobody, stale is raised a second time.
    auto asker = std::make_unique<Owner>();
    remoting.buyBTProp({1}, {asker.get(), [this] { heard += "screen "; }});
    asker = nullptr;
    answer("{}");
    EXPECT_EQ(heard, "{} ");
    EXPECT_EQ(asks, 2);  // nobody has booked it

    heard.clear();
    EXPECT_EQ(buy(), "");
    // An answer that can't be read leaves the same doubt as a failed request, so the next purchase
    // is blocked again.
    answer("<html>");
    EXPECT_EQ(std::exchange(heard, ""), "lost ");
    EXPECT_EQ(buy(), "lost ");
}

TEST_F(RemotingTest, LogsShowNoSecrets) {
    LoginData::instance().login(5, "session-key");
    remoting.indulgeCheck("Ann Lee", "31010119900101", noted);
    // The server gets the full value. Just the log has to do without it.
    EXPECT_EQ(sent(0)["param"][1], "31010119900101");
    remoting.login("device-1", "Ann", LoginData::device, "token-1", {});
    answer(R"({"data":{"mid":1,"key":"new-key"}})");
    for (const char* secret : {"session-key", "Ann Lee", "31010119900101", "token-1", "new-key"}) {
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
    }
}

TEST_F(RemotingTest, TheDirectoryNamesTheGameServerOfThisGroup) {
    // The entry must have mgid 1 and svtype 2 together: "a" fails on the first and "b" on the
    // second. Numbers written as text count too, so the third entry gives "c" and port 3.
    const Value answer = *parseJson(R"({"ret":0,"list":{"0":{"mgid":2,"svtype":2,"svip":"a","svport":1},
        "1":{"mgid":1,"svtype":1,"svip":"b","svport":2},"3":{"mgid":"1","svtype":2,"svip":"c","svport":"3"}}})");
    const auto server = gameServerIn(answer);
    ASSERT_TRUE(server);
    EXPECT_EQ(server->ip + std::to_string(server->port), "c3");
    // An error, a missing list, a refusal and an entry that isn't an object all give no server
    // rather than an exception.
    for (const char* text : {R"({"error":119})", R"({"ret":0})", R"({"ret":1,"list":[]})", R"({"ret":0,"list":[7]})"}) {
        EXPECT_FALSE(gameServerIn(*parseJson(text))) << text;
    }
}

}  // namespace
}  // namespace solvane
