// What the player can pay with.
#pragma once
#include <cstdint>

#include "platform/base/signal.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

struct Balances;

// Balances never leave 0 … 4294967295: what would, stops there.
class AccountData {
  public:
    static AccountData& instance() { return Client::of<AccountData>(); }
    Signal<> updateSignal;

    std::int64_t gameGold() const { return gameGold_; }    // currency 1
    std::int64_t kestuCoin() const { return kestuCoin_; }  // 3: the paid coin
    std::int64_t freeCoin = 0, aucteCoin = 0;              // 2: coupons; 4

    int revision() const { return revision_; }  // another number after each change

    void setGameGold(std::int64_t amount);
    void setKestuCoin(std::int64_t amount);

    // As a server has told them. All at once, with one signal.
    void updateAccount(const Balances& told);
    void updateAccount(const Value& account);  // the gateway's object
    void updateAccountAry(const Value& list);  // the gateway's list
    void updateKestuCoin(std::int64_t amount);

  private:
    void changed();
    int revision_ = 0, session_ = -1;  // in which they were told last
    std::int64_t gameGold_ = 0, kestuCoin_ = 0;
};

}  // namespace solvane
