// Whoever is refused what he could have paid for knows something else than the server: what he owns is asked for anew.
//
//     if (granted(reply.ret == 0)) bookPurchase(asked, reply);
#pragma once
#include "game/data/deeds.h"

namespace solvane {

inline bool granted(bool isGranted) {
    if (!isGranted) Deeds::instance().raiseDoubt();
    return isGranted;
}

}  // namespace solvane
