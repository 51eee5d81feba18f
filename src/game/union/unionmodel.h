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
    std::string cname, unionIntro;
    std::uint32_t captionmid = 0;  // the chairman
    std::string chairmanName;
    int memnum = 0, applynum = 0;  // members; players who have applied
    int reqlevel = 0, reqcap = 0;  // level and power that it asks of them
    int cdevote = 0;               // its fund, which pays for level-ups
    int clevel = 0, smithylevel = 0;
    int shoplevel = 0, storelevel = 0;  // of its store; of its warehouse
    int chonour = 0, ctime = 0, statue = 0, buildValue = 0;
    struct {
        std::string fir, sec, thir, four;
    } honorName;  // its titles for the positions, from the chairman down

    int position = 0, mhonour = 0;  // the player's; see UnionPosition

    // What is missing becomes 0 or "", but for id, description and build total, which stay.
    void createData(const Value& unionObject);
    void selfInUnionData(const Value& memberObject);
    bool isOfficer() const { return UnionPosition::isOfficer(position); }
};

// Both take anything that isn't a list as an empty one.
std::vector<UnionListItemModel> unionsIn(const Value& list);
std::vector<Ref<PlayerData>> playersIn(const Value& rows);  // with what they wear

}  // namespace solvane
