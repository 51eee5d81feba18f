#include "app/startup.h"

#include "game/data/logindata.h"
#include "game/gateway/nativebridges.h"
#include "game/gateway/payment.h"
#include "game/gateway/remoting.h"
#include "game/gateway/resync.h"
#include "game/net/servermanager.h"
#include "game/shell/application.h"
#include "game/shell/backkey.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"
#include "game/shell/reply.h"
#include "game/shell/resmanager.h"
#include "game/shell/timepiece.h"
#include "game/ui/notifier.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/native/alert.h"
#include "platform/native/form.h"
#include "platform/net/http.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

// Ends a step of the way from inside its own handler: silent at once, gone with the next pass.
template <class Step>
void end(std::unique_ptr<Step>& step) {
    if (!step) return;
    step->dispose();
    FrameLoop::instance().post([old = std::shared_ptr<Step>(std::move(step))] {});
}

}  // namespace

Main& Main::instance() { return static_cast<Main&>(SessionControl::instance()); }

void Main::begin() {
    Application::instance().init();
    startKits();  // after the application, which logs what the kits say before anybody can stop it
    // The store may tell at once of what was paid as the last run ended, and that run may have left receipts.
    if (Constants::lanVersion() == 3) PaymentManager::instance();
    LangManager::getLang().init();  // those of the last run or the package, until the new ones are there
    LoginData::instance().init();
    Remoting::instance().apkPromo(1);
    NativeApp::instance().keyDown.add(this, &Main::handleKeys);
    // Whoever has been logged out in the background comes back to the login, with the game at rest behind it.
    Application::instance().active.add(this, [this] {
        if (loading_) Display::game().stop();
    });
    restart();
    showSplash();
}

// For how long the gateway may be silent. In the game a player's wait ends first.
static void setPatience(bool isStarting) {
    HttpRequest::setPatience((isStarting ? patienceAtStartMilliseconds : patienceMilliseconds + 5000) / 1000);
}

// ---- to the login

// What the player sees before any text has been read.
static const char* firstText() {
    constexpr const char* texts[] = {nullptr, "Lần đầu vào game sẽ hơi chậm,vui lòng nhẫn nại chờ đợi!",
                                     "Pertama kali masuk sedikit lama, silakan tunggu sabar!"};
    return Constants::ofEdition(texts);
}

void Main::restart() {
    setPatience(false);
    end(data_);
    if (!loading_) {
        loading_ = make<Loadding>();
        loading_->show();
    }
    if (const char* text = firstText()) loading_->setStateText(text);
    ResManager::instance().update({this, [this](double share) {
                                       setPatience(share < 1);  // what has begun to come outlives a gap of the line
                                       if (share >= 1) resourcesReady();
                                   }});
}

void Main::showSplash() {
    auto splash = make<Picture>(nativePicture("RunImage"));
    followStage(*splash);
    splash->name = "splash";
    Display::native().stage().add(splash);
    Timepiece::instance().addDelayCall(2000, this, [splash] {
        tween(splash.get(), 0.5, ease::linear, nativeClock()).to(Prop::alpha, 0).onComplete(splash.get(), [splash] {
            splash->dispose();
        });
    });
}

void Main::resourcesReady() {
    Application::log("DataInit", "更新资源成功");
    if (!LangManager::getLang().init()) return loading_->setStateText("xml reader error, please restart the app");
    NativeForm::prepare("login", {this, &Main::askForLogin});
}

void Main::askForLogin() {
    if (!login_) {
        login_ = std::make_unique<LoginManager>();
        login_->stateSignal.add(this, &Main::loginStateChange);
    }
    login_->login();
    if (!game_) GameFiles::instance().fetch();
}

void Main::loginStateChange(LoginManager::State state) {
    if (state == LoginManager::STATE_COMPLETE) return loggedIn();
    setPatience(true);
    login_->removeToStage();
    loading_->setStateText(LangManager::t("login"));
}

// ---- from the login to the game

void Main::loggedIn() {
    end(login_);
    const std::uint32_t mid = LoginData::instance().mid;
    if (std::exchange(lastMid_, mid) != mid) accountChanged.dispatch();
    loading_->setStateText(LangManager::t("loadData"));
    data_ = std::make_unique<DataInit>();
    data_->dataInitStateSignal.add(this, &Main::dataState);
    data_->init();
}

void Main::dataState(DataInit::State state) {
    switch (state) {
        case DataInit::State::STATE_INIT_DATA:
            return loading_->setStateText(LangManager::t("loadData"));
        case DataInit::State::STATE_CREATE_ROLE:
            return loading_->setStateText(LangManager::t("createRole"));
        case DataInit::State::STATE_CONNECT_SERVER:
            return loading_->setStateText(LangManager::t("connectServer"));
        case DataInit::State::STATE_COMPLETE:
            break;
    }
    Application::log("Main", "initializeDataComplete");
    end(data_);
    enter();
}

void Main::enter() {
    setPatience(false);
    Application::instance().startDisplay();
    cover_ = std::exchange(loading_, nullptr);
    if (game_ && game_->started()) return enterAgain();
    const Ref<Texture> background = cover_->picture();
    uncover();
    if (game_) return;  // a log-out has interrupted its loading, which goes on now
    game_ = make<Game>();
    Display::game().stage().add(game_);
    game_->start(background);
}

// Nothing that the first screen says is lost behind the cover, and nothing that it hides can be touched.
void Main::enterAgain() {
    TextTip::instance().setCovered(true);
    after(2, this, [this, cover = cover_] {
        if (cover != cover_) return;
        uncover();
        TextTip::instance().setCovered(false);
    });
    entered.dispatch();
    game_->enterGame();
}

void Main::uncover() {
    if (cover_) std::exchange(cover_, nullptr)->dispose();
}

// ---- back

void Main::closeSessions() {
    GameServer::instance().disposeRecvFunAll();
    GameServer::instance().close();
    ServerManager::instance().giveUpBattle();
    ServerManager::instance().giveUpCopy();
    Resync::instance().end();
}

void Main::logout() {
    SoundManager::instance().stopBgSound();
    if (cover_) TextTip::instance().setCovered(false);
    resetMessages();
    if (game_ && game_->started()) game_->leave();
    LoginData::instance().logout();
    uncover();
    Display::game().stop();
    closeSessions();
    restart();
}

void Main::handleKeys(KeyPress& key) {
    if (NativeApp::instance().isIos() || key.code != KeyPress::back) return;
    key.preventDefault();
    if (alertIsUp()) return;
    if (const Callback<> taker = BackKey::instance().taker) {
        key.stop();
        return taker();
    }
    Application::systemAlert(LangManager::t("systemTip"), LangManager::t("eixt"),
                             {LangManager::t("yes"), LangManager::t("no")},
                             {Callback<>(this, [] { NativeApp::instance().exit(); })});
}

}  // namespace solvane
