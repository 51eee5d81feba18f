/*
 * Lets members of a union rent equipment to each other for contribution. The request handlers pass
 * the work to rule methods that return 0 or a refusal, and send that back. An offer is kept in
 * offers_ under the id of the owner's item, which must first lie in the store and stays among the
 * owner's goods throughout. The renter gets a copy with an id of its own. tick() ends terms, which
 * takes the copy away, and lets robots rent what players offer; started() fills an empty market
 * with the robots' offers.
 */
#include "rentals.h"

#include <algorithm>

#include "game/data/shopdatalist.h"
#include "servers/goodsplace.h"
#include "unions.h"

namespace solvane::standin {

namespace {

enum Refusal { failed = 1, noItem = 2, wrongPlace = 3, isLent = 4 };  // the first four, which all requests share
constexpr std::size_t mostListed = 100;                               // a frame holds 16 KB

// The item is looked up only on success, after the rule has run, so the client gets its new state.
// A rule that returns 0 must therefore leave the item with the player who asked.
template <class Reply>
void answer(Link& link, int result, int onlyID) {
    link.send(result != 0 ? Reply{0, result} : Reply{0, 0, *link.who->owned(onlyID), onlyID});
}

}  // namespace

void RentalRules::Offer::keep(Archive& a) {
    a("owner", owner)("renter", renter)("cid", cid)("minutes", minutes)("price", price)("since", since)("copy", copy);
}

RentalRules::RentalRules(Stage& stage) : Feature(stage) {
    onGame(&RentalRules::moveToStorage);
    onGame(&RentalRules::offerForRent);
    onGame(&RentalRules::withdrawOffer);
    onGame(&RentalRules::rentGoods);
    onGame(&RentalRules::rentList);
}

// ---- requests

void RentalRules::moveToStorage(Link& link, const toGame::MoveToStorage& asked) {
    answer<fromGame::MoveToStorage>(link, move(*link.who, asked.onlyID, asked.target), asked.onlyID);
}

void RentalRules::offerForRent(Link& link, const toGame::OfferForRent& asked) {
    answer<fromGame::OfferForRent>(link, offer(*link.who, asked), asked.onlyID);
}

void RentalRules::withdrawOffer(Link& link, const toGame::WithdrawOffer& asked) {
    answer<fromGame::WithdrawOffer>(link, withdraw(*link.who, asked.onlyID), asked.onlyID);
}

void RentalRules::rentGoods(Link& link, const toGame::RentGoods& asked) {
    const int result = rent(*link.who, asked.onlyID);
    // The renter asked for the owner's item but now holds the copy, so the answer names the copy's
    // id.
    answer<fromGame::RentGoods>(link, result, result == 0 ? offers_.at(asked.onlyID).copy : 0);
}

void RentalRules::rentList(Link& link, const toGame::RentList&) { link.send(offersFor(*link.who)); }

fromGame::RentList RentalRules::offersFor(const Account& account) {
    const Union* own = other<UnionRules>().unionOf(account);
    fromGame::RentList reply;
    for (const auto& [onlyID, each] : offers_) {
        // Owners see their own offers even after leaving the union in which they made them.
        const bool isSeen = each.owner == account.mid || (own && own->cid == each.cid);
        if (!isSeen || reply.offers.size() == mostListed) continue;
        // Reads the item from the owner's goods, where at() throws if it is gone: an item must not
        // leave its owner while its offer stands.
        RentalRow row{{each.owner, 1, static_cast<int>(each.end()), static_cast<int>(each.since), each.minutes, onlyID,
                       each.price, each.cid},
                      world.find(each.owner)->goods.at(onlyID)};
        if (each.renter != 0) row.goods.stutas = rented;
        reply.offers.push_back(row);
    }
    return reply;
}

// ---- rules

int RentalRules::move(Account& owner, int onlyID, int target) {
    GoodsRecord* item = owner.owned(onlyID);
    if (!item) return noItem;
    // A rented copy has to stay where it is, since endTerm takes it back.
    if (item->position == onOffer || isRentedCopy(onlyID)) return isLent;
    const bool isWorn = std::ranges::any_of(owner.worn, [&](const auto& slot) { return slot.second == onlyID; });
    // The target must be the other of the two places: from the store only the bag will do, from
    // anywhere else only the store. What is worn must be taken off first.
    if (isWorn || target != (item->position == inStore ? inBag : inStore)) return wrongPlace;
    if (target == inStore) {
        const Union* own = other<UnionRules>().unionOf(owner);
        // Whatever isn't in the bag takes up a cell. With 20 open cells, the twentieth item still
        // goes in and the next is refused. Taking an item out needs neither a free cell nor a
        // union.
        const auto stored = std::ranges::count_if(owner.goods, [](const auto& each) { return !isInBag(each.second); });
        if (!own || stored >= openWarehouseCells(own->warehouseLevel)) return failed;
        std::erase(owner.weapons, onlyID);
    }
    item->position = target;
    return 0;
}

int RentalRules::offer(Account& owner, const toGame::OfferForRent& asked) {
    // In this request 4 means noEquipment, whereas move, withdraw and rent return 4 as isLent.
    enum { noEquipment = 4, endsSoon = 6, noSuchTerm = 7, tooPoor = 8 };
    const Union* own = other<UnionRules>().unionOf(owner);
    GoodsRecord* item = owner.owned(asked.onlyID);
    const auto term = std::ranges::find(RentTerm::all, asked.period, &RentTerm::minutes);
    if (!item) return noItem;
    if (item->position != inStore) return wrongPlace;
    if (!own || asked.price < 0 || item->isbind == 1) return failed;
    if (!ShopDataList::instance().getSingleData(item->typeID, item->frameID)->isEquipment) return noEquipment;
    // An expiration of 0 means that the item doesn't expire. The 64-bit subtraction can go below
    // zero, so an item past its time is refused instead of seeming to have a huge time left.
    if (item->expiration != 0 && item->expiration - std::int64_t{world.now()} < RentTerm::INDATE) return endsSoon;
    if (term == RentTerm::all.end()) return noSuchTerm;
    // Comes last because it takes the fee: a refusal further up costs nothing.
    if (!world.pay(owner, {.contribute = term->fee})) return tooPoor;
    item->position = onOffer;
    offers_[asked.onlyID] = {owner.mid, 0, own->cid, asked.period, asked.price, world.now()};
    return 0;
}

int RentalRules::withdraw(Account& owner, int onlyID) {
    const auto at = offers_.find(onlyID);
    if (at == offers_.end() || at->second.owner != owner.mid) return noItem;
    if (at->second.renter != 0) return isLent;
    owner.owned(onlyID)->position = inStore;
    offers_.erase(at);
    return 0;
}

int RentalRules::rent(Account& renter, int onlyID) {
    enum { tooPoor = 5, otherUnion = 10 };
    const auto at = offers_.find(onlyID);
    if (at == offers_.end() || at->second.owner == renter.mid) return noItem;
    Offer& offered = at->second;
    Account& owner = *world.find(offered.owner);
    const Union* own = other<UnionRules>().unionOf(renter);
    if (offered.renter != 0) return isLent;
    // The owner may have left since making the offer, so both sides are checked against the union
    // that the offer was made in.
    if (!own || own->cid != offered.cid || own->positionOf(owner) == 0) return otherUnion;
    // Again the last check, as it takes the price. The same amount goes to the owner: at a price
    // of 50 the renter loses 50 contribution and the owner gains 50.
    if (!world.pay(renter, {.contribute = offered.price})) return tooPoor;
    owner.contribution += offered.price;
    push(owner, fromGame::BagUpdate{0, {owner.goods.at(onlyID)}});

    // The new item supplies only its id. The rest of the record comes from the owner's item, so
    // the renter gets it in its present condition. Being bound, the copy can't be offered for rent
    // in turn, as offer() refuses bound goods.
    GoodsRecord copy = owner.goods.at(onlyID);
    copy.onlyID = world.give(renter, {copy.typeID, copy.frameID}).onlyID;
    copy.position = inBag;
    copy.isbind = 1;
    renter.goods[copy.onlyID] = copy;
    offered.renter = renter.mid;
    offered.copy = copy.onlyID;
    // From here on since tells when the renting began, no longer when the offer was made.
    offered.since = world.now();
    world.arrived(renter, {copy});
    // rentedBy reads offers_, so renter and copy must be entered before this.
    push(renter, rentedBy(renter));
    return 0;
}

// The offer ends, rented or not. That of a robot begins anew.
void RentalRules::endTerm(int onlyID) {
    // A copy, because the entry is replaced or erased below while its renter and the id of the
    // rented copy are still needed.
    const Offer over = offers_.at(onlyID);
    Account& owner = *world.find(over.owner);
    if (owner.robot) {
        offers_[onlyID] = {over.owner, 0, over.cid, over.minutes, over.price, world.now()};
    } else {
        offers_.erase(onlyID);
        owner.owned(onlyID)->position = inStore;
        push(owner, fromGame::NobodyRented{owner.mid, onlyID});
    }
    if (Account* renter = world.find(over.renter)) {
        world.take(*renter, over.copy);
        push(*renter, fromGame::RentalExpired{0, over.copy});
    }
}

void RentalRules::tick() {
    // Goes through a copy of the offers, since endTerm and letRobotRent change the map itself. An
    // offer that nobody took ends in the same way as a rented one.
    for (const auto& [onlyID, each] : std::map(offers_)) {
        if (world.now() >= each.end()) {
            endTerm(onlyID);
        } else if (each.renter == 0) {
            letRobotRent(onlyID, each);
        }
    }
}

bool RentalRules::isRentedCopy(int onlyID) const {
    // Offers without a renter are entered without a copy, so 0 is ruled out before the search.
    return onlyID != 0 && std::ranges::any_of(offers_, [&](const auto& each) { return each.second.copy == onlyID; });
}

// Tells the client at each login which of the player's goods are only rented.
void RentalRules::loggedIn(Link& link) { link.send(rentedBy(*link.who)); }

fromGame::RentedItems RentalRules::rentedBy(const Account& renter) const {
    fromGame::RentedItems rented;
    for (const auto& [onlyID, each] : offers_) {
        if (each.renter == renter.mid) rented.onlyIDs.push_back(each.copy);
    }
    return rented;
}

// ---- robots

// The first members of each union offer spares of what they wear.
void RentalRules::started() {
    constexpr int lenders = 8;
    // Offers loaded from the archive are kept. Without this check each start would add more
    // spares.
    if (!offers_.empty()) return;
    for (const auto& [cid, group] : other<UnionRules>().all()) {
        int count = 0;
        for (const auto& [mid, position] : group.members) {
            Account& robot = *world.find(mid);
            // The count rises only for robots, so players among the members don't use up the eight
            // places.
            if (!robot.robot || ++count > lenders) continue;
            // The terms alternate: the first robot gets all[1], the second all[0], the third
            // all[1] again.
            const int minutes = RentTerm::all[count % 2].minutes;
            for (const auto& [slot, worn] : robot.worn) {
                const GoodsRecord& model = robot.goods.at(worn);
                const int spare = world.give(robot, {model.typeID, model.frameID}, 0).onlyID;
                robot.goods.at(spare).position = onOffer;
                // Longer terms and higher levels cost more, in whole numbers: level 12 for 120
                // minutes costs 20 + 1440 / 120 = 32.
                offers_[spare] = {mid, 0, cid, minutes, 20 + robot.level() * minutes / 120, world.now()};
            }
        }
    }
}

// What a player offers goes to the first robot of the union who can pay.
void RentalRules::letRobotRent(int onlyID, const Offer& offered) {
    constexpr std::uint32_t thinking = 30;  // s
    UnionRules& unions = other<UnionRules>();
    const Union* group = unions.find(offered.cid);
    // Players get 30 seconds to be first: an offer made at 1000 is open to robots from 1030 on.
    // Robots don't rent from each other, so their spares stay free for players.
    if (!unions.robotsAct || !group || world.find(offered.owner)->robot || world.now() < offered.since + thinking)
        return;
    for (const auto& [mid, position] : group->members) {
        // rent() itself checks union and contribution, so a robot that can't pay is simply passed
        // over and the next one tried. If none can, a later tick tries again.
        if (world.find(mid)->robot && rent(*world.find(mid), onlyID) == 0) return;
    }
}

}  // namespace solvane::standin
