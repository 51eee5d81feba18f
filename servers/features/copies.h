// Stages: the stars that players have won, the prizes of those fought alone, and coming back to life.
#pragma once
#include "game/net/messages/boss.h"
#include "servers/feature.h"

namespace solvane::standin {

class CopyRules : public Feature {
  public:
    explicit CopyRules(Stage& stage);
    void keep(Archive& archive) override { archive("players", players_); }
    void furnish(Account& account) override;  // three stars on every stage below its level
    void did(Account& account, const Deed& deed) override;
    void newDay() override;

    std::map<int, int>& stars(const Account& account) { return players_.of(account).stars; }  // the best, by stage
    bool isOpen(const Account& account, int stage);                                           // on the client's map
    bool isForTeams(int stage) const { return stages_.at(stage).isBoss; }

    int freeRelives(const Account& account);  // left today
    // Takes the coins for the next relive of this stage: 5, 10, 15 …; false when there aren't as many.
    bool payRelive(Account& account);

  private:
    struct StageFacts {
        int city = 0, level = 0;
        bool isHero = false, isBoss = false;
    };
    struct Player {
        std::map<int, int> stars;
        int freeRelivesUsed = 0;  // today
        int relives = 0;          // in the stage begun last, free ones too
        void keep(Archive& a) { a("stars", stars)("freeRelivesUsed", freeRelivesUsed); }
    };

    void reliveInNormal(Link& link, const toCopy::ReliveInNormal&);
    void freeReliveTimes(Link& link, const toCopy::FreeReliveTimes&);
    void useFreeRelive(Link& link, const toCopy::UseFreeRelive& asked);
    Value getCopyGrade(Account& account, const Value&);
    Value getMobileCopyPrize(Account& account, const Value& param);
    Value pay(Account& account, const StageFacts& stage);
    std::vector<ItemCount> prizesOf(const Account& account, const StageFacts& stage);

    std::map<int, StageFacts> stages_;
    PerAccount<Player> players_;
};

}  // namespace solvane::standin
