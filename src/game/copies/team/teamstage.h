// The stage for which a team gathers.
#pragma once
#include "game/copies/maps/cities.h"
#include "game/data/copylist.h"

namespace solvane {

// CopyList::currentCopyData; while there is none, a stage of no city, which no server knows.
inline Ref<CopyDetailData> teamStage() {
    const Ref<CopyDetailData>& stage = CopyList::instance().currentCopyData;
    return stage ? stage : make<CopyDetailData>();
}

}  // namespace solvane
