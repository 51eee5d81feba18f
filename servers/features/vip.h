// VIP levels by the coins bought in all, the gift of each, and free automatic fights.
#pragma once
#include <set>

#include "game/net/messages/directory.h"
#include "servers/feature.h"

namespace solvane::standin {

class VipRules : public Feature {
  public:
    explicit VipRules(Stage& stage);
    void keep(Archive& archive) override { archive("players", players_); }
    void did(Account& account, const Deed& deed) override;
    void newDay() override;

    int autoFightsLeft(const Account& account);  // free ones, today

  private:
    struct Player {
        int paid = 0;
        std::set<int> giftsTaken;  // levels
        int autoFightsUsed = 0;    // today
        void keep(Archive& a) { a("paid", paid)("giftsTaken", giftsTaken)("autoFightsUsed", autoFightsUsed); }
    };

    int paid(const Account& account);  // an ant that began at a VIP level counts as having paid for it
    bool mayTakeGift(const Account& account, int level);

    void level(Link& link, const toGame::VipLevel& asked);
    void view(Link& link, const toGame::VipView& asked);
    void gifts(Link& link, const toGame::VipGifts& asked);
    void autoFightTimes(Link& link, const toGame::AutoFightTimes&);
    void useAutoFight(Link& link, const toGame::UseAutoFight&);

    PerAccount<Player> players_;
};

}  // namespace solvane::standin
