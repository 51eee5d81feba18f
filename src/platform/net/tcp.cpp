/*
 * Connects sockets to the links of a network, and plays a network in memory for tests. Socket and
 * link point to each other: calls go down through link_, events come up through socket_. Closing
 * cuts both, so that events still on their way find no socket and are dropped.
 */
#include "platform/net/tcp.h"

#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

// ---- TcpSocket

TcpSocket::~TcpSocket() { close(); }

void TcpSocket::connect(const std::string& host, int port) {
    close();
    link_ = Client::of<TcpNetwork>().open(host, port);
    // Set only after open() has returned, so a notice given inside open() would be lost.
    link_->socket_ = this;
}

void TcpSocket::close() {
    connected_ = false;
    received_.clear();
    taken_ = 0;
    if (!link_) return;
    // Moved to a local, so the socket is already without a link when the link closes, and the link
    // lives through the call.
    std::shared_ptr<TcpLink> link = std::move(link_);
    link->socket_ = nullptr;
    link->close();
}

void TcpSocket::write(std::string_view bytes) {
    if (!link_ || bytes.empty()) return;
    link_->send(std::string(bytes));
}

// Moves a mark instead of erasing: of "abcdef" with 2 taken, take(3) gives "cde", and another
// take(3) gives "f" and empties the buffer.
std::string TcpSocket::take(std::size_t n) {
    std::string bytes = received_.substr(taken_, n);
    taken_ += bytes.size();
    if (taken_ == received_.size()) {
        received_.clear();
        taken_ = 0;
    }
    return bytes;
}

// ---- TcpLink

void TcpLink::onConnected() {
    if (!socket_) return;
    socket_->connected_ = true;
    socket_->connected.dispatch();
}

void TcpLink::onFailed(ConnectFailure why) {
    if (!socket_) return;
    // Closing clears socket_, hence the reference. The socket is closed before the signal, so that
    // a handler can connect again.
    TcpSocket& socket = *socket_;
    socket.close();
    socket.failed.dispatch(why);
}

void TcpLink::onData(std::string_view bytes) {
    if (!socket_) return;
    // Bytes already taken are thrown out here, once for each arrival.
    socket_->received_.erase(0, socket_->taken_);
    socket_->taken_ = 0;
    socket_->received_ += bytes;
    socket_->data.dispatch();
}

void TcpLink::onClosed() {
    if (!socket_) return;
    TcpSocket& socket = *socket_;
    socket.close();
    socket.closed.dispatch();
}

// ---- ScriptedTcp

namespace {
class ScriptedLink : public TcpLink, public ScriptedTcp::Peer, public std::enable_shared_from_this<ScriptedLink> {
  public:
    void send(std::string bytes) override { sent_ += bytes; }
    void close() override { closed_ = true; }

    void accept() override {
        later([](ScriptedLink& link) { link.onConnected(); });
    }
    void refuse(ConnectFailure why) override {
        later([why](ScriptedLink& link) { link.onFailed(why); });
    }
    void receive(std::string bytes) override {
        later([bytes = std::move(bytes)](ScriptedLink& link) { link.onData(bytes); });
    }
    void hangUp() override {
        later([](ScriptedLink& link) { link.onClosed(); });
    }
    std::string sent() override { return std::exchange(sent_, {}); }
    bool closedByClient() const override { return closed_; }

  private:
    // The posted event shares ownership of the link, which thus survives until then even if the
    // socket has let go.
    template <class F>
    void later(F notice) {
        FrameLoop::instance().post([self = shared_from_this(), notice] { notice(*self); });
    }
    std::string sent_;
    bool closed_ = false;
};
}  // namespace

std::shared_ptr<TcpLink> ScriptedTcp::open(const std::string& host, int port) {
    auto link = std::make_shared<ScriptedLink>();
    link->host = host;
    link->port = port;
    peers.push_back(link);
    if (acceptAll) link->accept();
    return link;
}

}  // namespace solvane
