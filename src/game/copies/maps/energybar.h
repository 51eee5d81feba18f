// The player's energy and a city's stars, in the corner of its map. It shows PlayerData::energy whenever that is set,
// and asks the game server for it at once and every 30 seconds.
#pragma once
#include "game/ui/parts.h"

namespace solvane {

class EnergyBar : public Group, private Parts {
  public:
    static constexpr int ENERGY = 60;  // a full bar

    EnergyBar();  // with the atlas "cityParts"
    void setAllStarNum(int stars);

  private:
    void updateEnergy();
};

}  // namespace solvane
