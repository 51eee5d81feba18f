// The hall's buttons below the player's panel: activity, sign-in, payment, VIP.
#pragma once
#include "game/ui/buttons.h"

namespace solvane {

class VerticalMenu : public UIExportSprite {
  public:
    VerticalMenu();
    // The sign-in button, whose badge tells that a day is open; none when it isn't laid out.
    const FashionButton* signIn() const { return signIn_.get(); }

  private:
    void openActivity();
    Ref<FashionButton> signIn_;
};

// The same in a box that can be scrolled, should there be more buttons one day.
class ScrollMenu : public Group {
  public:
    ScrollMenu();
};

}  // namespace solvane
