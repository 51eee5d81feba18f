/*
 * Tests TcpSocket against real sockets on loopback, and at the end against the scripted network
 * that other tests use. A small listener plays the server with blocking calls, while waitUntil
 * lets the client go on until a condition holds. The fixture writes each notice of the socket into
 * one log, so a comparison of the log checks order, number and content together.
 */
#include "platform/net/tcp.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>

#include "harness/arrivals.h"
#include "platform/client.h"

namespace solvane {
namespace {

// The far end, on loopback. Its calls block, which is harmless: the kernel accepts and keeps bytes meanwhile.
class Listener {
  public:
    // The port is left at 0, so the system picks a free one, and getsockname() then tells which.
    // With a backlog of 0 it is bound but doesn't listen, and connections to it are refused.
    explicit Listener(int backlog = 8) {
        fd_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in at{};
        at.sin_family = AF_INET;
        at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(bind(fd_, reinterpret_cast<sockaddr*>(&at), sizeof at), 0);
        socklen_t size = sizeof at;
        getsockname(fd_, reinterpret_cast<sockaddr*>(&at), &size);
        port = ntohs(at.sin_port);
        if (backlog > 0) listen(fd_, backlog);
    }
    ~Listener() {
        hangUp();
        ::close(fd_);
    }
    void accept() { peer_ = ::accept(fd_, nullptr, nullptr); }
    void send(std::string_view bytes) {
        // The :: is needed: inside this class a plain send would mean the method.
        EXPECT_EQ(::send(peer_, bytes.data(), bytes.size(), 0), ssize_t(bytes.size()));
    }
    std::string receive(std::size_t n) {
        std::string bytes(n, 0);
        // Waits until n bytes have come or the line ends. After an end the text is shorter, and
        // after an error it is empty.
        ssize_t got = recv(peer_, bytes.data(), n, MSG_WAITALL);
        return bytes.substr(0, got > 0 ? got : 0);
    }
    void goDeaf() {           // what the client sends is lost, also its system's questions
        const int ttl = 255;  // more than its packets have
        EXPECT_EQ(setsockopt(peer_, IPPROTO_IP, IP_MINTTL, &ttl, sizeof ttl), 0);
    }
    void hangUp() {
        // The descriptor is forgotten after closing. The destructor calls this again and might
        // otherwise close a number that has been given to another socket.
        if (peer_ >= 0) ::close(peer_);
        peer_ = -1;
    }
    int port;

  private:
    int fd_, peer_ = -1;
};

struct TcpTest : testing::Test, Owner {
    Client client;
    Client::Scope scope{client};
    Ref<TcpSocket> tcp = make<TcpSocket>();
    std::string log;  // what was heard, in order

    void SetUp() override {
        tcp->connected.add(this, [this] { log += "connected "; });
        tcp->failed.add(this,
                        [this](ConnectFailure why) { log += why == ConnectFailure::io ? "failed " : "refused us "; });
        // Takes all that is waiting, so the log shows the bytes in order but not in how many
        // pieces they came.
        tcp->data.add(this, [this] { log += tcp->take(tcp->waiting()); });
        tcp->closed.add(this, [this] { log += " closed"; });
    }
    bool heard(std::string_view text) const { return log.find(text) != std::string::npos; }
};

TEST_F(TcpTest, WritesBeforeTheConnectionGoFirstAndDataComesBeforeTheClose) {
    Listener server;
    // Written before any connect(), so it belongs to no connection and is dropped. The two after
    // connect() are kept, although the line isn't up yet.
    tcp->write("lost");
    tcp->connect("127.0.0.1", server.port);
    tcp->write("one ");
    tcp->write("two ");
    // connect() itself gives no notice. Callers can finish their own work before a handler runs.
    EXPECT_EQ(log, "");
    server.accept();
    waitUntil("the connection", [&] { return tcp->isConnected(); });
    tcp->write("three");
    // 4, 4 and 5 bytes make 13. A leading "lost" would push "three" out of this count.
    EXPECT_EQ(server.receive(13), "one two three");
    server.send("answer");
    server.hangUp();
    waitUntil("the close", [&] { return heard("closed"); });
    EXPECT_EQ(log, "connected answer closed");
    EXPECT_FALSE(tcp->isOpen());
}

TEST_F(TcpTest, AFailedAttemptIsToldLaterAndOnce) {
    Listener deaf(0);  // bound, but refuses
    // A refused port, an empty host, two ports outside 1 to 65535 and a name that doesn't resolve.
    // They must look the same to the caller, and the one socket is used again for each.
    const std::pair<std::string, int> cases[] = {
        {"127.0.0.1", deaf.port}, {"", 9000}, {"127.0.0.1", 0}, {"127.0.0.1", 70000}, {"nowhere.invalid", 80}};
    for (const auto& [host, port] : cases) {
        log.clear();
        tcp->connect(host, port);
        tcp->write("into the void");
        EXPECT_EQ(log, "");
        waitUntil("the failure of " + host, [&] { return !log.empty(); });
        // Further passes would bring a second notice to light, also one caused by the write.
        for (int i = 0; i < 3; ++i) FrameLoop::instance().pass();
        EXPECT_EQ(log, "failed ");
        EXPECT_FALSE(tcp->isOpen());
    }
}

TEST_F(TcpTest, ASilentHostIsGivenUp) {
    client.use<TcpNetwork>(TcpNetwork::makeSystem(1));
    Listener busy(1);  // its queue is soon full: the system doesn't even answer then
    std::vector<Ref<TcpSocket>> crowd;
    for (int i = 0; i < 4; ++i) {
        crowd.push_back(make<TcpSocket>());
        crowd.back()->connect("127.0.0.1", busy.port);
    }
    waitUntil("a full queue", [&] {
        // Linux keeps one connection more than the backlog says, so a backlog of 1 has room for
        // two of the four. The listener never accepts, so no room is made.
        return std::count_if(crowd.begin(), crowd.end(), [](const auto& one) { return one->isConnected(); }) == 2;
    });
    tcp->connect("127.0.0.1", busy.port);
    waitUntil("the end of patience", [&] { return !log.empty(); });
    EXPECT_EQ(log, "failed ");
}

// As in a room where nobody says anything. The system begins to ask after 10 s.
TEST_F(TcpTest, AQuietLineOutlivesLostPackets) {
    Listener server;
    tcp->connect("127.0.0.1", server.port);
    server.accept();
    waitUntil("the connection", [&] { return tcp->isConnected(); });
    server.goDeaf();
    // No pass runs during this time. Just the system is at work, and its questions have gone
    // unanswered for about six seconds when the server speaks.
    sleep(16);
    server.send("still there");
    // Also ends on a close, so that a lost line shows up as a wrong log and not as a long wait.
    waitUntil("news", [&] { return heard("there") || heard("closed"); });
    EXPECT_EQ(log, "connected still there");
}

TEST_F(TcpTest, ClosingInsideANoticeIsSilentAndLetsTheLastWordsOut) {
    Listener server, second;
    tcp->data.removeAll();
    tcp->data.add(this, [&] {
        log += tcp->take(2);
        tcp->write(std::string(300000, 'z'));
        // Called from within the data notice of the old line. The unread rest of its data is
        // dropped and no "closed" is logged, but the 300000 bytes must still reach the first
        // server.
        tcp->connect("127.0.0.1", second.port);  // as close(), and anew
    });
    tcp->connect("127.0.0.1", server.port);
    server.accept();
    server.send("data that nobody takes");
    // The kernel completes the second connection before accept() is called on it.
    waitUntil("the second connection", [&] { return log == "connected daconnected "; });
    EXPECT_EQ(tcp->waiting(), 0u);
    // Asks for one byte more than was written, so the call returns just when the line has ended,
    // and would show a surplus byte.
    EXPECT_EQ(server.receive(300001).size(), 300000u);  // and then the end
    second.accept();
    second.send("xyz");
    // The earlier handler has to go first, or it would write and connect anew on this data too.
    tcp->data.removeAll();
    tcp->data.add(this, [&] {
        log += "gone";
        // The socket is released inside its own notice, which it has to survive. The peer then
        // finds its line ended, without a byte.
        tcp = nullptr;
    });
    waitUntil("the last data", [&] { return !tcp; });
    EXPECT_EQ(second.receive(1), "");
    EXPECT_EQ(log, "connected daconnected gone");
}

TEST_F(TcpTest, AScriptedPeerPlaysTheFarEnd) {
    auto& net = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    tcp->connect("game", 9000);
    tcp->write("hello");
    net.last().accept();
    net.last().receive("ab");
    net.last().receive("cd");
    net.last().hangUp();
    // The whole exchange has been played by now, but the handlers hear it in one pass, in the
    // order of a real line.
    EXPECT_EQ(log, "");
    FrameLoop::instance().pass();
    EXPECT_EQ(log, "connected abcd closed");
    EXPECT_EQ(net.last().sent(), "hello");
    EXPECT_EQ(net.last().host + std::to_string(net.last().port), "game9000");
}

}  // namespace
}  // namespace solvane
