// TCP connections. Everything is heard as events of the main loop, in order; nothing is ever called from inside a call.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/signal.h"

namespace solvane {

enum class ConnectFailure {
    io,       // refused, unreachable, unknown host, no answer within 20 s, host "" or port 0
    security  // the system denies the right to connect
};

class TcpLink;

// One connection. Handlers may write, close, connect again or give up the socket, which is why it is counted (or part
// of an object that is).
class TcpSocket : public RefCounted {
  public:
    TcpSocket() = default;
    ~TcpSocket() override;  // as close()

    // Drops what there was and starts anew. Returns at once; `connected` or `failed` follows, once.
    void connect(const std::string& host, int port);
    // No notice follows. Bytes not yet taken are dropped; what was written on an established connection still goes out.
    void close();
    bool isOpen() const { return link_ != nullptr; }  // connecting or connected
    bool isConnected() const { return connected_; }

    // Bytes written while connecting are kept in order and sent first. Without a connection or attempt they vanish.
    void write(std::string_view bytes);

    std::size_t waiting() const { return received_.size() - taken_; }  // bytes that can be taken
    // The next n bytes, which must be waiting; fewer are given when they aren't.
    std::string take(std::size_t n);

    Signal<> connected;
    Signal<ConnectFailure> failed;  // the attempt; the socket is closed already
    Signal<> data;                  // more bytes are waiting
    Signal<> closed;                // by the peer or a failure, after all data that came before; the socket is closed

  private:
    friend class TcpLink;

    std::shared_ptr<TcpLink> link_;
    std::string received_;
    std::size_t taken_ = 0;
    bool connected_ = false;
};

// ---- The system below. Client::use<TcpNetwork>(…) puts another one in its place.

// The near end of one connection; its notices must be given from the main loop, later than the call that caused them.
class TcpLink {
  public:
    // Each does nothing once the socket has let go of the link.
    void onConnected();
    void onFailed(ConnectFailure why);
    void onData(std::string_view bytes);
    void onClosed();

    virtual ~TcpLink() = default;
    virtual void send(std::string bytes) = 0;  // also while connecting
    virtual void close() = 0;                  // the socket lets go; no notice is heard any more

  private:
    friend class TcpSocket;
    TcpSocket* socket_ = nullptr;
};

class TcpNetwork {
  public:
    virtual ~TcpNetwork() = default;
    virtual std::shared_ptr<TcpLink> open(const std::string& host, int port) = 0;
    // The system's sockets. An attempt that nobody answers is given up after `connectSeconds`.
    static std::unique_ptr<TcpNetwork> makeSystem(int connectSeconds);
    static std::unique_ptr<TcpNetwork> makeDefault() { return makeSystem(20); }
};

// Connections that a test plays the far end of:
//
//     auto& net = client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
//     …connect("game", 9000)…
//     net.last().accept();  net.last().receive(bytes);  EXPECT_EQ(net.last().sent(), …);
//
// What the far end does is heard in the next pass of the loop.
class ScriptedTcp : public TcpNetwork {
  public:
    class Peer {
      public:
        virtual ~Peer() = default;
        virtual void accept() = 0;
        virtual void refuse(ConnectFailure why = ConnectFailure::io) = 0;
        virtual void receive(std::string bytes) = 0;  // the client receives them
        virtual void hangUp() = 0;
        virtual std::string sent() = 0;  // all that the client has written since the last call
        virtual bool closedByClient() const = 0;
        std::string host;
        int port = 0;
    };
    std::shared_ptr<TcpLink> open(const std::string& host, int port) override;
    Peer& last() { return *peers.back(); }
    std::vector<std::shared_ptr<Peer>> peers;  // in order of connecting
    bool acceptAll = false;                    // accepts without being asked
};

}  // namespace solvane
