// "FRESHGAMEWORLD": the first lesson, a fight against a dragon in which every control is used once. Its script fixes
// angles, powers and losses. Raises "complete" after the card has been turned.
#pragma once
#include <memory>

#include "game/monsters/monsterworld.h"
#include "game/progress/tutorial/createweaponbox.h"
#include "game/progress/tutorial/freshcontrols.h"
#include "game/ui/request.h"
#include "game/ui/widgets.h"

namespace solvane {

class FreshGameWorld : public MonsterWorld {
  public:
    bool isTutorial() const override { return true; }
    void dispose() override;

  protected:
    void initialize() override;
    void startGame() override;
    void update(double seconds) override;
    bool isMyCtrl() override { return localController()->isCtrl(); }
    void onPassBtnHandle() override;
    void ownTurnBegun() override;
    void slottingCompleteSignalHandle(int seat, Landing& landing) override;
    void actionCompleteHandle(int seat) override;
    void dieSignalHandle(int seat, const std::string& how) override;
    void monsterAttackHandle(const std::string&, IMonsterCtrl&) override {}  // its loss comes with the turn's end
    void endShown(bool win) override;

  private:
    // ---- the script
    void arm();
    void nextStep();
    void showTip(std::string_view step);
    void layBox(int frameID, Point at);
    void pickUp();
    void packSecondWeapon();

    // ---- turns
    void switchCtrl();
    void playerTurn();
    void dragonTurn();
    void addDragon();
    void refill();

    std::unique_ptr<FreshControls> arrows_;
    Ref<InfoTipBase> infoTip_;
    Ref<CreateWeaponBox> weaponBox_;
    Ref<MonsterCtrl> monsterCtrl_;
    Request weapons_;
    std::size_t stepsTaken_ = 0;
    int round_ = 0;  // turns of the player since the first
    bool isArmed_ = false, isDragonNext_ = false, hasSecondWeapon_ = false;
};

}  // namespace solvane
