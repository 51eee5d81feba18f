/*
 * Joins a TcpSocket to typed messages in both directions. Outgoing, sendBody() wraps a body in a
 * frame and writes it. Incoming, onData() feeds frames_, cuts out complete frames and hands each
 * body to the entry of readers_ for its id, which decodes it, applies its effect and ends in
 * callBound(). init() has to come before connect(), since it makes the socket and hooks up its
 * signals.
 */
#include "game/net/session.h"

#include <algorithm>

#include "platform/base/log.h"
#include "platform/loop.h"

namespace solvane {

namespace {
void note(const std::string& text) { logLine(LogLevel::info, "mySocket", text); }
}  // namespace

Session::Session(std::string name) : name_(std::move(name)) {}

Session::~Session() {
    if (socket_) socket_->close();
}

// readers_ is left alone, so what a constructor registered with reads() still holds for the new
// endpoint.
void Session::init(const std::string& host, int port) {
    if (socket_) socket_->close();
    isConnect_ = false;
    host_ = host;
    port_ = port;
    once_.clear();
    always_.clear();
    frames_.clear();
    socket_ = make<TcpSocket>();
    socket_->connected.add(this, "connected", [this] {
        note("dispatchEvent CONNECT Event");
        onConnected();
    });
    socket_->failed.add(this, "failed", [this](ConnectFailure why) {
        note(why == ConnectFailure::io ? "dispatchEvent ERROR Event" : "dispatchEvent SECURITYERROR Event");
        onFailed(why);
    });
    socket_->closed.add(this, "closed", [this] {
        note("dispatchEvent CLOSE Event");
        onLost();
    });
    socket_->data.add(this, &Session::onData);
    // Last, because bindings made any earlier would be wiped by the clears above.
    onInit();
}

void Session::connect() {
    meant_ = false;
    if (isConnect_ || !socket_) return;
    note("connect host:" + host_ + " port:" + std::to_string(port_));
    // Half a frame from the former connection would otherwise be joined to the first bytes of the
    // new one.
    frames_.clear();
    socket_->connect(host_, port_);
}

void Session::close() {
    logLine(LogLevel::info, "Close Server--------", host_ + ":" + std::to_string(port_) + "class type:" + name_);
    if (!isConnect_) return;
    isConnect_ = false;
    socket_->close();
    meant_ = true;
}

// Doesn't touch meant_, so meantToClose() answers as before; close() sets it.
void Session::dropConnection() {
    isConnect_ = false;
    if (socket_) socket_->close();
}

void Session::onConnected() {
    isConnect_ = true;
    socketSignal.dispatch(connected);
}

void Session::onFailed(ConnectFailure why) { socketSignal.dispatch(why == ConnectFailure::io ? failed : refused); }

void Session::onLost() {
    isConnect_ = false;
    socketSignal.dispatch(lost);
}

void Session::sendBody(int id, const std::string& body) {
    note(" sendcmd: " + std::to_string(id));
    std::string frame = writeFrame(id, body);
    // A frame has at least its 9 header bytes, so an empty one can only mean a body over the
    // limit.
    if (frame.empty()) {
        logLine(LogLevel::error, "mySocket", "request " + std::to_string(id) + " is too long to send");
        return;
    }
    if (socket_) socket_->write(frame);
}

void Session::onData() {
    Ref<TcpSocket> socket = socket_;  // a reply may end the session's connection
    frames_.add(socket->take(socket->waiting()));
    int id = 0;
    std::string body;
    while (frames_.next(id, body)) {
        note("cmd: " + std::to_string(id));
        auto reader = readers_.find(id);
        if (reader != readers_.end()) {
            // Each reply is an event of its own: a handler that fails costs only its reply.
            FrameLoop::instance().run([&] {
                if (reader->second(body)) return;
                logLine(LogLevel::error, "mySocket", name_ + " sent a damaged reply " + std::to_string(id));
            });
        }
        // The reply may have led to init(), which puts another socket in place, or to a close.
        // Frames still waiting belong to the old connection and must not reach the models.
        if (socket_ != socket || !socket->isOpen()) return;
    }
}

// ---- Callbacks

void Session::bind(int id, bool once, Bound callback) {
    std::vector<Bound>& list = (once ? once_ : always_)[id];
    // Dead entries go first: one with an equal id would make a new persistent callback look
    // already bound.
    std::erase_if(list, [](const Bound& b) { return !b.alive(); });
    bool there = std::any_of(list.begin(), list.end(), [&](const Bound& b) { return b.id == callback.id; });
    if (once || !there) list.push_back(std::move(callback));
}

void Session::callBound(int id, const void* message) {
    // Once-callbacks that are bound meanwhile are called in the same round.
    for (auto list = once_.find(id); list != once_.end() && !list->second.empty(); list = once_.find(id)) {
        // Taken out before the call, so a nested round for the same id can't call it again. The
        // list is looked up anew each time because the callback may bind or dispose.
        Bound first = std::move(list->second.front());
        list->second.erase(list->second.begin());
        first.call(message);
    }
    auto list = always_.find(id);
    if (list == always_.end()) return;
    // A copy, since callbacks may change the list while it is walked. One that is added now waits
    // for the next message.
    std::vector<Bound> now = list->second;
    for (const Bound& bound : now) bound.call(message);
}

void Session::disposeRecvFunAll() {
    once_.clear();
    always_.clear();
}

void Session::disposeRecvFun(const Owner* owner) {
    for (Bindings* all : {&once_, &always_}) {
        for (auto& [id, list] : *all) std::erase_if(list, [&](const Bound& b) { return b.id.owner == owner; });
    }
}

// Goes through the lists of all message ids. A once-callback bound twice for one id keeps its
// second entry.
void Session::disposeRecvFun(const CallbackId& callback) {
    for (Bindings* all : {&once_, &always_}) {
        for (auto& [id, list] : *all) {
            auto at = std::find_if(list.begin(), list.end(), [&](const Bound& b) { return b.id == callback; });
            if (at != list.end()) list.erase(at);
        }
    }
}

// Dead entries stay in a list until the next bind() for that id, so they are left out here.
int Session::bindings() const {
    int n = 0;
    for (const Bindings* all : {&once_, &always_}) {
        for (const auto& [id, list] : *all) {
            n += static_cast<int>(std::count_if(list.begin(), list.end(), [](const Bound& b) { return b.alive(); }));
        }
    }
    return n;
}

}  // namespace solvane
