// The controls' side of the first lesson: puts the arrow on the one that the current step needs, and raises
// "freshGuideComplete" when the player has used it. It looks anew in every frame, so the arrow finds its way back from
// whatever the player does, and a step that has nothing to point at is given up.
#pragma once
#include "game/battle/freshguidevlaue.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/hud.h"

namespace solvane {

class BtSkillAndWeaponDlg;

class FreshControls : public Owner {
  public:
    FreshControls(BtUILayer& hud, SelfCharacterCtrl& self);  // both outlive it

  private:
    void listen();
    void frame(double seconds);
    bool isDone() const;
    Node* control() const;
    Node* angleButton() const;
    void point(Node* target);
    void complete();
    BtSkillAndWeaponDlg* picker() const;  // none while it is closed

    BtUILayer& hud_;
    SelfCharacterCtrl& self_;
    Ref<Node> pointedAt_;
    double lostSeconds_ = 0;  // of this step, without a control
    int weaponWishes_ = 0;
};

}  // namespace solvane
