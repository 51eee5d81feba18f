// The props that the player has paid for the next fight, GoodsList::payPorpIdArr: asked for, bought and given back.
//
//     PayProps::instance().buy(id, request_.begin<PayProps::Result>({this, &BtSkillDlg::onBought}));
#pragma once
#include "game/shell/reply.h"
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

// Whatever comes of a request is booked here, also for those who have gone meanwhile. In a room the battle server sells
// them, elsewhere the gateway.
class PayProps : public Owner {
  public:
    enum class Result { done, refused, full };
    static PayProps& instance() { return Client::of<PayProps>(); }

    void buy(int id, const Reply<Result>& reply);
    void giveBack(int id, const Reply<Result>& reply);
    // Asks which they are; calls one of the two. For screens that open the loadout, too.
    void fetch(const Callback<>& known = {}, const Callback<>& lost = {});
    Signal<> fetched;
};

}  // namespace solvane
