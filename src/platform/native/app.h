// The application as the operating system sees it: its life, the device and its keys.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

enum class DeviceKind { desktop, ios, android };
// From the text in which a system names itself: "Windows", "Mac" or "Linux" in it mean a desktop, "iOS" an iPhone or
// iPad; all else counts as Android.
DeviceKind deviceKind(std::string_view maker);

// A key going down. Letters and digits have the code of their upper-case character.
struct KeyPress {
    int code = 0;
    bool control = false;  // or command

    void preventDefault() { prevented = true; }  // the system does nothing on its own account
    void stop() { stopped = true; }              // later listeners don't hear of it
    bool prevented = false, stopped = false;

    static constexpr int backspace = 8, tab = 9, enter = 13, escape = 27, end = 35, home = 36, left = 37, up = 38,
                         right = 39, down = 40, del = 46, back = 0x01000016;
};

struct NetworkInterface {
    bool active = false;
    std::string displayName;  // "WIFI" for a wireless one
    std::string address;      // the first; "" when it has none
};

class NativeApp {
  public:
    static NativeApp& instance() { return Client::of<NativeApp>(); }

    // ---- life, heard between frames
    Signal<> activated;    // also once at launch
    Signal<> deactivated;  // in the background, or the window has lost the focus
    Signal<> exiting;
    Signal<const std::vector<std::string>&> invoked;  // opened with arguments, such as a link back from a web page
    // Raises `exiting` and ends the main loop after this pass.
    void exit();

    // Every key that goes down, in order of adding: whoever needs one for itself detaches the others for a while. Texts
    // are typed through the Keyboard.
    Signal<KeyPress&> keyDown;

    // ---- the device
    DeviceKind device();
    bool isDesktop() { return device() == DeviceKind::desktop; }
    bool isIos() { return device() == DeviceKind::ios; }
    bool isAndroid() { return !isIos(); }  // true on desktops too
    // The shorter side measures at least 600 density points.
    bool isTablet();
    void keepAwake(bool on);  // no dimming, no screen lock
    // In order of the system; none when it can't list them.
    std::optional<std::vector<NetworkInterface>> networkInterfaces();
    // Hands an address to the browser, the store or the mail program. False when nothing takes it.
    bool openAddress(const std::string& address);
    // The same for one that a server or an update has told: it may lead to the web or a store, and nowhere else.
    bool openPage(const std::string& address);
    std::string version() const;  // of the application, "a.b.c"

    // For the system's events and for tests that play them.
    void activate();    // twice in a row counts once
    void deactivate();  // likewise
    bool isActive() const { return active_; }
    void invoke(const std::vector<std::string>& arguments) { invoked.dispatch(arguments); }
    bool press(KeyPress key);  // returns whether the default action was prevented

  private:
    bool active_ = false, exited_ = false;
};

// ---- The system below. Client::use<NativeSystem>(…) puts another one in its place.

class NativeSystem {
  public:
    virtual ~NativeSystem() = default;
    virtual std::string maker() = 0;
    virtual double shorterSide() = 0;  // density points
    virtual void keepAwake(bool on) = 0;
    virtual std::optional<std::vector<NetworkInterface>> networkInterfaces() = 0;
    virtual bool openAddress(const std::string& address) = 0;
    static std::unique_ptr<NativeSystem> makeDefault();  // the real one
};

// A device that a test makes up. It opens nothing and remembers what it was asked for.
class ScriptedSystem : public NativeSystem {
  public:
    std::string maker() override { return makerText; }
    double shorterSide() override { return shorter; }
    void keepAwake(bool on) override { awake = on; }
    std::optional<std::vector<NetworkInterface>> networkInterfaces() override { return interfaces; }
    bool openAddress(const std::string& address) override;

    std::string makerText = "Linux";
    double shorter = 768;
    bool awake = false;
    std::optional<std::vector<NetworkInterface>> interfaces;
    std::vector<std::string> opened;
};

}  // namespace solvane
