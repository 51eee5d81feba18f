#include "game/copies/maps/stagefee.h"

#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"

namespace solvane {

StageFee& StageFee::instance() { return Client::of<StageFee>(); }

void StageFee::pay(Callback<> enter, Callback<> refused) {
    if (step_.isAwaited()) return;
    enter_ = std::move(enter);
    refused_ = std::move(refused);
    if (std::exchange(payer_, 0) == LoginData::instance().mid) return enter_();
    if (step_.isOpen()) return toastByLang("goodsNoAnswer");
    GameServer& server = GameServer::instance();
    server.getConsumeEnergy({this, &StageFee::onAnswer});
    step_.begin([]() -> std::int64_t { return selfData().energy; });
    server.sentConsumeEnergy(step_.reply<fromGame::ConsumeEnergy>());
}

void StageFee::onAnswer(const fromGame::ConsumeEnergy& reply) {
    constexpr int tooLittle = -1;
    const bool isAsked = step_.isAwaited();
    step_.answered(reply.type != tooLittle);
    if (isAsked && reply.type == tooLittle) refused_();
}

void StageFee::decided(bool isPaid) {
    if (!isPaid) return;
    if (enter_) return enter_();
    payer_ = LoginData::instance().mid;
}

}  // namespace solvane
