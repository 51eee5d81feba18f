/*
 * Sells eight fixed tiers of coins for yuan and refreshes the balance afterwards. A tap leads to
 * buy, which either hands the purchase to the Android kit or replaces the dialog by PaymentWebDlg,
 * whose address is built from the same tier. Neither path tells this code whether the payment
 * succeeded; both dialogs call updateAccount on leaving instead, and a rise of the coin balance is
 * what counts as a purchase.
 */
#include "game/gateway/paymentdlg.h"

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/gateway/nativebridges.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/missionreport.h"
#include "game/shell/settings.h"
#include "game/ui/blockers.h"
#include "game/ui/tools.h"
#include "platform/base/hash.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

struct Tier {
    int coins, yuan;
};
// Indexed by number - 1, where number also names the layout items: tier 4 is 333 coins for 30
// yuan, placed at icon4, heap4, coin4 and rmb4. Table, layout and the loop in the constructor must
// change together.
constexpr Tier config_data[] = {{10, 1},   {50, 5},     {110, 10},   {333, 30},
                                {560, 50}, {1150, 100}, {3510, 300}, {6000, 500}};

// Where payments of this device are counted.
struct Shop {
    std::string sid, appid;
};
// Whatever isn't iOS gets the Android numbers, a desktop included.
Shop shop() {
    const bool ios = NativeApp::instance().isIos();
    return {std::to_string(ios ? Constants::paymentIOSSid : Constants::paymentAndroidSid),
            std::to_string(ios ? Constants::paymentIOSAppid : Constants::paymentAndroidAppId)};
}

std::string description(int coins) { return std::to_string(coins) + "澜石币"; }

// The description is percent-encoded because it holds Chinese characters, which can't stand in a
// query as they are.
std::string payPage(int yuan, int coins) {
    const std::int64_t now = Client::of<TimeSource>().wallMilliseconds();
    return Settings::instance().text("payPage", Settings::instance().web) +
           "payweb/index.php?c=index&m=pay&sid=" + shop().sid + "&appid=" + shop().appid +
           "&ptype=1&sitemid=" + LoginData::instance().mkSiteMid() + "&amt=" + std::to_string(yuan) +
           "&desc=" + percentEncode(description(coins)) + "&clientTime=" + std::to_string(now);
}

constexpr const char* places = "paymentdlg";

Ref<TextBox> label(const std::string& text, const std::string& item, Colour edge = 0) {
    auto box = make<TextBox>(100, 40, text, 30);
    box->setBold(true);
    box->setFit(TextFit::shrink);
    box->setEffects(UITools::getDropShadowFilter(edge, 30));
    // Tier labels lie over their button, so a touchable one would catch its taps.
    box->setTouchable(false);
    Assets::positionDisplay(*box, places, item);
    return box;
}

}  // namespace

// ---- PaymentDlg

PaymentDlg::PaymentDlg()
    : PopUp(places, {.inSeconds = 0.4, .in = ease::inOut, .outSeconds = 0.3, .out = ease::in, .pivot = {400, 350}}) {
    addPicture("payment");
    addButton("close", "close1", "closeBtn", this, &PaymentDlg::close);
    addPicture("testkestuCoinIcon", "kestuicon");
    auto* balance = add(label(std::to_string(AccountData::instance().kestuCoin()), "kestuCoin"));
    balance->setAlign(HAlign::left);
    // Tied to the text box as its owner, because the listener captures a bare pointer to it.
    AccountData::instance().updateSignal.add(
        balance, [balance] { balance->setText(std::to_string(AccountData::instance().kestuCoin())); });
    for (int number = 1; number <= 8; ++number) addTier(number);
}

void PaymentDlg::addTier(int number) {
    const Tier& tier = config_data[number - 1];
    const std::string name = std::to_string(number);
    auto tapped = [this, number](Event& event) { buy(number, *event.target); };
    addButton("bigkestuicon", "", "icon" + name, this, tapped)->name = name;
    addPicture("payment_heap" + name, "heap" + name)->setTouchable(false);
    add(label(std::to_string(tier.coins), "coin" + name));
    constexpr Colour darkGreen = 0x1B5A2A;  // as on all green buttons
    add(label("￥" + std::to_string(tier.yuan), "rmb" + name, darkGreen));
}

void PaymentDlg::buy(int number, Node& button) {
    // Keeps a double tap from buying twice: the button rests for one second, and the timer belongs
    // to the button it refers to.
    button.setTouchable(false);
    after(1, &button, [&button] { button.setTouchable(true); });
    const Tier& tier = config_data[number - 1];
    // On this path the dialog stays open while the kit pays; the web path below disposes of it.
    if (NativeApp::instance().isAndroid() && !Constants::isPC()) {
        LoadData::showForKit();
        SystemProperties::kestuPay({.amount = std::to_string(tier.yuan),
                                    .sid = shop().sid,
                                    .appid = shop().appid,
                                    .siteMid = LoginData::instance().mkSiteMid(),
                                    .description = description(tier.coins),
                                    .host = Settings::instance().text("payHost")});
        return;
    }
    make<PaymentWebDlg>(tier.yuan, tier.coins)->open();
    dispose();
}

// Static, with the answer owned by the Application, so it is still heard when the dialog that
// asked is gone.
void PaymentDlg::updateAccount() {
    auto answered = [](const Value& answer) {
        const Value& account = member(answer, "account");
        if (!succeeded(answer) || !account.is_array()) return;
        AccountData& balances = AccountData::instance();
        // Read just before the update, so only what this answer adds is reported: 100 before and
        // 433 after give 333. An equal or lower balance reports nothing.
        const std::int64_t before = balances.kestuCoin();
        balances.updateAccountAry(account);
        const auto gain = static_cast<int>(balances.kestuCoin() - before);
        if (gain > 0) MissionReport::instance().report(MissionReport::coinsBought, gain);
    };
    Remoting::instance().getAccount({&Application::instance(), answered});
}

// ---- PaymentWebDlg

constexpr double pageMargin = 0.1;

// The address is built once, so the browser opens the very same one as the web view, clientTime
// included.
PaymentWebDlg::PaymentWebDlg(int yuan, int coins) : WebDlg(pageMargin, "recharge"), address_(payPage(yuan, coins)) {}

void PaymentWebDlg::open() {
    Display::game().stage().add(this);
    if (!showPage(address_)) pageLost();
}

// Also called straight from open when showPage fails. The player then pays in the browser while
// this dialog stays on the stage and, except in debug, asks half a second later whether to close.
void PaymentWebDlg::pageLost() {
    NativeApp::instance().openAddress(address_);
    if (!Constants::debug()) after(0.5, this, &PaymentWebDlg::askToClose);  // waits for whoever comes back
}

// updateAccount uses no member of this dialog, so it may follow dispose.
void PaymentWebDlg::close() {
    dispose();
    PaymentDlg::updateAccount();
}

}  // namespace solvane
