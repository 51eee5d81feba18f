// Who is fighting, at the upper edge of the screen.
#pragma once
#include "game/ui/buttons.h"
#include "game/ui/views.h"

namespace solvane {

class Character;

// The box of one combatant: head, health, whose turn it is. It wraps a laid-out group that holds "btnHead", the place
// "pos_headIcon" and "blood" with its "hpBar". Empty and hidden until it is filled.
class NewCharBox : public EasyFunctions {
  public:
    NewCharBox(Ref<Group> box, bool isFoe);  // opponents face the others

    void setData(int seat, const Character& ant, int allHp);
    void setMonsterData(int seat, int allHp, int frame);  // the picture "img_monster" + frame
    void updateHp(int hp);                                // at 0 and below the box goes grey
    void showBox(bool visible) { content().setVisible(visible); }

    void setSelect(bool selected);                  // its combatant is on turn
    int siteID() const { return seat_; }            // −1 = empty
    bool isHaveData() const { return seat_ >= 0; }  // from the first filling on, also while it is hidden

  private:
    void fill(int seat, int allHp, const Ref<Node>& head);

    Ref<FashionButton> button_;
    Ref<Node> head_;
    int seat_ = -1, allHp_ = 0;
    bool isFoe_;
};

}  // namespace solvane
