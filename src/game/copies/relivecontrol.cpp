#include "game/copies/relivecontrol.h"

#include "game/data/accountdata.h"
#include "game/net/copyserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

namespace solvane {

static int& freeRelives() { return VipManager::instance().vipPowerData.copyReliveTime; }

bool ReliveControl::isOffered() { return Application::getAppVersionNamber() != "1.14.0"; }

void ReliveControl::askFreeRelives() {
    CopyServer::instance().getFreeReliveTimes(
        {this, [](const fromCopy::FreeReliveTimes& reply) { freeRelives() = reply.freeleft; }});
}

void ReliveControl::dispose() {
    request_.dispose();
    waiting_.end();
    Owner::dispose();
}

// ---- the countdown

void ReliveControl::startCountdown(Callback<> onEnd) {
    stopCountdown();
    countdown_ = CountDownTimer::show(world_, 10, std::move(onEnd));
    countdown_->setPause(paused_);  // a team can lose while one of it is being asked
}

void ReliveControl::stopCountdown() {
    if (countdown_) countdown_->dispose();
    countdown_ = nullptr;
}

void ReliveControl::setPause(bool paused) {
    paused_ = paused;
    if (countdown_) countdown_->setPause(paused);
}

// ---- question and request

void ReliveControl::showReliveDlg() {
    if (waiting_.running()) return;
    setPause(true);
    const std::string text = freeRelives() > 0 ? LangManager::t("vipReliveCopyTip", {freeRelives()})
                                               : LangManager::t("reliveTip", {price()});
    Notifier::instance().question(text, {this, &ReliveControl::request}, {this, [this] { setPause(false); }});
}

void ReliveControl::request() {
    CopyServer& server = CopyServer::instance();
    const bool isFree = freeRelives() > 0;
    if (!server.isConnect()) return fail("vipReliveFail");
    if (!isFree && AccountData::instance().kestuCoin() < price()) return fail("kestybz");
    waiting_.begin({this, [this] { fail(""); }});
    if (kind_ == bossCopy) {
        auto risen = [this](const fromCopy::ReliveInBossRoom& reply) {
            answered(reply.flag == 1, reply.kestuCoin, {double(reply.x), double(reply.y)});
        };
        server.selfReliveInBossRoom({&request_, risen});
        if (!isFree) return server.sendReliveInBossRoom();
    }
    if (isFree) return requestFree();
    server.sendReliveInNormal();
    server.playerReliveInNormal(
        {&request_, [this](const fromCopy::ReliveInNormal& reply) { answered(reply.flag == 1, reply.kestuCoin, {}); }});
}

void ReliveControl::requestFree() {
    // In a boss copy it may come after the ant has risen.
    auto onAnswer = [this](const fromCopy::UseFreeRelive& reply) {
        if (reply.flag != 0) {
            askFreeRelives();  // there may be fewer than was thought
            return fail("vipReliveFail");
        }
        freeRelives() = reply.freeleft;
        if (kind_ == singleCopy && waiting_.running()) relive({});
    };
    CopyServer::instance().useFreeRelive(kind_, {this, onAnswer});
}

void ReliveControl::answered(bool granted, int balance, Point at) {
    if (!granted) return fail("kestybz");
    AccountData::instance().updateKestuCoin(balance);
    relive(at);
}

void ReliveControl::relive(Point at) {
    waiting_.end();
    setPause(false);
    stopCountdown();
    reliveSignal.dispatch(at);
}

void ReliveControl::fail(std::string_view key) {
    request_.dropCallbacks();
    waiting_.end();
    setPause(false);
    if (!key.empty()) toastByLang(key);
}

}  // namespace solvane
