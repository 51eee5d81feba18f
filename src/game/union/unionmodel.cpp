/*
 * Turns the gateway's loosely typed values into union and player records. createData() takes the
 * union's part of a reply and selfInUnionData() the player's standing in it, while unionsIn() and
 * playersIn() do the same for whole lists, with a fresh object per row.
 */
#include "game/union/unionmodel.h"

#include <nlohmann/json.hpp>

#include "game/data/valuewire.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"

namespace solvane {

void UnionListItemModel::createData(const Value& unionObject) {
    // A key that is present but null counts as missing.
    auto has = [&](const char* key) { return !member(unionObject, key).is_null(); };
    auto number = [&](const char* key) { return asInt(member(unionObject, key)); };
    auto text = [&](const char* key) { return oneLine(asText(member(unionObject, key))); };
    // A union may rename its positions under "conf". With only "2" set there, `sec` takes that
    // name and the other three fall back to the translated ones. An empty name isn't null, so it
    // is kept.
    auto title = [&](const char* place, const char* usual) {
        const Value& own = member(member(unionObject, "conf"), place);
        return own.is_null() ? LangManager::t(usual) : oneLine(asText(own));
    };

    // These three keep their old value if the key is missing; everything below is overwritten. To
    // reuse an object for another union, reset it first.
    if (has("cid")) cid = number("cid");
    if (has("cdesc")) unionIntro = text("cdesc");
    if (has("total")) buildValue = number("total");
    honorName = {title("1", "chairman"), title("2", "vicechairman"), title("8", "goodMember"),
                 title("9", "commonMember")};
    cname = text("cname");
    captionmid = number("captainmid");
    chairmanName = text("vcaptain");
    memnum = number("memnum");
    applynum = number("applynum");
    reqlevel = number("reqlevel");
    reqcap = number("reqcap");
    cdevote = number("cdevote");
    chonour = number("chonour");
    clevel = number("clevel");
    smithylevel = number("smithylevel");
    shoplevel = number("shoplevel");
    storelevel = number("storelevel");
    ctime = number("ctime");
    statue = number("statue");
}

// The "mdevote" of the same object isn't taken here; UnionManager puts it into selfData().
void UnionListItemModel::selfInUnionData(const Value& memberObject) {
    position = asInt(member(memberObject, "position"));
    mhonour = asInt(member(memberObject, "mhonour"));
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
