// For tests of screens by themselves: what the game's start-up leaves behind, without login and without src/app.
#pragma once
#include <string>
#include <vector>

#include "game/data/staticdata.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/notifier.h"
#include "harness/player.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/kit/navigator.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

// Plays on until all that is queued in the shared assets is there.
inline void loadQueued(Player& player) {
    Owner ear;
    bool loaded = false;
    Assets::sAsset().load(&ear, [&](double share) { loaded = share == 1; });
    player.waitFor("the pictures", [&] { return loaded; });
}

// Texts, tables, toasts, the pictures and layouts that are always there, these atlases ("BT/btdlg") and whatever is
// queued already. The display runs, with a navigator that knows no screens yet.
inline void startWithoutLogin(Player& player, const std::vector<std::string>& atlases = {}) {
    player.client.use<Notifier>(std::make_unique<GameNotifier>());
    LangManager::getLang().init();
    ReadStaticXMLData::read(Files::instance().read("package:res/xml.data").value_or(""));
    for (const char* place :
         {"textures/0.5x/CHAR", "textures/0.5x/GAME", "textures/0.5x/UI", "asset", "ScreensPos.xml"})
        Assets::sAsset().enqueue("package:res/" + std::string(place));
    for (const std::string& atlas : atlases) {
        for (const char* kind : {".png", ".xml"}) Assets::sAsset().enqueue("package:res/textures/0.5x/" + atlas + kind);
    }
    loadQueued(player);
    Display::game().start();
    Stage& stage = Display::game().stage();
    stage.add(&Navigator::instance());
    stage.onFrame().add(&stage, "skeletons", [](double seconds) { skeletonClock().advance(seconds); });
}

}  // namespace solvane
