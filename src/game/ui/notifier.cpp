#include "game/ui/notifier.h"

#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"

namespace solvane {

// While the game's display stands still nobody would see its toast.
void GameNotifier::toast(const std::string& text) {
    if (Display::game().running()) {
        TextTip::instance().show(text);
    } else {
        showNativeTip(text);
    }
}

void GameNotifier::sticky(const std::string& text) { TextTip::instance().show(text, false, false); }
void GameNotifier::hideSticky() { TextTip::instance().hidden(); }
void GameNotifier::question(const std::string& text, Callback<> yes, Callback<> no) {
    SystemTip::instance().showSystemAlert(text, std::move(yes), std::move(no));
}
void GameNotifier::beginWaiting() { LoadData::show(); }
void GameNotifier::endWaiting() { LoadData::hide(); }

void resetMessages() {
    TextTip::instance().reset();
    SystemTip::instance().reset();
    LoadData::reset();
    DisableAll::instance().setEnabled(false);
}

}  // namespace solvane
