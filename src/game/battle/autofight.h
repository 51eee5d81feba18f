// Plays the turns of the player at this client, while it is switched on.
#pragma once
#include <vector>

#include "game/battle/core/planeroute.h"
#include "game/battle/icharacter.h"
#include "platform/base/signal.h"
#include "platform/text/textbox.h"
#include "platform/tween/clocked.h"

namespace solvane {

class SelfCharacterCtrl;

class AutoFightManager : public Owner, public Clocked {
  public:
    static AutoFightManager& instance();

    void setBTUILLayer(Group* layer);  // where it says that it plays; none at the end of a fight
    bool isRunning = false;
    void startShoot(SelfCharacterCtrl& ctrl);  // plays this turn; nothing when it is off, or the ant isn't on turn
    Signal<> plays;                            // such a turn has begun
    void stop();                               // and drops what is still to come in this turn
    void hideCaption();                        // until the next turn that it plays
    // Two seconds later, if it is running: it draws a card by itself.
    void autoTurnPocket(Callback<> draw);

    void advance(double seconds) override;  // thinks about the next flight

  private:
    std::vector<ICharacter*> targets() const;
    void chooseTarget();
    void stepBack();
    void stepToEgg();
    std::vector<Point> eggs() const;
    void dropSteps();
    void useGoods();
    void shoot();

    Ref<SelfCharacterCtrl> ctrl_;
    Ref<Node> target_;
    std::optional<PlaneRoute> route_;  // of an ant that flies, once it has taken its steps
    Ref<Group> layer_;
    Ref<TextBox> caption_;
};

}  // namespace solvane
