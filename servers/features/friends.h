// Lists of friends, and a look at another player.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class FriendRules : public Feature {
  public:
    explicit FriendRules(Stage& stage);

  private:
    Value list(Account& a, const Value&);
    Value addFriend(Account& a, const Value& param);
    Value deleteFriend(Account& a, const Value& param);
    Value getMemStatus(Account&, const Value& param);
};

}  // namespace solvane::standin
