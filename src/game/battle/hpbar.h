// The small bar under a combatant: its health, or the action points of the own ant.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class HpBar : public Group {
  public:
    static constexpr std::string_view health = "dz51", actionPoints = "dz52";  // pictures
    HpBar(std::string_view filling, int allhp);

    void setHp(int hp);
    void setAllhp(int allhp) { allhp_ = allhp; }  // counts from the next setHp() on

  private:
    Ref<Picture> fill_;
    int allhp_;
};

}  // namespace solvane
