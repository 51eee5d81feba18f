// The way into a stage, from a map or from the end of the stage before. A member of whoever offers it.
//
//     entry_.enter(CopyList::instance().getCopyData(city, difficulty, stage));
#pragma once
#include "game/data/copylist.h"
#include "platform/base/owner.h"
#include "platform/loop.h"

namespace solvane {

class StageEntry : public Owner {
  public:
    // A stage for one: the game server takes its energy, then "COPYGAMEWORLD" is shown, anew if it is already. Without
    // enough energy a potion is offered.
    // A boss: costs nothing here. The copy server is connected while the player is asked; yes shows "TEAMLIST", no the
    // city's map.
    // Either way the stage becomes CopyList::currentCopyData only as its screen is shown. Nothing happens for no stage.
    void enter(const Ref<CopyDetailData>& stage);

    bool goesOnRefilled = false;  // a potion that was drunk for a stage leads into it

  private:
    void payEnergy(const Ref<CopyDetailData>& stage);
    void refused(const Ref<CopyDetailData>& stage);
    void bossFight(const Ref<CopyDetailData>& stage);

    Timer tooEarly_;  // runs for a while after a yes to a boss that has found no copy server yet
    int timesTooEarly_ = 0;
};

}  // namespace solvane
