/*
 * Fills an item from server records or from another item, and works out what its levels,
 * strengthening and term mean. Two texts of seven numbers carry its values and its levels; they
 * are split into fields and also kept whole, so that copyData can resolve them again. The facts of
 * its kind come from the catalogue, by typeID and frameID, which therefore must be set first.
 * Strengthening prices, chances and experience come from one table by level, and questions of time
 * compare lefttime with the server's clock.
 */
#include "game/data/goodsdata.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "game/data/goodslist.h"
#include "game/data/records.h"
#include "game/data/shopdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane {
namespace {

constexpr int highestStrengthening = 12;
// What one level of strengthening means. The experience is looked up for the level to be reached,
// price and chance of a transfer for the level the item has.
struct Strengthening {
    int experience;  // that this level takes
    int transfer;    // paid coins for moving it to another item
    int chance;      // of that, %
};
constexpr Strengthening strengthenings[highestStrengthening] = {
    {10, 20, 100},    {50, 50, 100},    {200, 80, 100},    {600, 120, 100},   {1200, 600, 50},   {2500, 1200, 40},
    {4000, 2400, 30}, {6000, 4000, 20}, {9000, 10000, 10}, {12500, 18000, 5}, {18000, 27000, 5}, {24000, 38000, 5}};
// Row 0 is level 1. Levels outside 1 to 12 use the nearest row, so the index stays inside the
// table.
const Strengthening& strengthening(int level) { return strengthenings[std::clamp(level, 1, highestStrengthening) - 1]; }

std::array<int, 7> sevenNumbers(std::string_view text) {
    std::array<int, 7> numbers{};
    const auto pieces = split(text, "|");
    // Missing numbers stay 0 and those after the seventh are ignored: "5|0|3" gives 5, 0, 3 and
    // four zeros.
    for (std::size_t i = 0; i < std::min(pieces.size(), numbers.size()); ++i) numbers[i] = toInt(pieces[i]);
    return numbers;
}

// Each level adds a tenth to all before it.
int gained(int value, int level) { return level ? cutToInt(std::pow(1.1, level) * value - value) : 0; }

}  // namespace

void GoodsData::updateGoodsInfo(const GoodsRecord& record) {
    onlyID = record.onlyID;
    typeID = record.typeID;
    frameID = record.frameID;
    stutas = record.stutas;
    resolveAttribute(record.attribute);
    resolveSynthesis(record.synthesisLevel);
    lefttime = static_cast<unsigned>(record.expiration);
    strengthenExp = static_cast<unsigned>(record.strengthenExp);
    position = record.position;
    termofvalidity = static_cast<unsigned>(record.termofvalidity);
    amount = record.amount;
    isbind = record.isbind;
    const double tint = toReal(record.color);
    // A colour that is no number becomes 0, since NaN would be unequal even to itself.
    color = std::isnan(tint) ? 0 : tint;
    getShopData();
}

void GoodsData::updateGoodsInfoC(const Value& item) {
    const unsigned experience = strengthenExp;  // isn't told there
    updateGoodsInfo(GoodsRecord::of(item));
    // updateGoodsInfo has just overwritten the experience with the record's, so the saved one is
    // put back.
    strengthenExp = experience;
}

// Sets only the rental side. updateGoodsInfo doesn't touch these fields, so they outlast a later
// update of the item.
void GoodsData::addOtherProperty(const RentalInfo& rental) {
    owner = rental.from_mid;
    rentStatus = rental.flag;
    rental_period = rental.rental_period;
    expire_time = rental.expire_time;
    rental_mppid = rental.rental_mppid;
    rental_price = rental.rental_price;
    unionid = rental.unionid;
}

void GoodsData::copyData(const GoodsData& other) {
    onlyID = other.onlyID;
    typeID = other.typeID;
    frameID = other.frameID;
    stutas = other.stutas;
    rental_period = other.rental_period;
    rental_price = other.rental_price;
    rental_mppid = other.rental_mppid;
    owner = other.owner;
    unionid = other.unionid;
    color = other.color;
    place = other.place;
    termofvalidity = other.termofvalidity;
    amount = other.amount;
    isbind = other.isbind;
    isSuit = other.isSuit;
    getShopData();
    // The numbers are worked out again from the other's texts, not copied field by field.
    resolveAttribute(other.attributes_);
    resolveSynthesis(other.levels_);
}

void GoodsData::getShopData() {
    // Assigns only the KindFacts part; what belongs to this single item, such as its levels and
    // status, stays.
    static_cast<KindFacts&>(*this) = *ShopDataList::instance().getSingleData(typeID, frameID);
}

void GoodsData::resolveAttribute(std::string_view text) {
    attributes_ = text;
    // Damage stands fourth, between agility and luck, and armour sixth. resolveSynthesis and
    // Forging::attributes rely on the same order.
    const auto values = sevenNumbers(text);
    attack = values[0];
    defense = values[1];
    nimble = values[2];
    damage = values[3];
    lucky = values[4];
    armor = values[5];
    best = values[6];
}

void GoodsData::resolveSynthesis(std::string_view text) {
    levels_ = text;
    // The fourth number goes before the sixth: "0|0|0|4|0|7|0" gives strengthenNum 4. With neither
    // above 0 it is 0, and the seventh number isn't used.
    const auto levels = sevenNumbers(text);
    attackLevel = levels[0];
    defenseLevel = levels[1];
    nimbleLevel = levels[2];
    luckyLevel = levels[4];
    // Weapons are strengthened in damage, clothes in armour.
    strengthenNum = levels[3] > 0 ? levels[3] : std::max(levels[5], 0);
}

// Compound growth without the base: damage 105 at level 2 gives 105 × 1.21 − 105, cut to 22.
int GoodsData::annexDamage() const { return gained(damage, strengthenNum); }
int GoodsData::annexArmor() const { return gained(armor, strengthenNum); }
int GoodsData::nextStrengthenExp() const {
    // Asks for the level above: an item at 4 needs the 1200 of level 5.
    return strengthenNum < highestStrengthening ? strengthening(strengthenNum + 1).experience : 0;
}
int GoodsData::getShiftKestuCoin() const { return strengthenNum ? strengthening(strengthenNum).transfer : 0; }
// At level 5 a transfer costs 600 and succeeds in 50 %; an unstrengthened item costs nothing and
// has 100 %.
int GoodsData::getShiftProbability() const { return strengthenNum ? strengthening(strengthenNum).chance : 100; }
int GoodsData::max_synthesis() const { return std::max({nimbleLevel, attackLevel, defenseLevel, luckyLevel}); }
// Up to level 8 the badge is 1, at 9 it is 2, from 10 on it is 3.
int GoodsData::iconID() const { return strengthenNum < 9 ? 1 : strengthenNum == 9 ? 2 : 3; }

bool GoodsData::timeRuns() const { return termofvalidity != 0 && stutas != 1 && stutas != 3 && stutas != 4; }
std::int64_t GoodsData::secondsLeft() const { return static_cast<std::int64_t>(lefttime - SysTime::serverTime()); }
// Status 0 counts even for an item without a term. Otherwise only a running time can expire, and
// not before it is past: with exactly 0 seconds left the item is still good.
bool GoodsData::isExpired() const { return stutas == 0 || (timeRuns() && secondsLeft() < 0); }

std::string GoodsData::expiration() {
    // Comes before the test for unlimited items, as one of status 0 must read as expired whatever
    // its term.
    if (isExpired()) {
        stutas = 0;
        return LangManager::t("ygq");
    }
    if (termofvalidity == 0) return LangManager::t("yjyx");
    // Whole days only: 90000 seconds give 1, and the last day reads 0. While the time doesn't run
    // yet, the full term is shown.
    const std::int64_t days = timeRuns() ? secondsLeft() / 86400 : termofvalidity;
    return LangManager::t("hsy") + std::to_string(days) + LangManager::t("day");
}

std::string_view GoodsData::getPosName() const { return GoodsList::slotOf(typeID); }

bool GoodsData::isRentFromOther(int onlyID) {
    const auto& rented = GoodsList::instance().rentArr;
    return std::find(rented.begin(), rented.end(), onlyID) != rented.end();
}

}  // namespace solvane
