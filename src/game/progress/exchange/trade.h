// Swapping owned goods for an offer of the exchange center.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/data/statictables.h"
#include "game/net/messages/directory.h"
#include "platform/base/owner.h"

namespace solvane {

struct Trade {
    using Given = std::vector<toGame::Exchange::Row>;

    // Which records of the bag pay for these needs: bound heaps before free ones, plain pieces before forged ones, what
    // is worn last, what is rented never. None when they don't suffice.
    static std::optional<Given> choose(const std::vector<ExchangeNeedItem>& needs);

    // The names of those that the player wears or has forged; "" when there are none.
    static std::string treasuresIn(const Given& given);

    // Asks the server and says how it went, whoever listens then. `ended` also follows a wait in vain.
    static void send(int propid, Given given, Callback<> ended);
    static bool running();
};

}  // namespace solvane
