// A new level, and what it gives. Both popups are shown by open() and go by themselves after three seconds.
#pragma once
#include <string_view>

#include "game/ui/popup.h"

namespace solvane {

class LevelPopUp : public PopUp {
  protected:
    explicit LevelPopUp(std::string_view title);  // the picture on its ribbon
    void addLevel(int level, std::string_view place);
    void onStageChanged(bool on) override;
};

class LevelUp : public LevelPopUp {
  public:
    explicit LevelUp(int level);
};

// For the levels 1, 3, 5, 8 and 10. Making it has the server open the level's pack, if that lies in the bag.
class FreshGifts : public LevelPopUp {
  public:
    explicit FreshGifts(int level);

  private:
    void addGift(int row, int typeID, int frameID, int count);
};

// Shows the new level; then, three seconds apart, its gift and a toast, if it has one.
void celebrateLevel(int level);
// From now until the next login every new level of the player is celebrated.
void celebrateLevels();

}  // namespace solvane
