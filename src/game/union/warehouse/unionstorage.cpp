#include "game/union/warehouse/unionstorage.h"

#include "game/ui/texttip.h"
#include "game/union/unionmanager.h"

namespace solvane {

namespace {

constexpr int theBag = 0, theStore = 3;

// An item is filed anew by the position that its record tells.
void refile(const GoodsRecord& record) {
    GoodsList::instance().deleteItemFromeMyStorageList(record.onlyID);
    GoodsList::instance().addGoodsByStr(record);
}

}  // namespace

// Each answer is booked for the item that it names: a late one may meet the next request.
template <class M>
Reply<M> UnionStorage::expect(void (UnionStorage::*book)(const M&), Callback<> done) {
    done_ = std::move(done);
    GameServer::instance().on<M>({this, book});
    return request_.begin<M>({});
}

// ---- between the bag and the own store

void UnionStorage::store(int onlyID, Callback<> done) { move(onlyID, theStore, std::move(done)); }
void UnionStorage::takeOut(int onlyID, Callback<> done) { move(onlyID, theBag, std::move(done)); }

void UnionStorage::move(int onlyID, int target, Callback<> done) {
    if (request_.running()) return;
    GameServer::instance().getUnionTostorage(onlyID, target, expect(&UnionStorage::moved, std::move(done)));
}

void UnionStorage::moved(const fromGame::MoveToStorage& reply) {
    if (reply.result != 0) return;
    refile(reply.goods);
    done_();
}

// ---- rentals

void UnionStorage::fetchOffers() {
    auto arrived = [](const fromGame::RentList& reply) {
        GoodsList& goods = GoodsList::instance();
        goods.addUnionRentalGoodsByArr(reply.offers);
        goods.rentalSiganl.dispatch(ownOffers);
        goods.rentalSiganl.dispatch(rentable);
    };
    GameServer::instance().getAllRentingGoods(listing_.begin<fromGame::RentList>({this, arrived}));
}

void UnionStorage::offer(int onlyID, const RentTerm& term, int price, Callback<> done) {
    if (request_.running()) return;
    fees_[onlyID] = term.fee;
    GameServer::instance().toRentalStorageResult(onlyID, term.minutes, price,
                                                 expect(&UnionStorage::offered, std::move(done)));
}

void UnionStorage::offered(const fromGame::OfferForRent& reply) {
    if (reply.result != 0) return;
    changeContribution(-fees_[reply.goods.onlyID]);
    refile(reply.goods);
    fetchOffers();
    TextTip::instance().showByLang("rentout_ok");
    done_();
}

void UnionStorage::withdraw(int onlyID) {
    if (request_.running()) return;
    GameServer::instance().toMyStorFromeUnionStorResult(onlyID, expect(&UnionStorage::withdrawn, {}));
}

void UnionStorage::withdrawn(const fromGame::WithdrawOffer& reply) {
    if (reply.result != 0) return;
    GoodsList& goods = GoodsList::instance();
    goods.modifyRentArr(reply.goods.onlyID);
    goods.deleteItemFromMyRentalList(reply.goods.onlyID);
    goods.deleteItemFromeStorageList(reply.goods.onlyID);
    refile(reply.goods);
}

void UnionStorage::rent(const GoodsData& entry, Callback<> done) {
    if (request_.running()) return;
    rentals_[{entry.typeID, entry.frameID}] = {entry.onlyID, entry.rental_price};
    GameServer::instance().getRentGoodsResult(entry.onlyID, entry.owner,
                                              expect(&UnionStorage::rented, std::move(done)));
}

// The item itself comes into the bag unasked.
void UnionStorage::rented(const fromGame::RentGoods& reply) {
    if (reply.result != 0) return TextTip::instance().showByLang("union_storage_rent_fail");
    GoodsList& goods = GoodsList::instance();
    const Rental rental = rentals_[{reply.goods.typeID, reply.goods.frameID}];
    changeContribution(-std::int64_t{rental.price});
    if (!GoodsData::isRentFromOther(reply.onlyID)) goods.rentArr.push_back(reply.onlyID);
    goods.deleteItemFromeStorageList(rental.onlyID);
    TextTip::instance().showByLang("union_storage_rent_ok");
    done_();
}

}  // namespace solvane
