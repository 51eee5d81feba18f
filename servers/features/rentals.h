// The members' own stores in the union's warehouse, and what they rent to each other. An item never leaves its owner's
// goods: its `position` says where it is. Who rents it gets a bound copy, which ends with the term.
#pragma once
#include "game/net/messages/rental.h"
#include "servers/feature.h"

namespace solvane::standin {

class RentalRules : public Feature {
  public:
    explicit RentalRules(Stage& stage);
    void keep(Archive& archive) override { archive("offers", offers_); }
    void started() override;
    void loggedIn(Link& link) override;
    void tick() override;

    bool isRentedCopy(int onlyID) const;  // such an item isn't the player's to sell, forge or store
    fromGame::RentList offersFor(const Account& account);
    fromGame::RentedItems rentedBy(const Account& renter) const;

  private:
    struct Offer {
        std::uint32_t owner = 0, renter = 0;  // 0: nobody yet
        int cid = 0, minutes = 0, price = 0;
        std::uint32_t since = 0;  // it was listed; or rented, from then on
        int copy = 0;             // the renter's
        std::uint32_t end() const { return since + static_cast<std::uint32_t>(minutes) * 60; }
        void keep(Archive& archive);
    };

    void moveToStorage(Link& link, const toGame::MoveToStorage& asked);
    void offerForRent(Link& link, const toGame::OfferForRent& asked);
    void withdrawOffer(Link& link, const toGame::WithdrawOffer& asked);
    void rentGoods(Link& link, const toGame::RentGoods& asked);
    void rentList(Link& link, const toGame::RentList&);

    // Each gives the result code; 0 = done.
    int move(Account& owner, int onlyID, int target);
    int offer(Account& owner, const toGame::OfferForRent& asked);
    int withdraw(Account& owner, int onlyID);
    int rent(Account& renter, int onlyID);
    void endTerm(int onlyID);
    void letRobotRent(int onlyID, const Offer& offered);

    std::map<int, Offer> offers_;  // by the item's onlyID
};

}  // namespace solvane::standin
