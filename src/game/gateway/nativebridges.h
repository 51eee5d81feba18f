// The kits of a device, by name: accounts, payment, statistics, social platforms. Those of the maker speak through one
// context (Application::kits()). Where there is no such kit every call does nothing and gives "" or false.
#pragma once
#include <cstdint>
#include <string>

#include "platform/base/dispatcher.h"
#include "platform/base/owner.h"
#include "platform/client.h"
#include "platform/native/extension.h"

namespace solvane {

// Once, at launch: starts the statistics, hands links that open the app to their kit, and lets each platform end its
// own session when LoginData::logout() forgets the player.
void startKits();

struct SystemProperties {
    static bool isSupported();  // whether this device has the kits of accounts and payment
    static std::string getOpenUDID();
    static std::string getMacAddress(const std::string& interface);
    static std::string getDeviceName();

    // ---- the maker's account and payment
    struct Purchase {
        std::string amount;  // yuan, without a sign
        std::string sid, type = "1", appid;
        std::string siteMid;  // LoginData::mkSiteMid()
        std::string description;
        std::string host;
    };
    static void kestuPay(const Purchase& purchase);
    // The answer is JSON: isGuest, isLogined, bid. Only the latest call is answered.
    static void kestuLogin(const std::string& key, const std::string& secret, const std::string& app,
                           const std::string& icon, const Callback<const std::string&>& answer);
    static void kestuLogout();

    // ---- the publisher's, edition 2
    // Hears the code and the level of "PellamLoginEvent" (JSON: user_id, username), "PellamLogoutEvent" and
    // "PellamPaymentEvent" from now on, in place of the one given before.
    using Status = Callback<const std::string&, const std::string&>;
    static void pellamInit(const std::string& config, const std::string& notice, const std::string& apiKey,
                           const std::string& sandboxKey, const Status& status);
    static void pellamIosInit(const std::string& clientId, const std::string& secret, const std::string& apiKey,
                              const std::string& state, const std::string& notice, const std::string& config,
                              const Status& status);
    static void pellamLogin();
    static void pellamLogout();
    static void pellamPayment(std::uint32_t mid);
    static void pellamHandleOpenUrl(const std::string& url);
};

// Statistics.
struct UmengApi {
    enum Policy { REALTIME = 0, BATCH = 1, SENDDAILY = 4, SENDWIFIONLY = 5, SEND_INTERVAL = 6, SEND_ON_EXIT = 7 };
    enum Life { ONRESUME = 0, ONPAUSE = 1 };
    static void init(const std::string& key, Policy policy, const std::string& channel);
    static void UMAnalytics(Life state);
    static void setLogSendInterval(double seconds);
    static void beginLogPageView(const std::string& page);
    static void endLogPageView(const std::string& page);
    static void event(const std::string& id);
    static void eventWithLabel(const std::string& id, const std::string& label);
    static void eventWithAccumulation(const std::string& id, int amount);
    static void eventWithLabelAndAccumulation(const std::string& id, const std::string& label, int amount);
    static void beginEvent(const std::string& id);
    static void endEvent(const std::string& id);
    static void beginEventWithLabel(const std::string& id, const std::string& label);
    static void endEventWithLabel(const std::string& id, const std::string& label);
    static void checkUpdate(const std::string& title, const std::string& cancel, const std::string& other);
};

// The microblog login.
class WeiboApi : public Owner {
  public:
    static WeiboApi& instance() { return Client::of<WeiboApi>(); }
    WeiboApi();  // sets it up with the keys of this build
    // Whatever the maker's kits tell, by its code, with the level (std::string).
    Dispatcher events;

    void login();  // answered by the event "sinaweiboDidLogIn"
    void logOut();
    bool isLoggedIn();
    bool isAuthorizeExpired();
    bool isAuthValid();
    void requestWithURL(const std::string& url, const std::string& param, const std::string& method = "POST");
    bool handleOpenUrl(const std::string& url);
    void applicationDidBecomeActive();
};

// The Facebook login of phones. Only the latest call of each kind is answered.
class FacebookKit : public Owner {
  public:
    static FacebookKit& instance() { return Client::of<FacebookKit>(); }
    FacebookKit();
    static bool isSupported();
    void init(const std::string& appId);  // the kit writes a log in a developer's build only
    bool isSessionOpen();
    // Hears whether it was opened, and why not: "" when the player has turned back.
    void openSession(const Callback<bool, const std::string&>& answer);
    void requestMe(const Callback<const std::string&>& answer);  // JSON: id, name, accessToken
    void closeSession();

  private:
    Ref<Extension> kit_;
    Callback<bool, const std::string&> opened_;
    Callback<const std::string&> me_;
};

}  // namespace solvane
