// Finds a server of a kind through the game server and connects the session to it.
#pragma once
#include "game/data/allroomdata.h"
#include "game/net/baseserver.h"
#include "game/net/messages/login.h"
#include "platform/client.h"

namespace solvane {

class ServerManager : public Owner {
  public:
    // Types of servers.
    static constexpr int BATTLE = 1, DUPLICATE = 3, ENDLESS = 21, UNION_BOSS = 22;

    static ServerManager& instance() { return Client::of<ServerManager>(); }

    // Whoever leaves rooms, fights and copies, by whatever door, gives up line and seat: each screen keeps that on
    // which it lives. Any other would only be forgotten, until its loss took the player away.
    enum class Line { no, battle, copy };
    void keepOnly(Line line);

    // Connects the battle session and logs in: at the server with this number, or at any. At once, with an empty
    // result, when it is connected there already. A refusal has been shown and the session closed when `fail` hears of
    // it; a server that can't be reached leads to the hall.
    void connectServer(Reply<fromBattle::Login> success, Reply<fromBattle::Login> fail = {}, int serverId = 0);
    void giveUpBattle();       // whatever of connectServer() is still under way leads to nothing
    int battleServer() const;  // the number of the one at which the battle session is; 0 = at none

    // Connects the copy session anew, to a server of this type (DUPLICATE …), with this way back. `loggedIn` hears any
    // answer to the login, or that the server can't be reached; a refusal is silence, so wait with an end. Where there
    // is no server of this type, its `lost` is all that happens.
    void connectCopy(int type, Reply<fromCopy::Login> loggedIn = {}, std::string wayBack = "HALL");
    // Closes the copy session and forgets its bindings. Whatever of connectCopy() is still under way, and a way back
    // that is pending, lead to nothing.
    void giveUpCopy();
    int copyType() const;  // of the server at which the copy session is; 0 = at none

  private:
    void findServer(int type, Owner& asker, Callback<const ServerData&> found);
    void lookUp(int serverId, Owner& asker, Callback<const ServerData&> found);
    void connectBattle(const ServerData& server);
    void onBattleLogin(const fromBattle::Login& result);

    Reply<fromBattle::Login> success_, fail_;  // of the latest call
    Owner copyAsker_;                          // which copy server it is
    int copyType_ = 0, battleId_ = 0;
};

}  // namespace solvane
