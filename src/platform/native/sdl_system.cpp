// The device by way of SDL2.
#include <SDL.h>

#include <algorithm>

#if defined(__unix__) || defined(__APPLE__)
#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>
#endif

#include "platform/base/log.h"
#include "platform/native/app.h"

namespace solvane {
namespace {

#if defined(__unix__) || defined(__APPLE__)
// Names such as wlan0 or wlp3s0 pass at once; any other counts as wireless if Linux keeps a
// wireless directory for it.
bool isWireless(const std::string& name) {
    return name.starts_with("wl") || access(("/sys/class/net/" + name + "/wireless").c_str(), F_OK) == 0;
}

// Empty for a missing address and for families other than IPv4 and IPv6, as the buffer starts out
// empty.
std::string addressOf(const sockaddr* address) {
    char text[INET6_ADDRSTRLEN] = "";
    if (address && address->sa_family == AF_INET) {
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(address)->sin_addr, text, sizeof text);
    } else if (address && address->sa_family == AF_INET6) {
        inet_ntop(AF_INET6, &reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr, text, sizeof text);
    }
    return text;
}

// The system lists an interface once for each address, so entries of one name are merged; `names`
// and `found` keep the same order. No value means that the system couldn't be asked, an empty list
// that there is only loopback or nothing.
std::optional<std::vector<NetworkInterface>> listInterfaces() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return std::nullopt;
    std::vector<std::string> names;
    std::vector<NetworkInterface> found;
    for (ifaddrs* at = all; at; at = at->ifa_next) {
        if (at->ifa_flags & IFF_LOOPBACK) continue;
        auto known = std::find(names.begin(), names.end(), at->ifa_name);
        if (known == names.end()) {
            names.push_back(at->ifa_name);
            constexpr unsigned working = IFF_UP | IFF_RUNNING;
            found.push_back(
                {(at->ifa_flags & working) == working, isWireless(at->ifa_name) ? "WIFI" : at->ifa_name, ""});
            // push_back() may have moved the names, which makes the old iterator invalid.
            known = names.end() - 1;
        }
        std::string& address = found[known - names.begin()].address;
        // The first readable address stays. On Linux an entry without an IP address often comes
        // first; it leaves the text empty for the next one to fill.
        if (address.empty()) address = addressOf(at->ifa_addr);
    }
    freeifaddrs(all);
    return found;
}
#else
std::optional<std::vector<NetworkInterface>> listInterfaces() { return std::nullopt; }
#endif

class SdlSystem : public NativeSystem {
  public:
    std::string maker() override { return SDL_GetPlatform(); }
    double shorterSide() override {
        SDL_DisplayMode screen{};
        float dotsPerInch = 0;
        if (SDL_GetDesktopDisplayMode(0, &screen) != 0 || SDL_GetDisplayDPI(0, &dotsPerInch, nullptr, nullptr) != 0) {
            return 0;
        }
        // 1080 pixels at 320 dots per inch give 540. When the size or the density is unknown the
        // result is 0, which also avoids dividing by it.
        return std::min(screen.w, screen.h) * 160 / dotsPerInch;
    }
    void keepAwake(bool on) override { on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
    std::optional<std::vector<NetworkInterface>> networkInterfaces() override { return listInterfaces(); }
    bool openAddress(const std::string& address) override {
        if (SDL_OpenURL(address.c_str()) == 0) return true;
        logLine(LogLevel::error, "native", "nothing opens " + address + ": " + SDL_GetError());
        return false;
    }
};

}  // namespace

std::unique_ptr<NativeSystem> NativeSystem::makeDefault() { return std::make_unique<SdlSystem>(); }

}  // namespace solvane
