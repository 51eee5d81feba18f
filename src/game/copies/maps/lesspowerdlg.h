// Too little energy for a stage: offers a potion from the bag, or to buy one.
#pragma once
#include "game/ui/popup.h"

namespace solvane {

class LessPowerDlg : public PopUp {
  public:
    static constexpr int energyOfAStage = 3;

    // Over everything, unless one is there already; it ends with the active screen. `refilled` is called when a potion
    // has made the energy enough. When it closes in a boss copy, the player goes to the list of rooms.
    static void show(Callback<> refilled = {});
    explicit LessPowerDlg(Callback<> refilled);

  private:
    void offer(bool hasPotion);
    void drink();
    void buy();
    void closeWhenEnough();
    void leaving() override;

    Callback<> refilled_;
    TextBox* text_ = nullptr;
    Button* action_ = nullptr;
};

}  // namespace solvane
