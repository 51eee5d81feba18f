/*
 * Turns one of several ways to log in into a member's number and session key. Buttons, or
 * loginAgain() without the screen, lead to a kit or to this device's identity; the kits answer
 * later through callbacks. Whatever yields an id goes to sidToMid(), which asks the login page
 * through Remoting, and onMember() either completes LoginData or asks for a new start. `asking_`
 * admits one such request for each call of login(), and stateSignal tells the owner when to hide
 * the screen and when to go on.
 */
#include "game/gateway/loginmanager.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/gateway/nativebridges.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "game/shell/timepiece.h"
#include "game/ui/buttons.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"

namespace solvane {
namespace {

std::string setting(std::string_view name) { return Settings::instance().text(name); }

// Serves twice: for the request, and in onMicroblogUser() to pick its answer out of all completed
// requests.
constexpr const char* userPage = "users/show.json";  // of the microblog

std::string randomSid() { return numberText(Random::instance().next()); }

}  // namespace

LoginManager::LoginManager() : form_(NativeForm::load("login")) {
    switch (Constants::lanVersion()) {
        case 1:
            addButton("devicelogin", &LoginManager::deviceLogin);
            addButton("qqlogin", &LoginManager::makerLogin);
            addButton("weibologin", &LoginManager::microblogLogin);
            break;
        case 2:
            addButton("weibologin", &LoginManager::publisherLogin);
            break;
        default:
            // Edition 3 is served by `default`, where a fourth would land unnoticed; the count
            // makes the build stop instead.
            static_assert(Constants::editions == 3, "another edition needs its logins");
            addButton("devicelogin", &LoginManager::deviceLogin);
            addButton("faceBooklogin", &LoginManager::facebookLogin);
            // Done here so that the kit knows its app before loginAgain() asks for an open
            // session.
            if (FacebookKit::isSupported()) FacebookKit::instance().init(setting("facebookAppId"));
    }
}

LoginManager::~LoginManager() { form_->dispose(); }

void LoginManager::addButton(std::string_view name, Action action) {
    auto* clip = dynamic_cast<FrameClip*>(form_->findDeep(name));
    // A form without a clip of this name simply offers no such button.
    if (clip) buttons_.push_back({make<MCButton>(Ref<FrameClip>(clip)), action});
}

void LoginManager::login() {
    // The one place where the guard of sidToMid() is lifted. After a failed login it stays set
    // until the restart leads back here.
    asking_ = false;
    if (!loginAgain()) addToStage();
}

void LoginManager::addToStage() {
    // Above the loading picture; what an alert or a toast has to say stays in sight.
    Display::native().stage().insert(form_.get(), 1);
    for (const Entry& entry : buttons_) entry.button->setClick(this, entry.action);
}

// Handlers go and come with the form: addToStage() sets them again.
void LoginManager::removeToStage() {
    form_->removeFromParent();
    for (const Entry& entry : buttons_) entry.button->setClick(nullptr);
}

bool LoginManager::isShown() const { return form_->parent() != nullptr; }

// An open session with Facebook, or on a desktop the login before, saves the player from being asked.
bool LoginManager::loginAgain() {
    const bool facebook = Constants::lanVersion() == 3 && !Constants::debug() && FacebookKit::isSupported();
    if (facebook && FacebookKit::instance().isSessionOpen()) {
        addToStage();  // in case that no answer comes
        onFacebookSession(true, "");
        return true;
    }
    // A copy, because sidToMid() overwrites the singleton with the login that is being repeated.
    const LoginData before = LoginData::instance();
    // From here on only desktops go on, and edition 1 shows its screen even there, since it has
    // several kinds of account to choose from.
    if (!Constants::isPC() || !before.isLogin() || Constants::lanVersion() == 1) return false;
    if (Constants::lanVersion() == 2) {
        // No button has been clicked on this path, so the publisher's kit hasn't been set up yet.
        initPublisher();
        sidToMid({before.sid, ""}, before.method);
    } else if (before.assesToken.empty()) {
        // Edition 3 without a token is repeated as a login of the device. With a token, which
        // comes from Facebook's answer, the player is sent to the screen.
        sidToMid({before.sid, ""}, LoginData::device);
    } else {
        return false;
    }
    return true;
}

// ---- This device

void LoginManager::deviceLogin() {
    // A debug build of edition 2 comes here from publisherLogin(), and its players must still
    // count as the publisher's.
    const int method = Constants::debug() && Constants::lanVersion() == 2 ? LoginData::publisher : LoginData::device;
    if (Constants::isLocal() && Constants::lanVersion() == 3) {
        const LoginData& before = LoginData::instance();
        // The sid of the last login is used again, so that the same player comes back; a random
        // one is drawn only when there is none.
        sidToMid({before.sid.empty() ? randomSid() : before.sid, ""}, method, before.assesToken);
    } else {
        const Identity device = deviceIdentity();
        // Without an identifier the device couldn't be recognised next time, so nothing is sent.
        if (device.sid.empty()) return toastByLang("cantKeep");
        sidToMid(device, method);
    }
}

// A release build takes the device's identifier, a debug build on a phone the user from the
// settings. A debug build on a desktop draws a new sid at each call, so each click there may be
// another player.
LoginManager::Identity LoginManager::deviceIdentity() {
    if (!Constants::debug()) return {deviceIdentifier(setting("deviceIdArgument")), Constants::makeName(0)};
    if (!Constants::isPC()) return {setting("debugUser"), "test"};
    const auto interfaces = NativeApp::instance().networkInterfaces();
    const std::string address = interfaces && !interfaces->empty() ? interfaces->front().address : "";
    return {randomSid() + "debug_ip_" + address, "debug"};
}

// ---- The maker's accounts, edition 1

void LoginManager::makerLogin() {
    if (NativeApp::instance().isIos() || !SystemProperties::isSupported()) return toastByLang("unpoen");
    SystemProperties::kestuLogin(setting("makerKey"), setting("makerSecret"), "晨光行动组", setting("makerIcon"),
                                 {this, &LoginManager::onMaker});
}

void LoginManager::onMaker(const std::string& answer) {
    // Text that isn't JSON becomes a null value, which has no members and so ends in the toast
    // below. The other answers of the kits are read in the same way.
    const Value user = parseJson(answer).value_or(Value());
    // Tested first: a guest counts as this device even if the answer calls him logged in as well.
    if (truthy(member(user, "isGuest"))) {
        deviceLogin();
    } else if (truthy(member(user, "isLogined"))) {
        sidToMid({asText(member(user, "bid")), Constants::makeName(0)}, LoginData::maker);
    } else {
        toastByLang("loginFail");
    }
}

// ---- The microblog, edition 1

void LoginManager::microblogLogin() {
    if (!SystemProperties::isSupported()) return toastByLang("unpoen");
    WeiboApi& api = WeiboApi::instance();
    // Both listeners are in place before login() starts, as the answers come as events and not as
    // its result.
    api.events.add("sinaweiboDidLogIn", this, "login",
                   [this](const Notice& notice) { onMicroblog(*notice.as<std::string>()); });
    api.events.add("requestComplete", this, "user",
                   [this](const Notice& notice) { onMicroblogUser(*notice.as<std::string>()); });
    api.login();
}

void LoginManager::onMicroblog(const std::string& answer) {
    // Two kinds of answer are understood. {"ret": 0, "UserID": 7} has no name yet, so the profile
    // is requested with "uid=7" and onMicroblogUser() goes on. {"uid": 7} leads straight to the
    // login page as "7" with a made-up name.
    const Value user = parseJson(answer).value_or(Value());
    const std::string uid = asText(member(user, "uid")), id = asText(member(user, "UserID"));
    if (!id.empty() && sameValue(member(user, "ret"), 0)) {
        WeiboApi::instance().requestWithURL(userPage, "uid=" + id, "GET");
    } else if (!uid.empty()) {
        sidToMid({uid, Constants::makeName(0)}, LoginData::weibo);
    } else {
        toastByLang("loginFail");
    }
}

void LoginManager::onMicroblogUser(const std::string& answer) {
    const Value reply = parseJson(answer).value_or(Value());
    // Other requests to the microblog report here too. The address is searched for the page, not
    // compared, since it may come in full.
    if (asText(member(reply, "url")).find(userPage) == std::string::npos) return;
    const Value& user = member(reply, "data");
    const std::string id = asText(member(user, "id"));
    if (id.empty() || !sameValue(member(reply, "ret"), 0)) return toastByLang("loginFail");
    sidToMid({id, asText(member(user, "screen_name"))}, LoginData::weibo);
}

// ---- The publisher's accounts, edition 2

void LoginManager::publisherLogin() {
    // Only phones have the publisher's kit.
    if (Constants::debug() || (Constants::isPC() && !SystemProperties::isSupported())) return deviceLogin();
    if (!SystemProperties::isSupported()) return toastByLang("unpoen");
    constexpr unsigned settingUp = 2000, opening = 500;  // ms, until the kit has covered the button
    // The first button is the publisher's: edition 2 has no other, and it is the click on it that
    // leads here.
    FrameClip& button = buttons_.front().button->btnView();
    button.setTouchable(false);
    // publisherReady_ has to be read before initPublisher() sets it: the first click blocks the
    // button for 2000 ms, later ones for 500.
    Timepiece::instance().addDelayCall(publisherReady_ ? opening : settingUp, this,
                                       [&button] { button.setTouchable(true); });
    initPublisher();
    SystemProperties::pellamLogin();
}

void LoginManager::initPublisher() {
    // Set up once for each manager, and never in a debug build, which logs in by device.
    if (publisherReady_ || Constants::debug()) return;
    publisherReady_ = true;
    const SystemProperties::Status status(this, &LoginManager::onPublisher);
    if (NativeApp::instance().isIos()) {
        SystemProperties::pellamIosInit(setting("pellamClientId"), setting("pellamClientSecret"),
                                        setting("pellamIosKey"), "mid:0|ptype:1", "", setting("pellamConfig"), status);
    } else {
        SystemProperties::pellamInit(setting("pellamConfig"), "", setting("pellamAndroidKey"), "", status);
    }
}

void LoginManager::onPublisher(const std::string& code, const std::string& level) {
    const bool isLogin = code == "PellamLoginEvent";  // it carries the player's number and name
    Application::log("LoginManager", code + ":" + (isLogin ? "***" : hideSecrets(level)));
    // Logouts and payments arrive through the same callback; they are logged and go no further.
    if (!isLogin) return;
    const Value user = parseJson(level).value_or(Value());
    const std::string sid = asText(member(user, "user_id"));
    if (!sid.empty()) sidToMid({sid, asText(member(user, "username"))}, LoginData::publisher);
}

// ---- Facebook, edition 3

void LoginManager::facebookLogin() {
    if (Constants::debug() || !FacebookKit::isSupported()) return toastByLang("unpoen");
    FacebookKit::instance().openSession({this, &LoginManager::onFacebookSession});
}

// loginAgain() calls this as well, for a session that is open already. A failure without an error
// text passes in silence.
void LoginManager::onFacebookSession(bool success, const std::string& error) {
    Application::log("onFacebookLoginResult:", success ? "open" : error);
    if (success) {
        // An open session doesn't say whose it is; the id, the name and the token come with this
        // second answer.
        FacebookKit::instance().requestMe({this, &LoginManager::onFacebookUser});
    } else if (!error.empty()) {
        Notifier::instance().toast("Session opening error");
    }
}

void LoginManager::onFacebookUser(const std::string& user) {
    const Value me = parseJson(user).value_or(Value());
    const std::string sid = asText(member(me, "id"));
    if (sid.empty()) return toastByLang("loginFail");
    sidToMid({sid, asText(member(me, "name"))}, LoginData::facebook, asText(member(me, "accessToken")));
}

// ---- The login page

void LoginManager::sidToMid(const Identity& who, int method, const std::string& token) {
    // A second click or a kit that reports twice ends here, so two logins can't overtake each
    // other.
    if (asking_) return;
    asking_ = true;
    stateSignal.dispatch(STATE_START);
    // Stored before the page has answered, so that the sid and the method are there when login()
    // adds mid and key.
    LoginData::instance().setSidAndMethod(who.sid, method, token);
    Remoting::instance().login(who.sid, who.name, method, token, {this, &LoginManager::onMember});
}

void LoginManager::onMember(std::uint32_t mid, const std::string& key) {
    Application::log("Login", std::to_string(mid));
    LoginData& login = LoginData::instance();
    // Either one missing makes the login worthless: calls of the gateway carry both.
    if (mid == 0 || key.empty()) {
        login.logout();  // or a desktop would try the same again, for ever
        SessionControl::instance().restart();
        Application::systemAlert(LangManager::t("systemTip"), LangManager::t("loginFailure"), {LangManager::t("sure")});
        return;
    }
    Remoting::instance().apkPromo(2);
    login.login(mid, key);
    // Comes last, for two reasons: listeners find mid and key in LoginData, and they may let go of
    // this manager, whose members mustn't be touched afterwards.
    stateSignal.dispatch(STATE_COMPLETE);
}

}  // namespace solvane
