// The props and spare weapons that a player takes into a fight.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class LoadoutRules : public Feature {
  public:
    explicit LoadoutRules(Stage& stage);

  private:
    Value buyProp(Account& a, const Value& param);
    Value backProp(Account& a, const Value& param);
    Value useProp(Account& a, const Value& param);
    Value weapons(Account& a, const Value&);
    Value packWeapon(Account& a, const Value& param);
    Value changeWeapon(Account& a, const Value& param);
};

}  // namespace solvane::standin
