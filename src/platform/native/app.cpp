/*
 * Turns events of the system into signals and passes questions about the device to the client's
 * NativeSystem. Activation, deactivation and exit are raised only when the state really changes,
 * while every key press is.
 */
#include "platform/native/app.h"

#include <algorithm>

#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

// The first match wins and case counts: a text with both "Mac" and "iOS" in it means a desktop.
DeviceKind deviceKind(std::string_view maker) {
    for (const char* desktop : {"Windows", "Mac", "Linux"}) {
        if (maker.find(desktop) != std::string_view::npos) return DeviceKind::desktop;
    }
    return maker.find("iOS") != std::string_view::npos ? DeviceKind::ios : DeviceKind::android;
}

static NativeSystem& systemBelow() { return Client::of<NativeSystem>(); }

void NativeApp::exit() {
    // Set before the listeners run, so one that calls exit() again returns here instead of
    // starting another round.
    if (std::exchange(exited_, true)) return;
    exiting.dispatch();
    FrameLoop::instance().quit();
}

void NativeApp::activate() {
    if (!std::exchange(active_, true)) activated.dispatch();
}

void NativeApp::deactivate() {
    if (std::exchange(active_, false)) deactivated.dispatch();
}

bool NativeApp::press(KeyPress key) {
    // A key is the player's own act, so listeners may do what needs his asking.
    FrameLoop::instance().isAsked = true;
    keyDown.dispatch(key);
    return key.prevented;
}

DeviceKind NativeApp::device() { return deviceKind(systemBelow().maker()); }
bool NativeApp::isTablet() { return !isDesktop() && systemBelow().shorterSide() >= 600; }
void NativeApp::keepAwake(bool on) { systemBelow().keepAwake(on); }
std::optional<std::vector<NetworkInterface>> NativeApp::networkInterfaces() {
    return systemBelow().networkInterfaces();
}
bool NativeApp::openAddress(const std::string& address) { return systemBelow().openAddress(address); }

bool NativeApp::openPage(const std::string& address) {
    constexpr std::string_view schemes[] = {"http://", "https://", "market://", "itms://", "itms-apps://"};
    const std::string known = lowerCase(address);
    const auto leadsThere = [&](std::string_view scheme) { return known.starts_with(scheme); };
    return std::ranges::any_of(schemes, leadsThere) && openAddress(address);
}

std::string NativeApp::version() const { return SOLVANE_VERSION; }

bool ScriptedSystem::openAddress(const std::string& address) {
    opened.push_back(address);
    return true;
}

}  // namespace solvane
