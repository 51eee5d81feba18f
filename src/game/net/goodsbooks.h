// What the game server's answers about goods do to bag, balances and missions. Each takes a reply that has said yes
// and, where the reply doesn't tell the cost, its request.
#pragma once
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/net/messages/directory.h"
#include "game/net/messages/goods.h"
#include "game/net/messages/rental.h"
#include "game/net/messages/wedding.h"

namespace solvane {

// A request for goods that come by themselves. Where they haven't, they are asked for.
template <class Request>
struct GoodsClaim : Request {
    int before = GoodsList::instance().revision();
    void confirm() const {
        if (before == GoodsList::instance().revision()) PendingChanges::instance().markStale(Holding::goods);
    }
};

// An item that a server tells by itself, before or after an answer that changes it, too.
void bookNews(const GoodsRecord& item);

void bookPurchase(const toGame::Buy& asked, const fromGame::Buy& reply);
// Takes any reply. False, without a change, when it brings no money or names nothing in the bag.
bool bookSale(const toGame::SellGoods& asked, const fromGame::SellGoods& reply);
void bookWearing(const toGame::WearGoods& asked, const fromGame::WearGoods& reply);
void bookRenewal(const fromGame::Renew& reply);
void wearRenewed();  // what was worn until it expired, unless something else is worn there now
void bookExchange(const toGame::Exchange& asked, const fromGame::Exchange& reply);
void bookRing(const toGame::ExchangeRing& asked, const fromGame::RingExchanged& reply);

void bookStrengthening(const toGame::Strengthen& asked, const fromGame::Strengthen& reply);
void bookTransfer(const toGame::Transfer& asked, const fromGame::Transfer& reply);  // also one that has failed
void bookSynthesis(const toGame::Synthesis& asked, const fromGame::Synthesis& reply);
void bookAddition(const toGame::Addition& asked, const fromGame::Addition& reply);

void bookStorage(const fromGame::MoveToStorage& reply);
void bookOffer(const toGame::OfferForRent& asked, const fromGame::OfferForRent& reply);
void bookWithdrawal(const fromGame::WithdrawOffer& reply);
void bookRental(const toGame::RentGoods& asked, const fromGame::RentGoods& reply);

}  // namespace solvane
