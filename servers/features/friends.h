// Lists of friends, and a look at another player.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class FriendRules : public Feature {
  public:
    explicit FriendRules(Stage& stage);
    bool hasCompany(const Account& account) const;  // robots join nobody

  private:
    Value list(Account& a, const Value&);
    Value addFriend(Account& a, const Value& param);
    Value deleteFriend(Account& a, const Value& param);
    Value getMemStatus(Account&, const Value& param);
};

}  // namespace solvane::standin
