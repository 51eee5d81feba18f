/*
 * Runs a Stage on real sockets of the loopback address, with one asio context in one thread.
 * SystemEngine opens ports as doors, and an accepted socket becomes a SocketLine for frames or a
 * WebLine for HTTP, kept alive by its pending handlers. Work on the Stage from outside goes
 * through LoopbackServers::run, which posts it into the context and waits, so it runs between
 * handlers and not beside them. The constructor returns once the Stage stands; the destructor
 * stops the context, then joins the thread.
 */
#include "loopback.h"

#include <algorithm>
#include <array>
#include <asio.hpp>
#include <future>
#include <thread>

#include "game/shell/settings.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/client.h"

namespace solvane::standin {
namespace {

using asio::ip::tcp;

class SocketLine : public Line, public std::enable_shared_from_this<SocketLine> {
  public:
    explicit SocketLine(tcp::socket socket) : socket_(std::move(socket)) {}

    void write(std::string bytes) override {
        if (closed_) return;
        // asio reads from the front until its handler pops it. A deque leaves its elements in
        // place when more are pushed behind.
        out_.push_back(std::move(bytes));
        // With more than one, a write is under way, and its handler goes on with the queue.
        if (out_.size() == 1) writeNext();
    }
    void close() override {
        closed_ = true;
        // Otherwise the handler of the last write shuts down, so that what was sent before still
        // arrives.
        if (out_.empty()) shutDown();
    }
    void readMore() {
        socket_.async_read_some(asio::buffer(buffer_),
                                [self = shared_from_this()](std::error_code error, size_t n) { self->read(error, n); });
    }

  private:
    void read(std::error_code error, std::size_t n) {
        if (closed_) return;
        if (error) return ended();
        // Copied, since the next read fills the same buffer.
        const std::string bytes(buffer_.data(), n);
        readMore();  // first: a request may fail
        received(bytes);
    }
    void writeNext() {
        asio::async_write(socket_, asio::buffer(out_.front()),
                          [self = shared_from_this()](std::error_code error, size_t) {
                              if (error) return;  // the reader hears of it too
                              self->out_.pop_front();
                              if (!self->out_.empty()) return self->writeNext();
                              if (self->closed_) self->shutDown();
                          });
    }
    void shutDown() {
        std::error_code ignored;
        socket_.shutdown(tcp::socket::shutdown_both, ignored);
        socket_.close(ignored);
    }

    tcp::socket socket_;
    std::array<char, 4096> buffer_;
    std::deque<std::string> out_;
    bool closed_ = false;
};

// Reads the requests of one connection, each after the answer to the one before.
class WebLine : public std::enable_shared_from_this<WebLine> {
  public:
    WebLine(tcp::socket socket, Engine::Pages pages) : socket_(std::move(socket)), pages_(std::move(pages)) {}

    void readHead() {
        asio::async_read_until(socket_, asio::dynamic_buffer(in_, mostHeadBytes + mostFormBytes), "\r\n\r\n",
                               [self = shared_from_this()](std::error_code error, std::size_t size) {
                                   if (!error) self->readBody(size);
                               });
    }

  private:
    static constexpr std::size_t mostHeadBytes = 1 << 16, mostFormBytes = 1 << 20;

    void readBody(std::size_t head) {
        const std::vector<std::string> lines = split(in_.substr(0, head), "\r\n");
        std::size_t length = 0;
        for (const std::string& line : lines) {
            if (lowerCase(line).starts_with("content-length:"))
                length = static_cast<std::size_t>(std::max(0, toInt(trim(line.substr(line.find(':') + 1)))));
        }
        const std::vector<std::string> words = split(lines[0], " ");
        // Checked here because the read below sets no limit to its buffer. Returning lets go of
        // the last reference, which closes the connection.
        if (length > mostFormBytes || words.size() < 3) return;
        // What the first read hasn't brought yet: a head of 100 bytes and a form of 50, with 120
        // in hand, leave 30; with 200 in hand, 0. Without the min this unsigned difference would
        // wrap.
        const std::size_t missing = head + length - std::min(in_.size(), head + length);
        asio::async_read(socket_, asio::dynamic_buffer(in_), asio::transfer_exactly(missing),
                         [self = shared_from_this(), target = words[1], head, length](std::error_code error, size_t) {
                             if (error) return;
                             const WebRequest request(target, self->in_.substr(head, length));
                             // What lies beyond belongs to the next request and stays for
                             // readHead.
                             self->in_.erase(0, head + length);
                             self->ask(request);
                         });
    }

    void ask(const WebRequest& request) {
        // Without an answer the connection stays until the client gives up.
        socket_.async_wait(tcp::socket::wait_read, [self = shared_from_this()](std::error_code) {});
        // After the wait has begun, because the answer may come at once, and write cancels that
        // wait.
        pages_(request, std::bind_front(&WebLine::write, shared_from_this()));
    }

    void write(int status, const std::string& body, std::size_t length) {
        std::error_code ignored;
        socket_.cancel(ignored);
        out_ = "HTTP/1.1 " + std::to_string(status) + (status == 200 ? " OK" : " Not Found") +
               "\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body;
        // A body shorter than its stated length, as some faults make it, ends the connection:
        // without another readHead nothing holds this line.
        const bool whole = body.size() == length;
        asio::async_write(socket_, asio::buffer(out_),
                          [self = shared_from_this(), whole](std::error_code error, std::size_t) {
                              if (!error && whole) self->readHead();
                          });
    }

    tcp::socket socket_;
    Engine::Pages pages_;
    std::string in_, out_;
};

class SystemEngine : public Engine {
  public:
    // Until context.stop(). A request that fails costs nobody else his game.
    void run() {
        // Keeps context.run from returning while no handler is pending.
        const auto stays = asio::make_work_guard(context);
        // An exception leaves context.run without stopping the context, so the loop goes back in
        // for the remaining handlers.
        while (!context.stopped()) {
            try {
                context.run();
            } catch (const std::exception& error) {
                logLine(LogLevel::error, "stand-ins", error.what());
            }
        }
    }

    void later(double seconds, std::function<void()> call) override {
        // The handler holds the timer, whose destruction would cancel the wait. 0.25 seconds
        // become 250000 microseconds. Even with 0 the call comes from the loop and not from inside
        // later, on which Link::close relies.
        auto timer =
            std::make_shared<asio::steady_timer>(context, std::chrono::microseconds(std::llround(seconds * 1e6)));
        timer->async_wait([timer, call](std::error_code error) {
            if (!error) call();
        });
    }
    int listen(int port, Accept accept) override {
        return open(port, [accept](tcp::socket socket) {
            auto line = std::make_shared<SocketLine>(std::move(socket));
            // Sets received and ended, which must be there before the first read can call them.
            accept(line);
            line->readMore();
        });
    }
    int serve(int port, Pages pages) override {
        return open(port,
                    [pages](tcp::socket socket) { std::make_shared<WebLine>(std::move(socket), pages)->readHead(); });
    }
    // Destroys the acceptor, which closes the port. Connections already accepted go on.
    void stopListening(int port) override { doors_.erase(port); }

    asio::io_context context;

  private:
    struct Door {
        tcp::acceptor acceptor;
        std::function<void(tcp::socket)> welcome;
    };

    int open(int port, std::function<void(tcp::socket)> welcome) {
        const tcp::endpoint here(asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port));
        auto door = std::make_shared<Door>(Door{tcp::acceptor(context, here), std::move(welcome)});
        // For port 0 the system has chosen one, which only the acceptor knows.
        port = door->acceptor.local_endpoint().port();
        doors_[port] = door;
        acceptNext(door);
        return port;
    }
    static void acceptNext(const std::shared_ptr<Door>& door) {
        // Weak, or the pending accept would keep the door open after stopListening.
        door->acceptor.async_accept([weak = std::weak_ptr(door)](std::error_code error, tcp::socket socket) {
            const auto open = weak.lock();
            if (!open) return;
            // Before the welcome, so that one that throws doesn't end the listening.
            acceptNext(open);
            // Sends small frames at once instead of gathering them. A socket that fails here is
            // dropped.
            if (!error) socket.set_option(tcp::no_delay(true), error);
            if (!error) open->welcome(std::move(socket));
        });
    }

    std::map<int, std::shared_ptr<Door>> doors_;
};

}  // namespace

struct LoopbackServers::Thread {
    SystemEngine engine;
    Stage* stage = nullptr;
    std::thread thread;
};

LoopbackServers::LoopbackServers(const Options& options) : thread_(std::make_unique<Thread>()) {
    std::promise<void> starting;
    std::future<void> started = starting.get_future();
    // `options` can go by reference, as the constructor waits until the Stage is built.
    thread_->thread = std::thread([this, &options, starting = std::move(starting)]() mutable {
        Client client;
        Client::Scope scope(client);
        Settings::instance().edition = options.edition;
        std::optional<Stage> stage;
        try {
            thread_->stage = &stage.emplace(thread_->engine, options);
        } catch (...) {
            return starting.set_exception(std::current_exception());
        }
        starting.set_value();
        thread_->engine.run();
    });
    started.wait();
    // Joined before get throws: the destructor doesn't run after a failed constructor, and a
    // std::thread destroyed while joinable ends the program.
    if (!thread_->stage) thread_->thread.join();
    started.get();
}

LoopbackServers::~LoopbackServers() {
    thread_->engine.context.stop();
    thread_->thread.join();
}

std::string LoopbackServers::web() const { return thread_->stage->web; }

void LoopbackServers::run(const std::function<void(Stage&)>& call) {
    // The references hold because the caller waits below. What `call` throws reaches the caller
    // through the future. Called from the servers' own thread, this would wait for itself forever.
    auto task = std::make_shared<std::packaged_task<void()>>([&] { call(*thread_->stage); });
    std::future<void> done = task->get_future();
    asio::post(thread_->engine.context, [task] { (*task)(); });
    done.get();
}

void LoopbackServers::fault(const std::string& what, const Fault& fault) {
    run([&](Stage& stage) { stage.faults.add(what, fault); });
}

}  // namespace solvane::standin
