// The union's warehouse and what is rented from it. All is refused yet.
#pragma once
#include "game/net/messages/rental.h"
#include "servers/feature.h"

namespace solvane::standin {

class RentalRules : public Feature {
  public:
    explicit RentalRules(Stage& stage);

  private:
    void moveToStorage(Link& link, const toGame::MoveToStorage&);
    void offerForRent(Link& link, const toGame::OfferForRent&);
    void withdrawOffer(Link& link, const toGame::WithdrawOffer&);
    void rentGoods(Link& link, const toGame::RentGoods&);
    void rentList(Link& link, const toGame::RentList&);
};

}  // namespace solvane::standin
