// The grade of a won stage, as the cards show it: PokerView::Gain{star, …}.
#pragma once
#include "game/shell/tweenqueue.h"
#include "platform/display/node.h"

namespace solvane {

class Star : public Group {
  public:
    Star();                         // with all three
    void updateStarNum(int value);  // so many turn in, one after the other; once

  private:
    std::vector<Ref<Picture>> stars_;
    TweenQueue queue_;
};

}  // namespace solvane
