#include "weddings.h"

namespace solvane::standin {

WeddingRules::WeddingRules(Stage& stage) : Feature(stage) {
    onGame(&WeddingRules::propose);
    onGame(&WeddingRules::marry);
    onGame(&WeddingRules::info);
    onGame(&WeddingRules::divorce);
    onGame(&WeddingRules::exchangeRing);
}

void WeddingRules::propose(Link& link, const toGame::Propose& asked) { link.send(fromGame::Propose{asked.uid, 3}); }

void WeddingRules::marry(Link& link, const toGame::Marry&) { link.send(fromGame::Marry{link.uid()}); }

void WeddingRules::info(Link& link, const toGame::WeddingInfo&) { link.send(fromGame::WeddingInfo{link.uid(), 0, -1}); }

void WeddingRules::divorce(Link& link, const toGame::Divorce&) { link.send(fromGame::Divorce{link.uid(), 3}); }

void WeddingRules::exchangeRing(Link& link, const toGame::ExchangeRing&) {
    link.send(fromGame::RingExchanged{link.uid()});
}

}  // namespace solvane::standin
