// Finds a server of a kind through the game server and connects the session to it.
#pragma once
#include "game/net/messages/login.h"
#include "game/net/session.h"

namespace solvane {

class ServerManager : public Owner {
  public:
    static ServerManager& instance();

    // Connects the battle session and logs in. At once, with an empty result, when it is connected already. A refusal
    // has been shown and the session closed when `fail` hears of it; a server that can't be reached leads to the hall.
    void connectBattle(Reply<fromBattle::Login> success, Reply<fromBattle::Login> fail = {});
    void giveUpBattle();  // whatever of connectBattle() is still under way leads to nothing

    // Connects the copy session to a server of this type (a ServerData::svtype): `serverType` is what the session then
    // holds as its own.
    void connectCopy(int type, int serverType, Reply<fromCopy::Login> loggedIn = {});

  private:
    void onBattleLogin(const fromBattle::Login& result);

    Reply<fromBattle::Login> success_, fail_;  // of the latest call
};

}  // namespace solvane
