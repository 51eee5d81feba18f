/*
 * Buys, gives back and lists the paid props, through the battle server while it is connected and
 * otherwise through the gateway. The gateway's answers are bound to this object and not to the
 * asker, so account and list are brought up to date before the asker's reply is called. On the
 * battle connection a purchase only passes its result on, while a return is booked at once.
 */
#include "game/hall/payprops.h"

#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/gateway/remoting.h"
#include "game/net/battleserver.h"
#include "game/shell/application.h"

namespace solvane {

namespace {

// Success is checked first; of the failures only `ret` 101 counts as full, and the rest as
// refused.
PayProps::Result resultOf(const Value& answer) {
    constexpr int full = 101;
    if (succeeded(answer)) return PayProps::Result::done;
    return asInt(member(answer, "ret")) == full ? PayProps::Result::full : PayProps::Result::refused;
}

}  // namespace

void PayProps::buy(int id, const Reply<Result>& reply) {
    if (BattleServer::instance().isConnect()) {
        auto answered = [reply](const fromBattle::BuyPayProp& sold) {
            Application::log("propBuy", std::to_string(sold.propID) + " type:" + std::to_string(sold.type));
            reply(sold.isRefused() ? Result::refused : Result::done);
        };
        return BattleServer::instance().buyPayProp(id, {{this, answered}, reply.lost});
    }
    auto answered = [id, reply](const Value& answer) {
        const Result result = resultOf(answer);
        if (result == Result::done) {
            AccountData::instance().updateAccount(member(answer, "account"));
            // Each purchase adds an entry, also for an id that is already in the list.
            GoodsList::instance().payPorpIdArr.push_back(id);
        }
        reply(result);
    };
    Remoting::instance().buyBTProp({id}, {{this, answered}, reply.lost});
}

void PayProps::giveBack(int id, const Reply<Result>& reply) {
    // No answer is awaited here, so `lost` is never called. The price is added locally: 500 gold
    // and a price of 200 make 700.
    if (BattleServer::instance().isConnect()) {
        Application::log("cancelBuy", std::to_string(id));
        BattleServer::instance().cancelPayProp(id);
        AccountData& account = AccountData::instance();
        account.setGameGold(account.gameGold() + GoodsList::instance().getPriceByFrame(id));
        GoodsList::instance().dropPayProp(id);
        return reply(Result::done);
    }
    auto answered = [id, reply](const Value& answer) {
        if (succeeded(answer)) {
            AccountData::instance().updateAccount(member(answer, "account"));
            GoodsList::instance().dropPayProp(id);
        }
        reply(resultOf(answer));
    };
    Remoting::instance().backBTProp({id}, {{this, answered}, reply.lost});
}

void PayProps::fetch(const Callback<>& known, const Callback<>& lost) {
    auto answered = [this, known](const Value& answer) {
        // A failed answer leaves the list as it was, yet `fetched` and `known` still follow: they
        // mean answered, not changed.
        if (succeeded(answer)) GoodsList::instance().setPayPorps(asText(member(answer, "props")));
        fetched.dispatch();
        known();
    };
    // The same call as in giveBack(), but without an id.
    Remoting::instance().backBTProp({}, {{this, answered}, lost});
}

}  // namespace solvane
