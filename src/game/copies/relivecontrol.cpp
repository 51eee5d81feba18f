/*
 * Runs a relive from the question to the new life. showReliveDlg() asks, request() checks the
 * purse and the line, pay() sends one of three requests, and the handler of its answer tells
 * life_, which reports to decided(). isFree_ is shared by these steps: it says which kind of
 * relive the player has agreed to.
 */
#include "game/copies/relivecontrol.h"

#include "game/data/accountdata.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

namespace solvane {

static std::int64_t freeRelives() { return VipManager::instance().vipPowerData.copyReliveTime; }
static std::int64_t coins() { return AccountData::instance().kestuCoin(); }

bool ReliveControl::isOffered() { return Application::getAppVersionNamber() != "1.14.0"; }

void ReliveControl::askFreeRelives() { CopyServer::instance().getFreeReliveTimes(); }

// ---- the countdown

void ReliveControl::startCountdown(Callback<> onEnd) {
    // Takes away an earlier countdown. It also lights the scene again, so it must come before
    // setDark(true).
    stopCountdown();
    world_.scene().setDark(true);
    countdown_ = CountDownTimer::show(world_, 10, std::move(onEnd));
}

void ReliveControl::stopCountdown() {
    if (countdown_) countdown_->dispose();
    countdown_ = nullptr;
    world_.scene().setDark(false);
}

// ---- question and request

void ReliveControl::showReliveDlg() {
    if (life_.isAwaited()) return;
    if (life_.isOpen()) return toastByLang("goodsNoAnswer");  // it may be paid for
    // Remembered until request(), as the number may change while the question is open.
    isFree_ = freeRelives() > 0;
    const std::string text =
        isFree_ ? LangManager::t("vipReliveCopyTip", {freeRelives()}) : LangManager::t("reliveTip", {price()});
    Notifier::instance().question(text, {this, &ReliveControl::request});
}

void ReliveControl::request() {
    // If the last free relive is gone since the question, he is asked again, now with the price.
    // The other way round, a relive that has become free is simply taken free.
    const bool wasFree = std::exchange(isFree_, freeRelives() > 0);
    if (wasFree && !isFree_) return showReliveDlg();  // he has agreed to no price
    // The price grows with the relives so far: after two it is (2 + 1) * 5 = 15 coins.
    if (!isFree_ && coins() < price()) return toastByLang("kestybz");
    const bool isConnected = CopyServer::instance().isConnect();
    if (!isConnected && kind_ == bossCopy) return toastByLang("netSafetyError");
    // The purse must be the one this relive takes from, since a missing answer is judged by
    // whether it has shrunk.
    life_.pay(isFree_ ? &freeRelives : &coins, [this, isConnected] {
        if (isConnected) return pay();
        // A run alone goes on without the line, and needs it only now.
        ServerManager::instance().connectCopy(ServerManager::DUPLICATE,
                                              {{this, &ReliveControl::pay}, life_.reply<fromCopy::Login>().lost}, "");
    });
}

void ReliveControl::pay() {
    CopyServer& server = CopyServer::instance();
    // Set before the request goes out, so that its answer finds a listener.
    server.onFreeRelive({this, &ReliveControl::onFreeRelive});
    server.playerReliveInNormal({this, &ReliveControl::onReliveInNormal});
    server.selfReliveInBossRoom({this, &ReliveControl::onReliveInBossRoom});
    if (isFree_) {
        server.useFreeRelive(kind_, life_.reply<fromCopy::UseFreeRelive>());
    } else if (kind_ == singleCopy) {
        server.sendReliveInNormal(life_.reply<fromCopy::ReliveInNormal>());
    } else {
        server.sendReliveInBossRoom(life_.reply<fromCopy::ReliveInBossRoom>());
    }
}

void ReliveControl::onFreeRelive(const fromCopy::UseFreeRelive& reply) {
    // Here 0 means success; in the two paid replies below it is 1.
    if (reply.flag != 0) {
        askFreeRelives();  // there may be fewer than was thought
        toastByLang("vipReliveFail");
        life_.answered(false);
    } else if (kind_ == singleCopy) {  // in a boss copy the life itself follows, or has come
        life_.answered(true);
    }
}

void ReliveControl::onReliveInNormal(const fromCopy::ReliveInNormal& reply) {
    if (reply.flag != 1) toastByLang("kestybz");
    life_.answered(reply.flag == 1);
}

void ReliveControl::onReliveInBossRoom(const fromCopy::ReliveInBossRoom& reply) {
    if (reply.flag != 1) toastByLang("kestybz");
    // Must be stored before answered(), as decided() takes the place from at_.
    at_ = {double(reply.x), double(reply.y)};
    life_.answered(reply.flag == 1);
}

void ReliveControl::decided(bool isGranted) {
    // Emptied even when the life is of no use, or the next one could begin at an old place.
    const std::optional<Point> at = std::exchange(at_, {});
    if (!isGranted || !world_.localController()->isDie()) return;
    stopCountdown();
    reliveSignal.dispatch(at);
}

}  // namespace solvane
