// The parts of the mission dialog: a row of its list, and the strip of rewards.
#pragma once
#include "game/data/missiondata.h"
#include "game/ui/rows.h"

namespace solvane {

// Of Ref<MissionData>; named "mission" and its id.
class SingleMissionRender : public ListItemRenderer {
  protected:
    void initialize() override;
    void commitData() override;
    void selectDraw() override;
    void pressChanged() override {}

  private:
    Ref<TextBox> title_;
    Ref<Picture> badge_;
};

// Gold, experience and the goods for the player's sex, as far as the dialog has places for them.
class RewardStrip : public Group {
  public:
    void show(const MissionData* mission);  // none: nothing of both amounts

  private:
    void addAmount(std::string_view picture, const std::string& amount);
    void addGoods(const RewardData& prize);
    Group* addPlace(const std::string& label);  // none when all are taken
};

}  // namespace solvane
