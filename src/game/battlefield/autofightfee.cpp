#include "game/battlefield/autofightfee.h"

#include "game/battle/autofight.h"
#include "game/battlefield/hooks.h"
#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/net/gameserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

namespace solvane {

constexpr int ticketType = 34, ticketFrame = 1091;

static int freeFights() { return VipManager::instance().vipPowerData.autoFightTime; }

AutoFightFee& AutoFightFee::instance() { return Client::of<AutoFightFee>(); }

AutoFightFee::AutoFightFee() {
    AutoFightManager::instance().plays.add(this, [this] { payer_ = 0; });
}

bool AutoFightFee::isPaid() const { return payer_ != 0 && payer_ == LoginData::instance().mid; }

std::string AutoFightFee::question() const {
    const std::string price = isPaid()           ? ""
                              : freeFights() > 0 ? LangManager::t("vipAutoFightTip", {freeFights()})
                                                 : LangManager::t("buyAutoFightTip");
    return price + LangManager::t("isOpenAutoFight");
}

void AutoFightFee::pay(Callback<> begin) {
    if (freeFight_.isAwaited()) return;
    begin_ = std::move(begin);
    if (isPaid()) return paid();
    if (freeFight_.isOpen()) return toastByLang("goodsNoAnswer");
    if (freeFights() > 0) {
        auto answered = [this](const fromGame::UseAutoFight& reply) {
            Application::log("useAutoFight", std::to_string(reply.todayCount));
            freeFight_.answered(!reply.isRefused());
        };
        freeFight_.begin(&freeFights);
        return GameServer::instance().useAutoFight(freeFight_.reply<fromGame::UseAutoFight>({this, answered}));
    }
    FightServices& services = FightServices::instance();
    GoodsList::instance().getGoodsById(ticketType, ticketFrame)
        ? services.useMissionGoods(ticketType, ticketFrame, {this, &AutoFightFee::paid})
        : services.buyAutoFight(ticketType, ticketFrame);
}

void AutoFightFee::paid() {
    payer_ = LoginData::instance().mid;
    begin_();
}

}  // namespace solvane
