#include "missions.h"

#include <nlohmann/json.hpp>

#include "servers/answers.h"

namespace solvane::standin {

MissionRules::MissionRules(Stage& stage) : Feature(stage) {
    onMethod("GameMember.getMission", &MissionRules::getMission);
    onMethod("GameMember.getMissionPrize", &MissionRules::getMissionPrize);
    onMethod("GameMember.openFreshPack", &MissionRules::openFreshPack);
    onMethod("GameMember.getNewWeapon", &MissionRules::getNewWeapon);
}

Value MissionRules::getMission(Account&, const Value&) { return Value::array(); }

Value MissionRules::getMissionPrize(Account&, const Value&) { return {{"error", 1}}; }

Value MissionRules::openFreshPack(Account& a, const Value&) {
    a.lessons = 1;
    return {{"currency", a.gold}, {"mpoint", a.exp}};
}

Value MissionRules::getNewWeapon(Account& a, const Value&) {
    return {{"ret", 0}, {"role", role(a)}, {"prop", Value::array()}};
}

}  // namespace solvane::standin
