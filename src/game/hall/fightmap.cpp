/*
 * Loads fight maps and remembers their ids in wanted_ until the next change of screen, which drops
 * their textures unless a VersusWorld is now shown.
 */
#include "game/hall/fightmap.h"

#include <set>

#include "game/battlefield/versusworld.h"
#include "game/shell/assets.h"
#include "platform/client.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

class FightMaps : public Owner {
  public:
    FightMaps() { Navigator::instance().changed.add(this, &FightMaps::screenChanged); }

    void load(int mapId, const AssetManager::Progress& progress) {
        Assets::btAsset().enqueueMap("map_" + std::to_string(mapId));
        wanted_.insert(mapId);
        Assets::btAsset().load(this, [=, this](double share, const std::vector<std::string>& failures) {
            // The screen that asked may be gone before loading ends. screenChanged has then
            // already taken the id out, so the finished textures are dropped here.
            if (share == 1 && !wanted_.contains(mapId)) drop(mapId);
            progress(share, failures);
        });
    }

  private:
    void screenChanged() {
        // Emptied at every change, even on the way into a fight, so a later change doesn't drop
        // those maps a second time.
        const std::set<int> loaded = std::exchange(wanted_, {});
        if (dynamic_cast<VersusWorld*>(Navigator::instance().activeScreen())) return;
        for (int mapId : loaded) drop(mapId);
    }
    static void drop(int mapId) {
        Assets::btAsset().removeMapTexture(mapId);
        Assets::btAsset().removeMapTexture(mapId, "bg");
    }

    std::set<int> wanted_;  // by the screen that is shown
};

}  // namespace

void loadFightMap(int mapId, AssetManager::Progress progress) { Client::of<FightMaps>().load(mapId, progress); }

}  // namespace solvane
