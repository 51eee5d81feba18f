// What the gateway tells of a union and of its members.
#pragma once
#include <string>
#include <vector>

#include "game/data/playerdata.h"
#include "game/data/uniontables.h"
#include "platform/base/value.h"

namespace solvane {

// One union, and the player's standing in it. The own contribution stands in PlayerData::mdevote, where the shop
// spends it.
struct UnionListItemModel {
    int cid = 0;
    std::string cname, chairmanName;
    int memnum = 0, applynum = 0;  // members; players who have applied
    int reqlevel = 0, reqcap = 0;  // level and power that it asks of them
    int cdevote = 0;               // its fund, which pays for level-ups
    int clevel = 0;
    int shoplevel = 0, storelevel = 0;  // of its store; of its warehouse
    int position = 0;                   // the player's; see UnionPosition

    void createData(const Value& unionObject);  // what is missing becomes 0 or ""
    bool isOfficer() const { return UnionPosition::isOfficer(position); }
};

// Both take anything that isn't a list as an empty one.
std::vector<UnionListItemModel> unionsIn(const Value& list);
std::vector<Ref<PlayerData>> playersIn(const Value& rows);  // with what they wear

}  // namespace solvane
