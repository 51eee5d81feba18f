#include "exchange.h"

namespace solvane::standin {

ExchangeRules::ExchangeRules(Stage& stage) : Feature(stage) { onGame(&ExchangeRules::exchange); }

void ExchangeRules::exchange(Link& link, const toGame::Exchange&) { link.send(fromGame::Exchange{}); }

}  // namespace solvane::standin
