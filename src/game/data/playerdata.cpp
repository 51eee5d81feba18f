/*
 * Keeps the facts of one player, fills them from servers' records and derives level, worn items
 * and fight values from them on request. The level follows from exp_ alone, so the loaders pass
 * experience through setExp(), which sends the signals. Worn items come from the bag for the
 * logged-in player, recognised by uid, and from worn_ for others. ability() sums them up, and
 * totalAblility() builds on its result.
 */
#include "game/data/playerdata.h"

#include <algorithm>

#include "game/data/basevalues.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/shell/missionreport.h"
#include "game/shell/textfilters.h"
#include "platform/base/calendar.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

// The fields of a profile: what players tell each other.
template <class Each>
void profile(auto& player, Each each) {
    // addInfo() and toString() both walk this list, so a field added here is read and written
    // alike. The keys belong to the JSON and must keep their spelling.
    each("name", player.name);
    each("sex", player.sex);
    each("babyName", player.babyName);
    each("babySex", player.babySex);
    each("img", player.img);
    each("runaway", player.runaway);
    each("kill", player.kill);
    each("appearence", player.appearence);
    each("fail", player.fail);
    each("win", player.win);
    each("ranking", player.ranking);
    each("age", player.age);
    each("born", player.born);
    each("reside", player.reside);
    each("home", player.home);
    each("webSid", player.webSid);
}

void read(const Value& value, int& field) { field = asInt(value); }
void read(const Value& value, std::string& field) { field = asText(value); }

constexpr int married = 1, engaged = 2, single = 3;

bool isSelf(const PlayerData& player) { return player.uid == selfData().uid; }

}  // namespace

int Ability::operator[](int index) const {
    // The order must stay that of the members of Ability, as callers pass bare indices: 0 is
    // attack, 6 is HP, and 10 or -1 gives 0.
    const int all[] = {attack, defence, agility, luck, damage, armour, HP, actionPoints, strengthen, necklace};
    return index >= 0 && index < static_cast<int>(std::size(all)) ? all[index] : 0;
}

void PlayerData::forget() {
    // Assigning only the base part resets all plain facts to their defaults and leaves the signals
    // with their listeners alone.
    static_cast<PlayerFacts&>(*this) = {};
    hasSkill.clear();
    hasSuit.clear();
    worn_.clear();
    signData_ = {};
    exp_ = 0;
    marryState_ = single;
    inFight_ = false;
}

// ---- marriage, experience, days

void PlayerData::setMarryState(int state) {
    marryState_ = state;
    // Marriage reports both missions, so somebody who marries without having been seen engaged
    // gets the first one too.
    if (state == married || state == engaged) MissionReport::instance().report(MissionReport::engaged);
    if (state == married) MissionReport::instance().report(MissionReport::married);
}

int PlayerData::level() const { return BaseValues::getLevel(exp_); }

void PlayerData::setExp(int exp) {
    // Must be read before exp_ is overwritten, since level() is computed from it.
    const int before = level();
    const bool first = exp_ == 0;  // somebody gets to be known, and doesn't rise
    exp_ = exp;
    if (!first && level() > before && isSelf(*this)) selfData().levelUp.dispatch(level());
    updateSignal.dispatch();
}

void PlayerData::gainInFight(int points) {
    // If exp_ has moved since the fight began, the new total may already contain these points, and
    // adding them would count them twice. Begun at 100 and still at 100, a gain of 20 gives 120;
    // found at 120 instead, nothing is added and the parts are read again.
    if (inFight_ && exp_ != expOfFight_)
        return PendingChanges::instance().markStale(Holding::experience | Holding::missions);
    setExp(exp_ + points);
    // Moves the mark along, so that a second gain in the same fight isn't taken for a change from
    // outside.
    expOfFight_ = exp_;
}

int PlayerData::giftsOfLevel(int level) {
    constexpr int levels[] = {1, 3, 5, 8, 10};
    const auto at = std::ranges::find(levels, level);
    // Level 5 stands at index 2 and gives 3 packs; level 4 isn't in the table and gives 0.
    return at == std::end(levels) ? 0 : static_cast<int>(at - levels) + 1;
}

void PlayerData::setInFight(bool inFight) {
    inFight_ = inFight;
    expOfFight_ = exp_;
    // A client that ends in a fight may have no bag any more.
    if (!inFight && Client::current().has<GoodsList>()) GoodsList::instance().removeOvertimeRentalEquip();
}

void PlayerData::setSignData(const SignCalendar& data) {
    // Set before the dispatch, so listeners already find today's state.
    signData_ = data;
    isSigned = data.lastDay == data.today;
    (isSigned ? signedSiganal : unsignedSignal).dispatch();
}

// ---- worn items and what follows from them

GoodsList::Items PlayerData::getPropData() const {
    return isSelf(*this) ? GoodsList::instance().getEquipment(1) : worn_;
}

GoodsList::Item PlayerData::getWeapon() const {
    for (const auto& item : getPropData()) {
        if (item->isWeapon) return item;
    }
    return nullptr;
}

Ability PlayerData::ability() {
    const AttributeTotals sum = GoodsList::getAttribute(getPropData());
    hasSkill = sum.skills;
    hasSuit = sum.suits;
    const int blood = BaseValues::getBloodVolume(level());
    Ability ability{sum.attack, sum.defence, sum.agility, sum.luck, sum.damage, sum.armour};
    // The necklace's percentage counts on the level's blood only, and defence is added afterwards.
    // Blood 1000, necklace 15 and defence 200 give 1000 + 150 + 200 = 1350.
    ability.HP = blood + cutToInt(blood * static_cast<double>(sum.necklace) / 100) + sum.defence;
    // The division is whole: agility 59 adds 2 points, 60 adds 3.
    ability.actionPoints = BaseValues::PHYSICAL + sum.agility / 20;
    ability.strengthen = sum.strengthen;
    ability.necklace = sum.necklace;
    return ability;
}

int PlayerData::totalAblility() {
    const Ability a = ability();
    // Takes out the defence that ability() has put into HP. With HP 1700, defence 200, the four
    // attributes summing to 2400, damage 60 and armour 40, blood is 1, blow is 2 * 120 = 240, and
    // the result is 57600 / 360 = 160.
    const double blood = (a.HP - a.defence) / 1500.0;
    const double blow = ((a.attack + a.luck + a.defence + a.agility) / 2400.0 + 1) * (a.damage + a.armour * 1.5);
    return cutToInt(blood * blow * blow / 360);
}

// ---- as servers tell it

void PlayerData::addInfo(std::string_view json) {
    const auto info = parseJson(json);
    if (!info || !info->is_object()) {
        logLine(LogLevel::error, "PlayerData", "no profile: " + oneLine(json));
        return;
    }
    profile(*this, [&](const char* key, auto& field) {
        if (const Value& value = member(*info, key); truthy(value)) read(value, field);
    });
}

std::string PlayerData::toString() const {
    Value info = Value::object();
    profile(*this, [&](const char* key, const auto& field) { info[key] = field; });
    return writeJson(info);
}

void PlayerData::setEnergy(int points) {
    energy = points;
    energySignal.dispatch();
}

void PlayerData::addOtherInfo(const RoleRecord& role) {
    auto take = [](const auto& told, auto& field) {
        if (told) field = *told;
    };
    // Starts from the present experience, so a record that tells none leaves it as it is, though
    // updateSignal still goes out.
    int points = exp_;
    take(role.babySex, babySex);
    take(role.babyName, babyName);
    take(role.runaway, runaway);
    take(role.kill, kill);
    take(role.appearance, appearence);
    take(role.fail, fail);
    take(role.win, win);
    take(role.exp, points);
    take(role.mid, uid);
    // Comes last: setExp() needs the uid taken above to know whether this is the logged-in player,
    // and its listeners find the other fields filled.
    setExp(points);
}

void PlayerData::addOtherInfo(const Value& role) { addOtherInfo(readValue<RoleRecord>(role)); }

void PlayerData::addData(const MemberRow& row) {
    const bool isDressed = !row.appearance.empty() && row.appearance != "0";
    uid = row.mid;
    name = row.name;
    sex = row.sex;
    img = row.img;
    babyName = row.babyName;
    babySex = row.babySex;
    appearence = isDressed ? row.appearance : "1|1|1|1";
    setExp(row.exp);
    win = row.win;
    fail = row.fail;
    runaway = row.runaway;
    online = row.online;
    const CalendarTime birth = localTime(row.born);
    born = std::to_string(birth.year) + "-" + std::to_string(birth.month) + "-" + std::to_string(birth.day);
    // Counts calendar years only: born in December 2000 and logged in during January 2020 gives
    // 20.
    age = localTime(PlayerDataList::instance().now).year - birth.year;
    reside = row.reside;
    webSid = row.webSid;
    addOtherPropInfo(row.worn);

    const bool isMember = row.own && row.own->cid != 0;
    // Without a union of his own the player gets cid and cname from the other record, or 0 and ""
    // if there is none. Devotion, honour and position are read for members only.
    const UnionMembership standing = (isMember ? row.own : row.concerned).value_or(UnionMembership{});
    cid = standing.cid;
    cname = standing.cname;
    if (!isMember) return;
    mdevote = standing.mdevote;
    mhonour = standing.mhonour;
    position = standing.position;
}

void PlayerData::addPropInfo(std::string_view wornItems) {
    // wornRecords() turns "" into an empty list, which would undress the player; a text that can't
    // be read leaves worn_ alone as well.
    if (wornItems.empty()) return;
    if (const auto worn = wornRecords(wornItems)) addOtherPropInfo(*worn);
}

void PlayerData::addOtherPropInfo(const std::vector<GoodsRecord>& worn) { worn_ = GoodsList::wornItems(worn); }

void PlayerData::changeWeapon(const GoodsRecord& weapon) {
    std::erase_if(worn_, [](const GoodsList::Item& item) { return item->isWeapon; });
    worn_.push_back(GoodsList::wornItems({weapon}).front());
}

}  // namespace solvane
