// What is decided outside of the code: for a build, and for one run of it.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/client.h"

namespace solvane {

// A run takes its values from "settings.json" in the package (an object of texts and numbers under the names below),
// then from the environment: SOLVANE_WEB, SOLVANE_EDITION, SOLVANE_GROUP, SOLVANE_DEBUG=1, SOLVANE_LOCAL=1. Tests
// change it freely before they use what depends on it: Settings::instance().edition = 2.
struct Settings {
    static Settings& instance() { return Client::of<Settings>(); }
    static std::unique_ptr<Settings> makeDefault();

    int edition = 3;     // 1 Chinese, 2 Vietnamese, 3 Indonesian
    bool debug = false;  // a developer's build: alerts inside the game, remembered logins, all levels open
    bool local = false;  // against test servers
    int group = 1;       // of servers, to which this build belongs
    std::string web = "http://localhost:8080/";  // under which gateway, resources and pages lie; ends in "/"

    // Everything else, by name. Keys of other companies' kits, never to be logged: "umengKey", "weiboAppKey",
    // "weiboAppSecret", "weiboRURL", "channelKey" + site version. Addresses, where they don't lie under `web`:
    // "fanPage", "storeAndroid", "storeIos" and "activityPage", each + edition, and "supportMail".
    std::map<std::string, std::string, std::less<>> texts;
    std::string text(std::string_view name, std::string_view otherwise = "") const;
};

}  // namespace solvane
