/*
 * Passes calls on to the native kits, by name and with a list of values, and brings their later
 * answers back to whoever waits. SystemProperties, UmengApi and WeiboApi share the extension that
 * Application holds, while FacebookKit opens one of its own. Simple questions are answered by the
 * result of the call; logins report through the `status` signal with a code and a text, so a
 * callback is stored before its call is made. startKits() ties logouts and opened links to the
 * kits.
 */
#include "game/gateway/nativebridges.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/settings.h"
#include "platform/base/value.h"
#include "platform/native/app.h"

namespace solvane {
namespace {

// The name and the order of the values are all that the native side gets to see, so odd spellings
// below must stay as they are.
ExtensionResult call(std::string_view name, const std::vector<ExtensionValue>& arguments = {}) {
    return Application::instance().kits().call(name, arguments);
}

// Hears the accounts' kits once for all logins, however often they are set up.
struct Accounts : Owner {
    // Waits for a single answer and is then emptied, unlike `publisher`, which stays for every
    // event until the next set-up.
    Callback<const std::string&> maker;
    SystemProperties::Status publisher;

    static Accounts& instance() { return Client::of<Accounts>(); }
    Accounts() { Application::instance().kits().status.add(this, &Accounts::onStatus); }

    void onStatus(ExtensionStatus& status) {
        if (status.code == "KestuLoginEvent") {
            // WeiboApi listens to the same signal and passes on what it hears, so codes that
            // belong to the accounts are stopped here.
            status.stop();
            // Emptied before it is called: a second event finds nobody, and a callback that starts
            // another login can store a new one without losing it.
            std::exchange(maker, {})(status.level);
        } else if (status.code == "PellamLoginEvent" || status.code == "PellamLogoutEvent" ||
                   status.code == "PellamPaymentEvent") {
            status.stop();
            // Called with the code, because login, logout and payment share this one callback and
            // the listener has to tell them apart.
            publisher(status.code, status.level);
        }
    }
};

// Ends the session with the platform through which the player came. A login by device matches none
// of these, as it has no session to end.
void endPlatformSession(int method) {
    if (method == LoginData::weibo) WeiboApi::instance().logOut();
    if (method == LoginData::maker) SystemProperties::kestuLogout();
    if (method == LoginData::publisher) SystemProperties::pellamLogout();
    if (method == LoginData::facebook) FacebookKit::instance().closeSession();
}

void openLink(const std::vector<std::string>& arguments) {
    // The app may also be invoked without a link; then there is nothing to pass on.
    if (arguments.empty()) return;
    // Edition 2 has only the publisher's accounts, so its links belong to that kit; in the others
    // they go to the microblog.
    if (Constants::lanVersion() == 2) {
        SystemProperties::pellamHandleOpenUrl(arguments[0]);
    } else {
        WeiboApi::instance().handleOpenUrl(arguments[0]);
    }
}

}  // namespace

void startKits() {
    // This creates the listener for the accounts' events, which also owns the two connections
    // below, so they don't depend on any login screen.
    Accounts& accounts = Accounts::instance();
    LoginData::instance().platformLogout.add(&accounts, "logout", endPlatformSession);
    NativeApp::instance().invoked.add(&accounts, "link", openLink);
    // Debug builds stay out of the statistics.
    if (!Constants::debug() && NativeApp::instance().isIos()) {
        UmengApi::init(Settings::instance().text("umengKey"), UmengApi::REALTIME, Constants::SiteVersion());
    }
}

// ---- SystemProperties

bool SystemProperties::isSupported() { return Client::of<ExtensionHost>().offers(Application::instance().kits().id()); }

std::string SystemProperties::getOpenUDID() { return call("getOpenUDID").text; }
std::string SystemProperties::getMacAddress(const std::string& interface) {
    return call("getMacAddress", {interface}).text;
}
std::string SystemProperties::getDeviceName() { return call("getDeviceName").text; }

// The fields travel by position, without their names; a changed order would reach the kit as
// another purchase.
void SystemProperties::kestuPay(const Purchase& p) {
    call("KestuPay", {p.amount, p.sid, p.type, p.appid, p.siteMid, p.description, p.host});
}
void SystemProperties::kestuLogin(const std::string& key, const std::string& secret, const std::string& app,
                                  const std::string& icon, const Callback<const std::string&>& answer) {
    // Stored first, in case the kit answers while the call is still running. A later login
    // replaces the callback of one that is still open.
    Accounts::instance().maker = answer;
    call("KestuLogin", {key, secret, app, icon});
}
void SystemProperties::kestuLogout() { call("KestuLogout"); }

void SystemProperties::pellamInit(const std::string& config, const std::string& notice, const std::string& apiKey,
                                  const std::string& sandboxKey, const Status& status) {
    Accounts::instance().publisher = status;
    call("PellamGameInit", {config, notice, apiKey, sandboxKey});
}
// Android and iOS share the call's name but not its list: four values with `config` first there,
// six with `config` last here. Each must be used on its own platform only.
void SystemProperties::pellamIosInit(const std::string& clientId, const std::string& secret, const std::string& apiKey,
                                     const std::string& state, const std::string& notice, const std::string& config,
                                     const Status& status) {
    Accounts::instance().publisher = status;
    call("PellamGameInit", {clientId, secret, apiKey, state, notice, config});
}
// Takes no callback: the answer goes to the one given at set-up, so pellamInit() or
// pellamIosInit() has to come first.
void SystemProperties::pellamLogin() { call("PellamGameLogin"); }
void SystemProperties::pellamLogout() { call("PellamGameLogout"); }
void SystemProperties::pellamPayment(std::uint32_t mid) { call("PellamGamePayment", {mid}); }
void SystemProperties::pellamHandleOpenUrl(const std::string& url) { call("PellamGamehandleOpenURL", {url}); }

// ---- UmengApi

void UmengApi::init(const std::string& key, Policy policy, const std::string& channel) {
    // The policy is an enum and travels as its number.
    call("UMstartWithAppKeyAndReportPolicyAndChannelId", {key, static_cast<std::int32_t>(policy), channel});
}
void UmengApi::UMAnalytics(Life state) { call("UMAnalytics", {static_cast<std::int32_t>(state)}); }
void UmengApi::setLogSendInterval(double seconds) { call("UMsetLogSendInterval", {seconds}); }
// Page views and timed events come in pairs: the end must repeat the name or id, and the label if
// there is one, with which it began.
void UmengApi::beginLogPageView(const std::string& page) { call("UMbeginLogPageView", {page}); }
void UmengApi::endLogPageView(const std::string& page) { call("UMendLogPageView", {page}); }
void UmengApi::event(const std::string& id) { call("UMevent", {id}); }
void UmengApi::eventWithLabel(const std::string& id, const std::string& label) {
    call("UMeventWithLabel", {id, label});
}
void UmengApi::eventWithAccumulation(const std::string& id, int amount) {
    call("UMeventWithAccumulation", {id, amount});
}
void UmengApi::eventWithLabelAndAccumulation(const std::string& id, const std::string& label, int amount) {
    call("UMeventWithLabelAndAccumulation", {id, label, amount});
}
void UmengApi::beginEvent(const std::string& id) { call("UMbeginEvent", {id}); }
void UmengApi::endEvent(const std::string& id) { call("UMendEvent", {id}); }
void UmengApi::beginEventWithLabel(const std::string& id, const std::string& label) {
    call("UMbeginEventWithLabel", {id, label});
}
void UmengApi::endEventWithLabel(const std::string& id, const std::string& label) {
    call("UMendEventWithLabel", {id, label});
}
void UmengApi::checkUpdate(const std::string& title, const std::string& cancel, const std::string& other) {
    call("UMcheckUpdate", {title, cancel, other});
}

// ---- WeiboApi

WeiboApi::WeiboApi() {
    // Each status is sent on under its own code with its text, so a listener names the code, such
    // as "requestComplete", and takes a std::string out of the notice.
    Application::instance().kits().status.add(
        this, "events", [this](ExtensionStatus& status) { events.dispatch(status.code, status.level); });
    const Settings& settings = Settings::instance();
    // Registering in the constructor means that whoever reaches the other methods through
    // instance() finds the app known to the kit.
    call("SWinitWithAppKey",
         {settings.text("weiboAppKey"), settings.text("weiboAppSecret"), settings.text("weiboRURL")});
}
// The result comes as the event "sinaweiboDidLogIn", to which a listener must be added beforehand.
void WeiboApi::login() { call("SWlogIn"); }
void WeiboApi::logOut() { call("SWlogOut"); }
bool WeiboApi::isLoggedIn() { return call("SWisLoggedIn").truth; }
bool WeiboApi::isAuthorizeExpired() { return call("SWisAuthorizeExpired").truth; }
bool WeiboApi::isAuthValid() { return call("SWisAuthValid").truth; }
// Returns at once; the reply follows as "requestComplete", with the address in it, by which the
// asker knows his own.
void WeiboApi::requestWithURL(const std::string& url, const std::string& param, const std::string& method) {
    call("SWrequestWithURL", {url, param, method});
}
bool WeiboApi::handleOpenUrl(const std::string& url) { return call("SWhandleOpenURL", {url}).truth; }
void WeiboApi::applicationDidBecomeActive() { call("SWapplicationDidBecomeActive"); }

// ---- FacebookKit

constexpr const char* facebookId = "facebook";

bool FacebookKit::isSupported() { return Client::of<ExtensionHost>().offers(facebookId); }

// Opens the extension on first use, so isSupported() should be asked before instance().
FacebookKit::FacebookKit() : kit_(Extension::open(facebookId)) {
    kit_->status.add(this, "answers", [this](ExtensionStatus& status) {
        if (status.code == "session") {
            // An unreadable text gives no success and an empty error, so the waiting callback is
            // still called and not left hanging.
            const Value answer = parseJson(status.level).value_or(Value());
            const std::string error = asText(member(answer, "error"));
            // Taken out before the call, so the callback may open another session, and a later
            // "session" event without a request reaches nobody.
            std::exchange(opened_, {})(truthy(member(answer, "success")), error);
        }
        if (status.code == "me") std::exchange(me_, {})(status.level);
    });
}
void FacebookKit::init(const std::string& appId) {
    // The debug flag is sent as a number, 1 or 0.
    kit_->call("init", {appId, static_cast<std::int32_t>(Constants::debug())});
}
bool FacebookKit::isSessionOpen() { return kit_->call("isSessionOpen").truth; }
void FacebookKit::openSession(const Callback<bool, const std::string&>& answer) {
    // There is room for one waiter: a second request replaces the callback of the first.
    opened_ = answer;
    kit_->call("openSession");
}
void FacebookKit::requestMe(const Callback<const std::string&>& answer) {
    me_ = answer;
    // "/me" is the Graph API's path for the player whose session is open, so openSession() must
    // have succeeded.
    kit_->call("request", {std::string("/me"), std::string("GET")});
}
// Without this at logout, loginAgain() would find the session still open and log the same player
// in again.
void FacebookKit::closeSession() { kit_->call("closeSession"); }

}  // namespace solvane
