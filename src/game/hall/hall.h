// "HALL": the town whose buildings lead everywhere.
#pragma once
#include "game/hall/mainmenu.h"
#include "platform/kit/navigator.h"

namespace solvane {

class Hall : public Screen, public IMainMenu, public IGuideProcess {
  public:
    void exit() override;      // logs out
    void posGuide() override;  // the finger points at what the guide's position names
    void guideProcess(std::string_view step = {}) override;

  protected:
    void initialize() override;

  private:
    void addBackground();
    void addBuildings();
    void addPanel();
    void enter(std::string_view building);
    void welcome();
    void firstVisit();
    void startChores();
};

}  // namespace solvane
