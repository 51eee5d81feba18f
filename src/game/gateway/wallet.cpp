/*
 * Asks a player who is short of a currency whether to get more, and on "yes" opens the recharge or
 * the donation; both public methods choose the words and the door and leave the asking to `offer`.
 */
#include "game/gateway/wallet.h"

#include "game/data/currency.h"
#include "game/gateway/recharge.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/doors.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

void offer(std::string_view question, void (*open)(), const Callback<bool>& answered) {
    Owner* app = &Application::instance();  // "yes" counts even when who asked has gone
    auto yes = [=] {
        answered(true);
        open();
    };
    Notifier::instance().question(LangManager::t(question), {app, yes}, {app, [=] { answered(false); }});
}

void openDonation() {
    // Without an active screen nothing opens, though `answered` has already been given its true.
    if (Screen* screen = Navigator::instance().activeScreen()) openDialog("donate", *screen);
}

}  // namespace

void Wallet::offerMore(int currency, Callback<bool> answered) {
    if (currency == Currency::contribution) return offer("unionShopFailTip0", openDonation, answered);
    offer("rechargeKestuGold", openRecharge, answered);
}

void Wallet::offerPaidCoin(Callback<bool> answered) { offer("kestybz", openRecharge, answered); }

}  // namespace solvane
