#include "host.h"

#include <algorithm>
#include <asio.hpp>

#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane::standin {

using asio::ip::tcp;

constexpr std::size_t mostHeadBytes = 1 << 16, mostFormBytes = 1 << 20;

struct Engine::Io {
    asio::io_context context;
    asio::executor_work_guard<asio::io_context::executor_type> stays = asio::make_work_guard(context);
};
struct Socket {
    tcp::socket end;
};
struct Acceptor {
    explicit Acceptor(Engine& engine) : end(engine.io().context) {}
    tcp::acceptor end;
};

Engine::Engine() : io_(std::make_unique<Io>()) {}
Engine::~Engine() = default;
// A request that fails costs nobody else his game.
void Engine::run() {
    while (!io_->context.stopped()) {
        try {
            io_->context.run();
        } catch (const std::exception& error) {
            logLine(LogLevel::error, "stand-ins", error.what());
        }
    }
}
void Engine::stop() { io_->context.stop(); }
void Engine::post(std::function<void()> call) { asio::post(io_->context, std::move(call)); }

namespace {

tcp::endpoint loopback(int port) { return {asio::ip::address_v4::loopback(), static_cast<asio::ip::port_type>(port)}; }

void listen(tcp::acceptor& acceptor, int port) {
    acceptor.open(tcp::v4());
    acceptor.set_option(tcp::acceptor::reuse_address(true));
    acceptor.bind(loopback(port));
    acceptor.listen();
}

}  // namespace

void Engine::later(double seconds, std::function<void()> call) {
    auto timer =
        std::make_shared<asio::steady_timer>(io_->context, std::chrono::microseconds(std::int64_t(seconds * 1e6)));
    timer->async_wait([timer, call](std::error_code error) {
        if (!error) call();
    });
}

std::optional<Fault> Faults::take(const std::string& what) {
    auto at = faults_.find(what);
    if (at == faults_.end() || at->second.empty()) return std::nullopt;
    Fault fault = at->second.front();
    if (--at->second.front().times <= 0) at->second.pop_front();
    return fault;
}

// ---- Link

Link::Link(std::unique_ptr<Socket> socket, SocketHost& host) : socket_(std::move(socket)), host_(host) {}
Link::~Link() = default;

void Link::answer(int id, std::string body) {
    std::optional<Fault> fault = host_.faults_.take(host_.name_ + ' ' + std::to_string(id));
    if (!fault) return write(writeFrame(id, body));
    switch (fault->kind) {
        case Fault::delay:
            return host_.engine_.later(fault->seconds,
                                       [self = shared_from_this(), id, body] { self->write(writeFrame(id, body)); });
        case Fault::drop:
            return;
        case Fault::refuse:
            return close();
        case Fault::damage:
            return write(writeFrame(id, body.substr(0, body.size() / 2)));
        case Fault::say:
            return write(writeFrame(id, fault->body));
    }
}

void Link::write(std::string bytes) {
    if (!open_ || closing_ || bytes.empty()) return;
    out_.push_back(std::move(bytes));
    if (out_.size() == 1) writeNext();
}

void Link::writeNext() {
    asio::async_write(socket_->end, asio::buffer(out_.front()),
                      [self = shared_from_this()](std::error_code error, std::size_t) {
                          if (error) return;
                          self->out_.pop_front();
                          if (!self->out_.empty()) {
                              self->writeNext();
                          } else if (self->closing_) {
                              self->host_.forget(*self);
                          }
                      });
}

void Link::close() {
    closing_ = true;
    // Not at once: whoever closes may still be walking the links.
    if (out_.empty()) host_.engine_.post([self = shared_from_this()] { self->host_.forget(*self); });
}

void Link::readMore() {
    socket_->end.async_read_some(asio::buffer(buffer_),
                                 [self = shared_from_this()](std::error_code error, std::size_t n) {
                                     if (error || !self->open_) return self->host_.forget(*self);
                                     self->frames_.add({self->buffer_.data(), n});
                                     int id = 0;
                                     std::string body;
                                     while (self->open_ && !self->closing_ && self->frames_.next(id, body))
                                         self->host_.received(*self, id, body);
                                     if (self->open_) self->readMore();
                                 });
}

// ---- SocketHost

SocketHost::SocketHost(Engine& engine, Faults& faults, std::string name, int port)
    : engine_(engine),
      faults_(faults),
      name_(std::move(name)),
      port_(port),
      acceptor_(std::make_unique<Acceptor>(engine)) {
    setUp(true);
}

SocketHost::~SocketHost() = default;

void SocketHost::setUp(bool up) {
    if (up == acceptor_->end.is_open()) return;
    if (up) {
        listen(acceptor_->end, port_);
        port_ = acceptor_->end.local_endpoint().port();
        return acceptNext();
    }
    acceptor_->end.close();
    while (!links_.empty()) forget(**links_.begin());
}

void SocketHost::acceptNext() {
    acceptor_->end.async_accept([this](std::error_code error, tcp::socket socket) {
        if (error == asio::error::operation_aborted || !acceptor_->end.is_open()) return;
        if (!error) {
            socket.set_option(tcp::no_delay(true));
            auto link = std::make_shared<Link>(std::make_unique<Socket>(Socket{std::move(socket)}), *this);
            links_.insert(link);
            link->readMore();
        }
        acceptNext();
    });
}

void SocketHost::forget(Link& link) {
    if (!link.open_) return;
    std::shared_ptr<Link> stays = link.shared_from_this();
    link.open_ = false;
    std::error_code ignored;
    link.socket_->end.shutdown(tcp::socket::shutdown_both, ignored);
    link.socket_->end.close(ignored);
    links_.erase(stays);
    left(link);
}

Link* SocketHost::linkOf(const Account* account) const {
    for (const auto& link : links_) {
        if (account && link->who == account) return link.get();
    }
    return nullptr;
}

// ---- The web

namespace {

std::map<std::string, std::string> fields(const std::string& text) {
    std::map<std::string, std::string> found;
    for (const std::string& pair : splitFilled(text, "&")) {
        const std::size_t equal = pair.find('=');
        auto decode = [](const std::string& part) { return percentDecode(replaceAll(part, "+", " ")); };
        found[decode(pair.substr(0, equal))] = equal == std::string::npos ? "" : decode(pair.substr(equal + 1));
    }
    return found;
}

}  // namespace

class WebLink : public std::enable_shared_from_this<WebLink> {
  public:
    WebLink(tcp::socket socket, WebHost& host) : socket_(std::move(socket)), host_(host) {}

    void readHead() {
        asio::async_read_until(socket_, asio::dynamic_buffer(in_, mostHeadBytes + mostFormBytes), "\r\n\r\n",
                               [self = shared_from_this()](std::error_code error, std::size_t size) {
                                   if (!error) self->readBody(size);
                               });
    }

  private:
    void readBody(std::size_t head) {
        const std::vector<std::string> lines = split(in_.substr(0, head), "\r\n");
        std::size_t length = 0;
        for (const std::string& line : lines) {
            const std::string name = lowerCase(line.substr(0, line.find(':')));
            if (name == "content-length") length = static_cast<std::size_t>(std::max(0, toInt(trim(line.substr(15)))));
        }
        if (length > mostFormBytes) return;
        const std::vector<std::string> words = split(lines[0], " ");
        if (words.size() < 3) return;
        const std::size_t missing = head + length - std::min(in_.size(), head + length);
        asio::async_read(socket_, asio::dynamic_buffer(in_), asio::transfer_exactly(missing),
                         [self = shared_from_this(), words, head, length](std::error_code error, std::size_t) {
                             if (error) return;
                             WebRequest request;
                             request.method = words[0];
                             const std::size_t mark = words[1].find('?');
                             request.path = percentDecode(words[1].substr(0, mark));
                             if (mark != std::string::npos) request.query = fields(words[1].substr(mark + 1));
                             request.form = fields(self->in_.substr(head, length));
                             self->in_.erase(0, head + length);
                             self->answer(self->host_.handler_(request));
                         });
    }

    void answer(WebReply reply) {
        const std::optional<Fault> fault = host_.faults_.take(reply.fault);
        if (!fault) return write(reply.status, reply.body, reply.body.size());
        switch (fault->kind) {
            case Fault::delay:
                return host_.engine_.later(fault->seconds, [self = shared_from_this(), reply] {
                    self->write(reply.status, reply.body, reply.body.size());
                });
            case Fault::drop:
                // The link stays open until the client gives up.
                return socket_.async_wait(tcp::socket::wait_read, [self = shared_from_this()](std::error_code) {});
            case Fault::refuse:  // after the head of an answer, else clients would quietly ask again
                return write(reply.status, "", reply.body.size() + 1);
            case Fault::damage:
                return write(reply.status, reply.body.substr(0, reply.body.size() / 2), reply.body.size());
            case Fault::say:
                return write(reply.status, fault->body, fault->body.size());
        }
    }

    // A body shorter than it says ends the connection, as a broken line does.
    void write(int status, const std::string& body, std::size_t length) {
        out_ = "HTTP/1.1 " + std::to_string(status) + (status == 200 ? " OK" : " Not Found") +
               "\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body;
        const bool whole = body.size() == length;
        asio::async_write(socket_, asio::buffer(out_),
                          [self = shared_from_this(), whole](std::error_code error, std::size_t) {
                              if (!error && whole) self->readHead();
                          });
    }

    tcp::socket socket_;
    WebHost& host_;
    std::string in_, out_;
};

WebHost::WebHost(Engine& engine, Faults& faults, Handler handler, int port)
    : engine_(engine), faults_(faults), handler_(std::move(handler)), acceptor_(std::make_unique<Acceptor>(engine)) {
    listen(acceptor_->end, port);
    port_ = acceptor_->end.local_endpoint().port();
    acceptNext();
}

WebHost::~WebHost() = default;

void WebHost::acceptNext() {
    acceptor_->end.async_accept([this](std::error_code error, tcp::socket socket) {
        if (error == asio::error::operation_aborted) return;
        if (!error) {
            socket.set_option(tcp::no_delay(true));
            std::make_shared<WebLink>(std::move(socket), *this)->readHead();
        }
        acceptNext();
    });
}

}  // namespace solvane::standin
