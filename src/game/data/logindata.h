// Whose session this is.
#pragma once
#include <cstdint>
#include <string>

#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

class LoginData {
  public:
    enum Method { none = 0, device = 1, weibo = 2, maker = 3, publisher = 4, facebook = 5 };
    static LoginData& instance() { return Client::of<LoginData>(); }

    std::uint32_t mid = 0;   // number of the member; 0 = nobody is logged in
    int session = 0;         // another number after every login and log-out
    std::string key;         // of the session; goes with every request, never into a log
    int method = none;       // how the player logs in
    std::string sid;         // who the player is there
    std::string assesToken;  // of a social platform. Only in memory: devices give us no protected store for it

    void init();  // once, at launch: a developer's build remembers the last player
    void setSidAndMethod(const std::string& sid, int method, const std::string& assesToken = "");
    void login(std::uint32_t mid, const std::string& key);
    // Forgets everything. First `platformLogout` lets the platform of this method (a Method) end its own session.
    void logout();
    Signal<int> platformLogout;

    bool isLogin() const { return !sid.empty() && method != none; }
    std::string mkSiteMid() const;  // the player's id for payments, 32 hex digits
    bool isFirstLogin();            // true once on this device
};

}  // namespace solvane
