// The system's sockets. A thread of its own moves the bytes and posts the notices.
#include <algorithm>
#include <array>
#include <chrono>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#define ASIO_STANDALONE
#include <asio.hpp>

#include "platform/client.h"
#include "platform/loop.h"
#include "platform/net/tcp.h"

namespace solvane {
namespace {

using asio::ip::tcp;
using Endpoints = std::vector<tcp::endpoint>;

constexpr auto closePatience = std::chrono::seconds(2);

// A line that has died without a word (a restarted router, another Wi-Fi) is noticed by what stays unacknowledged. Left
// to itself a system goes on for a quarter of an hour, and asks only after two hours whether a silent line still lives.
// Linux ends a silent line after `silentSeconds`, even if its only question got lost: there must be time for more.
void noticeDeath(tcp::socket& socket) {
    [[maybe_unused]] constexpr int idleSeconds = 10, secondsBetween = 2, probes = 10;
    [[maybe_unused]] constexpr int silentSeconds = idleSeconds + probes * secondsBetween;
    [[maybe_unused]] auto set = [&](int option, int value) {
        ::setsockopt(socket.native_handle(), IPPROTO_TCP, option, reinterpret_cast<const char*>(&value), sizeof value);
    };
    std::error_code ignored;
    socket.set_option(asio::socket_base::keep_alive(true), ignored);
#if defined(TCP_KEEPIDLE)
    set(TCP_KEEPIDLE, idleSeconds);
#elif defined(TCP_KEEPALIVE)  // Apple's name
    set(TCP_KEEPALIVE, idleSeconds);
#endif
#if defined(TCP_KEEPINTVL) && defined(TCP_KEEPCNT)
    set(TCP_KEEPINTVL, secondsBetween);
    set(TCP_KEEPCNT, probes);
#endif
#if defined(TCP_USER_TIMEOUT)
    set(TCP_USER_TIMEOUT, silentSeconds * 1000);
#elif defined(TCP_RXT_CONNDROPTIME)  // Apple
    set(TCP_RXT_CONNDROPTIME, silentSeconds);
#elif defined(TCP_MAXRT)             // Windows
    set(TCP_MAXRT, silentSeconds);
#endif
}

// The way back into the io thread for threads that may outlive it.
struct Gate {
    std::mutex mutex;
    asio::io_context* io = nullptr;

    template <class F>
    void post(F work) {
        std::lock_guard lock(mutex);
        if (io) asio::post(*io, std::move(work));
    }
};

class Wire;

// What the main thread holds.
class SystemLink : public TcpLink {
  public:
    explicit SystemLink(std::shared_ptr<Gate> gate) : gate_(std::move(gate)) {}
    void send(std::string bytes) override;
    void close() override;
    std::weak_ptr<Wire> wire;

  private:
    std::shared_ptr<Gate> gate_;
};

// What the io thread holds.
class Wire : public std::enable_shared_from_this<Wire> {
  public:
    Wire(asio::io_context& io, FrameLoop& loop, std::shared_ptr<SystemLink> link)
        : loop_(loop), link_(std::move(link)), socket_(io), patience_(io) {}

    void waitFor(std::chrono::seconds limit) {
        patience_.expires_after(limit);
        patience_.async_wait([self = shared_from_this()](std::error_code error) {
            if (!error) self->giveUp();
        });
    }

    void connect(std::error_code error, const Endpoints& endpoints) {
        if (state_ != State::connecting) return;
        if (error) return fail(error);
        asio::async_connect(socket_, endpoints, [self = shared_from_this()](std::error_code failed, const auto&) {
            self->onConnect(failed);
        });
    }

    void send(std::string bytes) {
        if (state_ == State::leaving || state_ == State::over) return;
        queue_.push_back(std::move(bytes));
        if (state_ == State::connected && queue_.size() == 1) writeNext();
    }

    // What is queued still goes out; then the peer's last bytes are read away, since closing on unread ones would make
    // the system take back what it hasn't delivered yet.
    void leave() {
        if (state_ != State::connected) return end();
        state_ = State::leaving;
        waitFor(closePatience);
        if (queue_.empty()) shutDown();
    }

  private:
    enum class State { connecting, connected, leaving, over };

    template <class F>
    void notify(F notice) {
        loop_.post([link = link_, notice = std::move(notice)] { notice(*link); });
    }

    void onConnect(std::error_code error) {
        if (state_ != State::connecting) return;
        if (error) return fail(error);
        state_ = State::connected;
        patience_.cancel();
        std::error_code ignored;
        socket_.set_option(tcp::no_delay(true), ignored);
        noticeDeath(socket_);
        notify([](SystemLink& link) { link.onConnected(); });
        if (!queue_.empty()) writeNext();
        readNext();
    }

    void readNext() {
        socket_.async_read_some(asio::buffer(buffer_), [self = shared_from_this()](std::error_code error, size_t n) {
            self->onRead(error, n);
        });
    }

    void onRead(std::error_code error, std::size_t n) {
        if (state_ == State::over) return;
        if (error) {
            if (state_ == State::connected) notify([](SystemLink& link) { link.onClosed(); });
            return end();
        }
        if (state_ == State::connected) {
            notify([bytes = std::string(buffer_.data(), n)](SystemLink& link) { link.onData(bytes); });
        }
        readNext();
    }

    void writeNext() {
        asio::async_write(socket_, asio::buffer(queue_.front()),
                          [self = shared_from_this()](std::error_code error, size_t) {
                              // A failure shows to the reader too, after what the peer has sent before.
                              if (error) return;
                              self->queue_.pop_front();
                              if (!self->queue_.empty()) {
                                  self->writeNext();
                              } else if (self->state_ == State::leaving) {
                                  self->shutDown();
                              }
                          });
    }

    void shutDown() {
        std::error_code ignored;
        socket_.shutdown(tcp::socket::shutdown_send, ignored);
    }

    void giveUp() {
        if (state_ == State::connecting) return fail(asio::error::timed_out);
        if (state_ == State::leaving) end();  // a connection may have come when it was too late to stop the timer
    }

    void fail(std::error_code error) {
        auto why = error == asio::error::access_denied || error == asio::error::no_permission ? ConnectFailure::security
                                                                                              : ConnectFailure::io;
        notify([why](SystemLink& link) { link.onFailed(why); });
        end();
    }

    void end() {
        state_ = State::over;
        patience_.cancel();
        std::error_code ignored;
        socket_.close(ignored);
    }

    FrameLoop& loop_;
    std::shared_ptr<SystemLink> link_;
    tcp::socket socket_;
    asio::steady_timer patience_;
    State state_ = State::connecting;
    std::deque<std::string> queue_;
    std::array<char, 65536> buffer_;
};

void SystemLink::send(std::string bytes) {
    gate_->post([wire = wire.lock(), bytes = std::move(bytes)]() mutable {
        if (wire) wire->send(std::move(bytes));
    });
}

void SystemLink::close() {
    gate_->post([wire = wire.lock()] {
        if (wire) wire->leave();
    });
}

class SystemNetwork : public TcpNetwork {
  public:
    explicit SystemNetwork(int connectSeconds) : loop_(FrameLoop::instance()), patience_(connectSeconds) {
        gate_->io = &io_;
        thread_ = std::thread([this] { io_.run(); });
    }
    ~SystemNetwork() override {
        {
            std::lock_guard lock(gate_->mutex);
            gate_->io = nullptr;
        }
        io_.stop();
        thread_.join();
    }

    std::shared_ptr<TcpLink> open(const std::string& host, int port) override {
        auto link = std::make_shared<SystemLink>(gate_);
        if (host.empty() || port <= 0 || port > 65535) {
            loop_.post([link] { link->onFailed(ConnectFailure::io); });
            return link;
        }
        auto wire = std::make_shared<Wire>(io_, loop_, link);
        link->wire = wire;
        asio::post(io_, [wire, patience = patience_] { wire->waitFor(patience); });
        // Looking up a name can block for long, and nothing can interrupt it: neither other connections nor the end of
        // the client wait for it.
        std::thread([gate = gate_, host, port, weak = std::weak_ptr<Wire>(wire)] {
            asio::io_context own;
            std::error_code error;
            const auto answer = tcp::resolver(own).resolve(host, std::to_string(port), error);
            Endpoints found(answer.begin(), answer.end());
            // They are tried one after the other. A network may promise IPv6 and swallow it, which would take all
            // patience; where there is no IPv4 that shows at once.
            std::stable_partition(found.begin(), found.end(), [](const auto& one) { return one.address().is_v4(); });
            gate->post([weak, error, found] {
                if (auto target = weak.lock()) target->connect(error, found);
            });
        }).detach();
        return link;
    }

  private:
    FrameLoop& loop_;
    std::chrono::seconds patience_;
    std::shared_ptr<Gate> gate_ = std::make_shared<Gate>();
    asio::io_context io_;
    asio::executor_work_guard<asio::io_context::executor_type> open_{io_.get_executor()};
    std::thread thread_;
};

}  // namespace

std::unique_ptr<TcpNetwork> TcpNetwork::makeSystem(int connectSeconds) {
    return std::make_unique<SystemNetwork>(connectSeconds);
}

}  // namespace solvane
