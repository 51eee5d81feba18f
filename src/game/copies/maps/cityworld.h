// "SKYCITY", "SPIDERCITY", "SPRITECITY": the map of a city, with the levels of the road that _copyModeOptionsData()
// names. Each opens when all before it have been won. Leads back by "complete", and into a stage by StageEntry.
#pragma once
#include <vector>

#include "game/copies/maps/cities.h"
#include "game/copies/maps/cityworldlevel.h"
#include "game/copies/maps/stageentry.h"
#include "game/hall/mainmenu.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

class CityWorld : public UIExportScreen, public IMainMenu, public IGuideProcess {
  public:
    void exit() override { raise(Event::complete); }
    void guideProcess(std::string_view step = {}) override;

  protected:
    CityWorld(const City& city, const LevelKind& kind);
    void initialize() override;
    virtual void init();  // builds the map
    virtual void loadoutClosed() {}
    virtual void enterLevel(int stage);

    std::vector<CityWorldLevel*> levelArr;
    Button* loadoutBtn = nullptr;

  private:
    void createLevel();
    void setStarData();
    void touched(TouchEvent& event);
    void tellLock();
    void addCorner();
    void pointAtFirstLevel();

    const City& city_;
    const LevelKind& kind_;
    int difficulty_;
    std::string toWin_;  // the level that opens the next one
    StageEntry entry_;
};

// Where a newcomer is led by the finger: to the loadout, then to the first level.
class SkyCity : public CityWorld {
  public:
    SkyCity() : CityWorld(skyCity, Level1) {}

  private:
    void init() override;
    void loadoutClosed() override;
    void enterLevel(int stage) override;

    bool inGuide_ = false;
};

struct SpiderCity : CityWorld {
    SpiderCity() : CityWorld(spiderCity, spiderCityLevel) {}
};

struct SpriteCity : CityWorld {
    SpriteCity() : CityWorld(spriteCity, SpriteCityLevel) {}
};

}  // namespace solvane
