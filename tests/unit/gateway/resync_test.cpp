// What is in doubt is asked for until it is known, and no more often.
#include "game/gateway/resync.h"

#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/net/gameserver.h"
#include "unit/gateway/desk.h"

namespace solvane {
namespace {

// A game server with a player whose bag fills several messages.
struct ResyncTest : DeskTest {
    static constexpr int messages = 3, goodsInEach = 250;  // 14 KB
    // Stands in for the connection: sent() gives what the game wrote, and receive() hands it bytes
    // as if from the server.
    ScriptedTcp& line = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    int pause = 0, bytesASecond = 0;  // seconds before each message; how fast it comes then
    int bagsAsked = 0;

    // The connection must be accepted, and a frame must have passed, before Resync begins to ask
    // through it.
    ResyncTest() {
        GameServer::instance().init("game", 9001);
        GameServer::instance().connect();
        line.last().accept();
        frames(1);
        Resync::instance().begin();
    }
    // Plays the server in steps of one second: it reads the new requests, queues the answers and
    // lets one slice of bytes through. Requests go through a FrameCutter because bytes needn't
    // arrive one message at a time.
    void seconds(int n) {
        for (; n > 0; --n) {
            frames(framesPerSecond);
            requests_.add(line.last().sent());
            int id = 0;
            for (std::string body; requests_.next(id, body);) answer(id);
            // A message starts when the one before is fully delivered. waited_ grows just while
            // one is ready, so with a pause of 5 it starts in the sixth second, and with 0 at
            // once.
            if (coming_.empty() && !answers_.empty() && ++waited_ > pause) {
                coming_ = answers_.front();
                answers_.pop_front();
                waited_ = 0;
            }
            line.last().receive(coming_.substr(0, bytesASecond));
            coming_.erase(0, bytesASecond);
        }
    }

  private:
    template <class M>
    void send(const M& message) {
        answers_.push_back(writeFrame(M::id, writeBody(message)));
    }
    void answer(int request) {
        if (request == toGame::Energy::id) send(fromGame::Energy{});
        if (request == toGame::BodyGoods::id) send(fromGame::BodyGoods{});
        if (request != toGame::AllGoods::id) return;
        ++bagsAsked;
        for (int message = 1; message <= messages; ++message) {
            // Just the third message is marked as last, so a reader that stops earlier has a third
            // or two of the bag. The IDs run from 1000, 2000 and 3000 and don't collide with ID 1
            // of the late sale.
            fromGame::AllGoods part{.status = message < messages ? fromGame::AllGoods::more : fromGame::AllGoods::last};
            for (int i = 0; i < goodsInEach; ++i) part.list.push_back({.onlyID = message * 1000 + i, .typeID = 11});
            send(part);
        }
    }

    FrameCutter requests_;
    std::deque<std::string> answers_;
    std::string coming_;
    int waited_ = 0;
};

TEST_F(ResyncTest, AFullBagIsReadToItsEndHoweverSlowlyItComes) {
    const auto nothing = [] {};
    const auto otherNews = [] { PendingChanges::instance().markStale(Holding::energy); };
    // Something in the bag changes while it is being read, so that reading can't settle the matter
    // and a second one is needed. News about energy leaves the bag's reading valid.
    const auto lateSale = [] {
        GoodsList::instance().addGoodsByStr({.onlyID = 1, .typeID = 11});
        PendingChanges::instance().markStale(Holding::goods);
    };
    const struct {
        int pause, bytesASecond;
        std::function<void()> meanwhile;
        int readings;
    } cases[] = {{5, 1 << 14, nothing, 1}, {0, 700, nothing, 1}, {0, 700, otherNews, 1}, {0, 700, lateSale, 2}};
    for (const auto& each : cases) {
        pause = each.pause;
        bytesASecond = each.bytesASecond;
        bagsAsked = 0;
        PendingChanges::instance().markStale(Holding::goods);
        // After 25 seconds the bag is still on its way in all four cases, so meanwhile() falls in
        // the middle of the reading.
        seconds(25);
        EXPECT_FALSE(Resync::instance().isDone());
        each.meanwhile();
        seconds(200);
        EXPECT_TRUE(Resync::instance().isDone());
        EXPECT_EQ(bagsAsked, each.readings);
        // 3 times 250 makes 750. After the late sale this also shows that the item the server
        // doesn't have is gone again.
        EXPECT_EQ(GoodsList::instance().list().size(), std::size_t{messages} * goodsInEach);
    }
}

}  // namespace
}  // namespace solvane
