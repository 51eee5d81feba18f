// What a member does with the own store and with rentals, through the game server. One request at a time; what the
// player owns has changed by the time that views hear of it, by GoodsList::changed and GoodsList::rentalSiganl.
#pragma once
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
    void store(int onlyID);
    void takeOut(int onlyID);

    // ---- rentals
    // Signals ownOffers and rentable. `known` isn't called any more when the wait has given up.
    void fetchOffers(const Callback<>& known = {});
    void offer(int onlyID, const RentTerm& term, int price);
    void withdraw(int onlyID);
    void rent(const GoodsData& entry, const Callback<>& rented = {});

  private:
    void move(int onlyID, int target);
    template <class M>
    Reply<M> expect(std::string_view success, const Callback<>& done = {});

    Request request_, listing_{"noAnswer"};
};

}  // namespace solvane
