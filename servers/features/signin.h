// The daily sign-in. Its calendar is empty yet.
#pragma once
#include "servers/feature.h"

namespace solvane::standin {

class SignInRules : public Feature {
  public:
    explicit SignInRules(Stage& stage);

  private:
    Value calendar(Account&, const Value&);
};

}  // namespace solvane::standin
