// The login: its screen, the ways to say who the player is, and the way from there to a member's number and session.
//
//     login.stateSignal.add(this, &Main::loginStateChange);
//     login.login();  // whenever the resources are up to date
//
// Whatever fails tells the player, forgets the login and asks SessionControl::restart() for a new start, after which
// login() shows the screen again.
//
// Settings: "loginSalt" signs the request, as the login page checks it; "deviceIdArgument", "debugUser"; of the
// platforms "facebookAppId", "makerKey", "makerSecret", "makerIcon", "pellamConfig", "pellamAndroidKey",
// "pellamClientId", "pellamClientSecret", "pellamIosKey".
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/native/form.h"

namespace solvane {

class MCButton;

class LoginManager : public Owner {
  public:
    LoginManager();  // after the texts have been read
    ~LoginManager() override;

    enum State {
        STATE_START,     // a request is under way: time for removeToStage()
        STATE_COMPLETE,  // LoginData holds mid and key: the manager can go
    };
    Signal<State> stateSignal;

    // Logs in again without the screen when this is possible, else shows it.
    void login();
    void addToStage();
    void removeToStage();
    bool isShown() const;

  private:
    using Action = void (LoginManager::*)();
    struct Entry {
        Ref<MCButton> button;
        Action action;
    };
    struct Identity {
        std::string sid, name;
    };
    void addButton(std::string_view name, Action action);
    bool loginAgain();

    void deviceLogin();
    void makerLogin();
    void onMaker(const std::string& answer);
    void microblogLogin();
    void onMicroblog(const std::string& answer);
    void onMicroblogUser(const std::string& answer);
    void publisherLogin();
    void initPublisher();
    void onPublisher(const std::string& code, const std::string& level);
    void facebookLogin();
    void onFacebookSession(bool success, const std::string& error);
    void onFacebookUser(const std::string& user);

    void sidToMid(const Identity& who, int method, const std::string& token = "");
    void onMember(std::uint32_t mid, const std::string& key);

    static Identity deviceIdentity();

    Ref<NativeForm> form_;
    std::vector<Entry> buttons_;
    bool publisherReady_ = false;
    bool asking_ = false;  // the login page: one request at a time
};

}  // namespace solvane
