/*
 * Keeps the player's goods as shared item objects in several lists and turns server records into
 * such objects. A record passes through addGoodsByStr, which drops the older object with the same
 * onlyID and files the new one by its position in the bag or the warehouse. Filters hand out
 * references to the listed objects, so writing into a result changes the bag and calls for
 * markChanged. That raises revision_ and schedules changed, while left and rentalSiganl are
 * dispatched directly. Union rentals have lists of their own, and the choice for the next fight
 * joins payPorpIdArr with skill ids from LocalData.
 */
#include "game/data/goodslist.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "game/data/localdata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/data/suits.h"
#include "game/shell/application.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/loop.h"

namespace solvane {
namespace {

// The first two are compared with an item's position, rentedOut with its stutas.
constexpr int inWarehouse = 3, offeredForRent = 5, rentedOut = 20;

// The names view string literals, which is why slotOf can return one without copying.
struct Slot {
    int typeID;
    std::string_view name;
};
// Read in both directions, by getTypeID and slotOf. A typeID that isn't in this table counts as
// not wearable there.
constexpr Slot slots[] = {{1, "coat"}, {2, "shoes"}, {4, "weddingRing"}, {5, "necklace"},
                          {6, "hat"},  {7, "glove"}, {8, "wing"},        {11, "weapon"}};

// Copies references, not items, and keeps the order of the source.
GoodsList::Items select(const GoodsList::Items& items, auto fits) {
    GoodsList::Items found;
    std::copy_if(items.begin(), items.end(), std::back_inserter(found), [&](const auto& i) { return fits(*i); });
    return found;
}
// The first match wins; null when nothing fits.
GoodsList::Item findItem(const GoodsList::Items& items, auto fits) {
    auto at = std::find_if(items.begin(), items.end(), [&](const auto& i) { return fits(*i); });
    return at == items.end() ? nullptr : *at;
}
// The id is captured by value because the returned test outlives this call.
auto withID(int onlyID) {
    return [onlyID](const GoodsData& item) { return item.onlyID == onlyID; };
}
auto ofKind(int typeID, int frameID) {
    return [=](const GoodsData& item) { return item.typeID == typeID && item.frameID == frameID; };
}
// The first one with this id, if there is one.
bool take(GoodsList::Items& items, int onlyID) {
    auto at = std::find_if(items.begin(), items.end(), [&](const auto& i) { return i->onlyID == onlyID; });
    if (at == items.end()) return false;
    items.erase(at);
    return true;
}
// 0 lets everything through, 1 what is worn, 2 what isn't; another flag matches nothing.
// getEquipment counts differently: there 0 means not worn.
bool hasFlag(const GoodsData& item, int flag) {
    return flag == 0 || (flag == 1 && item.place == 1) || (flag == 2 && item.place != 1);
}

std::vector<int> numbers(std::string_view text) {
    std::vector<int> found;
    for (const std::string& piece : splitFilled(text, "|")) {
        // A piece that doesn't read as a number is dropped, so that it can't turn into an id.
        if (!std::isnan(toReal(piece))) found.push_back(toInt(piece));
    }
    return found;
}

}  // namespace

GoodsList::GoodsList() = default;

// A rented item that is over leaves the player only after the fight.
void GoodsList::clearGoods() {
    std::erase_if(list_, [this](const Item& item) {
        return std::ranges::find(_rentalGoodsOvertime, item->onlyID) == _rentalGoodsOvertime.end();
    });
    storageList_.clear();
    markChanged();
}

void GoodsList::init() {
    // Has to come before clearGoods, which spares the items listed here: otherwise goods of the
    // last login would stay in the bag.
    _rentalGoodsOvertime.clear();
    clearGoods();
    payPorpIdArr.clear();
    unionStorageList.clear();
    fightGoods_.reset();  // the texts may be newer
}

void GoodsList::markChanged() {
    ++revision_;
    // Without listeners nothing is scheduled, but the revision has moved all the same, so whoever
    // compares revisions still notices.
    if (changed.count() > 0) FrameLoop::instance().shellFrame.addOnce(this, "changed", [this] { changed.dispatch(); });
}

// ---- filling and taking out

GoodsList::Item GoodsList::addGoodsByStr(const GoodsRecord& record) {
    auto item = make<GoodsData>();
    item->updateGoodsInfo(record);
    // The old object goes out before the new one is filed, or the same onlyID would be listed
    // twice. takeOut sets its amount to 0, which anyone still holding that object can see.
    const Item old = takeOut(item->onlyID);
    take(storageList_, item->onlyID);
    // A worn item that is told again stays worn. A new one starts at 0, and wearGoods and
    // resetBodyGoods set 1 afterwards.
    item->place = old ? old->place : 0;
    markChanged();
    if (item->position == offeredForRent) item->rentStatus = 1;
    if (item->position == inWarehouse || item->position == offeredForRent) storageList_.push_back(item);
    // Positions 0 and 1 are the bag. If a bag item is told again with position 3, it moves from
    // list_ to storageList_ and is announced through left; one that wasn't in the bag is filed
    // without that signal.
    if (item->position == 0 || item->position == 1) {
        list_.push_back(item);
    } else if (old) {
        left.dispatch(item);
    }
    // Comes after the filing, since a report of an item held carries the number that the bag has
    // by then.
    MissionReport::instance().report(MissionReport::itemHeld, item->typeID, item->frameID);
    return item;
}

void GoodsList::addGoodsByAry(const std::vector<GoodsRecord>& records) {
    for (const GoodsRecord& record : records) addGoodsByStr(record);
    // A heap is told as a whole, with or without what another answer takes off it.
    PendingChanges& changes = PendingChanges::instance();
    if (!records.empty() && changes.hasCrossed()) changes.markStale(Holding::goods);
}

int GoodsList::removeGoodsByOnlyID(int onlyID, int count) {
    const Item item = findItem(list_, withID(onlyID));
    if (!item) return 0;
    markChanged();
    // Taking 3 from a heap of 10 leaves 7. Taking 10 of 10 goes to the other branch, so no heap of
    // 0 stays behind.
    if (item->isconsum && count != 0 && item->amount > count) {
        item->amount -= count;
    } else {
        takeOut(onlyID);
        left.dispatch(item);
    }
    // The local reference keeps a removed item alive, and takeOut doesn't touch its place, so a
    // worn one still gives 1. An unknown id gives 0, like an item that isn't worn.
    return item->place;
}

GoodsList::Item GoodsList::takeOut(int onlyID) {
    Item item = findItem(list_, withID(onlyID));
    if (!item) return nullptr;
    // For those who still hold the item: the object lives on outside the bag, but with nothing
    // left in it.
    item->amount = 0;
    take(list_, onlyID);
    return item;
}

void GoodsList::reduceConsumeGoods(int typeID, int frameID, int count) {
    // Walks over a snapshot of ids and amounts, so removing heaps from list_ doesn't disturb the
    // loop. With heaps of 3 and 5 and a count of 4, the first goes whole, 1 is left to take, and
    // the second keeps 4.
    for (const auto& [onlyID, amount] : getConsumeGoods(typeID, frameID).heaps) {
        removeGoodsByOnlyID(onlyID, count);
        count -= amount;
        // Must stop at exactly 0 too, because removeGoodsByOnlyID takes a count of 0 as the whole
        // heap.
        if (count <= 0) return;
    }
}

void GoodsList::deleteItemFromeMyStorageList(int onlyID) { take(storageList_, onlyID); }
// Asking removes the entry, so a second question about the same item gets false.
bool GoodsList::isBodyExpiration(int onlyID) { return take(inBodyExpiration, onlyID); }

// ---- the bag

GoodsList::Item GoodsList::getGoodsByOnlyID(int onlyID) const {
    const Item item = findItem(list_, withID(onlyID));
    // The empty item is made for this call and belongs to no list: what is written into it doesn't
    // reach the bag.
    return item ? item : make<GoodsData>();
}
GoodsList::Item GoodsList::getGoodsById(int typeID, int frameID) const {
    return findItem(list_, ofKind(typeID, frameID));
}

std::vector<int> GoodsList::getOnlyIDArr(int typeID, int frameID) const {
    std::vector<int> ids;
    for (const Heaps::Heap& heap : getConsumeGoods(typeID, frameID).heaps) ids.push_back(heap.onlyID);
    return ids;
}

GoodsList::Heaps GoodsList::getConsumeGoods(int typeID, int frameID) const {
    Heaps found;
    bool isLastBound = false;
    for (const Item& item : list_) {
        if (item->typeID != typeID || item->frameID != frameID) continue;
        found.heaps.push_back({item->onlyID, item->amount});
        // Adds no more than still fits into an int, so the total stops at the maximum instead of
        // overflowing.
        found.total += std::min(item->amount, std::numeric_limits<int>::max() - found.total);
        // Overwritten at every match, so in the end it tells about the last heap found.
        isLastBound = item->isbind == 1;
    }
    // Brings the bound heap to the front, where reduceConsumeGoods starts. Three or more heaps
    // keep the order of the bag.
    if (found.heaps.size() == 2 && isLastBound) std::swap(found.heaps[0], found.heaps[1]);
    return found;
}
int GoodsList::getGoodsNumInMission(int typeID, int frameID) const { return getConsumeGoods(typeID, frameID).total; }

GoodsList::Items GoodsList::getEquipment(int worn) const {
    return select(list_, [&](const GoodsData& item) {
        return item.isEquipment && (worn == 1 ? item.place == 1 : worn == 0 ? item.place != 1 : true);
    });
}
GoodsList::Items GoodsList::getWQ(int flag) const {
    return select(list_, [&](const GoodsData& item) { return item.isWeapon && hasFlag(item, flag); });
}
GoodsList::Items GoodsList::getFZ(int flag) const {
    return select(list_, [&](const GoodsData& item) { return item.isWear && hasFlag(item, flag); });
}
GoodsList::Items GoodsList::getOther() const {
    return select(list_, [](const GoodsData& item) { return !item.isWear && !item.isWeapon; });
}
GoodsList::Items GoodsList::getBagData() const {
    // The order of the result is weapons, clothes, then the rest, each group in the order of the
    // bag.
    Items items = getWQ(2);
    for (const Items& more : {getFZ(2), getOther()}) items.insert(items.end(), more.begin(), more.end());
    return items;
}
GoodsList::Items GoodsList::getPropsData() const {
    return select(list_, [](const GoodsData& item) { return item.proptype == 2; });
}
GoodsList::Items GoodsList::getGoodsListUnbind() const {
    return select(list_, [](const GoodsData& item) { return item.isbind == 0; });
}

GoodsList::Item GoodsList::getGoodsByPosName(std::string_view slot) const {
    // An empty name would otherwise match a worn item whose own slot name is empty.
    if (slot.empty()) return nullptr;
    return findItem(getEquipment(1), [&](const GoodsData& item) { return item.getPosName() == slot; });
}
int GoodsList::getTypeID(std::string_view slot) {
    for (const Slot& s : slots) {
        if (s.name == slot) return s.typeID;
    }
    return 0;
}
std::string_view GoodsList::slotOf(int typeID) {
    for (const Slot& s : slots) {
        if (s.typeID == typeID) return s.name;
    }
    return "";
}

// ---- worn

void GoodsList::takeOffGoodsById(std::string_view slot) {
    if (const Item item = getGoodsByPosName(slot)) item->place = 0;
    // Called even when the slot was empty, because wearGoodsById relies on it for its own change.
    // The signal comes in a later frame, when the new item is already in place.
    markChanged();
}

void GoodsList::wearGoods(std::string_view slot, const GoodsRecord& record) {
    takeOffGoodsById(slot);
    // The place is set last, since addGoodsByStr gives 0 to an item that the bag didn't have.
    addGoodsByStr(record)->place = 1;
}

void GoodsList::wearGoodsById(std::string_view slot, int typeID, int frameID) {
    takeOffGoodsById(slot);
    if (const Item item = getGoodsById(typeID, frameID)) item->place = 1;
}

void GoodsList::resetPlace() {
    markChanged();
    for (const Item& item : list_) {
        if (item->place == 1) item->place = 0;
    }
}

void GoodsList::resetBodyGoods(std::string_view text) {
    // Read before anything is taken off, so that an unreadable text leaves the player dressed as
    // before.
    const auto worn = wornRecords(text);
    if (!worn) return;
    resetPlace();
    for (const GoodsRecord& record : *worn) addGoodsByStr(record)->place = 1;
}

GoodsList::Items GoodsList::getBodyGoods(std::string_view text) {
    // Here an unreadable text gives an empty list, the same as nothing worn.
    return wornItems(wornRecords(text).value_or(std::vector<GoodsRecord>()));
}

GoodsList::Items GoodsList::wornItems(const std::vector<GoodsRecord>& records) {
    Items items;
    for (const GoodsRecord& record : records) {
        // These objects enter neither bag nor warehouse, so another player's clothes can be shown
        // or summed up without touching the own goods.
        items.push_back(make<GoodsData>());
        items.back()->updateGoodsInfo(record);
        items.back()->place = 1;
    }
    return items;
}

AttributeTotals GoodsList::getAttribute() const { return getAttribute(getEquipment(1)); }

AttributeTotals GoodsList::getAttribute(const Items& items) {
    // A level adds 10 points: an attack of 30 at attackLevel 4 counts as 30 + 4 * 10 = 70.
    constexpr int necklace = 5, perLevel = 10;
    AttributeTotals sum;
    for (const Item& item : items) {
        // Lets callers pass mixed lists: what isn't equipment or isn't worn adds nothing to these
        // sums.
        if (!item->isEquipment || item->place != 1) continue;
        sum.attack += item->attack + item->attackLevel * perLevel;
        sum.defence += item->defense + item->defenseLevel * perLevel;
        sum.agility += item->nimble + item->nimbleLevel * perLevel;
        sum.luck += item->lucky + item->luckyLevel * perLevel;
        sum.damage += item->damage + item->annexDamage();
        sum.armour += item->armor + item->annexArmor();
        sum.strengthen += item->strengthenNum;
        // Assigned, not added: with several necklaces in the list the last one counts.
        if (item->typeID == necklace) sum.necklace = item->best;
    }
    // Gets the whole list, including items that the loop passed over, and the sums gathered so
    // far.
    SuitDataList::instance().getSuitAttribute(items, sum);
    return sum;
}

// ---- the choice for the next fight

std::vector<int> GoodsList::getBTPropAndSkill() const {
    // Read from the device at each call, so a choice saved a moment ago is already in it.
    std::vector<int> ids = numbers(LocalData::getData("skill").value_or(""));
    Application::log("getBTpropAndSkill", writeJson(Value(ids)));
    // Props are appended after the log entry, which therefore shows the skills alone.
    ids.insert(ids.end(), payPorpIdArr.begin(), payPorpIdArr.end());
    return ids;
}

// Leaves the stored skills as they are.
void GoodsList::setBTPropAndSkill(const std::vector<int>& props) { payPorpIdArr = props; }

void GoodsList::setBTPropAndSkill(const std::vector<int>& props, const std::vector<int>& skills) {
    payPorpIdArr = props;
    std::string text;
    // The separator goes before every id but the first: 3 and 8 become "3|8", the form that
    // numbers reads back. Without skills an empty text is stored.
    for (int id : skills) text += (text.empty() ? "" : "|") + std::to_string(id);
    LocalData::setData("skill", text);
}

std::vector<int> GoodsList::normalSkillArr() const {
    const std::string text = LocalData::getData("skill").value_or("");
    // An empty text leaves skills_ alone, so the result is what this method itself read last, or
    // nothing if it hasn't read any yet.
    if (!text.empty()) skills_ = numbers(text);
    return skills_;
}

int GoodsList::getMyFightGoodsMinActionPoint() const {
    int least = 100000;
    for (int id : getBTPropAndSkill()) {
        // Ids without fight data are passed over; if none has any, the starting value is returned.
        if (const FightGoodsData* goods = getFightDataByID(id)) least = std::min(least, goods->expendForce);
    }
    return least;
}

void GoodsList::setPayPorps(std::string_view ids) { payPorpIdArr = numbers(ids); }

void GoodsList::dropPayProp(int id) {
    const auto one = std::ranges::find(payPorpIdArr, id);
    if (one == payPorpIdArr.end()) return;
    // Removes a single entry: dropping 7 from 7, 7, 9 leaves 7, 9. An id that isn't chosen returns
    // earlier and notes no change.
    payPorpIdArr.erase(one);
    PendingChanges::instance().noteChange(Holding::loadout);
}

// ---- renting in the union

void GoodsList::addUnionRentalGoodsByArr(const std::vector<RentalRow>& rows) {
    // Both lists are emptied first because the calls below append to them.
    unionStorageList.clear();
    myRentalList.clear();
    for (const RentalRow& row : rows) addUnionRenalGoodsByStr(row.info, row.goods);
}

GoodsList::Item GoodsList::addUnionRenalGoodsByStr(const RentalInfo& rental, const GoodsRecord& record) {
    auto item = make<GoodsData>();
    item->updateGoodsInfo(record);
    item->addOtherProperty(rental);
    if (item->owner == selfData().uid) {
        myRentalList.push_back(make<GoodsData>());
        // A copy, so later changes to the union's object don't show in the own offers. It is
        // listed even when the item is rented out or bound.
        myRentalList.back()->copyData(*item);
    }
    // Goods that are rented out or bound can't be rented now. An own offer that passes stands in
    // both lists.
    if (item->stutas != rentedOut && item->isbind != 1) unionStorageList.push_back(item);
    return item;
}

GoodsList::Items GoodsList::getGoodsByTypeIDFromUnionStorage(int typeID) const {
    return select(unionStorageList, [&](const GoodsData& item) { return item.typeID == typeID; });
}
GoodsList::Items GoodsList::search(std::string_view name) const {
    return select(unionStorageList, [&](const GoodsData& item) { return item.name.find(name) != std::string::npos; });
}

void GoodsList::deleteItemFromeStorageList(int onlyID) {
    // The signal goes out only if something was removed, so repeating the call is harmless to
    // views.
    if (take(unionStorageList, onlyID)) rentalSiganl.dispatch(1);
}
void GoodsList::deleteItemFromMyRentalList(int onlyID, bool alsoFromWarehouse) {
    // Takes the item out of the warehouse without a signal of its own.
    if (alsoFromWarehouse) deleteItemFromeMyStorageList(onlyID);
    if (take(myRentalList, onlyID)) rentalSiganl.dispatch(0);
}
void GoodsList::modifyStorageList(int onlyID) {
    const Item item = findItem(storageList_, withID(onlyID));
    if (!item) return;
    // Undoes the marks of an offer: position 5 with rentStatus 1 becomes position 3 with 0. The
    // item stays in the warehouse list.
    item->rentStatus = 0;
    item->position = inWarehouse;
    rentalSiganl.dispatch(2);
}

void GoodsList::nobodyRentBacktoMystore(std::uint32_t mid, int onlyID) {
    if (mid != selfData().uid) return;
    // Passes false so that the item stays in the warehouse, where modifyStorageList has to find it
    // two lines on.
    deleteItemFromMyRentalList(onlyID, false);
    deleteItemFromeStorageList(onlyID);
    modifyStorageList(onlyID);
}

void GoodsList::modifyRentArr(int onlyID) { std::erase(rentArr, onlyID); }

void GoodsList::removeOvertimeRentalEquip() {
    auto& over = _rentalGoodsOvertime;
    // Loops over a copy because take erases from list_ meanwhile.
    for (const Item& item : Items(list_)) {
        // Erasing doubles as the test: 0 means that this item's rental isn't over. Ids without an
        // item in the bag stay noted.
        if (std::erase(over, item->onlyID) == 0) continue;
        take(list_, item->onlyID);
        left.dispatch(item);
        markChanged();
        Notifier::instance().toast(LangManager::replace("rentout_over", item->name));
    }
}

}  // namespace solvane
