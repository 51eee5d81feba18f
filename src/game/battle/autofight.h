// Plays the turns of the player at this client, while it is switched on.
#pragma once
#include <vector>

#include "game/battle/icharacter.h"
#include "platform/text/textbox.h"

namespace solvane {

class SelfCharacterCtrl;

class AutoFightManager : public Owner {
  public:
    static AutoFightManager& instance();

    void setBTUILLayer(Group* layer);  // where it says that it plays; none at the end of a fight
    bool isRunning = false;
    void startShoot(SelfCharacterCtrl& ctrl);  // plays this turn; nothing when it is off, or the ant isn't on turn
    void stop();                               // and drops what is still to come in this turn
    void hideCaption();                        // until the next turn that it plays
    // Two seconds later, if it is running: it draws a card by itself.
    void autoTurnPocket(Callback<> draw);

  private:
    std::vector<ICharacter*> targets() const;
    void chooseTarget();
    void stepBack();
    void stepToNext();
    void useGoods();
    void shoot();

    Ref<SelfCharacterCtrl> ctrl_;
    Ref<Node> target_;
    Ref<Group> layer_;
    Ref<TextBox> caption_;
};

}  // namespace solvane
