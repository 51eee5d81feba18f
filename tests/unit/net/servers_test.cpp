// The three sessions against a scripted far end.
#include <gtest/gtest.h>

#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>
#include <set>
#include <sstream>

#include "game/data/accountdata.h"
#include "game/data/allroomdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/net/goodsreading.h"
#include "game/net/messages/all.h"
#include "game/net/servermanager.h"
#include "game/shell/hooks.h"
#include "game/shell/staticstring.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {
namespace {

// What the client tells its user goes into one transcript, in the order it comes: a toast is "text
// ", a sticky note "<text ", its removal "> ", a log-out "logout ". So "<reconnect > logout
// netError " also proves that the note went before the log-out. take() empties the transcript, so
// each look covers what came since the one before.
struct Heard : Notifier, SessionControl {
    void toast(const std::string& text) override { said += text + ' '; }
    void sticky(const std::string& text) override { said += '<' + text + ' '; }
    void hideSticky() override { said += "> "; }
    void logout() override { said += "logout "; }
    std::string take() { return std::exchange(said, ""); }
    std::string said;
};
// The client owns what it uses; both hooks tell the same listener.
struct NotifierTo : Notifier {
    explicit NotifierTo(Heard& to) : heard(to) {}
    void toast(const std::string& text) override { heard.toast(text); }
    void sticky(const std::string& text) override { heard.sticky(text); }
    void hideSticky() override { heard.hideSticky(); }
    Heard& heard;
};
struct ControlTo : SessionControl {
    explicit ControlTo(Heard& to) : heard(to) {}
    void logout() override { heard.logout(); }
    Heard& heard;
};

// Bytes as they go over the line, used both ways: as what the far end sends, and as what the
// client is expected to have sent.
template <class M>
std::string frame(const M& message) {
    return writeFrame(M::id, writeBody(message));
}

// Each test plays the far end by hand. The sessions talk to a ScriptedTcp and read a ManualTime,
// so nothing happens until a test accepts, refuses, receives or hangs up and then lets the loop
// pass. What the client does in return is read from three places: the bytes sent, the transcript
// in heard, and the data singletons.
class ServersTest : public testing::Test {
  protected:
    // Members are destroyed in reverse order, so owner, which the handlers are registered under,
    // goes first and client goes last. The scope has to follow the client it is made from and
    // precede whatever asks for an instance().
    Client client;
    Client::Scope scope{client};
    // The client owns the clock and the network; the references keep their scripted types, so that
    // the tests can drive them.
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedTcp& net = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    Heard heard;
    Owner owner;

    // User 7, "secret" and "Ann" are what login() and the battle and copy logins are compared
    // with, and replies to the player carry uid 7. The screens are bare ones, there so that a
    // session has somewhere to navigate to.
    ServersTest() {
        client.use<Notifier>(std::make_unique<NotifierTo>(heard));
        client.use<SessionControl>(std::make_unique<ControlTo>(heard));
        for (const char* id : {"HALL", "BTROOM", "SPIDERCITY"}) Navigator::instance().add<Screen>(id);
        LoginData::instance().login(7, "secret");
        self().uid = 7;
        self().babyName = "Ann";
    }
    PlayerData& self() { return PlayerDataList::instance().selfData(); }
    GameServer& game() { return GameServer::instance(); }
    // The clock moves first, so timers that fall due are seen by this very call. The loop then
    // runs twice, which lets work that the first run leaves to the next be done before the test
    // looks. Without an argument time stands still.
    void pass(double seconds = 0) {
        time.now += seconds;
        FrameLoop::instance().pass();
        FrameLoop::instance().pass();
    }
    // Time goes by in small steps here, for code that counts frames; pass() with the whole span
    // would be one long step.
    void frames(int count) {
        for (int i = 0; i < count; ++i) pass(frameSeconds);
    }
    // Leaves a game session that is accepted and has sent its login, and an empty transcript. The
    // bytes it sent are left for the test to read.
    void connectGame() {
        game().init("game", 9001);
        game().connect();
        net.last().accept();
        pass();
        heard.take();
    }
    // It speaks on the connection opened last. Once a battle or copy session has connected, the
    // messages go there and no longer to the game session.
    template <class M>
    void receive(const M& message) {
        net.last().receive(frame(message));
        pass();
    }
    std::string login() { return frame(toGame::Login{7, "secret", self().level(), "Ann"}); }
};

TEST_F(ServersTest, GameServerLogsInStaysAliveAndComesBack) {
    // addOnce matters: the list is asked for after the first connection and not after the second,
    // where the login is expected alone.
    game().socketSignal.addOnce(&owner, [&](const std::string&) { game().getServerList(); });
    connectGame();
    EXPECT_EQ(net.last().sent(), login() + frame(toGame::ServerList{7}));
    int minutes = 0;
    game().online.add(&owner, [&](int now) { minutes = now; });
    // 125 seconds are told as 2 minutes: 125 / 60, with the rest dropped.
    receive(fromGame::LoginDone{{}, "", 125});
    EXPECT_EQ(minutes, 2);
    // sent() gives what has gone out since it was last read, so the keep-alive stands alone here,
    // without the login before it.
    pass(9.1);
    EXPECT_EQ(net.last().sent(), frame(toGame::KeepAlive{}));

    int heardChat = 0;
    // Registered before the line breaks and heard after it: handlers belong to the session, not to
    // one connection.
    game().on<fromGame::ChatToFriend>({&owner, [&] { ++heardChat; }});
    net.last().hangUp();
    pass();
    EXPECT_EQ(heard.take(), "<reconnect ");
    // The first new attempt is made at once, without a wait: no time has passed since the hang-up,
    // and there is a second peer already.
    ASSERT_EQ(net.peers.size(), 2u);
    net.last().accept();
    pass();
    EXPECT_EQ(net.last().sent(), login());
    EXPECT_EQ(heard.take(), "> ");
    receive(fromGame::ChatToFriend{8, 1, "hi", "Bo"});
    EXPECT_EQ(heardChat, 1);
}

TEST_F(ServersTest, GameServerGivesUpAfterFourAttempts) {
    connectGame();
    net.last().hangUp();
    pass();
    // Peers count the first connection too, so attempt 1 is peer 2 and attempt 4 is peer 5. After
    // a refusal nothing happens for 2.9 seconds, and at 3.1 the next attempt is there. After the
    // fourth refusal the same wait ends in a log-out instead, and the count stays at 5.
    for (int attempt = 1; attempt <= 4; ++attempt) {
        ASSERT_EQ(net.peers.size(), 1u + attempt);
        net.last().refuse();
        pass();
        pass(2.9);
        EXPECT_EQ(net.peers.size(), 1u + attempt);
        pass(0.2);
    }
    EXPECT_EQ(heard.take(), "<reconnect > logout netError ");
    EXPECT_EQ(net.peers.size(), 5u);
}

TEST_F(ServersTest, LogoutsLeaveNothingBehind) {
    connectGame();
    // This reply ends the session for good: the hang-up that follows it must neither open a second
    // peer nor show the reconnect note, even after ten seconds.
    receive(fromGame::LoginRepeat{});
    net.last().hangUp();
    pass(10);
    EXPECT_EQ(heard.take(), "> logout changePassword ");
    EXPECT_EQ(net.peers.size(), 1u);

    connectGame();
    // Peer 2 is hung up and peer 3 refused, so one second later the next attempt is still waiting
    // for its time. close() has to call it off, or a fourth peer would appear within the ten
    // seconds.
    net.last().hangUp();
    pass();
    net.last().refuse();
    pass(1);
    game().close();  // as a logout does, while an attempt is due
    pass(10);
    EXPECT_EQ(net.peers.size(), 3u);

    game().init("game", 9001);
    game().connect();
    // A security failure isn't tried again: the log-out comes with no time passing. The
    // "<reconnect " at the head of the transcript is from the hang-up before close(), as nothing
    // has taken it since.
    net.last().refuse(ConnectFailure::security);
    pass();
    EXPECT_EQ(heard.take(), "<reconnect > logout netSafetyError ");
}

TEST_F(ServersTest, RepliesInSeveralFramesComeAsOne) {
    connectGame();
    std::string seen;
    game().getAllGoods({&owner, [&](const fromGame::AllGoods& all) {
                            for (const GoodsRecord& goods : all.list) seen += std::to_string(goods.onlyID);
                        }});
    // The handler is held back until the part marked last, so seen is still empty after two parts.
    // It then gets 1, 2 and 3 in one list, in the order they came; an empty part in between does
    // no harm.
    receive(fromGame::AllGoods{7, fromGame::AllGoods::more, {{.onlyID = 1}, {.onlyID = 2}}});
    receive(fromGame::AllGoods{7, 1, {}});
    EXPECT_EQ(seen, "");
    receive(fromGame::AllGoods{7, fromGame::AllGoods::last, {{.onlyID = 3}}});
    EXPECT_EQ(seen, "123");

    // The parts are gathered and handed over as friendsArr of the closing message. The dot counts
    // the calls, so that an answer with nobody in it shows too.
    auto names = [&](const fromGame::OnlinePlayersEnd& all) {
        for (const auto& player : all.friendsArr) seen += player.name;
        seen += '.';
    };
    game().getOnlineUser({&owner, names});
    receive(fromGame::OnlinePlayers{{{1, "Ann"}, {2, "Bo"}}});
    receive(fromGame::OnlinePlayers{{{3, "Cy"}}});
    receive(fromGame::OnlinePlayersEnd{});
    game().getOnlineUser({&owner, names});
    // An empty part closes the list just as OnlinePlayersEnd does: no end is sent here, and yet
    // the second dot appears.
    receive(fromGame::OnlinePlayers{});
    EXPECT_EQ(seen, "123AnnBoCy..");

    // Half a list that was cut off has no part in the next one.
    receive(fromGame::OnlinePlayers{{{1, "Ann"}}});
    net.last().hangUp();
    pass();
    net.last().accept();
    pass();
    game().getOnlineUser({&owner, names});
    receive(fromGame::OnlinePlayers{{{2, "Bo"}}});
    receive(fromGame::OnlinePlayersEnd{});
    EXPECT_EQ(seen, "123AnnBoCy..Bo.");

    std::size_t free = 0;
    // Here each part is told as it comes, with the list so far. The first part answers the request
    // with 2 players; the next one, for the handler set by onNoUnionPlayers, makes it 2 + 1 = 3.
    game().inviteNoUnionPlayers(
        {&owner, [&](const fromGame::PlayersWithoutUnion& reply) { free = reply.players.size(); }});
    receive(fromGame::PlayersWithoutUnion{{{1, "Ann", 12, 900, 0}, {2, "Bo", 3, 80, 0}}});
    EXPECT_EQ(free, 2u);
    game().onNoUnionPlayers({&owner, [&](const fromGame::PlayersWithoutUnion& reply) { free = reply.players.size(); }});
    receive(fromGame::PlayersWithoutUnion{{{3, "Cy", 3, 80, 0}}});
    receive(fromGame::PlayersWithoutUnionEnd{});
    EXPECT_EQ(free, 3u);
    bool isAnswered = false;
    game().inviteNoUnionPlayers({&owner, [&] { isAnswered = true; }});
    // The end alone must answer the request, or it would wait for good. The standing handler hears
    // it as well and sets free to 0, which shows that the three players gathered before are
    // forgotten.
    receive(fromGame::PlayersWithoutUnionEnd{});  // there is nobody
    EXPECT_TRUE(isAnswered);
    EXPECT_EQ(free, 0u);
}

TEST_F(ServersTest, UsedItemsLeaveTheBagAndGiveWhatTheyHold) {
    connectGame();
    GoodsList& bag = GoodsList::instance();
    bag.addGoodsByAry({{.onlyID = 1, .typeID = 42, .frameID = 1011, .amount = 1},
                       {.onlyID = 2, .typeID = 26, .frameID = 1011, .amount = 1},
                       {.onlyID = 3, .typeID = 25, .frameID = 1011, .amount = 1}});
    self().energy = 50;
    fromGame::UseGoods seen;
    // One use from request to reply. What rest holds depends on the type of the item: it is a
    // message body packed inside the reply, and is read as such once the item is known.
    auto use = [&](int onlyID, int value, const std::string& rest) {
        game().useGoods(onlyID, {&owner, [&](const fromGame::UseGoods& reply) { seen = reply; }});
        receive(fromGame::UseGoods{.uid = 7, .flag = 1, .onlyID = onlyID, .value = value, .rest = rest});
    };
    // The reply says 80, but the handler is told energy 10, which is what the player has gained:
    // from 50 to 60. So a handler reads energy, not value.
    use(1, 80, "");
    EXPECT_EQ(seen.energy, 10);
    EXPECT_EQ(self().energy, 60);
    use(2, 0, writeBody(fromGame::GoldUsed{500}));
    EXPECT_EQ(AccountData::instance().gameGold(), 500);
    // The contents are read before the item is taken. As they can't be, item 3 stays in the bag
    // and can be used again below.
    use(3, 0, "\x05");  // damaged: nothing changes
    EXPECT_EQ(bag.list().size(), 1u);
    use(3, 0, writeBody(fromGame::PackUsed{{{.onlyID = 4, .typeID = 11, .frameID = 1091}}}));
    // The size is 1 before and after, as the pack leaves and its content comes in; the id tells
    // the two apart. The handler gets the same content in prop.
    ASSERT_EQ(bag.list().size(), 1u);
    EXPECT_EQ(bag.list()[0]->onlyID, 4);
    EXPECT_EQ(seen.prop.size(), 1u);
}

// A server may tell what is left of a heap before its answer, after it, or not at all.
TEST_F(ServersTest, WhatIsSpentComesOffOnceWheneverItIsTold) {
    connectGame();
    // The shop's data makes goods of type 26 and frame 3 a heap that is used up piece by piece,
    // rather than an item that goes as a whole.
    ShopDataList::instance().addDataFromXML(
        XmlDocument::parse("<l><props pcate='26' pframe='3' isconsum='1'/></l>")->root());
    GoodsList& bag = GoodsList::instance();
    enum { never, before, after };
    // With 5 held, 4 must be left and not 3, though both the update and the answer speak of the
    // same use. With 1 held, the heap runs out, which is where it has to leave the list.
    for (const int held : {5, 1}) {
        for (const int told : {never, before, after}) {
            const GoodsRecord heap{.onlyID = 1, .typeID = 26, .frameID = 3, .amount = held};
            GoodsRecord rest = heap;
            --rest.amount;
            // The same id again puts the heap back to its full amount for this round, and the gold
            // is set to 0 so that 500 is this round's alone.
            bag.addGoodsByStr(heap);
            AccountData::instance().setGameGold(0);
            game().useGoods(1, {});
            if (told == before) receive(fromGame::BagUpdate{7, {rest}});
            receive(fromGame::UseGoods{.uid = 7, .flag = 1, .onlyID = 1, .rest = writeBody(fromGame::GoldUsed{500})});
            if (told == after) receive(fromGame::BagUpdate{7, {rest}});
            // A heap that has run out is gone from list(), yet getGoodsByOnlyID still finds it,
            // with amount 0.
            EXPECT_EQ(bag.getGoodsByOnlyID(1)->amount, held - 1) << told;
            EXPECT_EQ(bag.list().size(), held > 1 ? 1u : 0u) << told;
            EXPECT_EQ(AccountData::instance().gameGold(), 500) << told;
        }
    }
}

// Nobody stands naked because a server can't tell what he wears.
TEST_F(ServersTest, WhatIsWornStaysWornWhereItIsntTold) {
    connectGame();
    GoodsReading reading;
    const GoodsRecord bow{.onlyID = 1, .typeID = 11, .stutas = 1};
    // With flag 0 the second reply names the bow as worn; with flag 1 it is a refusal and what it
    // names doesn't count. The place has to be 1 both times, and the record itself carries no
    // place, just stutas 1.
    for (const int refused : {0, 1}) {
        reading.begin({}, {});
        receive(fromGame::AllGoods{7, fromGame::AllGoods::last, {bow}});
        fromGame::BodyGoods body{.uid = 7, .flag = refused};
        body.worn[11] = bow.onlyID;
        receive(body);
        EXPECT_EQ(GoodsList::instance().getGoodsByOnlyID(1)->place, 1) << refused;
    }
}

TEST_F(ServersTest, ItemsGoWithALetterOnlyWhenItIsTaken) {
    connectGame();
    GoodsList::instance().addGoodsByAry({{.onlyID = 1, .typeID = 11}, {.onlyID = 2, .typeID = 11}});
    AccountData::instance().setGameGold(150);
    // Two letters are under way at once and the replies name neither, so they are matched in the
    // order of sending: code 3 is for the first, which keeps item 1, and code 0 for the second,
    // which takes item 2 along. The code isn't the number in the text: 3 is told as
    // sendMailTipError_4.
    game().sendMail(8, "a", "b", {1});
    game().sendMail(9, "a", "b", {2});
    receive(fromGame::SendMail{0, 3});
    receive(fromGame::SendMail{0, 0});
    EXPECT_EQ(heard.take(), "sendMailTipError_4 sendMailTipError_0 ");
    ASSERT_EQ(GoodsList::instance().list().size(), 1u);
    EXPECT_EQ(GoodsList::instance().list()[0]->onlyID, 1);
    EXPECT_EQ(AccountData::instance().gameGold(), 0);

    // A letter too long to leave has no answer, and so no part in the next one's.
    GoodsList::instance().addGoodsByAry({{.onlyID = 3, .typeID = 15}});
    // The bag's own item, not a copy: it is made a heap of 5 here, and its amount is read again
    // after the letter.
    const GoodsList::Item heap = GoodsList::instance().getGoodsByOnlyID(3);
    heap->isconsum = 1;
    heap->amount = 5;
    // The text alone fills the largest body, so with the other fields it is too long. Were the
    // letter still remembered as waiting, the next reply would take item 1 instead of the pieces
    // of the heap.
    game().sendMail(8, "a", std::string(mostBodyBytes, 'b'), {1});
    // An id named twice stands for two pieces of the heap: 5 - 2 leaves 3.
    game().sendMail(8, "a", "b", {3, 3});
    receive(fromGame::SendMail{0, 0});
    EXPECT_EQ(heap->amount, 3);
    EXPECT_EQ(GoodsList::instance().list().size(), 2u);
}

TEST_F(ServersTest, AnAnswerGoesToWhoeverHasNamedItsItem) {
    connectGame();
    std::string answered;
    for (int onlyID : {1, 2, 3}) {
        // Three requests wait at the same time, each with a handler that writes its own item's
        // number.
        game().strenthen(onlyID, {{9, 1}}, {&owner, [&answered, onlyID] { answered += std::to_string(onlyID); }});
    }
    receive(fromGame::Strengthen{.flag = 1, .onlyID = 2, .synthesis = "0|0|0|1|0|0|0"});
    // Without a name the answer goes to the one that has waited longest, item 1. The last reply
    // names item 2, which no longer waits, and so must not fall to item 3: "21", not "213".
    receive(fromGame::Strengthen{});  // a refusal names none
    receive(fromGame::Strengthen{.flag = 1, .onlyID = 2, .synthesis = "0|0|0|1|0|0|0"});
    EXPECT_EQ(answered, "21");
}

// Servers have more than one name for some slots.
TEST_F(ServersTest, AnItemIsWornWhereItWasAskedFor) {
    connectGame();
    ShopDataList::instance().addDataFromXML(XmlDocument::parse("<l><props pcate='4' pframe='1'/></l>")->root());
    GoodsList& bag = GoodsList::instance();
    const GoodsRecord rings[] = {{.onlyID = 1, .typeID = 4, .frameID = 1}, {.onlyID = 2, .typeID = 4, .frameID = 1}};
    bag.addGoodsByAry({rings[0], rings[1]});
    // The slot is asked for by the client's own name for it, while the replies say "weddingring".
    // The item has to land where the request said.
    const std::string slot(bag.list()[0]->getPosName());
    // The second ring takes the place of the first, so one piece of equipment is left in both
    // rounds.
    for (const GoodsRecord& ring : rings) {
        game().setMemBody(slot, true, ring.onlyID);
        receive(fromGame::WearGoods{7, 0, "weddingring", ring.onlyID, ring});
        ASSERT_EQ(bag.getEquipment(1).size(), 1u);
        EXPECT_EQ(bag.getEquipment(1)[0]->onlyID, ring.onlyID);
    }
    game().setMemBody(slot, false, 2);
    // A reply to taking off names no item. The slot is freed all the same.
    receive(fromGame::WearGoods{7, 0, "weddingring"});
    EXPECT_TRUE(bag.getEquipment(1).empty());
}

// The reply to a transfer doesn't tell the experience, so that is asked for where there is any.
TEST_F(ServersTest, ATransferWithoutExperienceIsToldWhole) {
    connectGame();
    int asks = 0;
    PendingChanges::instance().stale.add(&owner, [&] { ++asks; });
    // The count runs on over both rounds: 0 after the transfer without experience, 1 after the one
    // with 30. An ask in the first round would fail at once.
    for (const int experience : {0, 30}) {
        GoodsList::instance().addGoodsByAry(
            {{.onlyID = 1, .typeID = 11, .strengthenExp = experience}, {.onlyID = 2, .typeID = 11}});
        game().transfer(1, 2, {}, {});
        receive(fromGame::Transfer{7, 1, 1, 2, "0|0|0|0|0|0|0", "0|0|0|5|0|0|0"});
        EXPECT_EQ(asks, experience > 0);
    }
}

// Servers may call the world 0 or 1, and clean what was said.
TEST_F(ServersTest, ALineToTheWorldIsTheOneThatItsSpeakerHasSaid) {
    connectGame();
    constexpr int world = 1, room = toGame::LoudSpeaker::room;
    // While a line to the world is unanswered the next one is refused, so the result of
    // sendLoudSpeaker shows whether the first still waits.
    ASSERT_TRUE(game().sendLoudSpeaker("halo"));
    // Neither of these ends the wait, though the words are the same: one is from another speaker,
    // the other is the player's own but was said in a room.
    for (const auto& other : {fromGame::LoudSpeaker{8, world, 0, "Bo", "halo"}, {7, room, 0, "Ann", "halo"}}) {
        receive(other);
        EXPECT_FALSE(game().sendLoudSpeaker("halo"));
    }
    // Speaker and channel are enough; the text comes back as "*" and can't be compared.
    receive(fromGame::LoudSpeaker{7, world, 0, "Ann", "*"});
    EXPECT_TRUE(game().sendLoudSpeaker("halo"));
}

TEST_F(ServersTest, RefusalsAndBroadcastsAreTold) {
    connectGame();
    fromGame::SystemMessage told;
    game().on<fromGame::SystemMessage>({&owner, [&](const fromGame::SystemMessage& message) { told = message; }});
    fromGame::OfferForRent refused;
    // The sign of the code doesn't matter, -8 and 8 give the same text. A code without a text of
    // its own is told by a general one with the number behind it.
    for (int code : {-8, 8, 99}) {
        refused.result = code;
        game().toRentalStorageResult(1, 180, 20, {});
        receive(refused);
    }
    EXPECT_EQ(heard.take(), "rentNoFee rentNoFee rentNoAgain (99) ");

    fromGame::SystemMessage message;
    message.type = 1;
    // This can't be read as an item. The message is still passed on, with typeID 0 and its place
    // intact.
    message.item = "x";
    message.place = "9";
    receive(message);
    EXPECT_EQ(told.typeID, 0);
    EXPECT_EQ(told.place, "9");
    message.type = 7;
    // For this type a known number becomes the name of a text; what isn't such a number, as "9|x"
    // below, is passed on as it came.
    message.str = "2";
    receive(message);
    EXPECT_EQ(told.str, "welcomeJoinUnion");
    message.str = "9|x";
    receive(message);
    EXPECT_EQ(told.str, "9|x");
}

TEST_F(ServersTest, EveryRentalThatEndsIsHeard) {
    connectGame();
    GoodsList& bag = GoodsList::instance();
    bag.addGoodsByAry({{.onlyID = 1, .typeID = 11}, {.onlyID = 2, .typeID = 11}, {.onlyID = 3, .typeID = 11}});
    receive(fromGame::RentedItems{0, {1, 2}});
    // The second list repeats 1 and 2, and rentArr must still hold each id once.
    receive(fromGame::RentedItems{0, {1, 2, 3}});
    EXPECT_EQ(bag.rentArr, (std::vector{1, 2, 3}));
    receive(fromGame::RentalExpired{0, 1});
    receive(fromGame::RentalExpired{0, 2});
    EXPECT_EQ(bag.list().size(), 1u);
    // During a fight the item stays in the bag, and the expiry is kept until setInFight(false)
    // carries it out.
    self().setInFight(true);
    receive(fromGame::RentalExpired{0, 3});
    EXPECT_EQ(bag.list().size(), 1u);
    self().setInFight(false);
    EXPECT_TRUE(bag.list().empty());

    // Or it is only missing among the offers: then the goods are asked for. Once, for they may say that it is still
    // lent.
    GoodsList::instance().addGoodsByStr({.onlyID = 5, .position = 5});
    int asked = 0;
    PendingChanges::instance().stale.add(&owner, [&] { ++asked; });
    for (int twice = 0; twice < 2; ++twice) receive(fromGame::RentList{});
    EXPECT_EQ(asked, 1);
}

// Whatever comes, the session lives on and hears the next good reply.
TEST_F(ServersTest, ASessionOutlivesDamagedReplies) {
    // The environment can set the number of frames, a tenth of it being used here, so "100000"
    // gives 10000. Text that isn't a number gives 0 and no damaged frames at all. Without the
    // variable there are 3000.
    const char* asked = std::getenv("SOLVANE_FRAMES");
    const int frames = asked ? std::atoi(asked) / 10 : 3000;
    // A fixed seed, so that a failure comes again on the next run.
    std::minstd_rand chance(2);
    auto roll = [&](std::size_t most) { return std::uniform_int_distribution<std::size_t>(0, most)(chance); };
    std::vector<std::string> good;
    GameReplies::each([&]<class M>() {
        // One default message of each kind the game session can hear, except these two.
        // LoginRepeat ends the session by design, and there would be nothing left to test.
        if (M::id != fromGame::LoginRepeat::id && M::id != fromGame::ServerBusy::id) good.push_back(frame(M{}));
    });
    connectGame();
    for (int made = 0; made < frames; ++made) {
        std::string bytes = good[roll(good.size() - 1)];
        // Up to three bytes are overwritten, at times none. The header is spared, so the frame
        // keeps its length and id and the damage reaches the reader of the body. A frame without a
        // body is passed over: there the range of roll would wrap below zero.
        for (std::size_t n = roll(3); n > 0 && bytes.size() > PACKET_HEADER_SIZE; --n) {
            bytes[PACKET_HEADER_SIZE + roll(bytes.size() - PACKET_HEADER_SIZE - 1)] = static_cast<char>(roll(255));
        }
        net.last().receive(bytes);
        // Up to fifty frames pile up between passes, so many are also handled in one go.
        if (made % 50 == 0) pass();
    }
    pass();
    int energy = 0;
    game().sentMsgToGetEnergy();
    game().getPlayerEnergy({&owner, [&](const fromGame::Energy& reply) { energy = reply.energy; }});
    receive(fromGame::Energy{7, 0, 42});
    EXPECT_EQ(energy, 42);
}

// Adds the way to a battle server: the game session asks, is told server 5, and the client looks
// up its address in the room data and connects to port 9002. The outcome is written to result as a
// word and a code, "success0" or "fail7".
class BattleServerTest : public ServersTest {
  protected:
    std::string result;
    void connectBattle() {
        AllRoomData::instance().addRoomInServer({{5, ServerManager::BATTLE, "battle", 9002, 1, 9}});
        connectGame();
        auto end = [this](const char* name) {
            return Reply<fromBattle::Login>(
                &owner, [this, name](const fromBattle::Login& r) { result += name + std::to_string(r.errCode); });
        };
        ServerManager::instance().connectServer(end("success"), end("fail"));
        // This still goes to the game session, the last one open. From the accept below on,
        // receive() speaks for the battle server.
        receive(fromGame::AllocateServer{0, 5});
        ASSERT_EQ(net.last().port, 9002);
        net.last().accept();
        pass();
    }
};

TEST_F(BattleServerTest, LogsInAndEntersRooms) {
    connectBattle();
    EXPECT_EQ(net.last().sent(), frame(toBattle::Login{7, "secret", self().toString(), "Ann"}));
    receive(fromBattle::Login{.exp = 900, .btprop = "3|4", .rank = 12});
    EXPECT_EQ(result, "success0");
    EXPECT_EQ(self().exp(), 900);
    EXPECT_EQ(GoodsList::instance().payPorpIdArr, (std::vector{3, 4}));

    fromBattle::EnterRoom room;
    room.roomid = 3;
    room.siteID = 1;
    receive(room);
    EXPECT_EQ(Navigator::instance().activeId(), "BTROOM");
    EXPECT_EQ(self().siteID, 1);
    // Kept for comparison alone. Entering again must build a new screen even though BTROOM is
    // already the active one.
    Screen* first = Navigator::instance().activeScreen();
    receive(room);
    EXPECT_NE(Navigator::instance().activeScreen(), first);

    // Another player's card brings this one nothing: the gold is 50 afterwards, not 100.
    receive(fromBattle::LuckyDraw{.uid = 8, .cardNum = 1, .goldCount = 50});
    receive(fromBattle::LuckyDraw{.uid = 7, .cardNum = 2, .goldCount = 50});
    EXPECT_EQ(AccountData::instance().gameGold(), 50);

    int seat = -1;
    BattleServer::instance().on<fromBattle::FightData>(
        {&owner, [&](const fromBattle::FightData& m) { seat = m.siteID; }});
    // The first message is good and sets the seat to 2, its third element. The others have a seat
    // that isn't accepted, a list where the number belongs, or too few elements; they are dropped
    // before the handler, so the seat stays 2.
    for (const char* message : {"[4,[],2]", "[4,[],7]", "[[],[],1]", "[4]"}) {
        receive(fromBattle::FightData{std::make_shared<const Value>(Value::parse(message))});
        EXPECT_EQ(seat, 2) << message;
    }

    // Unlike the game session, a lost battle session isn't taken up again: the player is told and
    // goes back to the hall.
    net.last().hangUp();
    pass();
    EXPECT_EQ(Navigator::instance().activeId(), "HALL");
    EXPECT_EQ(heard.take(), "connectFail ");
}

// Servers name the members of a room before the player's entry, after it, or both; him, too. Told is: "E0" he enters
// and has that seat, "B2" Bob has that one, "B-" he has left, "R0" who sits there is ready, "F" a fight begins, "G" is
// over, "/" its screen closes. "?" is the player's wish for another room, "." its receipt, "x" its refusal.
TEST_F(BattleServerTest, ARoomHoldsEachOfItsMembersOnceAndNobodyElse) {
    // A sequence of events and who is left in the room afterwards, the player himself left out.
    // The members are written in sorted order, whatever the order they came in.
    struct Case {
        const char *told, *members;
    };
    // clang-format off
    const std::vector<Case> matched = {
        // Whose room it is sees whom he fights; the other one comes into it.
        {"E0 R0 B2", "B2"},
        {"E0 R0 E2 B0", "B0"},
        {"E0 R0 B0 E2", "B0"},
        {"E0 R0 B0 E2 B0", "B0"},
        {"E0 M1 R0 B0 C1 M3 E2", "B0 C1 M3"},
        {"E0 M1 R0 M3 B0 C1 E2", "B0 C1 M3"},
        {"E0 R0 B0 R0 E2", "B0"},
        // He comes into a room where one waits.
        {"B2 E0", "B2"},
        {"E0 R0 B2 E0 ? . C2 E0", "C2"},
        // The match is called off.
        {"E0 R0 B2 E0", ""},
        {"E0 R0 B2 B2 E0", ""},
        {"E0 R0 E2 B0 E0", ""},
        {"E0 R0 E2 R2 B0 E0", ""},
        {"E0 R0 B0 E2 B0 E0", ""},
        {"E0 ? . x R0 B2 E0", ""},
        {"E0 M1 R0 B2 C3 E0", ""},
        {"E0 M1 R0 B2 C3 E0 M1", "M1"},
        {"E0 M1 R0 B2 C3 M1 E0", "M1"},
        {"E0 M1 R0 B2 C3 M1 R0 E0", "M1"},
        {"E0 R0 B2 R0 E0 C0 E2", "C0"},
        {"E1 M0 R1 B2 C3 M0 R1 E1 D0 H1 M2 E3", "D0 H1 M2"},
        {"E0 M1 R0 M1 B2 C3 E0 M1", "M1"},
        {"E0 M1 R0 B0 C1 M3 E2 M1 E0", "M1"},
        {"E0 M1 R0 B0 C1 M3 E2 B0 C1 M3 E0", ""},
        // It is fought to its end, and the next one called off.
        {"E0 M1 R0 B2 C3 F G E0", "M1"},
        {"E0 M1 R0 B2 C3 F G / R0 E0", "M1"},
        {"E0 M1 R0 B2 C3 F G E0 M1 R0 D2 E0", ""},
        {"E0 R0 B2 F G / R0 C2 E0", ""},
    }, free = {
        {"E0 B2 C1", "B2 C1"},
        {"B2 C1 E0", "B2 C1"},
        {"B2 C1 E0 B2 C1", "B2 C1"},
        {"A0 B2 E0 A0", "B2"},
        {"E0 B2 B- C2", "C2"},
        {"B2 C1 B- E0", "C1"},
        // Somebody comes into the room that the player leaves, or can't leave.
        {"E0 B2 ? C1 . E2 D0", "D0"},
        {"E0 B2 ? C1 . D0 E2", "D0"},
        {"E0 B2 ? . C1 B3 E0", "B3 C1"},
        {"E0 B2 ? C1 . x", "B2 C1"},
        // After a fight.
        {"E0 B2 R0 F G E0", "B2"},
        {"E0 B2 R0 F G E0 B2", "B2"},
        {"E0 B2 R0 F G / R0 E0", "B2"},
        {"E0 B2 R0 F G B2 E0", "B2"},
        {"E0 B2 R0 F G B- C2 E0", "C2"},
        {"E0 B2 C1 D3 R0 F B- G E0 C1", "C1 D3"},
        // It is called off while the map loads.
        {"E0 B2 R0 F E0", ""},
        {"E0 B2 C1 D3 R0 F C1 D3 E0", "C1 D3"},
    };
    // clang-format on
    connectBattle();
    receive(fromBattle::Login{});
    PlayerDataList& players = PlayerDataList::instance();
    // Turns one word into its message. A letter with no meaning of its own is a member whose uid
    // is its character code: "B2" is uid 66 in seat 2 and team 2 / 2 = 1, and "B-" gives seat -1
    // and so a departure. "A" stands for the player's own uid.
    const auto hear = [&](int mode, char what, int seat) {
        fromBattle::EnterRoom own;
        fromBattle::PlayerComes comes;
        own.siteID = comes.siteID = seat;
        own.team = comes.team = seat / 2;
        own.pk_mode = mode;
        comes.mid = what == 'A' ? self().uid : what;
        switch (what) {
            case '?':
                return BattleServer::instance().sendChangeRoom();
            case '.':
                return receive(fromBattle::DelayTest{});
            case 'x':
                return receive(fromBattle::ChangeRoomError{});
            case 'E':
                receive(own);
                // Set after the entry is handled, so the session sees the entry while the mode is
                // still the former one.
                players.fightMode = mode;  // as the room's screen does
                return;
            case 'R':
                return receive(fromBattle::PlayerReady{seat, 1});
            case 'F':
                return receive(fromBattle::AllReady{});
            case 'G':
                return receive(fromBattle::GameOver{});
            case '/':
                return players.removeLeavingPlayers();
            default:
                return seat < 0 ? receive(fromBattle::PlayerLeaves{comes.mid}) : receive(comes);
        }
    };
    const auto play = [&](int mode, const Case& c) {
        // The cases share one session, so each starts by asking for another room and getting the
        // receipt, which clears out whoever the case before has left.
        std::istringstream told(std::string("? . ") + c.told);
        for (std::string word; told >> word;) hear(mode, word[0], word.back() == '-' ? -1 : word.back() - '0');
        // A multiset keeps a member who is listed twice, so a double entry shows as "B2 B2" and
        // fails.
        std::multiset<std::string> members;
        for (const auto& player : players.list()) {
            if (player.get() != &self()) members.insert(char(player->uid) + std::to_string(player->siteID));
        }
        EXPECT_EQ(join({members.begin(), members.end()}, " "), c.members) << c.told;
    };
    for (const Case& c : matched) play(StaticString::FIGHT_MODE_RANDOM, c);
    for (const Case& c : free) play(StaticString::FIGHT_MODE_FREE, c);
}

// The arena has no rooms, in which one fight could be told from the next.
TEST_F(BattleServerTest, EveryChallengeBringsItsExperienceOnce) {
    connectBattle();
    receive(fromBattle::Login{.exp = 900});
    for (const int expected : {910, 920, 930}) {
        // A new challenge begins with this request and its answer. It is what separates the
        // fights, so of the two equal results in a round the first gives 10 and the second
        // nothing: 900, 910, 920, 930.
        BattleServer::instance().getRankIsCanFight({});
        receive(fromBattle::RankFightCount{5});
        for (int told = 0; told < 2; ++told) receive(fromBattle::GameOver{0, {{.siteID = self().siteID, .exp = 10}}});
        EXPECT_EQ(self().exp(), expected);
    }
}

// The server may lead back into the room at once, and not say anew who they have become.
TEST_F(BattleServerTest, WhatAFightHasChangedCountsInTheNext) {
    const char* weapons = "<l><props pcate='11' pframe='1091'/><props pcate='11' pframe='1101'/></l>";
    ShopDataList::instance().addDataFromXML(XmlDocument::parse(weapons)->root());
    connectBattle();
    receive(fromBattle::Login{});
    PlayerDataList& players = PlayerDataList::instance();
    for (const int mode : {StaticString::FIGHT_MODE_RANDOM, StaticString::FIGHT_MODE_FREE}) {
        receive(fromBattle::EnterRoom{});
        players.fightMode = mode;
        for (const int seat : {1, 2}) {
            fromBattle::PlayerComes comes;
            // Seat 1 gives uid 101 in team 0, and seat 2 gives uid 102 in team 1, so one is a mate
            // and the other a rival.
            comes.mid = 100 + seat;
            comes.siteID = seat;
            comes.team = seat / 2;
            comes.exp = 1000;
            comes.propInfo = R"([["weapon"],[[5,11,1091,1,"","",0,0,"weapon",0,1,0]]])";
            receive(comes);
        }
        // The new weapon takes the place of the one from propInfo instead of lying beside it: one
        // piece of goods is expected afterwards, with frame 1101.
        receive(fromBattle::ChangeWeapon{0, 101, {.onlyID = 6, .typeID = 11, .frameID = 1101}});
        receive(fromBattle::GameOver{0, {{.siteID = 1, .exp = 30}, {.siteID = 2, .exp = 20}}});
        // Fetched before the next entry, which can drop a rival from the list in the random mode.
        // His experience is then read from the object held here.
        const PlayerDataList::Player rival = players.getDataByUID(102);
        receive(fromBattle::EnterRoom{});
        const PlayerDataList::Player mate = players.getDataByUID(101);
        EXPECT_EQ(mate->getPropData().size(), 1u);
        EXPECT_EQ(mate->getWeapon()->frameID, 1101);
        EXPECT_EQ(mate->exp(), 1030);
        EXPECT_EQ(rival->exp(), 1020);
    }
}

TEST_F(BattleServerTest, ARefusalClosesTheSession) {
    connectBattle();
    // The code appears in the reply to whoever asked and in the text shown.
    receive(fromBattle::LoginFailed{7});
    EXPECT_EQ(result, "fail7");
    EXPECT_EQ(heard.take(), "longinBattleFail7 ");
    EXPECT_FALSE(BattleServer::instance().isConnect());
}

TEST_F(BattleServerTest, EndsWithItsScreens) {
    connectBattle();
    receive(fromBattle::Login{});
    receive(fromBattle::EnterRoom{});
    EXPECT_TRUE(BattleServer::instance().isConnect());
    // Naming the battle line spares this session; naming none closes it from the client's side.
    ServerManager::instance().keepOnly(ServerManager::Line::battle);
    EXPECT_TRUE(BattleServer::instance().isConnect());
    ServerManager::instance().keepOnly(ServerManager::Line::no);
    EXPECT_FALSE(BattleServer::instance().isConnect());
    EXPECT_TRUE(net.last().closedByClient());
}

TEST_F(ServersTest, AServerThatIsNamedLateIsNotTakenForOneOfAnotherKind) {
    constexpr int battle = 5, tower = 6;
    AllRoomData::instance().addRoomInServer(
        {{battle, ServerManager::BATTLE, "battle", 9002, 1, 9}, {tower, ServerManager::ENDLESS, "tower", 9003, 1, 9}});
    connectGame();
    ServerManager::instance().connectCopy(ServerManager::ENDLESS);
    // The request for a tower is given up, but its answer is still on the way when a battle server
    // is asked for.
    ServerManager::instance().giveUpCopy();
    ServerManager::instance().connectServer({});
    // The answer is just a server's number, so its kind has to be looked up in the room data.
    // Number 6 is a tower and no battle server: the last connection is still the game's, port
    // 9001, and the request waits on for number 5.
    receive(fromGame::AllocateServer{0, tower});
    EXPECT_EQ(net.last().port, 9001);
    receive(fromGame::AllocateServer{0, battle});
    EXPECT_EQ(net.last().port, 9002);
}

TEST_F(ServersTest, WhereThereIsNoServerOfAKindThePlayerStays) {
    connectGame();
    bool isLost = false;
    ServerManager::instance().connectCopy(ServerManager::UNION_BOSS, {{}, {&owner, [&] { isLost = true; }}});
    receive(fromGame::AllocateServer{});
    receive(fromGame::ServerList{});
    pass(1);
    EXPECT_TRUE(isLost);
    // Two checks in one: no message was shown and no screen was opened. The failure handler alone
    // hears of it.
    EXPECT_EQ(heard.take() + Navigator::instance().activeId(), "");
}

TEST_F(ServersTest, ANewCopyConnectionForgetsTheOldOne) {
    CopyServer& copies = CopyServer::instance();
    auto connect = [&] {
        copies.init("copy", 9003);
        copies.connect();
        net.last().accept();
        pass();
        EXPECT_EQ(net.last().sent(), frame(toCopy::Login{7, "secret", "Ann"}));
    };
    connect();
    // Held on its own, so that it can be asked after the next connection has taken its place.
    auto old = net.peers.back();
    connect();
    EXPECT_TRUE(old->closedByClient());
    net.last().hangUp();
    pass();
    // A lost copy session leads to the hall, but not at once. Connecting again before that has to
    // call the move off, or the player would be pulled out of the new copy.
    connect();
    frames(30);
    EXPECT_EQ(Navigator::instance().activeId(), "");
    net.last().hangUp();
    pass();
    ServerManager::instance().giveUpCopy();  // as a log-out does
    frames(30);
    EXPECT_EQ(Navigator::instance().activeId(), "");
    // With nothing to call it off, the move comes within 30 frames. That gives the two earlier
    // checks their worth: they waited as long and saw no screen.
    connect();
    net.last().hangUp();
    frames(30);
    EXPECT_EQ(Navigator::instance().activeId(), "HALL");
}

}  // namespace
}  // namespace solvane
