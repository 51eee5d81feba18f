/*
 * Keeps the balances within their range and tells listeners of changes. Whatever form a server's
 * answer has, it ends in one updateAccount, which takes all balances before it signals.
 */
#include "game/data/accountdata.h"

#include <algorithm>

#include "game/data/gatewayrecords.h"
#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/data/valuewire.h"

namespace solvane {
namespace {

std::int64_t balance(std::int64_t amount) { return std::clamp<std::int64_t>(amount, 0, 0xFFFFFFFF); }

// Some replies leave balances out: those stay.
void take(const std::optional<double>& amount, std::int64_t& balanceOf) {
    // Limited while still a double, because casting one that doesn't fit is undefined: −5 becomes
    // 0, 5e9 becomes 4294967295.
    if (amount) balanceOf = static_cast<std::int64_t>(std::clamp(*amount, 0.0, 4294967295.0));
}

}  // namespace

void AccountData::changed() {
    // Raised before the signal, so listeners already see the new number.
    ++revision_;
    updateSignal.dispatch();
}

void AccountData::setGameGold(std::int64_t amount) {
    gameGold_ = balance(amount);
    changed();
}
void AccountData::setKestuCoin(std::int64_t amount) {
    kestuCoin_ = balance(amount);
    changed();
}

void AccountData::updateAccount(const Balances& told) {
    const int session = LoginData::instance().session;
    // False for the first answer of a session: a balance left from the session before says nothing
    // about a purchase. Within one session, 40 rising to 90 marks the level stale, 90 falling to
    // 40 doesn't.
    const bool isKnown = std::exchange(session_, session) == session;
    const std::int64_t before = kestuCoin_;
    take(told.gold, gameGold_);
    take(told.freeCoin, freeCoin);
    take(told.kestuCoin, kestuCoin_);
    take(told.aucteCoin, aucteCoin);
    changed();
    // Some may have been bought, whatever the answer is about. The start asks for the level by itself.
    if (isKnown && kestuCoin_ > before) PendingChanges::instance().markStale(Holding::vip);
}

void AccountData::updateAccount(const Value& account) { updateAccount(readValue<Balances>(account)); }
void AccountData::updateAccountAry(const Value& list) { updateAccount(readValue<BalanceList>(list)); }
void AccountData::updateKestuCoin(std::int64_t amount) {
    updateAccount(Balances{.kestuCoin = static_cast<double>(amount)});
}

}  // namespace solvane
