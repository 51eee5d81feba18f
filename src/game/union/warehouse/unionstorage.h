// What the player asks of the game server about the union's warehouse, one request at a time. A success changes the
// goods list and the contribution, also when the dialog has gone meanwhile or the wait has been given up, and then
// `done` is called. Refusals are shown.
#pragma once
#include <map>

#include "game/data/goodslist.h"
#include "game/data/uniontables.h"
#include "game/net/gameserver.h"
#include "game/ui/request.h"
#include "platform/client.h"

namespace solvane {

class UnionStorage : public Owner {
  public:
    static UnionStorage& instance() { return Client::of<UnionStorage>(); }

    // Values of GoodsList::rentalSiganl.
    enum Change { ownOffers = 0, rentable = 1, cameBack = 2 };

    // ---- between the bag and the own store
    void store(int onlyID, Callback<> done);
    void takeOut(int onlyID, Callback<> done);

    // ---- rentals
    void fetchOffers();  // signals ownOffers and rentable
    void offer(int onlyID, const RentTerm& term, int price, Callback<> done);
    void withdraw(int onlyID);
    void rent(const GoodsData& entry, Callback<> done);

  private:
    template <class M>
    Reply<M> expect(void (UnionStorage::*book)(const M&), Callback<> done);
    void move(int onlyID, int target, Callback<> done);
    void moved(const fromGame::MoveToStorage& reply);
    void offered(const fromGame::OfferForRent& reply);
    void withdrawn(const fromGame::WithdrawOffer& reply);
    void rented(const fromGame::RentGoods& reply);

    Request request_, listing_{"netSafetyError"};
    Callback<> done_;          // of the latest request
    std::map<int, int> fees_;  // by the item that was offered
    struct Rental {
        int onlyID = 0, price = 0;
    };
    std::map<std::pair<int, int>, Rental> rentals_;  // by type and frame: the answer names the renter's own copy
};

}  // namespace solvane
