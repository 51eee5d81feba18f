// "ENDLESSTOWER": how far the player has climbed the tower, and the way into its next floor. It connects the copy
// server behind the loading picture; whoever hears nothing for as long as a player waits stands in the hall again.
// Leads back by "complete", into the fight by "showFight".
#pragma once
#include "game/copies/tower/floorboxes.h"
#include "game/net/messages/tower.h"
#include "game/ui/hooks.h"
#include "game/ui/request.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

class EndlessTowerScreen : public UIExportScreen, public IGuideProcess {
  public:
    void guideProcess(std::string_view step = {}) override;
    void dispose() override;

  protected:
    void initialize() override;

  private:
    // ---- the way in
    void connect(bool isBackFromFight);
    void askState();
    void onState(const fromCopy::TowerData& state);

    // ---- the view
    void build();
    void show(const fromCopy::TowerData& state);
    void showFloor(int reached, int giftFloor);
    void showTries();

    // ---- its buttons
    std::int64_t priceOfFlight() const;
    void askFly();
    void fly(std::int64_t price);
    void onFlown(const fromCopy::FlyToTop& reply);
    void askBuyTime();
    void buyTime(int price);
    void fight();
    void enterWorld();

    int floor_ = 0;
    bool isBuilt_ = false;
    FloorBoxes boxes_;
    Waiting connecting_{"copyGameConnetFaile", false};
    Request request_;
};

}  // namespace solvane
