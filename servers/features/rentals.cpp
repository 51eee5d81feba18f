#include "rentals.h"

namespace solvane::standin {

constexpr int refused = 1;

RentalRules::RentalRules(Stage& stage) : Feature(stage) {
    onGame(&RentalRules::moveToStorage);
    onGame(&RentalRules::offerForRent);
    onGame(&RentalRules::withdrawOffer);
    onGame(&RentalRules::rentGoods);
    onGame(&RentalRules::rentList);
}

void RentalRules::moveToStorage(Link& link, const toGame::MoveToStorage&) {
    link.send(fromGame::MoveToStorage{0, refused});
}

void RentalRules::offerForRent(Link& link, const toGame::OfferForRent&) {
    link.send(fromGame::OfferForRent{0, refused});
}

void RentalRules::withdrawOffer(Link& link, const toGame::WithdrawOffer&) {
    link.send(fromGame::WithdrawOffer{0, refused});
}

void RentalRules::rentGoods(Link& link, const toGame::RentGoods&) { link.send(fromGame::RentGoods{0, refused}); }

void RentalRules::rentList(Link& link, const toGame::RentList&) { link.send(fromGame::RentList{}); }

}  // namespace solvane::standin
