// What a server is paid for and this client then does: a new life, the way into a stage.
//
//     PaidStep life_{{this, &World::decided}};
//
//     if (life_.isOpen()) return toastByLang("goodsNoAnswer");  // nobody pays twice
//     life_.begin(&coins);
//     server.relive(life_.reply<fromCopy::Relive>());
//     server.onRelive({this, [this](const fromCopy::Relive& reply) { life_.answered(reply.flag == 1); }});
//
// The server's answer decides, however late it comes. When there is none, the player's purse does, once it has been
// asked for anew (data/deeds.h): who has less than before has paid.
#pragma once
#include <cstdint>

#include "game/shell/reply.h"
#include "game/ui/waiting.h"

namespace solvane {

class PaidStep : public Owner {
  public:
    // `decided` hears whether it is granted; `unsure` that the player no longer waits for it, and has been told so.
    explicit PaidStep(Callback<bool> decided, Callback<> unsure = {});

    bool isOpen() const { return isOpen_; }
    bool isAwaited() const { return waiting_.running(); }  // "Loading" is shown

    using Purse = std::int64_t (*)();
    void begin(Purse purse);  // the player wants it, and waits
    template <class M>
    Reply<M> reply() {  // of the request that pays; its answer is heard by who hears them all
        return {{}, {&waiting_, &Waiting::giveUp}};
    }
    void answered(bool isGranted);

    void dispose() override;

  private:
    void decide(bool isGranted);
    void look();

    Callback<bool> decided_;
    Callback<> unsure_;
    Purse purse_ = nullptr;
    std::int64_t before_ = 0;  // in the purse
    bool isOpen_ = false;      // nobody knows yet whether it is granted
    bool isOwed_ = false;      // the answer hasn't come
    bool isGranted_ = false;
    Waiting waiting_{"goodsNoAnswer"};
};

}  // namespace solvane
