#include "game/union/unionmodel.h"

#include <nlohmann/json.hpp>

#include "game/data/valuewire.h"
#include "game/shell/textfilters.h"

namespace solvane {

void UnionListItemModel::createData(const Value& unionObject) {
    auto number = [&](const char* key) { return asInt(member(unionObject, key)); };
    auto text = [&](const char* key) { return oneLine(asText(member(unionObject, key))); };
    cid = number("cid");
    cname = text("cname");
    chairmanName = text("vcaptain");
    memnum = number("memnum");
    applynum = number("applynum");
    reqlevel = number("reqlevel");
    reqcap = number("reqcap");
    cdevote = number("cdevote");
    clevel = number("clevel");
    shoplevel = number("shoplevel");
    storelevel = number("storelevel");
}

std::vector<UnionListItemModel> unionsIn(const Value& list) {
    std::vector<UnionListItemModel> unions;
    for (const Value& unionObject : rowsIn(list)) unions.emplace_back().createData(unionObject);
    return unions;
}

std::vector<Ref<PlayerData>> playersIn(const Value& rows) {
    std::vector<Ref<PlayerData>> players;
    for (const Value& row : rowsIn(rows)) players.emplace_back(make<PlayerData>())->addData(readValue<MemberRow>(row));
    return players;
}

}  // namespace solvane
