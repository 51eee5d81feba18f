// The union's boss. Each union has one a day, at any hour, whose health all its members wear down, each in a fight of
// their own. Unions that have beaten it rank by the time that their members have fought, and may claim a reward once.
#pragma once
#include "game/data/copylist.h"
#include "game/net/messages/unionboss.h"
#include "servers/feature.h"

namespace solvane::standin {

struct Union;

class UnionBossRules : public Feature {
  public:
    explicit UnionBossRules(Stage& stage);
    void keep(Archive& archive) override { archive("sieges", sieges_); }
    void leftCopy(Link& link) override;
    void newDay() override;
    void tick() override;

    static constexpr int secondsOfAFight = 600;

    struct Siege {  // one union's, today
        int damage = 0, seconds = 0;
        bool claimed = false;
        void keep(Archive& a) { a("damage", damage)("seconds", seconds)("claimed", claimed); }
    };
    Siege& siege(int cid) { return sieges_[cid]; }
    int bossHp(int cid);

  private:
    enum Turn { player, monster, loading };  // the first two as UnionFightSwitch tells them
    struct Fight {
        Account* who = nullptr;
        int cid = 0;
        std::uint32_t began = 0;
        RoleAttr attributes{};
        int hp = 0, mostHp = 0;
        Turn turn = loading;
        int turnNumber = 0;    // unique among all fights
        bool isFresh = false;  // the turn has only just been told
        ShotPower power{};     // of the player's last turn
        int dealt = 0;         // and not yet paid for
    };

    // ---- before and after
    void info(Link& link, const toCopy::UnionFightInfo&);
    void start(Link& link, const toCopy::UnionFightStart&);
    void ranks(Link& link, const toCopy::UnionFightRanks&);
    void reward(Link& link, const toCopy::UnionFightReward&);
    fromCopy::UnionFightRanks ranksFor(const Account& account);
    std::vector<Account*> robotsOf(const Union& group);

    // ---- the fight
    void actionComplete(Link& link, const toCopy::UnionFightActionComplete&);
    void bombPoint(Link& link, const toCopy::UnionFightBombPoint& landed);
    void useProp(Link& link, const toCopy::UnionFightUseProp& used);
    void changeWeapon(Link& link, const toCopy::UnionFightChangeWeapon&);
    Fight* fightOf(const Link& link);  // or none
    int wound(int cid, int loss);      // gives what the boss has really lost
    void letRobotsShoot(int cid);
    void bossAttacks(Fight& fight);
    void switchTo(Turn turn, Fight& fight);
    void payContribution(Fight& fight);
    void end(Fight& fight);  // it is gone afterwards
    template <class M, class Which>
    void endAll(const M& message, Which which);
    void endIfBeaten(int cid);
    template <class M>
    void tell(const Fight& fight, const M& message);

    std::vector<int> forces_;                // of the boss's attacks, %
    std::map<int, Siege> sieges_;            // by cid
    std::map<std::uint32_t, Fight> fights_;  // by mid
    int turns_ = 0;
};

}  // namespace solvane::standin
