// A question about what requests change (data/pendingchanges.h), which knows when it was asked. An answer that a change
// has crossed may be older than it: then it is asked for anew.
//
//     ask(Snapshot<toGame::Energy, Holding::energy>{{uid()}}, callback);
//
//     void onEnergy(fromGame::Energy& reply, const Snapshot<toGame::Energy, Holding::energy>& asked) const {
//         if (asked.isTrue()) selfData().setEnergy(reply.energy);
//     }
#pragma once
#include "game/data/pendingchanges.h"

namespace solvane {

template <class Request, Holdings told>
struct Snapshot : Request {
    int moment = PendingChanges::instance().rest(told);

    bool isTrue() const {
        const bool hasRested = PendingChanges::instance().hasRestedSince(moment, told);
        if (!hasRested) PendingChanges::instance().markStale(told);
        return hasRested;
    }
};

}  // namespace solvane
