// The boss of a team's fight and its helpers, as the server knows them: their health, and what the boss does next.
// Where they stand only the clients know.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "game/data/copylist.h"
#include "game/net/messages/boss.h"
#include "servers/world.h"

namespace solvane::standin {

// Whoever can be hit in a boss fight.
struct Combatant {
    RoleAttr attributes{};
    int hp = 0, mostHp = 0;
};

class BossSide {
  public:
    static constexpr int bossSeat = 4;
    static constexpr int fullTeam = 3;  // for which the tables are made

    BossSide(World& world, const CopyDetailData& stage);

    Combatant* at(int seat);  // or none
    bool isBeaten() const { return monsters_.at(bossSeat).hp <= 0; }
    int living() const;
    std::vector<Spot> spots(const std::string& kind) const;  // the places of the map: "start", "air" …
    std::vector<Spot> spotsOfStates() const;                 // where the spider is as it weakens

    // Chooses skill and target among the living ants, by seat, and takes their health. A blow at one ant is weaker in a
    // team of fewer than three, where it comes round more often. `skill` −1: by the weights of the boss's state.
    fromCopy::BossAttack attack(const std::map<int, Combatant*>& ants, int team, int skill = -1);

  private:
    struct Skill {
        int number = 0, weight = 0, force = 0;  // force: %
        std::string state, hits;                // "hang" … or "any"; "none", "one" or "all"
    };
    void add(int roleid);
    std::string state() const;
    Skill choose(int wanted) const;
    void summon(fromCopy::BossAttack& attack, int count);
    Spot anyOf(const std::string& kind) const;

    World& world_;
    int city_;
    bool isHero_;
    std::map<int, Combatant> monsters_;  // by seat; the dead stay
    std::vector<Skill> skills_;
    std::map<std::string, std::vector<Spot>> places_;
};

}  // namespace solvane::standin
