#include "answers.h"

#include <nlohmann/json.hpp>

namespace solvane::standin {

Value goodsRow(const GoodsRecord& g) {
    return {g.onlyID,        g.typeID,   g.frameID,        g.stutas, g.attribute, g.synthesisLevel, g.expiration,
            g.strengthenExp, g.position, g.termofvalidity, g.amount, g.isbind,    g.color};
}

Value goodsRows(const std::vector<GoodsRecord>& goods) {
    Value list = Value::array();
    for (const GoodsRecord& item : goods) list.push_back(goodsRow(item));
    return list;
}

Value role(const Account& a) {
    return {{"mid", a.mid},    {"mrolename", a.babyName}, {"mgender", a.babySex},       {"mlevel", a.level()},
            {"mpoint", a.exp}, {"mwinning", a.win},       {"mfailure", a.fail},         {"mflee", a.flee},
            {"mkill", 0},      {"vipmpoint", 0},          {"appearance", a.appearance}, {"freshpack", a.lessons}};
}
Value balances(const Account& a) {
    return {{"currency", a.gold}, {"kestucurrency", a.coin}, {"excertificate", 0}, {"auctecoin", 0}};
}

Value done() { return {{"ret", 0}}; }
Value refusal() { return {{"ret", 1}, {"msg", ""}}; }

}  // namespace solvane::standin
