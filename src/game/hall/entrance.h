// The way into screens that talk to a battle server: behind the loading picture it fetches their pictures and connects.
// Whoever is refused, or hears nothing for as long as a player waits, stands in the hall again.
#pragma once
#include <string>
#include <vector>

#include "game/ui/screenfiles.h"
#include "game/ui/waiting.h"

namespace solvane {

class BattleEntrance : public Owner {
  public:
    void open(ScreenFiles& files, std::vector<std::string> atlases, Callback<> ready);
    void arrived();  // the screen has all that it needs: the loading picture goes

  private:
    void giveUp();
    void turnBack();
    Waiting waiting_{"connectFail", false};
};

}  // namespace solvane
