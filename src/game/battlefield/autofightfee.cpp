/*
 * Settles how an automatic fight is paid for. A payment still kept or a free fight of the day goes
 * through `freeFight_`, otherwise a ticket is used or one is offered for sale. A granted free
 * fight and a used ticket both end in `paid()`, which keeps the payment and calls the stored
 * callback. The payment is spent when `AutoFightManager` signals a play.
 */
#include "game/battlefield/autofightfee.h"

#include "game/battle/autofight.h"
#include "game/battlefield/hooks.h"
#include "game/data/goodslist.h"
#include "game/net/gameserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"

namespace solvane {

constexpr int ticketType = 34, ticketFrame = 1091;

static int freeFights() { return VipManager::instance().vipPowerData.autoFightTime; }

AutoFightFee::AutoFightFee() {
    AutoFightManager::instance().plays.add(this, [this] { freeFight_.spend(); });
}

bool AutoFightFee::isFree() const { return freeFight_.isKept() || freeFights() > 0; }

std::string AutoFightFee::question() const {
    // With a payment kept, the question names no price; with 3 free fights the tip gets the number
    // 3.
    const std::string price = freeFight_.isKept() ? ""
                              : freeFights() > 0  ? LangManager::t("vipAutoFightTip", {freeFights()})
                                                  : LangManager::t("buyAutoFightTip");
    return price + LangManager::t("isOpenAutoFight");
}

void AutoFightFee::pay(Callback<> begin) {
    if (freeFight_.isAwaited()) return;
    // The answer comes later, so the callback is stored. The check above stops a second call from
    // replacing it while a request is out.
    begin_ = std::move(begin);
    if (isFree()) {
        auto answered = [this](const fromGame::UseAutoFight& reply) {
            Application::log("useAutoFight", std::to_string(reply.todayCount));
            freeFight_.answered(!reply.isRefused());
        };
        return freeFight_.pay(&freeFights, [this, answered] {
            GameServer::instance().useAutoFight(freeFight_.reply<fromGame::UseAutoFight>({this, answered}));
        });
    }
    FightServices& services = FightServices::instance();
    GoodsList::instance().getGoodsById(ticketType, ticketFrame)
        ? services.useMissionGoods(ticketType, ticketFrame, {this, &AutoFightFee::paid})
        : services.buyAutoFight(ticketType, ticketFrame);
}

void AutoFightFee::paid() {
    // Kept before the fight begins, so a play signalled from then on finds something to spend.
    freeFight_.keep();
    begin_();
}

}  // namespace solvane
