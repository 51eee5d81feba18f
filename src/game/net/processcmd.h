// The replies of one session: which it knows, what each does to the models, and who is called with it.
//
// A reply is read whole before anything changes; then its reader runs, then the callback of the question that it
// answers, then the once-callbacks, then the persistent ones.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/data/pendingchanges.h"
#include "game/net/wire.h"
#include "game/shell/reply.h"

namespace solvane {

// What has been asked on this line and not been answered yet.
struct Question : RefCounted {
    Question(int request, std::string written, Ref<PendingChange> begun)
        : id(request), body(std::move(written)), change(std::move(begun)) {}
    const int id;                     // of the request
    const std::string body;           // as it was sent
    const Ref<PendingChange> change;  // none for one that may be repeated

    virtual const void* request() const = 0;
    virtual bool fits(const void* answer) const = 0;
    virtual const Owner* asker() const = 0;
    virtual bool isAwaited() const = 0;  // by somebody who lives
    virtual void answer(const void* message) const = 0;
    virtual void lost() const = 0;
    mutable bool isForgotten = false;  // its asker knows, or no longer wants to
};

class ProcessCmd {
  public:
    // Sends a request once more.
    explicit ProcessCmd(std::function<void(int id, const std::string& body)> repeat) : repeat_(std::move(repeat)) {}

    // Makes the replies of a MessageList known; others are ignored. Those that a method of `readers` takes go through
    // it first: it changes the models. Where it gives a bool, false ends the reply there, without callbacks. One that
    // also takes the request hears only answers to it that are to be booked: any other changes nothing. One for which
    // it gives false counts as lost.
    template <class Messages, class Readers, class... Reader>
    void RegisterCMDFun(Readers readers, Reader... reader) {
        Messages::each([this]<class Plain>() { this->reads<Plain>([](Plain&) { return true; }); });
        (reads(readers, reader), ...);
    }
    // False when the body is damaged.
    bool ProcessServerCMD(int id, const std::string& body);

    // A request has been sent that a reply M answers. Of several questions of a kind the oldest is answered first, of
    // those that the reply fits (M::answers(request), where there is such a method).
    template <class M, class Request>
    void expect(const Request& request, std::string body, Ref<PendingChange> change, const Reply<M>& callback) {
        asked_[M::id].push_back(make<QuestionOf<M, Request>>(request, std::move(body), std::move(change), callback));
    }
    bool owes(int id) const;    // an answer of this kind
    void loseQuestions();       // the line has ended: their askers hear of it
    void forgetQuestions();     // the client has ended the line: nobody does
    void loseQuestion(int id);  // an answer can't be read

    // The same once-callback bound twice is called twice; the same persistent one counts once.
    template <class M>
    void bindFun(const Reply<M>& callback, bool callOnce) {
        bind(M::id, callOnce, Ref<Bound>::adopt(new BoundTo<M>(callback)));
    }
    // Readers call it for replies that stand for another.
    template <class M>
    void callUserFun(const M& message) {
        if (const Ref<Question> question = take(M::id, &message)) question->answer(&message);
        callBound(M::id, &message);
    }
    void disposeFunAll();                 // questions are forgotten, too
    void disposeFun(const Owner* owner);  // all that it has bound or asked
    int bindings() const;                 // of owners that live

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

    template <class M, class Request>
    struct QuestionOf final : Question {
        QuestionOf(const Request& sent, std::string written, Ref<PendingChange> begun, const Reply<M>& given)
            : Question(Request::id, std::move(written), std::move(begun)), asked(sent), callback(given) {}
        const void* request() const override { return &asked; }
        bool fits(const void* answer) const override {
            if constexpr (requires(const M& m) { m.answers(asked); })
                return static_cast<const M*>(answer)->answers(asked);
            return true;
        }
        const Owner* asker() const override { return callback.id().owner; }
        bool isAwaited() const override { return callback.alive() && !isForgotten; }
        void answer(const void* message) const override {
            if (!std::exchange(isForgotten, true)) callback(*static_cast<const M*>(message));
        }
        void lost() const override {
            if (!std::exchange(isForgotten, true)) callback.lost();
        }
        const Request asked;
        const Reply<M> callback;
    };

    template <class M, class Reader>
    void reads(Reader reader) {
        readers_[M::id] = [this, reader](const std::string& body) {
            M message;
            if (!readBody(body, message)) return false;
            if (reader(message)) callUserFun(message);
            return true;
        };
    }
    // Whether it goes on to the callbacks.
    static bool passes(const auto& readers, auto reader, auto&... told) {
        if constexpr (std::is_void_v<decltype((readers.*reader)(told...))>) {
            (readers.*reader)(told...);
            return true;
        } else {
            return (readers.*reader)(told...);
        }
    }
    template <class Readers, class Result, class M>
    void reads(const Readers& readers, Result (Readers::*reader)(M&) const) {
        reads<M>([readers, reader](M& message) { return passes(readers, reader, message); });
    }
    template <class Readers, class Result, class M, class Request>
    void reads(const Readers& readers, Result (Readers::*reader)(M&, const Request&) const) {
        readers_[M::id] = [this, readers, reader](const std::string& body) {
            M message;
            if (!readBody(body, message)) return false;
            if (const Ref<Question> question = take(M::id, &message)) {
                if (!passes(readers, reader, message, *static_cast<const Request*>(question->request()))) {
                    lose(*question);
                    return true;
                }
                question->answer(&message);
            } else if constexpr (
                !requires { M::isAlsoNews; } && !requires { &Request::isTrue; }) {
                PendingChanges::instance().markStale(Holding::belongings);  // it was done twice, or told so
            }
            callBound(M::id, &message);
            return true;
        };
    }
    Ref<Question> take(int id, const void* answer);
    static void lose(const Question& question);
    void forget(const Owner* asker);  // of all questions when there is none
    void bind(int id, bool once, Ref<Bound> callback);
    void callBound(int id, const void* message);

    std::function<void(int, const std::string&)> repeat_;
    std::map<int, std::function<bool(const std::string&)>> readers_;
    std::map<int, std::vector<Ref<Question>>> asked_;  // by the id of their answer, in order of asking
    Bindings once_, always_;
};

}  // namespace solvane
