// Goods whose days are over expire. What is worn stays on: the client takes it off, and tells the player.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class ExpiryRules : public Feature {
  public:
    using Feature::Feature;
    void tick() override;
};

}  // namespace solvane::standin
