// The ten slots of what the player wears, on both sides of the ant in the bag. A filled slot offers a look at its item
// and to take it off, an empty one the items that fit it.
#pragma once
#include <vector>

#include "game/items/controls.h"
#include "game/items/tips/goodsviews.h"

namespace solvane {

class EquipedListFrame : public Group, public Parts {
  public:
    EquipedListFrame();
    Signal<> signal;  // its close button

    void updateEquipImg();  // shows what is worn now

  private:
    class Slot;
    void press(Slot& slot);
    void offerActions(const Slot& slot);
    void offerCandidates(const Slot& slot);
    void pick(const GoodsList::Item& candidate);
    GoodsList::Item offered() const;  // none when it is no longer worn
    void check();
    void takeOff();
    void touched(const Touch& touch);
    void select(Slot* slot);

    std::vector<Slot*> slots_;
    Slot* selected_ = nullptr;
    int offeredID_ = 0;  // whose buttons are shown
    PlacedList* candidates_;
    Group *picker_, *popup_;
};

}  // namespace solvane
