// A world in which a fight takes place, as combatants, shells, monsters and the controls reach it.
#pragma once

namespace solvane {

class BattleScene;
class IBtUILayer;
class SelfCharacterCtrl;

class IGameWorld {
  public:
    virtual BattleScene& scene() = 0;                  // map, layers, camera
    virtual IBtUILayer& UILayer() = 0;                 // the controls and boxes over the fight
    virtual SelfCharacterCtrl* localController() = 0;  // none before the local player has joined
    virtual void addHp(int seat, int amount) = 0;      // heals whoever sits there
    virtual int totalCDCount() const = 0;              // turns so far; bad states count by them
    // The local player has another weapon in hand; tells the other players, where there are any.
    virtual void reportWeaponChange() {}

    // ---- what kind of fight it is
    virtual bool relaysLandings() const { return false; }  // other players' shells land where their client says
    virtual bool isVersus() const { return false; }        // against players, or robots in their place
    virtual bool isTutorial() const { return false; }
    virtual bool allowsAutoFight() const { return !isVersus() && !isTutorial(); }
    virtual bool autoFightStepsBack() const { return true; }

  protected:
    ~IGameWorld() = default;
};

}  // namespace solvane
