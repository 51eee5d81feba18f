// Where players go who can't pay.
#pragma once
#include "platform/base/owner.h"

namespace solvane {

struct Wallet {
    // Asks whether to get more of a currency: for 1 (gold) and 3 (paid coin) "yes" opens the recharge, for 5 (union
    // contribution) the donation. `answered` follows either answer, with true for "yes".
    static void offerMore(int currency, Callback<bool> answered = {});
    // The same for what is only ever paid with the paid coin, in words that name it.
    static void offerPaidCoin(Callback<bool> answered = {});
};

}  // namespace solvane
