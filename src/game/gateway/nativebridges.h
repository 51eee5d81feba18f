// The kits of the device's maker, by name: accounts, payment, statistics, microblog. All speak through one context
// (Application::kits()). Where there is no such kit every call does nothing and gives "" or false.
#pragma once

#include <cstdint>
#include <string>

#include "platform/base/dispatcher.h"
#include "platform/base/owner.h"

namespace solvane {

struct SystemProperties {
    using Status = Callback<const std::string&, const std::string&>;  // code, level

    static std::string getOpenUDID();
    static std::string getMacAddress(const std::string& interface);
    static std::string getDeviceName();

    // ---- the maker's account and payment
    // Amount in yuan, without a sign.
    static void kestuPay(const std::string& amount, const std::string& sid, const std::string& type,
                         const std::string& appid, const std::string& siteMid, const std::string& description,
                         const std::string& host);
    // The answer is JSON: isGuest, isLogined, bid. A second call before it replaces the first one's callback.
    static void kestuLogin(const std::string& key, const std::string& secret, const std::string& app,
                           const std::string& icon, Callback<const std::string&> answer);
    static void kestuLogout();

    // ---- the publisher's, edition 2
    // The callback hears "PellamLoginEvent" (JSON: user_id, username), "PellamLogoutEvent" and "PellamPaymentEvent"
    // from now on; that of the latest set-up alone.
    static void pellamInit(const std::string& config, const std::string& notice, const std::string& apiKey,
                           const std::string& sandboxKey, Status status);
    static void pellamIosInit(const std::string& clientId, const std::string& secret, const std::string& apiKey,
                              const std::string& state, const std::string& notice, const std::string& config,
                              Status status);
    static void pellamLogin();
    static void pellamLogout();
    static void pellamPayment(std::uint32_t mid);
    static void pellamHandleOpenUrl(const std::string& url);
};

// Statistics.
struct UmengApi {
    enum Policy { REALTIME = 0, BATCH = 1, SENDDAILY = 4, SENDWIFIONLY = 5, SEND_INTERVAL = 6, SEND_ON_EXIT = 7 };
    static void init(const std::string& key, Policy policy, const std::string& channel);
};

// The microblog login. Everything that the kits tell comes out of `events` too: its code with its level (std::string).
class WeiboApi : public Owner {
  public:
    static WeiboApi& instance();  // set up with the keys of this build
    WeiboApi();
    Dispatcher events;

    void logOut();
    bool handleOpenUrl(const std::string& url);
};

// The Facebook login of phones.
struct FacebookKit {
    static bool isSupported();
    static void init(const std::string& appId);  // its own log speaks in a developer's build only
    static bool isSessionOpen();
    // Success, and why not: "" when the player has turned back.
    static void openSession(Callback<bool, const std::string&> answer);
    static void requestUser(Callback<const std::string&> answer);  // JSON: id, name, accessToken
    static void closeSession();
};

// Lets each platform end its own session when LoginData::logout() forgets the player. Once, at launch.
void followLogout();

}  // namespace solvane
