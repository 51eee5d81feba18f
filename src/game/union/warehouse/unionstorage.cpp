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

void UnionStorage::store(int onlyID, Callback<> done) { move(onlyID, theStore, std::move(done)); }
void UnionStorage::takeOut(int onlyID, Callback<> done) { move(onlyID, theBag, std::move(done)); }

void UnionStorage::move(int onlyID, int target, Callback<> done) {
    if (request_.running()) return;
    auto answered = [done](const fromGame::MoveToStorage& reply) {
        if (reply.result != 0) return;
        refile(reply.goods);
        done();
    };
    GameServer::instance().getUnionTostorage(onlyID, target, request_.begin<fromGame::MoveToStorage>({this, answered}));
}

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
    auto answered = [this, fee = term.fee, done](const fromGame::OfferForRent& reply) {
        if (reply.result != 0) return;
        changeContribution(-fee);
        refile(reply.goods);
        fetchOffers();
        TextTip::instance().showByLang("rentout_ok");
        done();
    };
    GameServer::instance().toRentalStorageResult(onlyID, term.minutes, price,
                                                 request_.begin<fromGame::OfferForRent>({this, answered}));
}

void UnionStorage::withdraw(int onlyID) {
    if (request_.running()) return;
    auto answered = [](const fromGame::WithdrawOffer& reply) {
        if (reply.result != 0) return;
        GoodsList& goods = GoodsList::instance();
        goods.modifyRentArr(reply.goods.onlyID);
        goods.deleteItemFromMyRentalList(reply.goods.onlyID);
        goods.deleteItemFromeStorageList(reply.goods.onlyID);
        refile(reply.goods);
    };
    GameServer::instance().toMyStorFromeUnionStorResult(onlyID,
                                                        request_.begin<fromGame::WithdrawOffer>({this, answered}));
}

// The item itself comes into the bag unasked.
void UnionStorage::rent(const GoodsData& entry, Callback<> done) {
    if (request_.running()) return;
    auto answered = [onlyID = entry.onlyID, price = entry.rental_price, done](const fromGame::RentGoods& reply) {
        if (reply.result != 0) return TextTip::instance().showByLang("union_storage_rent_fail");
        GoodsList& goods = GoodsList::instance();
        changeContribution(-std::int64_t{price});
        if (!GoodsData::isRentFromOther(reply.onlyID)) goods.rentArr.push_back(reply.onlyID);
        goods.deleteItemFromeStorageList(onlyID);
        TextTip::instance().showByLang("union_storage_rent_ok");
        done();
    };
    GameServer::instance().getRentGoodsResult(entry.onlyID, entry.owner,
                                              request_.begin<fromGame::RentGoods>({this, answered}));
}

}  // namespace solvane
