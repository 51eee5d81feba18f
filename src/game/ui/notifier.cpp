#include "game/ui/notifier.h"

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/alert.h"

namespace solvane {

static bool isSeen() { return Display::game().running(); }
constexpr double nativeSeconds = 3;  // often the only word on why one is back at the login
static bool hasScreen() { return Navigator::instance().activeScreen() != nullptr; }

// On a screen that stands still a message waits for whoever is away. Without one nobody would see it, and native
// messages take its place.
void GameNotifier::toast(const std::string& text) {
    if (isSeen() || hasScreen()) {
        TextTip::instance().show(text);
    } else {
        Tiptext::show(text, nativeSeconds);
    }
}

void GameNotifier::sticky(const std::string& text) {
    if (isSeen() || hasScreen()) {
        TextTip::instance().show(text, false, false);
    } else {
        Tiptext::show(text, nativeSeconds);
    }
}
void GameNotifier::hideSticky() { TextTip::instance().hidden(); }

void GameNotifier::question(const std::string& text, Callback<> yes, Callback<> no) {
    const bool hasPictures = Assets::sAsset().texture("system_tip").get() != nullptr;
    if (isSeen() && hasPictures) {
        SystemTip::instance().showSystemAlert(text, std::move(yes), std::move(no));
    } else {
        showAlert("", text, {LangManager::t("yes"), std::move(yes)}, {LangManager::t("no"), std::move(no)});
    }
}
void resetMessages() {
    if (!hasScreen()) return;
    TextTip::instance().reset();
    SystemTip::instance().reset();
    LoadData::reset();
    DisableAll::instance().setEnabled(false);
}

}  // namespace solvane
