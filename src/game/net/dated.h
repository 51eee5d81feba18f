// A question about what deeds change (data/deeds.h), which knows when it was asked. An answer that a deed has crossed
// may be older than it: then all that the player owns is asked for anew.
//
//     ask(Dated<toGame::Energy>{{uid()}}, callback);
//
//     bool onEnergy(fromGame::Energy& reply, const Dated<toGame::Energy>& asked) const {
//         if (asked.isFresh()) selfData().setEnergy(reply.energy);
//         return true;
//     }
#pragma once
#include "game/data/deeds.h"

namespace solvane {

template <class Request>
struct Dated : Request {
    int moment = Deeds::instance().rest();

    bool isFresh() const {
        const bool isTrue = Deeds::instance().hasRestedSince(moment);
        if (!isTrue) Deeds::instance().raiseDoubt();
        return isTrue;
    }
};

}  // namespace solvane
