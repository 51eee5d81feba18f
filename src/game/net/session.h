// One connection to a game, battle or copy server: requests out, replies in, callbacks by reply.
//
// A session says in its constructor which replies it reads and what each does to the models; features send requests and
// bind callbacks:
//
//     server.send(toGame::Buy{…});
//     server.once<fromGame::Buy>(this, &BuyDlg::onBought);         // the next such reply, whoever asked
//     server.on<fromGame::NewMail>(this, &MailButton::onNewMail);  // every one
//
// A reply is read whole before anything changes; then the models, then the once-callbacks, then the persistent ones.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/net/wire.h"
#include "platform/base/owner.h"
#include "platform/base/signal.h"
#include "platform/net/tcp.h"

namespace solvane {

// What a request calls with its reply: {this, &BuyDlg::onBought}, or {this, [this](const fromGame::Buy& reply) { … }}.
template <class M>
using Reply = Callback<const M&>;

class Session : public Owner {
  public:
    // Values of socketSignal.
    static constexpr const char* connected = "Connect";
    static constexpr const char* failed = "Error";
    static constexpr const char* refused = "SecurityError";
    static constexpr const char* lost = "Close";

    explicit Session(std::string name);  // for the log
    ~Session() override;

    // Lives as long as the session; survives init().
    Signal<const std::string&> socketSignal;

    // A new endpoint: drops the old connection without notice, and all bindings.
    void init(const std::string& host, int port);
    void connect();                     // nothing when connected
    virtual void close();               // no notice; the client meant it. An attempt under way goes on
    void setClose() { meant_ = true; }  // the coming loss is expected
    bool isConnect() const { return isConnect_; }

    // Written while connecting it is sent first of all; without a connection it vanishes.
    template <class M>
    void send(const M& message) {
        sendBody(M::id, writeBody(message));
    }

    // Sends, and binds the callback once.
    template <class Request, class M>
    void ask(const Request& request, const Reply<M>& callback) {
        send(request);
        once<M>(callback);
    }

    // Takes what a Callback is made of. The same once-callback bound twice is called twice.
    template <class M, class... X>
    void once(X&&... callback) {
        bind(M::id, true, Bound::of<M>(Callback<const M&>(std::forward<X>(callback)...)));
    }
    // The same persistent callback counts once.
    template <class M, class... X>
    void on(X&&... callback) {
        bind(M::id, false, Bound::of<M>(Callback<const M&>(std::forward<X>(callback)...)));
    }
    void disposeRecvFunAll();
    void disposeRecvFun(const Owner* owner);          // all that it has bound
    void disposeRecvFun(const CallbackId& callback);  // the first standing in each list
    int bindings() const;                             // of owners that live

  protected:
    // Makes replies of kind M known. `effect` takes the message and changes the models; false ends it there, without
    // callbacks. Replies that no one reads are ignored.
    template <class M, class Effect>
    void reads(Effect effect) {
        readers_[M::id] = [this, effect](const std::string& body) {
            M message;
            if (!readBody(body, message)) return false;
            if (effect(message)) call(message);
            return true;
        };
    }
    // All of a MessageList, with one effect that knows them all.
    template <class Messages, class Effect>
    void readsAll(Effect effect) {
        Messages::each([&]<class M>() { reads<M>(effect); });
    }
    // Calls the callbacks bound to M; for replies that stand for another.
    template <class M>
    void call(const M& message) {
        callBound(M::id, &message);
    }

    virtual void onInit() {}  // after init(): bind what the session itself listens to
    virtual void onConnected();
    virtual void onFailed(ConnectFailure why);
    virtual void onLost();
    bool meantToClose() const { return meant_; }
    void dropConnection();  // also an attempt under way

    std::string host_;
    int port_ = 0;

  private:
    struct Bound {
        CallbackId id;
        std::function<bool()> alive;
        std::function<void(const void*)> call;
        template <class M>
        static Bound of(Callback<const M&> callback) {
            return {callback.id(), [callback] { return callback.alive(); },
                    [callback](const void* message) { callback(*static_cast<const M*>(message)); }};
        }
    };
    using Bindings = std::map<int, std::vector<Bound>>;

    void sendBody(int id, const std::string& body);
    void bind(int id, bool once, Bound callback);
    void callBound(int id, const void* message);
    void onData();

    std::string name_;
    Ref<TcpSocket> socket_;
    FrameCutter frames_;
    std::map<int, std::function<bool(const std::string&)>> readers_;
    Bindings once_, always_;
    bool isConnect_ = false, meant_ = false;
};

}  // namespace solvane
