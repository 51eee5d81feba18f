/*
 * Keeps the maps, skills with their effects, and exchange offers as plain lists filled from the
 * static data. Lookups go through the lists from the front and hand out pointers into them, which
 * hold only until the list is next filled or cleared. A skill and its effect are separate rows
 * joined by secode, so questions about duration take two lookups.
 */
#include "game/data/statictables.h"

#include <algorithm>
#include <tuple>

#include "game/shell/lang.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

// The key is given as a member pointer, so one search serves maps, skills and effects. If several
// rows have the same value, the first is found.
template <class Row>
const Row* findRow(const std::vector<Row>& rows, int Row::*key, int value) {
    auto at = std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.*key == value; });
    return at == rows.end() ? nullptr : &*at;
}

// Effect codes that addEffctsData marks as active: 110 is, 113 is not.
constexpr int activeEffects[] = {107, 108, 109, 110, 111, 112, 123, 124};

}  // namespace

// ---- maps

void MapDataList::init() { list_.clear(); }

// Call init first: each call adds its maps and one more random map to what is there. Sorting the
// whole list at the end makes positions usable as indexes. The random map has level 0 and id 0, so
// it comes before every map of a higher level.
void MapDataList::addMapData(const XmlNode& maps) {
    for (const XmlNode& map : maps.children("map")) {
        const MapData data{map.intOf("mapid"), map.textOf("mapname"), map.intOf("dlevel"), map.intOf("type")};
        if (data.type == 1) list_.push_back(data);
    }
    list_.push_back({0, LangManager::t("randomMapName"), 0, 0});
    std::sort(list_.begin(), list_.end(),
              [](const MapData& a, const MapData& b) { return std::tie(a.level, a.id) < std::tie(b.level, b.id); });
}

const MapData* MapDataList::getMapData(int id) const { return findRow(list_, &MapData::id, id); }
// Takes a position in the sorted list, from 0 to mapAmount() - 1, not a map's id; outside that
// range there is no map.
const MapData* MapDataList::getMapDataCount(int index) const {
    return index >= 0 && index < mapAmount() ? &list_[static_cast<std::size_t>(index)] : nullptr;
}

// ---- skills

void SkillDataList::addSkillData(const XmlNode& skills) {
    skills_.clear();
    for (const XmlNode& row : skills.children("skill")) {
        // The values are matched to SkillData by position: skrate becomes odds and addvalue
        // becomes value. Two numbers swapped here or in the struct would still compile.
        skills_.push_back({row.intOf("skid"), row.intOf("secode"), row.textOf("skname"), row.textOf("skdesc"),
                           row.intOf("skrate"), row.intOf("addvalue")});
    }
}

void SkillDataList::addEffctsData(const XmlNode& skilleffects) {
    effects_.clear();
    for (const XmlNode& row : skilleffects.children("skilleffect")) {
        const int code = row.intOf("secode");
        // Worked out once while loading, since the row itself has no column for it.
        const bool active =
            std::find(std::begin(activeEffects), std::end(activeEffects), code) != std::end(activeEffects);
        effects_.push_back({code, row.textOf("sename"), row.intOf("condition"), row.intOf("target"), row.intOf("porn"),
                            row.intOf("computemode"), row.intOf("lasttime"), row.intOf("lasttype"), active});
    }
}

const SkillData* SkillDataList::getSkillByID(int id) const { return findRow(skills_, &SkillData::ID, id); }
const SubSkillData* SkillDataList::getEffcts(int code) const { return findRow(effects_, &SubSkillData::type, code); }

int SkillDataList::getSkillSecode(int id) const {
    const SkillData* skill = getSkillByID(id);
    return skill ? skill->secode : 0;
}
int SkillDataList::getSkillValue(int id) const {
    const SkillData* skill = getSkillByID(id);
    return skill ? skill->value : 0;
}
// Goes from the id to the skill, from its secode to the effect, and takes the time from there. An
// unknown skill has secode 0, so the result is 0 unless the effects hold a row with code 0.
// getSkillTimesType works the same way.
int SkillDataList::getSkillTimes(int id) const {
    const SubSkillData* effect = getEffcts(getSkillSecode(id));
    return effect ? effect->lasttime : 0;
}
int SkillDataList::getSkillTimesType(int id) const {
    const SubSkillData* effect = getEffcts(getSkillSecode(id));
    return effect ? effect->lastType : 0;
}

// ---- exchange

void ExchangeList::setPropItems(const XmlNode& exchangeprop) {
    props_.clear();
    for (const XmlNode& row : exchangeprop.children("prop")) {
        props_.push_back({row.intOf("propid"), row.intOf("pcate"), row.intOf("pframe"), row.intOf("isbind"),
                          row.intOf("quantity"), row.intOf("validperiod"), row.textOf("mpaddvalue")});
    }
}

void ExchangeList::setNeedItems(const XmlNode& exchangeneed) {
    needs_.clear();
    for (const XmlNode& row : exchangeneed.children("need")) {
        // propid ties a need to its offer; several needs may carry the same one.
        needs_.push_back(
            {row.intOf("id"), row.intOf("propid"), row.intOf("pcate"), row.intOf("pframe"), row.intOf("quantity")});
    }
}

// Returns copies in the order of the file, so the result outlasts a new load. It is empty for an
// offer that asks for nothing and for an unknown one alike.
std::vector<ExchangeNeedItem> ExchangeList::getNeedItemsByPropid(int propid) const {
    std::vector<ExchangeNeedItem> found;
    for (const ExchangeNeedItem& need : needs_) {
        if (need.propid == propid) found.push_back(need);
    }
    return found;
}

}  // namespace solvane
