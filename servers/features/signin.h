// The daily sign-in: a cycle of thirty rewards, one for each day on which the player comes. A VIP gets them twice.
#pragma once
#include "game/data/gatewayrecords.h"
#include "servers/feature.h"

namespace solvane::standin {

class SignInRules : public Feature {
  public:
    explicit SignInRules(Stage& stage);
    void keep(Archive& archive) override { archive("cards", cards_); }

    static constexpr int cycle = 30;
    struct Card {
        int signedDays = 0;  // of this cycle
        int lastDay = 0;     // as World::today
        void keep(Archive& a) { a("signedDays", signedDays)("lastDay", lastDay); }
    };
    Card& card(const Account& account) { return cards_.of(account); }
    SignCalendar record(const Account& account);  // without what the days bring

  private:
    Reward rewardOf(int day) const { return world.reward("sign-in " + std::to_string(day)); }
    Value calendar(Account& account, const Value&);
    Value sign(Account& account, const Value&);
    Value reset(Account& account, const Value& param);

    PerAccount<Card> cards_;
};

}  // namespace solvane::standin
