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

    void setData(int seat, int team, const Character& ant, int allHp);
    // The picture "img_monster" + frame; allHp −1: nobody can tell its health.
    void setMonsterData(int seat, int allHp, int team, int frame);
    void updateHp(int hp);  // at 0 and below the box goes grey
    void showBox(bool visible) { content().setVisible(visible); }

    bool isSelect() const { return selected_; }  // its combatant is on turn
    void setSelect(bool selected);
    int siteID() const { return seat_; }  // −1 = empty
    int team() const { return team_; }
    bool isHaveData() const { return filled_; }  // from the first filling on, also while it is hidden

  private:
    void fill(int seat, int team, int allHp, const Ref<Node>& head);

    Ref<FashionButton> button_;
    Ref<Node> head_;
    int seat_ = -1, team_ = 0, allHp_ = 0;
    bool isFoe_, filled_ = false, selected_ = false;
};

}  // namespace solvane
