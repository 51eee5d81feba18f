// Coins for money, of which none is taken.
#pragma once
#include <set>

#include "servers/feature.h"

namespace solvane::standin {

class PaymentRules : public Feature {
  public:
    explicit PaymentRules(Stage& stage);
    void keep(Archive& archive) override { archive("orders", orders_)("paid", paid_); }

  private:
    WebReply listProducts(const WebRequest& request);
    WebReply createOrder(const WebRequest& request);
    WebReply checkOrder(const WebRequest& request);

    int orders_ = 0;
    std::set<std::string> paid_;  // orders whose coins have been given
};

}  // namespace solvane::standin
