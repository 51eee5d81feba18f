/*
 * Buys coins through the device's payment kit and follows Google receipts until the server has
 * settled them. An order goes from makePayment to the server, and onOrder turns the answer into
 * one kit call chosen by pay mode. When the kit reports a Google result, onStatus stores the
 * receipt before asking the server, so that it outlives the run. checkReceipt, checkLater and
 * onChecked then form a loop that ends when the server accepts the receipt, has refused it 100
 * times, or the receipt holds no purchase. The constructor feeds stored receipts into the same
 * loop.
 */
#include "game/gateway/payment.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/hooks.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/missionreport.h"
#include "game/shell/timepiece.h"
#include "game/ui/blockers.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/files/store.h"
#include "platform/native/extension.h"
#include "platform/net/http.h"

namespace solvane {

// ---- SolvaneMobileIdTool

SolvaneMobileIdTool::SolvaneMobileIdTool() : kit_(Extension::open(EXTENSION_ID)) {}
SolvaneMobileIdTool::~SolvaneMobileIdTool() = default;

void SolvaneMobileIdTool::googlePayment(const std::string& product, const std::string& order) {
    kit_->call("googlepayment", {product, order});
}
void SolvaneMobileIdTool::zingMobilePayment(const std::string& order, int amount) {
    kit_->call("zingmobile", {order, amount});
}
void SolvaneMobileIdTool::mimoPayment(const std::string& siteMid, const std::string& product, const std::string& order,
                                      const std::string& money) {
    kit_->call("mimopayment", {siteMid, product, order, money});
}
void SolvaneMobileIdTool::codaPayment(const std::string& order, const std::string& apiKey, int country, int currency,
                                      const std::string& item) {
    kit_->call("codePay", {std::string("codaIndosat"), order, apiKey, country, currency, item});
}

// ---- Receipts that no server has accepted yet: the player has paid for them

namespace {

KeyValueStore& store() { return KeyValueStore::open("Solvane/Payment"); }

// Gives a copy of the stored list. Missing, unreadable or non-array content counts as an empty
// list, so callers can iterate and append without checks.
Value keptReceipts() {
    Value list = parseJson(store().text("receipts").value_or("")).value_or(Value());
    return list.is_array() ? list : Value::array();
}

// But for that of the same purchase.
Value otherReceipts(const Value& receipt) {
    constexpr const char* purchase = "base64SignedData";
    // The signed data alone identifies a purchase; buyer and refusal count may differ between two
    // states of the same receipt.
    const auto isSame = [&](const Value& each) { return member(each, purchase) == member(receipt, purchase); };
    Value list = keptReceipts();
    list.erase(std::remove_if(list.begin(), list.end(), isSame), list.end());
    return list;
}

// The list without this purchase is shorter than the whole list just when the purchase is in it.
bool isKept(const Value& receipt) { return otherReceipts(receipt).size() < keptReceipts().size(); }

// Replaces rather than adds: an earlier entry of the same purchase is dropped first, so a new
// refusal count takes the place of the old one.
void keep(const Value& receipt) {
    Value list = otherReceipts(receipt);
    list.push_back(receipt);
    store().set("receipts", writeJson(list));
}

void forget(const Value& receipt) { store().set("receipts", writeJson(otherReceipts(receipt))); }

std::string page(const char* name) {
    return Constants::IpAddress() + "mobile/" + name + "?sid=" + std::to_string(Constants::sid());
}

std::string ownMid() { return std::to_string(selfData().uid); }

// The answer as an object; an empty one, logged, when it can't be read.
Value readAnswer(std::string_view category, const std::string& text) {
    logLine(LogLevel::info, category, hideSecrets(text));
    if (auto answer = parseJson(text)) return *answer;
    logLine(LogLevel::error, std::string(category) + " 's error", "no JSON");
    return {};
}

}  // namespace

// ---- PaymentManager

PaymentManager::PaymentManager() {
    tool_.kit().status.add(this, &PaymentManager::onStatus);
    // Walks a copy of the list, so keep and forget may rewrite the store meanwhile. A receipt with
    // 0 or 1 refusals is asked about at once, one with more after 15 seconds.
    for (const Value& receipt : keptReceipts()) {
        const bool canWait = asInt(member(receipt, "refused")) > 1;  // it may have been paid out long ago
        canWait ? checkLater(receipt, 0) : checkReceipt(receipt, true);
    }
}

void PaymentManager::getPaymentInfo(const std::string& modes, const Callback<const Value&>& answer,
                                    const Callback<>& failed) {
    // The modes go between the brackets as they are: "12,147" is sent as "[12,147]", and "" as
    // "[]".
    auto request = HttpRequest::post(Constants::PaymentInfoUrl(), {{"mid", ownMid()}, {"pmodes", "[" + modes + "]"}});
    request->done.add(this, [answer, failed](int, const std::string& text) {
        const Value products = readAnswer("getPaymentInfo", text);
        if (member(products, "productInfo").is_null()) {
            failed();
        } else {
            answer(products);
        }
    });
    request->failed.add(this, [failed] { failed(); });
}

void PaymentManager::makePayment(const std::string& product) {
    if (Constants::isPC()) return Notifier::instance().toast("no support for PC!");
    if (order_.running()) return;  // each would be paid for
    const Reply<std::string> answer = order_.begin<std::string>({this, &PaymentManager::onOrder});
    auto request = HttpRequest::post(page("create_order.php"), {{"mid", ownMid()}, {"id", product}});
    // Whoever has been told that none comes pays for nothing any more, and whoever plays now not for another.
    request->done.add(&order_, [this, answer](int, const std::string& text) {
        if (order_.running()) answer(text);
    });
    request->failed.add(&order_, [answer] { answer.lost(); });
}

void PaymentManager::onOrder(const std::string& text) {
    const Value answer = readAnswer("makePayment", text);
    const Value& info = member(answer, "orderInfo");
    if (!info.is_object()) return toastByLang("noAnswer");
    auto field = [&](const char* name) { return asText(member(info, name)); };
    const std::string order = field("ORDER"), mode = field("PMODE"), product = field("PAYCONFID");
    Application::log("pay", "order:" + order + " productId:" + product);
    if (mode == GOOGLEPLAY) {
        // Remembered until the store reports, since another player may have logged in by then.
        buyer_ = ownMid();
        tool_.googlePayment(product, order);
    } else if (mode == ZINGMOBILE) {
        tool_.zingMobilePayment(order, toInt(field("PAMOUNT")));
    } else if (mode == TELKOMSEL) {
        tool_.mimoPayment(field("SITEMID"), product, order, field("PAMOUNT"));
    } else if (mode == CODA_INDOSAT) {
        // Only the first item is paid for; with none, no kit is called and showForKit is not
        // reached.
        const Value& item = entry(member(info, "items"), 0);
        if (item.is_null()) return;
        // The last argument reads code|coins KestuCash|price|type: code A1, 100 coins, price 10000
        // and type 2 give "A1|100 KestuCash|10000|2".
        tool_.codaPayment(order, field("apiKey"), asInt(member(info, "country")), asInt(member(info, "currency")),
                          asText(member(item, "code")) + "|" + field("PCOINS") + " KestuCash|" +
                              asText(member(item, "price")) + "|" + asText(member(item, "type")));
    } else {
        return;
    }
    LoadData::showForKit();
}

// buyer_ is handed over once. A receipt that arrives without a purchase begun in this run gets the
// buyer "", which onChecked takes for somebody else's: no message and no mission report.
void PaymentManager::onStatus(ExtensionStatus& status) {
    if (status.code != PaymentConstants::GOOGLE_RESULT) return;
    auto receipt = parseJson(status.level);
    // Tested before buyer_ is taken, so a repeated report of a stored receipt neither starts a
    // second check nor uses up the buyer.
    if (!receipt || !receipt->is_object() || isKept(*receipt)) return;  // what is kept is being asked about
    (*receipt)["buyer"] = std::exchange(buyer_, "");
    keep(*receipt);
    checkReceipt(*receipt, false);
}

void PaymentManager::checkReceipt(const Value& receipt, bool again, int inVain) {
    auto request = HttpRequest::post(page("check_pay_order.php"),
                                     {{"base64SignedData", asText(member(receipt, "base64SignedData"))},
                                      {"dataSignature", asText(member(receipt, "dataSignature"))}});
    request->done.add(this, [this, receipt, again, inVain](int, const std::string& text) {
        const Value answer = readAnswer("getPaymentInfo", text);
        const Value& ret = member(answer, "ret");
        // An answer without ret settles nothing: it counts as in vain and lengthens the next pause
        // up to the cap, while a failed connection leaves the count as it was.
        ret.is_null() ? checkLater(receipt, inVain + 1) : onChecked(receipt, again, ret);
    });
    request->failed.add(this, [this, receipt, inVain] { checkLater(receipt, inVain); });
}

void PaymentManager::checkLater(const Value& receipt, int inVain) {
    constexpr unsigned pause = 15000;  // ms; twice as long after each answer in vain, up to 8 minutes
    if (asText(member(receipt, "base64SignedData")).empty()) return forget(receipt);  // nothing was bought
    keep(receipt);  // the device may have had no room for it
    // With inVain 0 the pause is 15 s, with 2 it is 60 s, and from 5 on it stays at 480 s; the cap
    // also keeps the shift from overflowing.
    Timepiece::instance().addDelayCall(pause << std::min(inVain, 5), this,
                                       [this, receipt, inVain] { checkReceipt(receipt, true, inVain); });
}

void PaymentManager::onChecked(Value receipt, bool again, const Value& ret) {
    constexpr int untilTheBalanceTells = 79;
    constexpr int mostRefusals = 100;               // 13 hours of play, or 100 starts
    const Value& buyer = member(receipt, "buyer");  // none in receipts that an older version has kept
    const bool isOwn = buyer.is_null() || buyer == ownMid();
    if (sameValue(ret, 0)) {
        forget(receipt);
        PaymentHooks::instance().getActivityState();
        if (isOwn) MissionReport::instance().report(MissionReport::coinsBought, untilTheBalanceTells);
        return;
    }
    // again is false only for the check made as the store reports, so later refusals of a waiting
    // receipt stay silent.
    if (isOwn && !again) Notifier::instance().toast("pay error!");  // else it may have been paid out before
    // The server may be at fault, for minutes or hours.
    const int refused = asInt(member(receipt, "refused")) + 1;
    receipt["refused"] = refused;
    // The count travels in the stored receipt and so goes on after a restart. Refusal 1 waits 15
    // s, refusal 6 and later ones 480 s: in one run the 99 pauses add up to 465 + 94 * 480 = 45585
    // s, about 12.7 hours. The 100th refusal drops the receipt.
    refused < mostRefusals ? checkLater(receipt, refused - 1) : forget(receipt);
}

}  // namespace solvane
