// What a fight shows and asks of the folders above this one. Each does nothing, or the plainest thing, until src/app
// puts the real one in place (Client::use).
#pragma once
#include <string>
#include <vector>

#include "game/battle/aimarc.h"
#include "game/battle/ibtuilayer.h"
#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

class SelfCharacterCtrl;

class BattleViews {
  public:
    static BattleViews& instance() { return Client::of<BattleViews>(); }
    virtual ~BattleViews() = default;

    // A group that is an IBtUILayer as well.
    virtual Ref<Group> makeUILayer();
    // The sector in which an ant aims. It puts its own picture below the ant's other parts.
    virtual Ref<AimArc> makeAimArc(CharacterCtrl& ctrl) { return make<AimArc>(ctrl); }
    // Rises from its start, fades and leaves by itself once it is on the stage. A loss is positive.
    virtual Ref<Node> makeHpNumber(Point /*start*/, int /*value*/, bool /*isBomb*/) { return nullptr; }
    virtual Ref<Node> makePropIcon(int /*id*/) { return nullptr; }
    // The show of an anger shot, over all of the world; calls when it has gone.
    virtual void playAnger(Group& world, Callback<> done);
    // The clip of victory or defeat, twice, in the middle of the world.
    virtual void playEnd(Group& world, bool win, Callback<> done);
};

// What the player has brought along: skills, props, spare weapons.
struct CarriedSkill {
    int id = 0;
    bool disabled = false;  // used in this turn
};
class BattleLoadout {
  public:
    static BattleLoadout& instance() { return Client::of<BattleLoadout>(); }
    virtual ~BattleLoadout() = default;
    virtual void setUsePlayer(SelfCharacterCtrl* /*ctrl*/) {}  // who gets the weapons that are picked; none at the end
    virtual void initSkillState() {}                           // an own turn begins
    virtual std::vector<CarriedSkill> skills();                // in their order
};

// What the web gateway is told of a fight.
class FightReports {
  public:
    static FightReports& instance() { return Client::of<FightReports>(); }
    virtual ~FightReports() = default;
    virtual void gameLog(const std::string& /*text*/) {}  // a failure
    virtual void useBTProp(int /*id*/) {}
    virtual void apkPromo(int /*type*/) {}
};

}  // namespace solvane
