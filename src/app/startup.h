// The way from the launch to the game, and back to the login.
//
//   splash → resources up to date → texts → login → player's data → game
//                    ↑_____________ logout, failed login _____________|
#pragma once
#include <memory>

#include "app/datainit.h"
#include "app/game.h"
#include "app/loadding.h"
#include "game/gateway/loginmanager.h"
#include "game/shell/hooks.h"
#include "platform/native/app.h"

namespace solvane {

class Main : public Owner, public SessionControl {
  public:
    static Main& instance();  // the client's; made by launchGame()

    void begin();  // once, at launch
    void logout() override;
    void restart() override;
    Game* game() const { return game_.get(); }  // none before the first login

  private:
    void showSplash();
    void resourcesReady();
    void askForLogin();
    void loginStateChange(LoginManager::State state);
    void loggedIn();
    void dataState(DataInit::State state);
    void enter();
    void enterAgain();
    void uncover();
    void handleKeys(KeyPress& key);
    void closeSessions();

    Ref<Loadding> loading_;  // none while the game is on the screen
    Ref<Loadding> cover_;    // the last one, which stays until the hall has come up below it
    std::unique_ptr<LoginManager> login_;
    std::unique_ptr<DataInit> data_;
    Ref<Game> game_;
    std::uint32_t lastMid_ = 0;  // who logged in last
};

// Puts the real things in place of the interfaces that the folders below declare, and begins. The client must have been
// launched (platform/native/runtime.h).
void launchGame();

}  // namespace solvane
