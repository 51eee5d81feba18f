#include "game/data/accountdata.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/client.h"

namespace solvane {
namespace {

std::int64_t balance(std::int64_t amount) { return std::clamp<std::int64_t>(amount, 0, 0xFFFFFFFF); }

// Some replies leave balances out: those stay.
void take(const Value& value, std::int64_t& balanceOf) {
    const double amount = asReal(value);
    if (!std::isnan(amount)) balanceOf = static_cast<std::int64_t>(std::clamp(amount, 0.0, 4294967295.0));
}

}  // namespace

AccountData& AccountData::instance() { return Client::of<AccountData>(); }

void AccountData::changed() {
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
void AccountData::setFreeCoin(std::int64_t amount) { freeCoin_ = balance(amount); }
void AccountData::setAucteCoin(std::int64_t amount) { aucteCoin_ = balance(amount); }

void AccountData::updateAccount(const Value& account) {
    take(member(account, "currency"), gameGold_);
    take(member(account, "excertificate"), freeCoin_);
    take(member(account, "kestucurrency"), kestuCoin_);
    take(member(account, "auctecoin"), aucteCoin_);
    changed();
}

void AccountData::updateAccountAry(const Value& list) {
    take(entry(list, 0), gameGold_);
    take(entry(list, 2), freeCoin_);
    take(entry(list, 3), kestuCoin_);
    take(entry(list, 5), aucteCoin_);
    changed();
}

}  // namespace solvane
