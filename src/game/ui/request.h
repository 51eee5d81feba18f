// One question at a time, of whichever server, and the player's wait for its answer.
//
//     if (request_.running()) return;
//     GameServer::instance().sellGoods(onlyID, 1, request_.begin<fromGame::SellGoods>({this, &Bag::sold}));
//
// "Loading" goes with the answer, when none can come any more, or after a player's patience; in the last two cases the
// player is told, and `failed` called. A later answer still reaches `answered`, unless another question has begun or
// all that the player owns has been read anew meanwhile (data/pendingchanges.h).
#pragma once
#include "game/shell/reply.h"
#include "game/ui/waiting.h"

namespace solvane {

class Request : public Owner {
  public:
    // `failure` is the key of the text for a player who gets no answer. That of goods and money says that the game is
    // finding out what has come of it. Without a sign there is no "Loading": the player goes on meanwhile.
    explicit Request(std::string failure = "goodsNoAnswer", bool hasSign = true)
        : waiting_(std::move(failure), hasSign) {}
    bool running() const { return waiting_.running(); }

    // Gives the reply to hand to the call that follows.
    template <class M>
    Reply<M> begin(Callback<const M&> answered, Callback<> failed = {}) {
        dropCallbacks();
        waiting_.begin(std::move(failed));
        return {{this,
                 [this, answered](const M& answer) {
                     waiting_.end();
                     answered(answer);
                 }},
                {&waiting_, &Waiting::giveUp}};
    }

  private:
    Waiting waiting_;
};

}  // namespace solvane
