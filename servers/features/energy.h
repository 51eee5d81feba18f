// Stages cost energy, and time brings it back.
#pragma once
#include "game/net/messages/directory.h"
#include "servers/feature.h"

namespace solvane::standin {

class EnergyRules : public Feature {
  public:
    explicit EnergyRules(Stage& stage);
    void keep(Archive& archive) override { archive("since", since_); }
    void tick() override;

    static constexpr int secondsOfAPoint = 360;

  private:
    void tell(Link& link, const toGame::Energy&);
    void consume(Link& link, const toGame::ConsumeEnergy&);

    PerAccount<std::uint32_t> since_;  // when the next point began to grow; none while the bar is full
};

}  // namespace solvane::standin
