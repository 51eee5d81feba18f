// Takes health from combatants, shows it, and inflicts bad states. A world that reckons losses itself, or hears them
// from a server, has one.
#pragma once
#include <map>

#include "game/battle/icharacter.h"
#include "platform/base/signal.h"

namespace solvane {

class HurtRules {
  public:
    explicit HurtRules(IGameWorld& world) : world_(world) {}

    static Blow getLossHp(ICharacterCtrl& attacker, ICharacterCtrl& victim, bool spill = false);
    static int strongestLoss(ICharacterCtrl& attacker, ICharacterCtrl& victim);  // by one shell

    // Nobody kills himself with the first two: 1 stays.
    int dropHp(ICharacterCtrl& attacker, ICharacterCtrl& victim, bool spill = false);  // returns the loss
    // What a server or the room's owner has decided; nothing when somebody is missing.
    void dropHpByServer(ICharacterCtrl* attacker, ICharacterCtrl* victim, int loss, bool critical = false);
    void dropHpByChar(ICharacterCtrl& victim, int loss, bool critical = false);
    // With its number there, in this size.
    void dropHpByCharAndSetHPView(ICharacterCtrl& victim, int loss, bool critical, double scale, Point view);

    // "palsy" weakens for two turns, "chain" binds for one.
    void stateOfParalysis(ICharacterCtrl& victim, std::string_view type);
    void clearBadState(ICharacterCtrl& ctrl);  // its turn begins: the state goes on or ends
    // A monster's attack on the local player: the copy server tells the others. attacker, victim, loss, critical
    Signal<int, int, int, bool> monsterAttack;

  private:
    struct State {
        Ref<ICharacterCtrl> who;
        bool palsy = false, chained = false;
        double before[4] = {};  // attributes 0 to 3
    };
    void apply(const ICharacterCtrl* attacker, ICharacterCtrl& victim, int loss);
    void show(ICharacterCtrl& victim, int loss, bool critical, double scale, Point at);
    static Point viewPoint(ICharacterCtrl& victim);
    void recover(State& state);

    IGameWorld& world_;
    std::map<ICharacterCtrl*, State> states_;
    int lastBadState_ = 0;  // turn; one for all fighters: a fresh bad state prolongs every other
};

}  // namespace solvane
