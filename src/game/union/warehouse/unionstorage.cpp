/*
 * Sends moves between the bag and the own store, and rental actions, to the game server. An action
 * that comes while request_ still waits is dropped without a word. Fetching the offers has its own
 * listing_, so an action's reply can start it. expect() turns the replies to actions into a
 * callback and, where one is named, a tip.
 */
#include "game/union/warehouse/unionstorage.h"

#include "game/ui/texttip.h"

namespace solvane {

// A refusal has been told by the time that it comes here.
template <class M>
Reply<M> UnionStorage::expect(std::string_view success, const Callback<>& done) {
    // A result other than 0 ends here; otherwise done runs before the tip.
    auto answered = [success, done](const M& reply) {
        if (reply.result != 0) return;
        done();
        if (!success.empty()) TextTip::instance().showByLang(success);
    };
    return request_.begin<M>({this, answered});
}

// ---- between the bag and the own store

void UnionStorage::store(int onlyID) { move(onlyID, 3); }
void UnionStorage::takeOut(int onlyID) { move(onlyID, 0); }

// target is 3 for the own store and 0 for the bag, as the two callers pass it.
void UnionStorage::move(int onlyID, int target) {
    if (request_.running()) return;
    GameServer::instance().getUnionTostorage(onlyID, target, expect<fromGame::MoveToStorage>(""));
}

// ---- rentals

void UnionStorage::fetchOffers(const Callback<>& known) {
    GameServer::instance().getAllRentingGoods(
        listing_.begin<fromGame::RentList>(known, {&listing_, &Owner::dropCallbacks}));
}

void UnionStorage::offer(int onlyID, const RentTerm& term, int price) {
    if (request_.running()) return;
    GameServer::instance().toRentalStorageResult(
        onlyID, term.minutes, price, expect<fromGame::OfferForRent>("rentout_ok", {this, [this] { fetchOffers(); }}));
}

void UnionStorage::withdraw(int onlyID) {
    if (request_.running()) return;
    GameServer::instance().toMyStorFromeUnionStorResult(onlyID, expect<fromGame::WithdrawOffer>(""));
}

void UnionStorage::rent(const GoodsData& entry, const Callback<>& rented) {
    if (request_.running()) return;
    GameServer::instance().getRentGoodsResult(entry.onlyID, entry.owner,
                                              expect<fromGame::RentGoods>("union_storage_rent_ok", rented));
}

}  // namespace solvane
