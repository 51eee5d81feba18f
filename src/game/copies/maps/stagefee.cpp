/*
 * Lets one caller at a time pay energy through a PaidStep, then calls back the pair of callbacks
 * that pay() has stored.
 */
#include "game/copies/maps/stagefee.h"

#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"

namespace solvane {

void StageFee::pay(Callback<> enter, Callback<> refused) {
    if (step_.isAwaited()) return;
    enter_ = std::move(enter);
    refused_ = std::move(refused);
    step_.pay([]() -> std::int64_t { return selfData().energy; },
              [this] {
                  GameServer& server = GameServer::instance();
                  server.getConsumeEnergy({this, &StageFee::onAnswer});
                  server.sentConsumeEnergy(step_.reply<fromGame::ConsumeEnergy>());
              });
}

void StageFee::onAnswer(const fromGame::ConsumeEnergy& reply) {
    constexpr int tooLittle = -1;
    // Read before answered(), which may end the wait. Without it, an answer that comes when nobody
    // waits would still call refused_.
    const bool isAsked = step_.isAwaited();
    step_.answered(reply.type != tooLittle);
    if (isAsked && reply.type == tooLittle) refused_();
}

void StageFee::decided(bool isPaid) {
    if (isPaid) enter_ ? enter_() : step_.keep();
}

}  // namespace solvane
