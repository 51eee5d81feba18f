// What is decided outside of the code: for a build, and for one run of it.
#pragma once
#include <map>
#include <memory>
#include <string>

namespace solvane {

// Tests and tools change it freely before they use what depends on it:
//
//     Settings::instance().edition = 2;
//
// A run takes its values from the text file "settings.json" of the package (members named as the fields below, `keys`
// an object), then from the environment: SOLVANE_WEB, SOLVANE_EDITION, SOLVANE_GROUP, SOLVANE_DEBUG=1, SOLVANE_LOCAL=1.
struct Settings {
    static Settings& instance();
    static std::unique_ptr<Settings> makeDefault();

    int edition = 3;     // 1 Chinese, 2 Vietnamese, 3 Indonesian
    bool debug = false;  // a developer's build: alerts inside the game, remembered logins, all levels open
    bool local = false;  // against test servers
    int group = 1;       // of servers, to which this build belongs

    std::string web;           // root of the gateway and the resource server, with "/" at its end
    std::string activityPage;  // up to its query
    std::string fanPage;       // of the edition; "" = none
    std::string supportMail;   // address
    std::string storeAndroid;  // pages of the app in the stores; "" = none
    std::string storeIos;
    // Keys of other companies' kits, by name: "umengKey", "weiboAppKey", "weiboAppSecret", "weiboRURL", and the channel
    // keys under their site version. Never log them.
    std::map<std::string, std::string> keys;
};

}  // namespace solvane
