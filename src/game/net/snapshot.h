// A question about what requests change (data/pendingchanges.h), which knows when it was asked. An answer that a change
// has crossed may be older than it: then it is asked for anew.
//
//     ask(Snapshot<toGame::Energy>{{uid()}}, callback);
//
//     bool onEnergy(fromGame::Energy& reply, const Snapshot<toGame::Energy>& asked) const {
//         if (asked.isTrue(Holding::energy)) selfData().setEnergy(reply.energy);
//         return true;
//     }
#pragma once
#include "game/data/pendingchanges.h"

namespace solvane {

template <class Request>
struct Snapshot : Request {
    int moment = PendingChanges::instance().rest();

    bool isTrue(Holdings told) const {
        const bool hasRested = PendingChanges::instance().hasRestedSince(moment);
        if (!hasRested) PendingChanges::instance().markStale(told);
        return hasRested;
    }
};

}  // namespace solvane
