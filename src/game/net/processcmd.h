// The replies of one session: which it knows, what each does to the models, and who is called with it.
//
// A reply is read whole before anything changes; then its reader runs, then the once-callbacks, then the persistent
// ones.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/net/wire.h"
#include "platform/base/owner.h"

namespace solvane {

// What a reply is handed to: {this, &BuyDlg::onBought}, or {this, [this](const fromGame::Buy& reply) { … }}.
template <class M>
using Reply = Callback<const M&>;

class ProcessCmd {
  public:
    // Makes the replies of a MessageList known; others are ignored. Those that a method of `readers` takes go through
    // it first: it changes the models, and ends the reply there, without callbacks, by returning false.
    template <class Messages, class Readers, class... M>
    void RegisterCMDFun(Readers readers, bool (Readers::*... reader)(M&) const) {
        Messages::each([this]<class Plain>() { reads<Plain>([](Plain&) { return true; }); });
        (reads<M>([readers, reader](M& message) { return (readers.*reader)(message); }), ...);
    }
    // False when the body is damaged.
    bool ProcessServerCMD(int id, const std::string& body);

    // The same once-callback bound twice is called twice; the same persistent one counts once.
    template <class M>
    void bindFun(const Reply<M>& callback, bool callOnce) {
        bind(M::id, callOnce, Ref<Bound>::adopt(new BoundTo<M>(callback)));
    }
    // Readers call it for replies that stand for another.
    template <class M>
    void callUserFun(const M& message) {
        callBound(M::id, &message);
    }
    void disposeFunAll();
    void disposeFun(const Owner* owner);          // all that it has bound
    void disposeFun(const CallbackId& callback);  // the first standing in each list
    int bindings() const;                         // of owners that live

  private:
    // A callback of any reply. Most files of the game bind some, so it is kept cheap to compile: no std::function.
    struct Bound : RefCounted {
        virtual const CallbackId& id() const = 0;
        virtual bool alive() const = 0;
        virtual void call(const void* message) const = 0;
    };
    template <class M>
    struct BoundTo final : Bound {
        explicit BoundTo(const Reply<M>& given) : callback(given) {}
        const CallbackId& id() const override { return callback.id(); }
        bool alive() const override { return callback.alive(); }
        void call(const void* message) const override { callback(*static_cast<const M*>(message)); }
        Reply<M> callback;
    };
    using Bindings = std::map<int, std::vector<Ref<Bound>>>;

    template <class M, class Reader>
    void reads(Reader reader) {
        readers_[M::id] = [this, reader](const std::string& body) {
            M message;
            if (!readBody(body, message)) return false;
            if (reader(message)) callUserFun(message);
            return true;
        };
    }
    void bind(int id, bool once, Ref<Bound> callback);
    void callBound(int id, const void* message);

    std::map<int, std::function<bool(const std::string&)>> readers_;
    Bindings once_, always_;
};

}  // namespace solvane
