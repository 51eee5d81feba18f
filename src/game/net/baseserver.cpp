/*
 * Keeps one connection to a server: requests go out as frames, and incoming bytes are cut into
 * replies that go to `recv` one by one. init() makes the socket and its listeners and so comes
 * before connect(). hear() is the only place that takes replies out; it stops at the budget of a
 * frame and goes on in a posted call, which `isBehind_` marks as due, or it rests while `isHeld_`
 * until release().
 */
#include "game/net/baseserver.h"

#include <climits>

#include "game/data/playerdatalist.h"
#include "game/net/messagenames.h"
#include "game/net/replybudget.h"
#include "platform/base/log.h"
#include "platform/loop.h"

namespace solvane {

namespace {
void note(const std::string& text, const std::string& inWords = "") {
    logLine(LogLevel::info, "mySocket", text, inWords);
}
}  // namespace

std::uint32_t BaseServer::uid() { return selfData().uid; }

BaseServer::BaseServer(std::string name) : name_(std::move(name)) {}

BaseServer::~BaseServer() {
    if (socket_) socket_->close();
}

void BaseServer::init(const std::string& host, int port) {
    if (socket_) socket_->close();
    isConnect_ = isHeld_ = false;
    host_ = host;
    port_ = port;
    recv.disposeFunAll();
    frames_.clear();
    socket_ = make<TcpSocket>();
    socket_->connected.add(this, "connected", [this] {
        note("dispatchEvent CONNECT Event");
        onConnect();
    });
    socket_->failed.add(this, "failed", [this](ConnectFailure why) {
        note(why == ConnectFailure::io ? "dispatchEvent ERROR Event" : "dispatchEvent SECURITYERROR Event");
        note("close");
        recv.loseQuestions();  // written while it was connecting
        onErr(why);
    });
    socket_->closed.add(this, &BaseServer::onEnd);
    socket_->data.add(this, &BaseServer::onData);
    onInit();
}

void BaseServer::onEnd() {
    // Kept to tell after hear() whether a reply's handler has put another socket in place; that
    // one's session must not be closed here.
    const Ref<TcpSocket> socket = socket_;
    // Replies that were put off came before the end, so they are heard now, without a limit,
    // before the close is told.
    if (isBehind_) hear(INT_MAX);
    if (isHeld_ || socket_ != socket || !isConnect_) return;  // release() comes back; or the client has ended it
    note("dispatchEvent CLOSE Event");
    note("close");
    isConnect_ = false;
    recv.loseQuestions();
    onClose();
}

void BaseServer::connect() {
    // Cleared even when the connection is already open and nothing else happens.
    initiativeClose = false;
    if (isConnect_ || !socket_) return;
    note("connect host:" + host_ + " port:" + std::to_string(port_));
    frames_.clear();
    socket_->connect(host_, port_);
}

void BaseServer::close() {
    logLine(LogLevel::info, "Close Server--------", host_ + ":" + std::to_string(port_) + "class type:" + name_);
    if (!isConnect_) return;
    note("close");
    dropConnection();
    initiativeClose = true;
}

void BaseServer::dropConnection() {
    // The flags fall before the socket is closed: if that leads to onEnd(), it finds no connection
    // and reports no close.
    isConnect_ = isHeld_ = false;
    frames_.clear();
    recv.forgetQuestions();
    if (socket_) socket_->close();
}

void BaseServer::onConnect() {
    isConnect_ = true;
    socketSignal.dispatch(CONNECT);
}

void BaseServer::onErr(ConnectFailure why) { socketSignal.dispatch(why == ConnectFailure::io ? ERROR : SECURITYERROR); }

void BaseServer::onClose() {
    isConnect_ = false;
    socketSignal.dispatch(CLOSE);
}

bool BaseServer::canSend(std::string_view body) const {
    return socket_ && socket_->isOpen() && body.size() <= mostBodyBytes;
}

std::string BaseServer::kindOf(int request) const { return name_ + " " + std::to_string(request); }

void BaseServer::loseLater(const Callback<>& lost) {
    // Posted, so that the callback doesn't run inside the call that is still reporting the
    // failure.
    if (lost) FrameLoop::instance().post(lost);
}

void BaseServer::sendBody(int id, const std::string& body) {
    note(" sendcmd: " + std::to_string(id), requestName(name_, id));
    std::string frame = writeFrame(id, body);
    // An empty frame is the sign that the body doesn't fit; nothing is written then.
    if (frame.empty()) {
        logLine(LogLevel::error, "mySocket", "request " + std::to_string(id) + " is too long to send");
        return;
    }
    if (socket_) socket_->write(frame);
}

void BaseServer::onData() {
    note("recv socketData");
    frames_.add(socket_->take(socket_->waiting()));
    // When a posted call is due it will hear these bytes too; hearing them now would go past the
    // limit it was put off for.
    if (!isBehind_) hear(ReplyBudget::ofAFrame);
}

void BaseServer::release() {
    if (!std::exchange(isHeld_, false)) return;
    hearLater();
    // The connection may have ended during the hold, when onEnd() turned back early. It is called
    // again here, and hears what still waits before it tells the close.
    if (isConnect_ && !socket_->isOpen()) FrameLoop::instance().post(Callback<>(this, &BaseServer::onEnd));
}

void BaseServer::hearLater() {
    // One posted call is enough, however often this is asked.
    if (std::exchange(isBehind_, true)) return;
    FrameLoop::instance().post(Callback<>(this, [this] {
        // onEnd() may have heard everything in the meantime and lowered the flag.
        if (isBehind_) hear(ReplyBudget::ofAFrame);
    }));
}

void BaseServer::hear(int most) {
    const Ref<TcpSocket> socket = socket_;
    isBehind_ = false;
    int id = 0;
    std::string body;
    while (!isHeld_ && frames_.next(id, body)) {
        note("cmd: " + std::to_string(id), replyName(name_, id));
        auto reply = [this, id, body] {
            if (recv.ProcessServerCMD(id, body)) return;
            logLine(LogLevel::error, "mySocket", name_ + " sent a damaged reply " + std::to_string(id));
            recv.loseQuestion(id);
            onDamaged(id);
        };
        // A fixed part and the bytes of the body: were the fixed part 100, a body of 400 would
        // cost 500. Small replies thus count as well.
        const int cost = ReplyBudget::instance().cost = ReplyBudget::ofAReply + static_cast<int>(body.size());
        FrameLoop::instance().run(reply);              // an event of its own: a handler that fails costs only its reply
        // The remaining frames belong to a session that is over, or to another one by now.
        if (socket_ != socket || !isConnect_) return;  // a reply may end the session's connection
        // Tested after the reply, so each call gets at least one through, even one that costs more
        // than the whole limit.
        if (ReplyBudget::instance().spend(cost) >= most) return hearLater();
    }
}

}  // namespace solvane
