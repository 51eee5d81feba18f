/*
 * Drives the native app, its extensions and the device's identifier against a scripted system,
 * without a window or a real device. Handlers write words into a log, whose order is then
 * compared. What is raised while a call runs is only heard in the next pass of the frame loop, so
 * some tests run one by hand.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "platform/client.h"
#include "platform/files/files.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"

namespace solvane {
namespace {

// The scripted system is put into the client before the app is asked for, and tests change its
// answers through the reference.
struct NativeTest : testing::Test, Owner {
    Client client;
    Client::Scope scope{client};
    ScriptedSystem& device = client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    NativeApp& app = NativeApp::instance();
    std::string log;
};

TEST_F(NativeTest, KindsOfDevices) {
    const std::pair<const char*, DeviceKind> cases[] = {
        {"Windows 11", DeviceKind::desktop}, {"Mac OS X", DeviceKind::desktop},
        {"Linux", DeviceKind::desktop},      {"iOS", DeviceKind::ios},
        {"Android", DeviceKind::android},    {"", DeviceKind::android}};
    for (auto [maker, kind] : cases) EXPECT_EQ(deviceKind(maker), kind) << maker;
    // The scripted system starts out as Android. The app asks for the maker anew each time, so the
    // change below shows at once.
    EXPECT_TRUE(app.isAndroid());
    device.makerText = "iOS";
    EXPECT_FALSE(app.isAndroid());
    EXPECT_TRUE(app.isTablet());
}

// Only changes are told: the first deactivation finds the app inactive and the second activation
// finds it active. Exiting is told once, without an "off " before it, and ends the frame loop.
TEST_F(NativeTest, LifeIsToldOnceAChange) {
    app.activated.add(this, [&] { log += "on "; });
    app.deactivated.add(this, [&] { log += "off "; });
    app.exiting.add(this, [&] { log += "exit"; });
    app.deactivate();
    app.activate();
    app.activate();
    app.deactivate();
    app.activate();
    app.exit();
    app.exit();
    EXPECT_EQ(log, "on off on exit");
    EXPECT_FALSE(FrameLoop::instance().pass());
}

TEST_F(NativeTest, ABackKeyIsTakenOverAndGivenBack) {
    Owner game, page;
    auto ask = [&](KeyPress& key) {
        if (key.code != KeyPress::back) return;
        key.preventDefault();
        log += "ask ";
    };
    app.keyDown.add(&game, "keys", ask);
    // The result says whether a handler took the key over. False leaves it to the system, as with
    // 'A', which the handler ignores.
    EXPECT_TRUE(app.press({.code = KeyPress::back}));
    EXPECT_FALSE(app.press({.code = 'A'}));
    // Removed and added again below so that the page's handler comes before the game's.
    app.keyDown.remove(&game, "keys");
    app.keyDown.add(&page, "keys", [&](KeyPress& key) {
        log += "page ";
        // Keeps the key from the handlers after this one without taking it over, so press returns
        // false and no "ask " is logged.
        key.stop();
    });
    app.keyDown.add(&game, "keys", ask);
    EXPECT_FALSE(app.press({.code = KeyPress::back}));
    // Ending the owner removes its handler, and the game hears the key again.
    page.dispose();
    EXPECT_TRUE(app.press({.code = KeyPress::back}));
    EXPECT_EQ(log, "ask page ask ");
}

TEST_F(NativeTest, StatusOfAnExtensionComesLaterInOrderAndCanBeStopped) {
    auto& kits = client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
    kits.answers["login"] = [](Extension& kit, const auto& arguments) {
        // Raised in the middle of the call, but the log is still empty when the call returns; the
        // pass delivers it.
        kit.raise("LoginEvent", std::get<std::string>(arguments[0]));
        return ExtensionResult{"asked", true};
    };
    Ref<Extension> kit = Extension::open("com.kestu.ane"), other = Extension::open("com.kestu.ane");
    // A second extension under the same name is a separate one and hears nothing of the first
    // one's status.
    other->status.add(this, "other", [&] { log += "never"; });
    kit->status.add(this, "logger", [&](ExtensionStatus& status) { log += status.code + ":" + status.level + " "; });
    kit->status.add(this, "first", [&](ExtensionStatus& status) {
        log += "first ";
        // Handlers run in the order they were added, so stopping here silences "second " but not
        // the logger, which came before.
        status.stop();
    });
    kit->status.add(this, "second", [&] { log += "second "; });
    EXPECT_EQ(kit->call("login", {"key", 1, 2u, 0.5}).text, "asked");
    EXPECT_EQ(log, "");
    FrameLoop::instance().pass();
    EXPECT_EQ(log, "LoginEvent:key first ");
    EXPECT_EQ(kits.calls.size(), 1u);
}

// No extensions are put into the client here, so a call gives an empty text and false instead of
// failing.
TEST_F(NativeTest, WithoutAnExtensionCallsDoNothing) {
    ExtensionResult result = Extension::open("com.kestu.solvane")->call("sayhello", {"x"});
    EXPECT_EQ(result.text, "");
    EXPECT_FALSE(result.truth);
}

TEST_F(NativeTest, TheDeviceKeepsItsIdentifier) {
    std::string folder = std::string(SOLVANE_PICTURES) + "/../device_test";
    std::filesystem::remove_all(folder);
    std::string first;
    for (int run = 0; run < 2; ++run) {
        Client another;
        Client::Scope here(another);
        Files& files = another.use<Files>(std::make_unique<Files>(FileRoots{folder, folder}));
        if (run == 0) {  // there is no room yet
            // Writing below Device.json turns that name into a folder, so the identifier can't be
            // stored. An identifier that would not last is given as empty, and once the folder is
            // gone the same client gets a real one.
            files.write("storage:store/Solvane/Device.json/in the way", "");
            EXPECT_EQ(deviceIdentifier("solvane"), "");
            std::filesystem::remove_all(folder);
        }
        std::string id = deviceIdentifier("solvane");
        EXPECT_EQ(id.size(), 32u);
        EXPECT_NE(id, deviceIdentifier("other"));
        if (run == 0) first = id;
        // The second run has a new client and only shares the folder, so the identifier must have
        // come from there.
        EXPECT_EQ(id, first);
    }
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace solvane
