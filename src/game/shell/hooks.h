// What the lower folders ask of those above them. Each does nothing until src/app puts the real one in place
// (Client::use); tests put in their own.
#pragma once
#include <string>
#include <string_view>

#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

class Group;

// Tells the player something. Texts are shown as they are.
class Notifier {
  public:
    static Notifier& instance() { return Client::of<Notifier>(); }
    virtual ~Notifier() = default;
    virtual void toast(const std::string& /*text*/) {}
    // Stays until it is hidden, takes all touches and drops every other toast: the connection is being made again.
    virtual void sticky(const std::string& /*text*/) {}
    virtual void hideSticky() {}
    virtual void question(const std::string& /*text*/, Callback<> /*yes*/, Callback<> /*no*/ = {}) {}
};

void toastByLang(std::string_view key);  // the same, with the text of this key

// Ends the session and goes back to the login.
class SessionControl {
  public:
    static SessionControl& instance() { return Client::of<SessionControl>(); }
    virtual ~SessionControl() = default;
    virtual void logout() {}   // forgets the player, then as restart()
    virtual void restart() {}  // resources up to date, then the login
    // A player is in the game, and the first screen follows. The log-out before has dropped all that was bound on the
    // game server: who hears its pushes binds them here, each time.
    Signal<> entered;
    // The game server is connected for a login and has said nothing yet. For pushes that follow the login at once.
    Signal<> connected;
    // Somebody else than the last player has logged in, and nothing of theirs is known yet: forget the last one's.
    Signal<> accountChanged;
};

// Hears of windows that come onto the stage and leave it: the guide waits while one covers the screen.
class WindowObserver {
  public:
    static WindowObserver& instance() { return Client::of<WindowObserver>(); }
    virtual ~WindowObserver() = default;
    virtual void opened(Group& /*window*/) {}
    virtual void closed(Group& /*window*/) {}
};

// The picture that covers the game while a screen loads or waits for a server.
class LoadingOverlay {
  public:
    static LoadingOverlay& instance() { return Client::of<LoadingOverlay>(); }
    virtual ~LoadingOverlay() = default;
    virtual void showLoading() {}
    virtual void showLoadingRatio(double /*ratio*/) {}  // 0 … 1
    virtual void hiddenLoading() {}
    virtual bool isShow() { return false; }
};

}  // namespace solvane
