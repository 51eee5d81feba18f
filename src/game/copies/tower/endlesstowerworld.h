// "ENDLESSTOWERWORLD": floor after floor of the tower, on the connection that its screen has made. The copy server
// hands out the floors and hears how they went; the fight is this client's. Leads back by "complete".
#pragma once
#include "game/monsters/soloworld.h"
#include "game/net/messages/login.h"
#include "game/net/messages/tower.h"
#include "game/ui/paidstep.h"
#include "game/ui/request.h"

namespace solvane {

class EndlessTowerWorld : public SoloWorld {
  public:
    static constexpr int firstMonsterSeat = 4;

  protected:
    void initialize() override;
    void loaded() override { begin(0.5); }
    void startGame() override;
    void selfAdded(SelfCharacterCtrl& self) override;
    void monstersTurn() override;
    void monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) override;
    void ended(bool win) override;
    void endShown(bool win) override { win ? showTip() : askRelive(); }

  private:
    // ---- floors
    void listen();  // on a new line
    void askFloor();
    void floorLost();
    void reconnect();
    void tryToConnect();
    void onFloor(const fromCopy::TowerMonsters& reply);
    void flushMonsters(int level, const fromCopy::TowerFloor& floor);
    void addMonster(const std::array<int, 8>& record, int seat);
    void showMonsterCount();
    void showTip();
    void onWinAndGoNext(const fromCopy::TowerNext& reply);

    // ---- after a loss
    void askRelive();
    void reliveFree();
    void relivePaid();
    void onFreeRelive(const fromCopy::TowerFreeRelive& reply);
    void onReliveSelf(const fromCopy::TowerRelive& reply);
    void decided(bool isGranted);

    void goBack();  // tells the server how the floor has ended
    void countFloor();

    int level_ = 0;
    fromCopy::TowerFloor floor_;
    bool isWon_ = false;
    bool isCounted_ = true;                           // for the missions
    bool awaitsFloor_ = true, isAskedAgain_ = false;  // for it
    Request request_;                                 // of a floor, or of a line to ask for it
    Callback<const fromCopy::Login&> connected_;
    PaidStep life_{{this, &EndlessTowerWorld::decided}};
};

}  // namespace solvane
