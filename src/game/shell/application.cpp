/*
 * Follows the system's signals and stops or starts the game's display with them. stopped_
 * remembers that the display stands still because of the background, so activated starts only what
 * startDisplay or deactivated has held back. The same class builds the version text, passes on log
 * lines, shows alerts and opens the extension that holds the kits.
 */
#include "game/shell/application.h"

#include "game/shell/constants.h"
#include "game/shell/debug.h"
#include "game/shell/hooks.h"
#include "game/shell/resmanager.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/native/alert.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"

namespace solvane {
namespace {

// Logins of the kits carry the player's name and key there.
std::string levelForLog(const ExtensionStatus& status) {
    // If the code contains "Login", the whole level is replaced; otherwise hideSecrets goes over
    // it.
    return status.code.find("Login") == std::string::npos ? hideSecrets(status.level) : "***";
}

// The payment kit of edition 3 writes it where the device keeps its logs.
void sendLogToDevice() {
    addLogSink([kit = Extension::open("com.kestu.solvane")](LogLevel, std::string_view, std::string_view line) {
        kit->call("sayhello", {std::string(line)});
    });
}

}  // namespace

Application& Application::instance() { return Client::of<Application>(); }

void Application::init() {
    NativeApp& app = NativeApp::instance();
    app.keepAwake(true);
    app.activated.add(this, &Application::activated);
    app.deactivated.add(this, &Application::deactivated);
    app.exiting.add(this, "exiting", [this] { exiting.dispatch(); });
    Debug::init();
    if (Constants::lanVersion() == 3 && !app.isDesktop()) sendLogToDevice();
    if (!Constants::debug() && Constants::lanVersion() == 2) {
        kits().status.add(this, "log", [](ExtensionStatus& status) {
            log("ANEEventLog", "code:" + status.code + " level:" + levelForLog(status));
        });
    }
}

Extension& Application::kits() {
    // Opened at the first call and kept, so that all callers share one context.
    if (!kits_) kits_ = Extension::open("com.kestu.ane");
    return *kits_;
}

void Application::startDisplay() {
    NativeApp& app = NativeApp::instance();
    // Launched into the background, the display isn't started here but by the first activated.
    stopped_ = !app.isActive() && !app.isDesktop();
    if (!stopped_) Display::game().start();
}

void Application::activated() {
    NativeApp::instance().keepAwake(true);
    // A display that hasn't been started yet stays still: stopped_ is false then, and startDisplay
    // has its turn later.
    if (stopped_) Display::game().start();
    stopped_ = false;
    // Sent last, so listeners find the display already running.
    active.dispatch(true);
}

void Application::deactivated() {
    NativeApp::instance().keepAwake(false);
    Display& game = Display::game();
    // Only a running display is marked as stopped by us. One that stood still before must not be
    // started by the return to the front.
    if (!NativeApp::instance().isDesktop() && game.running()) {
        game.stop();
        stopped_ = true;
    }
    active.dispatch(false);
}

const std::string& Application::version() {
    // Put together at the first call and kept; resource versions that change afterwards no longer
    // show.
    if (version_.empty()) {
        const ResManager& resources = ResManager::instance();
        version_ = (NativeApp::instance().isIos() ? "ios-" : "andorid-") + numberText(Constants::scaleFactor) + "-" +
                   std::to_string(resources.packageVersion) + "." + std::to_string(resources.localVersion) + "." +
                   std::to_string(resources.serverVersion) + "-" + getAppVersionNamber();
    }
    return version_;
}

std::string Application::getAppVersionNamber() { return NativeApp::instance().version(); }

void Application::log(std::string_view category, std::string_view text) { logLine(LogLevel::info, category, text); }
void Application::error(std::string_view category, std::string_view text) { logLine(LogLevel::error, category, text); }

void Application::systemAlert(const std::string& title, const std::string& message,
                              const std::vector<std::string>& buttonNames,
                              const std::vector<Callback<>>& buttonCallbacks) {
    // The lists may be shorter than two; a missing callback becomes an empty one and a missing
    // name "".
    auto callback = [&](std::size_t i) { return i < buttonCallbacks.size() ? buttonCallbacks[i] : Callback<>(); };
    // In debug mode the question goes to the Notifier, without the title and the button names.
    if (Constants::debug()) {
        Notifier::instance().question(message, callback(0), callback(1));
        return;
    }
    auto name = [&](std::size_t i) { return i < buttonNames.size() ? buttonNames[i] : std::string(); };
    showAlert(title, message, {name(0), callback(0)}, {name(1), callback(1)});
}

std::string Application::getNetworkName() {
    for (const NetworkInterface& way :
         NativeApp::instance().networkInterfaces().value_or(std::vector<NetworkInterface>())) {
        // The first active interface decides. Whatever isn't named exactly "WIFI" counts as
        // mobile, a cable too.
        if (way.active) return way.displayName == "WIFI" ? "wifi" : "mobile";
    }
    // Also the answer when the system gives no list at all.
    return "inactive";
}

}  // namespace solvane
