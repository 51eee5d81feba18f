// One connection to a game, battle or copy server: requests out, replies in, callbacks by reply.
//
// A session registers its readers with `recv` and has a method for every request, and for every push that a feature
// listens to. Each is one line over send(), ask(), perform(), on() or once():
//
//     void GameServer::getMailList(Reply<fromGame::MailList> callback) { ask(toGame::MailList{mid()}, callback); }
//     void GameServer::buy(…, Reply<fromGame::Buy> callback) { perform(toGame::Buy{…}, callback); }
//     void BattleServer::onSetSender(Reply<fromBattle::SetSender> callback) { on(callback); }  // every one
//     void BattleServer::gameStart(Reply<fromBattle::GameStart> callback) { once(callback); }  // the next one
#pragma once
#include <string>

#include "game/net/processcmd.h"
#include "platform/base/owner.h"
#include "platform/base/signal.h"
#include "platform/net/tcp.h"

namespace solvane {

class BaseServer : public Owner {
  public:
    // Values of socketSignal.
    static constexpr const char* CONNECT = "Connect";
    static constexpr const char* ERROR = "Error";
    static constexpr const char* SECURITYERROR = "SecurityError";
    static constexpr const char* CLOSE = "Close";

    explicit BaseServer(std::string name);  // for the log
    ~BaseServer() override;

    // Lives as long as the session; survives init().
    Signal<const std::string&> socketSignal;

    // A new endpoint: drops the old connection without notice, and all bindings.
    void init(const std::string& host, int port);
    void connect();         // nothing when connected
    virtual void close();   // no notice; the client meant it. An attempt under way goes on
    void dropConnection();  // as close(), but an attempt under way ends too
    bool isConnect() const { return isConnect_; }
    bool isReceiving() const { return !frames_.isEmpty(); }  // part of a message has come; none can overtake it
    // Between two screens nobody listens: from hold() to release() what comes waits, and is then heard in order. So
    // does the end of the line.
    void hold() { isHeld_ = true; }
    void release();

    // Written while connecting it is sent first of all; without a connection it vanishes.
    template <class M>
    void send(const M& message) {
        sendBody(M::id, writeBody(message));
    }

    // A question that changes nothing at the server, so that it may be sent again. Each answer reaches its own asker;
    // all answers that are owed are lost with the line.
    template <class Request, class M>
    void ask(const Request& request, const Reply<M>& callback) {
        question(request, writeBody(request), nullptr, callback);
    }
    // A request that changes something there: the player's belongings, and what is named here. It is never sent twice:
    // while nobody knows what has come of the last one of its kind, the next one is lost at once. See
    // data/pendingchanges.h. Gives whether it has left.
    template <class Request, class M>
    bool perform(const Request& request, const Reply<M>& callback, Holdings besides = 0) {
        const std::string body = writeBody(request);
        Ref<PendingChange> change;
        if (canSend(body))
            change = PendingChanges::instance().begin(kindOf(Request::id), body, Holding::belongings | besides);
        if (!change) {
            loseLater(callback.lost);
            return false;
        }
        question(request, body, std::move(change), callback);
        return true;
    }

    // The next such reply, whoever asked. The same callback bound twice is called twice.
    template <class M>
    void once(const Reply<M>& callback) {
        recv.bindFun(callback, true);
    }
    // Every such reply. The same callback counts once.
    template <class M>
    void on(const Reply<M>& callback) {
        recv.bindFun(callback, false);
    }
    void disposeRecvFunAll() { recv.disposeFunAll(); }
    void disposeRecvFun(const Owner* owner) { recv.disposeFun(owner); }  // all that it has bound or asked
    int bindings() const { return recv.bindings(); }                     // of owners that live

  protected:
    static std::uint32_t uid();  // of the player who is logged in, as requests name him
    virtual void onInit() {}     // after init(): bind what the session itself listens to
    virtual void onConnect();
    virtual void onErr(ConnectFailure why);
    virtual void onClose();
    virtual void onDamaged(int /*id*/) {}  // a reply that couldn't be read has been dropped

    ProcessCmd recv{[this](int id, const std::string& body) { sendBody(id, body); }};
    bool initiativeClose = false;  // the client has closed
    std::string host_;
    int port_ = 0;

  private:
    template <class M, class Request>
    void question(const Request& request, std::string body, Ref<PendingChange> change, const Reply<M>& callback) {
        if (!canSend(body)) return loseLater(callback.lost);
        sendBody(Request::id, body);
        recv.expect(request, std::move(body), std::move(change), callback);
    }
    bool canSend(std::string_view body) const;
    std::string kindOf(int request) const;  // "GameServer 3013"
    static void loseLater(const Callback<>& lost);
    void sendBody(int id, const std::string& body);
    void onData();
    void onEnd();         // of the line, by the server or a failure
    void hear(int most);  // bytes of replies; the others wait for the next frame
    void hearLater();

    std::string name_;
    Ref<TcpSocket> socket_;
    FrameCutter frames_;
    bool isConnect_ = false, isHeld_ = false;
    bool isBehind_ = false;  // goes on in the next pass
};

}  // namespace solvane
