// The panel after a won floor of the tower: on, or back? It answers no by itself when it has been seen for ten seconds,
// and ends with either answer. Lies in the middle of the stage.
#pragma once
#include "game/net/messages/tower.h"
#include "game/ui/views.h"

namespace solvane {

class EndlessTip : public UIExportSprite {
  public:
    static constexpr const char* atlas = "BT/endlessTip";

    EndlessTip(int level, const fromCopy::TowerFloor& won, Callback<> yes, Callback<> no);

  private:
    void tick();
    void answer(Callback<> given);

    Callback<> no_;
    int seconds_ = 10;
};

}  // namespace solvane
