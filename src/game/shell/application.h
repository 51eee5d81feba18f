// The application around the game: its life in the foreground and background, its version, its alert.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/signal.h"

namespace solvane {

class Extension;

class Application : public Owner {
  public:
    static Application& instance();

    // Begins to follow the system. Once, at launch.
    void init();

    // True when the app has come to the front, false when it has gone to the background; also once at launch. The
    // game's display then runs, or stands still (never on a desktop).
    Signal<bool> active;
    void startDisplay();  // the game's; in the background as soon as the app comes back
    Signal<> exiting;

    // "andorid-0.5-3.7.9-1.14.0": system, texture scale, versions of the resources (package, storage, server), version
    // of the app. The same for the whole run; ask after the resources are up to date.
    const std::string& version();
    static std::string getAppVersionNamber();

    static void log(std::string_view category, std::string_view text);
    static void error(std::string_view category, std::string_view text);

    // A modal alert with one button, or two when the second name isn't "". Every button closes it, then calls its
    // callback if it has one.
    static void systemAlert(const std::string& title, const std::string& message,
                            const std::vector<std::string>& buttonNames,
                            const std::vector<Callback<>>& buttonCallbacks = {});

    static std::string getNetworkName();  // "wifi", "mobile" or "inactive"

    // The one context of the kits that the maker's own extension holds: accounts, payment, statistics, microblog.
    Extension& kits();

  private:
    void activated();
    void deactivated();

    std::string version_;
    Ref<Extension> kits_;
    bool stopped_ = false;  // the game's display, by us
};

}  // namespace solvane
