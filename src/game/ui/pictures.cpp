/*
 * Queues the .png and .xml of the atlases that the shared assets lack and loads them together,
 * showing the share in the loading picture; `ready` runs once that share is 1.
 */
#include "game/ui/pictures.h"

#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/resmanager.h"
#include "platform/kit/navigator.h"

namespace solvane {

bool needPictures(const std::vector<std::string>& atlases, Callback<> ready) {
    ResAssetManager& assets = Assets::sAsset();
    bool missing = false;
    for (const std::string& path : atlases) {
        // Atlases are known by the last part of their path: "BT/btRoom" is looked up as "btRoom".
        if (assets.atlas(path.substr(path.rfind('/') + 1))) continue;
        missing = true;
        for (const char* kind : {".png", ".xml"})
            assets.enqueue(ResManager::instance().getResFile("textures/0.5x/" + path + kind));
    }
    if (!missing) {
        ready();
        return false;
    }
    assets.load(&Navigator::instance(), [ready](double share) {
        LoadingOverlay::instance().showLoadingRatio(share);
        if (share == 1) ready();
    });
    return true;
}

}  // namespace solvane
