// What a server is paid for and this client then does: a new life, the way into a stage.
//
//     PaidStep life_{{this, &World::decided}};
//
//     life_.pay(&coins, [this] { server.relive(life_.reply<fromCopy::Relive>()); });
//     server.onRelive({this, [this](const fromCopy::Relive& reply) { life_.answered(reply.flag == 1); }});
//
// The server's answer decides, however late it comes. When there is none, the player's purse does, once it has been
// asked for anew (data/pendingchanges.h): whoever has less than before has paid.
#pragma once
#include <cstdint>
#include <functional>

#include "game/shell/reply.h"
#include "game/ui/waiting.h"

namespace solvane {

class PaidStep : public Owner {
  public:
    // `decided` hears whether it is granted; `unsure` that the player no longer waits for it, and has been told so.
    explicit PaidStep(Callback<bool> decided, Callback<> unsure = {});

    bool isOpen() const;                                   // nobody knows yet whether it is granted
    bool isAwaited() const { return waiting_.running(); }  // "Loading" is shown

    using Purse = std::function<std::int64_t()>;  // what is left of that with which it is paid
    // The player wants it, and waits for what `request` asks. What he has paid for before is his at once. Nothing
    // happens while he waits already; and while nobody knows what has come of the last time, he is only told so.
    void pay(Purse purse, const std::function<void()>& request);
    // What is paid for can't be used now: it is good for the next time.
    void keep();
    void spend() { payer_ = 0; }  // it has been used after all
    bool isKept() const;
    // Of the request that pays. Without a callback its answer is heard by who hears them all.
    template <class M>
    Reply<M> reply(Callback<const M&> answer = {}) {
        return {std::move(answer), {&waiting_, &Waiting::giveUp}};
    }
    void answered(bool isGranted);

  private:
    void decide(bool isGranted);
    void look();

    Callback<bool> decided_;
    Callback<> unsure_;
    Purse purse_;
    std::int64_t before_ = 0;  // in the purse
    int session_ = 0;          // in which it has begun; the next one knows nothing of it
    bool isOpen_ = false;
    bool isOwed_ = false;  // the answer hasn't come
    bool isGranted_ = false;
    std::uint32_t payer_ = 0;  // of what is kept
    Waiting waiting_{"goodsNoAnswer"};
};

}  // namespace solvane
