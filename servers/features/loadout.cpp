#include "loadout.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/goodslist.h"
#include "platform/base/text.h"
#include "servers/answers.h"

namespace solvane::standin {

constexpr std::size_t mostWeapons = 2;
constexpr int boxesFull = 101;

LoadoutRules::LoadoutRules(Stage& stage) : Feature(stage) {
    onMethod("GameCopys.buyProp", &LoadoutRules::buyProp);
    onMethod("GameCopys.backProp", &LoadoutRules::backProp);
    onMethod("GameCopys.useProp", &LoadoutRules::useProp);
    onMethod("GameProps.get_fight_weapons", &LoadoutRules::weapons);
    onMethod("GameProps.handle_fight_weapons", &LoadoutRules::packWeapon);
    onMethod("GameProps.exchange_fight_weapons", &LoadoutRules::changeWeapon);
}

Value LoadoutRules::buyProp(Account& a, const Value& param) {
    if (a.props.size() >= World::mostProps) return {{"ret", boxesFull}};
    if (!world.buyProp(a, asInt(entry(param, 0)))) return {{"ret", 1}};
    return {{"ret", 0}, {"account", balances(a)}};
}

// With nothing to give back it only tells what there is.
Value LoadoutRules::backProp(Account& a, const Value& param) {
    const bool asks = !param.is_array() || param.empty();
    if (!asks && !world.returnProp(a, asInt(entry(param, 0)))) return {{"ret", 1}};
    std::vector<std::string> props;
    for (int prop : a.props) props.push_back(std::to_string(prop));
    return {{"ret", 0}, {"account", balances(a)}, {"props", join(props, "|")}};
}

Value LoadoutRules::useProp(Account& a, const Value& param) {
    auto at = std::find(a.props.begin(), a.props.end(), asInt(entry(param, 0)));
    if (at != a.props.end()) a.props.erase(at);
    return done();
}

// A spare weapon that is worn is none any more. In a fight its box is kept, since the old weapon is put there next.
Value LoadoutRules::weapons(Account& a, const Value&) {
    const bool mayFight = a.place == 0 || a.place == 5;  // as clients name their screens
    if (!mayFight) std::erase(a.weapons, a.wornIn("weapon"));
    std::vector<GoodsRecord> weapons;
    for (int onlyID : a.weapons) weapons.push_back(a.goods.at(onlyID));
    return {{"ret", 0}, {"weapon", weapons}};
}

Value LoadoutRules::packWeapon(Account& a, const Value& param) {
    const int onlyID = asInt(entry(param, 1));
    if (asInt(entry(param, 0)) == 1) return std::erase(a.weapons, onlyID) > 0 ? done() : refusal();
    const GoodsRecord* item = a.carried(onlyID);
    const bool isWeapon = item && GoodsList::slotOf(item->typeID) == "weapon";
    const bool isCarried = std::count(a.weapons.begin(), a.weapons.end(), onlyID) > 0 || a.wornIn("weapon") == onlyID;
    if (!isWeapon || isCarried || a.weapons.size() >= mostWeapons) return refusal();
    a.weapons.push_back(onlyID);
    return done();
}

// The new weapon is worn by now; the old one takes its box.
Value LoadoutRules::changeWeapon(Account& a, const Value& param) {
    auto at = std::find(a.weapons.begin(), a.weapons.end(), asInt(entry(param, 1)));
    if (at == a.weapons.end() || !a.goods.contains(asInt(entry(param, 0)))) return {{"ret", 100}};
    *at = asInt(entry(param, 0));
    return done();
}

}  // namespace solvane::standin
