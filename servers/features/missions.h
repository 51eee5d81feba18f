// The first lesson and the missions, of which there are none yet.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class MissionRules : public Feature {
  public:
    explicit MissionRules(Stage& stage);

  private:
    Value getMission(Account&, const Value&);
    Value getMissionPrize(Account&, const Value&);
    Value openFreshPack(Account& a, const Value&);
    Value getNewWeapon(Account& a, const Value&);
};

}  // namespace solvane::standin
