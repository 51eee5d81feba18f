/*
 * Runs a session built on BaseServer against a scripted network and a clock that the test moves by
 * hand. Bytes given to the scripted peer wait until pass() runs a turn of the frame loop. There
 * they are cut into frames and read into messages, the readers book them in money, and after that
 * the callbacks add to the ear's text. The tests therefore compare money and text after a pass.
 * The two frame tests at the top check the byte format and the cutter without a session.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/net/baseserver.h"
#include "platform/client.h"
#include "platform/loop.h"

using namespace std::string_literals;

namespace solvane {
namespace {

// fields() names the members in wire order, so swapping two calls changes the bytes. number is an
// int in memory but takes two bytes on the wire.
struct Row {
    static constexpr int id = 5;
    int number = 0;
    std::string text;
    void fields(auto& w) {
        w.i16(number);
        w.str(text);
    }
};
struct Bought {
    static constexpr int id = 3013;
    int result = 0;
    std::vector<Row> rows;
    void fields(auto& w) {
        w.i32(result);
        w.rows16(rows);
    }
};
struct Wish {
    static constexpr int id = 8;
    int what = 0, price = 0;
    void fields(auto& w) { w.i32(what, price); }
};
struct Granted {
    static constexpr int id = 9;
    int what = 0;  // 0 = refused
    void fields(auto& w) { w.i32(what); }
    // A refusal doesn't say which wish it is about, so 0 fits whichever wish it is held against.
    // Another number fits a wish for that same thing.
    bool answers(const Wish& wish) const { return what == 0 || what == wish.what; }
};
struct TestSession : BaseServer {
    struct Readers {
        // A reference, so that the Readers object handed over at registration still changes the
        // session's own money, even from const methods.
        int& money;
        bool onBought(Bought& reply) const {
            money -= reply.result;
            return true;
        }
        // The answer carries no price. It is taken from the wish that the session has matched with
        // it, so a wrong match would book a wrong sum.
        bool onGranted(Granted& reply, const Wish& wish) const {
            if (reply.what != 0) money -= wish.price;
            return true;
        }
    };
    TestSession() : BaseServer("TestServer") {
        // money is declared further down but already holds its 10 here, because members are set up
        // before the constructor's body runs.
        recv.RegisterCMDFun<MessageList<Bought, Granted>>(Readers{money}, &Readers::onBought, &Readers::onGranted);
    }
    int money = 10;
};
struct Ear : Owner {
    std::string heard;
    void hear(const Bought& reply) { heard += std::to_string(reply.result) + ' '; }
};

class SessionTest : public testing::Test {
  protected:
    // The order of these members counts: the scripted clock and network are in place before the
    // session is built, and the session is gone before they are.
    Client client;
    Client::Scope scope{client};
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedTcp& net = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    TestSession session;
    Ear ear;

    void pass() { FrameLoop::instance().pass(); }
    // One pass is enough to be connected, since acceptAll makes the scripted network accept
    // without a call to accept().
    void connect() {
        net.acceptAll = true;
        session.init("host", 9000);
        session.connect();
        pass();
    }
    // With its one row the body has 14 bytes and the frame 23, nine of them header. Tests that cut
    // a frame in two rely on this.
    std::string bought(int result) { return writeFrame(3013, writeBody(Bought{result, {{7, "a"}}})); }
};

TEST(Frame, BytesOnTheWire) {
    // The id is written low byte first: 30001 is 0x7531, so 0x31 comes before 0x75. An empty body
    // leaves the nine bytes of the header.
    EXPECT_EQ(writeFrame(30001, ""), "IC\x31\x75\x01\x01\0\0\0"s);
    // The text's length counts its closing zero byte, so "hello" is announced as 6. The row count
    // before it takes two bytes.
    EXPECT_EQ(writeBody(Bought{5, {{-2, "hello"}}}), "\x05\0\0\0\x01\0\xFE\xFF\x06\0\0\0hello\0"s);
    // 16374 bytes and the header's 9 make 16383, the largest frame. One byte more gives an empty
    // string instead of a frame.
    EXPECT_EQ(writeFrame(1, std::string(16374, 'x')).size(), 16383u);
    EXPECT_EQ(writeFrame(1, std::string(16375, 'x')), "");

    Bought reply;
    std::string body = writeBody(Bought{5, {{-2, "hello"}}});
    // Each proper prefix of the body has to be refused, while surplus bytes behind a complete body
    // are accepted.
    for (std::size_t n = 0; n < body.size(); ++n) EXPECT_FALSE(readBody(body.substr(0, n), reply)) << n;
    EXPECT_TRUE(readBody(body + "more", reply));
    EXPECT_FALSE(readBody("\0\0\0\0\xFF\x7F"s, reply));  // more rows than bytes
}

TEST(Frame, AnySplitOfAStreamGivesTheSameFramesAndGarbageIsSkippedInPairs) {
    // Twelve bytes of garbage are six pairs, so the cutter arrives exactly at the first header.
    // The frame in the middle has zero in both id bytes and must not be reported, nor may it hide
    // frame 6 behind it.
    std::string stream = std::string(12, '?') + writeFrame(5, "abc") + "IC\0\0\x01\x01\0\0\0"s + writeFrame(6, "");
    // Both ends are included, so one of the two parts is also tried empty.
    for (std::size_t cut = 0; cut <= stream.size(); ++cut) {
        FrameCutter frames;
        std::string seen, body;
        int id = 0;
        for (auto& part : {stream.substr(0, cut), stream.substr(cut)}) {
            frames.add(part);
            while (frames.next(id, body)) seen += std::to_string(id) + body + ' ';
        }
        EXPECT_EQ(seen, "5abc 6 ") << cut;
    }
    FrameCutter odd;
    int id = 0;
    std::string body;
    // After eleven bytes the last '?' is paired with the 'I' of the header. The header is stepped
    // over and no frame is found.
    odd.add(std::string(11, '?') + writeFrame(5, "abc"));
    EXPECT_FALSE(odd.next(id, body));
}

TEST_F(SessionTest, ModelsFirstThenOnceThenPersistentCallbacks) {
    connect();
    // It notes the money at the time of the call: 10 less 3 is 7, which proves that the reader has
    // run before.
    session.once<Bought>({&ear, [&] { ear.heard += "once" + std::to_string(session.money) + ' '; }});
    session.on<Bought>({&ear, &Ear::hear});
    // The same callback a second time adds nothing: the text below has a single "3 ".
    session.on<Bought>({&ear, &Ear::hear});
    // An id that nobody knows is passed over. The last ten bytes are the header and one byte of
    // body, so that reply must wait for the rest.
    net.last().receive(bought(3) + writeFrame(77, "") + bought(4).substr(0, 10));
    pass();
    EXPECT_EQ(ear.heard, "once7 3 ");
    net.last().receive(bought(4).substr(10));
    pass();
    EXPECT_EQ(ear.heard, "once7 3 4 ");
    // Two bytes can't fill the four of result, so this reply books nothing. The frame behind it is
    // still read and takes money from 3 to 2.
    net.last().receive(writeFrame(3013, "\x01\0"s) + bought(1));  // damaged, then good
    pass();
    EXPECT_EQ(session.money, 2);
    session.disposeRecvFun(&ear);
    EXPECT_EQ(session.bindings(), 0);
}

// What comes between two screens is for the second one, also when the line has ended by then.
TEST_F(SessionTest, ALineThatEndsWhileItIsHeldIsHeardToItsEnd) {
    connect();
    session.on<Bought>({&ear, &Ear::hear});
    session.socketSignal.add(&ear, "end", [&](const std::string& what) { ear.heard += what; });
    session.hold();
    net.last().receive(bought(3));
    net.last().hangUp();
    pass();
    EXPECT_EQ(ear.heard, "");
    session.release();
    pass();
    EXPECT_EQ(ear.heard, "3 Close");
    EXPECT_FALSE(session.isConnect());
}

// What a line can carry doesn't hold up the game, and all of it is heard before the line ends.
TEST_F(SessionTest, AFloodIsHeardOverSeveralFrames) {
    connect();
    int heard = 0, last = 0;
    session.on<Bought>({&ear, [&] {
                            if (++heard == last) session.close();
                        }});
    std::string flood;
    for (int i = 0; i < 3000; ++i) flood += bought(0);
    // last is still 0 here, and a count that starts by going up to 1 doesn't meet it, so nothing
    // closes the line in these rounds.
    for (bool waits : {false, true}) {  // for the next screen
        heard = 0;
        if (waits) session.hold();
        for (int i = 0; i < 3000; ++i) net.last().receive(bought(0));
        pass();
        EXPECT_EQ(heard > 0, !waits);
        if (waits) {
            session.release();
            pass();
        }
        // The count after each pass must lie between 400 and 900 replies a frame, so after the
        // third it is above 1200 and below 2700. The pass after this loop is the fifth and must
        // bring the last of the 3000.
        for (int frame = 1; frame <= 3; ++frame) {
            EXPECT_GT(heard, 400 * frame);
            EXPECT_LT(heard, 900 * frame);
            pass();
        }
        pass();
        EXPECT_EQ(heard, 3000);
    }
    heard = 0;
    net.last().receive(flood);
    net.last().receive(bought(0));
    net.last().hangUp();
    // With the line ended there is no sharing out over frames: one pass delivers 3000 and 1
    // replies.
    pass();
    EXPECT_EQ(heard, 3001);

    // Whoever closes hears neither the rest nor of a loss.
    session.socketSignal.add(&ear, "lost", [&](const std::string& what) {
        if (what == BaseServer::CLOSE) ear.heard += what;
    });
    // With 0 the test closes from outside, after a first pass that leaves replies waiting. With
    // 2000 the callback itself closes, in the middle of the delivery that the hang-up has set off.
    for (int most : {0, 2000}) {
        session.connect();
        pass();
        heard = 0;
        last = most;
        net.last().receive(flood);
        if (most > 0) net.last().hangUp();
        pass();
        session.close();
        const int before = heard;
        pass();
        EXPECT_EQ(heard, before);
        EXPECT_LE(heard, 2000);
    }
    EXPECT_EQ(ear.heard, "");
}

// Questions are answered in the order of asking, each to its own asker.
TEST_F(SessionTest, AnAnswerReachesItsOwnQuestion) {
    connect();
    // An answer is logged as "3 " and a failure as "3? ", so the text shows both who was called
    // and how.
    auto ask = [&](int number) {
        session.ask(Row{number, "?"},
                    Reply<Bought>{{&ear, [&, number] { ear.heard += std::to_string(number) + " "; }},
                                  {&ear, [&, number] { ear.heard += std::to_string(number) + "? "; }}});
    };
    auto hear = [&](const std::string& bytes) {
        net.last().receive(bytes);
        pass();
        return std::exchange(ear.heard, "");
    };
    ask(1);
    ask(2);
    EXPECT_EQ(hear(bought(0)), "1 ");
    // Only question 2 is open, so the second reply has no asker and calls nobody.
    EXPECT_EQ(hear(bought(0) + bought(0)), "2 ");
    ask(3);
    ask(4);
    ask(5);
    // An unreadable reply still uses up its turn. If it didn't, question 3 would later take the
    // answer meant for 4.
    EXPECT_EQ(hear(writeFrame(3013, "\x01\0"s)), "3? ");  // damaged
    net.last().hangUp();
    pass();
    EXPECT_EQ(std::exchange(ear.heard, ""), "4? 5? ");
    // Asked without a line, a question fails in the next pass instead of waiting for a new
    // connection.
    ask(6);
    pass();
    EXPECT_EQ(std::exchange(ear.heard, ""), "6? ");

    // The first asker has gone. Whose answer this is can't be told, so the second one's question is asked again.
    session.connect();
    pass();
    Owner gone;
    session.ask(Row{7, "?"}, Reply<Bought>{&gone, [&] { ear.heard += "gone"; }});
    gone.dispose();
    ask(8);
    // Called for its effect: it empties the record of sent bytes, so that the next look shows just
    // the repeated question.
    net.last().sent();
    EXPECT_EQ(hear(bought(0)), "");
    EXPECT_EQ(net.last().sent(), writeFrame(Row::id, writeBody(Row{8, "?"})));
    EXPECT_EQ(hear(bought(0)), "8 ");
    // It was only late: what comes now is another answer to 8, and not one to 9.
    ask(9);
    EXPECT_EQ(hear(bought(0)), "");
    EXPECT_EQ(hear(bought(0)), "9 ");
    // So was 9 asked twice, and 10 has to wait for its own answer.
    ask(10);
    EXPECT_EQ(hear(bought(0)), "");
    EXPECT_EQ(hear(bought(0)), "10 ");
}

TEST_F(SessionTest, AChangeIsBookedOnceWithItsOwnRequestAndNeverSentWhileOneIsOverdue) {
    connect();
    PendingChanges& changes = PendingChanges::instance();
    int asks = 0;
    changes.stale.add(&ear, [&] { ++asks; });
    auto wish = [&](int what, int price) {
        session.perform(
            Wish{what, price},
            Reply<Granted>{{&ear, [&](const Granted& reply) { ear.heard += std::to_string(reply.what) + " "; }},
                           {&ear, [&] { ear.heard += "? "; }}});
    };
    auto grant = [&](int what) {
        net.last().receive(writeFrame(Granted::id, writeBody(Granted{what})));
        pass();
        return std::exchange(ear.heard, "");
    };
    wish(1, 3);
    // Its answer comes before that of wish 1. The answers are matched by what they name and not by
    // their order, so 4 is booked and 10 becomes 6.
    wish(2, 4);
    wish(2, 4);  // twice the same
    // The "? " is the doubled wish, turned away while its twin is open. Wish 1 stays open and is
    // still booked by its own answer below.
    EXPECT_EQ(grant(2), "? 2 ");
    EXPECT_EQ(session.money, 6);
    EXPECT_EQ(grant(2), "");  // again
    EXPECT_EQ(session.money, 6);
    EXPECT_EQ(asks, 2);  // it has crossed another one, and was answered twice
    EXPECT_EQ(grant(1), "1 ");
    EXPECT_EQ(session.money, 3);

    asks = 0;
    wish(5, 1);
    // The clock counts in seconds. Dividing by 1000.0 keeps the fraction, and the extra second
    // goes clearly past the limit.
    time.now += patienceMilliseconds / 1000.0 + 1;
    pass();
    EXPECT_EQ(asks, 1);
    wish(6, 1);
    pass();
    // This is wish 6, turned away because 5 is overdue. An overdue wish isn't told of a failure,
    // as wish 7 below shows: its text has no "? ".
    EXPECT_EQ(std::exchange(ear.heard, ""), "? ");
    changes.resynced(0);      // what it may have changed has been asked for
    EXPECT_EQ(grant(5), "");  // late: it is known
    EXPECT_EQ(session.money, 3);
    EXPECT_GT(asks, 1);  // or was done only now

    // An answer is lost on a living line. The next one is that of the next wish.
    wish(7, 1);
    time.now += patienceMilliseconds / 1000.0 + 1;
    pass();
    changes.resynced(0);
    wish(7, 1);
    // One price is booked for the two equal wishes: 3 becomes 2, and the further answer leaves it
    // there.
    EXPECT_EQ(grant(7), "7 ");
    EXPECT_EQ(session.money, 2);
    asks = 0;
    EXPECT_EQ(grant(7), "");  // unless it was only late
    EXPECT_EQ(session.money, 2);
    EXPECT_GT(asks, 0);
}

TEST_F(SessionTest, RequestsWrittenWhileConnectingGoOutAndANewEndpointForgetsTheOld) {
    session.init("host", 9000);
    session.connect();
    // Nothing has accepted yet, so the request has to be kept until accept() and must then go out
    // unchanged.
    session.send(Bought{1, {}});
    pass();
    net.last().accept();
    pass();
    EXPECT_EQ(net.last().sent(), writeFrame(3013, writeBody(Bought{1, {}})));
    session.on<Bought>({&ear, &Ear::hear});
    // Kept because last() means the new peer after the next connect.
    auto old = net.peers.back();
    // Naming another endpoint drops the line and the callbacks at once, before a pass.
    session.init("other", 9001);
    EXPECT_FALSE(session.isConnect());
    EXPECT_EQ(session.bindings(), 0);
    session.connect();
    pass();
    EXPECT_TRUE(old->closedByClient());
    EXPECT_EQ(net.last().port, 9001);
}

}  // namespace
}  // namespace solvane
