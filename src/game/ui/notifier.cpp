#include "game/ui/notifier.h"

#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/alert.h"

namespace solvane {

// The game's own messages wear pictures that are there from the first screen on. Before that, and while the game's
// display stands still, the native ones take their place.
static bool hasScreen() { return Navigator::instance().activeScreen() != nullptr; }
static bool isSeen() { return Display::game().running() && hasScreen(); }

void GameNotifier::toast(const std::string& text) {
    if (isSeen()) {
        TextTip::instance().show(text);
    } else {
        showNativeTip(text);
    }
}

void GameNotifier::sticky(const std::string& text) {
    if (hasScreen()) {
        TextTip::instance().show(text, false, false);
    } else {
        showNativeTip(text);
    }
}
void GameNotifier::hideSticky() {
    if (hasScreen()) TextTip::instance().hidden();
}

void GameNotifier::question(const std::string& text, Callback<> yes, Callback<> no) {
    if (isSeen()) {
        SystemTip::instance().showSystemAlert(text, std::move(yes), std::move(no));
    } else {
        showAlert("", text, {LangManager::t("yes"), std::move(yes)}, {LangManager::t("no"), std::move(no)});
    }
}
void GameNotifier::beginWaiting() { LoadData::show(); }
void GameNotifier::endWaiting() { LoadData::hide(); }

void resetMessages() {
    if (!hasScreen()) return;
    TextTip::instance().reset();
    SystemTip::instance().reset();
    LoadData::reset();
    DisableAll::instance().setEnabled(false);
}

}  // namespace solvane
