// The way into a stage, from a map or from the end of the stage before. A member of whoever offers it.
//
//     entry_.enter(CopyList::instance().getCopyData(city, difficulty, stage));
#pragma once
#include "game/data/copylist.h"
#include "game/ui/waiting.h"

namespace solvane {

class StageEntry : public Owner {
  public:
    ~StageEntry() override { StageEntry::dispose(); }

    // A stage for one: the game server takes its energy, then "COPYGAMEWORLD" is shown, anew if it is already. Without
    // enough energy a potion is offered.
    // A boss: costs nothing here. The copy server is connected while the player is asked; yes shows "TEAMLIST", no the
    // city's map.
    // Either way the stage becomes CopyList::currentCopyData only as its screen is shown. Nothing happens for no stage,
    // or while an answer is awaited.
    void enter(const Ref<CopyDetailData>& stage);
    void dispose() override;

    int decreaseEnergy = 0;       // taken off the energy that the client knows, until the server is asked again
    bool goesOnRefilled = false;  // a potion that was drunk for a stage leads into it

  private:
    void payEnergy(const Ref<CopyDetailData>& stage);
    void refused(const Ref<CopyDetailData>& stage);
    void bossFight(const Ref<CopyDetailData>& stage);

    Waiting waiting_{"netSafetyError"};
    bool connecting_ = false;  // to the copy server, and no screen has taken that over
};

}  // namespace solvane
