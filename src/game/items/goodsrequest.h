// One request about goods at a time, and the wait for its reply.
//
//     if (request_.running()) return;
//     GameServer::instance().sellGoods(onlyID, 1, request_.begin<fromGame::SellGoods>({this, &Bag::sold}));
#pragma once
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/ui/waiting.h"

namespace solvane {

class GoodsRequest : public Owner {
  public:
    GoodsRequest() : GoodsRequest("goodsNoAnswer") {}
    // `failure` is the key of the text with which it gives up.
    explicit GoodsRequest(std::string failure) : waiting_(std::move(failure)) {
        SessionControl::instance().connected.add(&waiting_, [this] { waiting_.end(); });  // a new login owes no reply
    }
    bool running() const { return waiting_.running(); }

    // Gives the callback for the request that follows. A reply that comes after the wait has given up still reaches
    // `answered`, unless another request has begun meanwhile.
    template <class M>
    Reply<M> begin(Reply<M> answered, Callback<> givenUp = {}) {
        dropCallbacks();
        waiting_.begin(std::move(givenUp));
        return {this, [this, answered](const M& reply) {
                    waiting_.end();
                    answered(reply);
                }};
    }

  private:
    Waiting waiting_;
};

}  // namespace solvane
