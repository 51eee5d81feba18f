// The small bar under a combatant: its health, or the action points of the own ant.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class HpBar : public Group {
  public:
    static constexpr Colour health = 0x01A7C7, actionPoints = 0xFFFF00;
    HpBar(std::string_view background, Colour colour, int allhp);

    int hp() const { return hp_; }
    void setHp(int hp);
    void setAllhp(int allhp) { allhp_ = allhp; }  // counts from the next setHp() on

  private:
    Ref<Picture> fill_;
    int hp_, allhp_;
};

}  // namespace solvane
