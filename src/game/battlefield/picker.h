// The choice of a skill, a prop or another weapon during the own turn.
#pragma once
#include "game/battle/aimarc.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"
#include "game/ui/views.h"

namespace solvane {

// Covers the whole stage. It asks for what is picked ("useSKill", "changeWeapon") and closes when nothing is left that
// the points allow.
class BtSkillAndWeaponDlg : public UIExportSprite {
  public:
    explicit BtSkillAndWeaponDlg(int actionPoints);
    bool showsWeapons() const { return tabs_.chosen() == 1; }

  private:
    void showSkills();
    void showWeapons();
    void onSkillUsed(const SkillUsed& used);

    PlacedList* list_ = nullptr;
    Choice tabs_;
};

}  // namespace solvane
