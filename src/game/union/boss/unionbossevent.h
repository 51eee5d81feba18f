// What the copy server has last told of the union's boss. The entry dialog keeps it here for the fight.
#pragma once
#include "game/net/messages/unionboss.h"
#include "platform/client.h"

namespace solvane {

struct UnionBossEvent {
    static UnionBossEvent& instance() { return Client::of<UnionBossEvent>(); }
    static constexpr const char* skeleton = "COPYCHAR/scorpionKind";

    fromCopy::UnionFightInfo data;  // `flag` 0: nothing is known
};

}  // namespace solvane
