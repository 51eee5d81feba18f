// A client whose network, kits and device a test plays, with the finished package of the game.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "harness/frames.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/base/value.h"
#include "platform/display/display.h"
#include "platform/display/window.h"
#include "platform/loop.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"
#include "platform/native/runtime.h"
#include "platform/net/http.h"
#include "unit/files/temporary.h"

namespace solvane {

// The fields of a form as the server reads them.
inline std::map<std::string, std::string> fields(const HttpRequest& request) {
    // A plus becomes a space before the percent signs are decoded, so an encoded plus survives:
    // a%2Bb+c gives "a+b c". Of two fields with one name the last wins.
    std::map<std::string, std::string> form;
    for (const std::string& pair : splitFilled(request.body(), "&")) {
        const std::size_t sign = pair.find('=');
        form[percentDecode(pair.substr(0, sign))] = percentDecode(replaceAll(pair.substr(sign + 1), "+", " "));
    }
    return form;
}

// Sets up a launched game whose outside services are scripted. A test acts with tap and answer,
// then looks at net, session, toasts and log. Being an Owner itself, it can be handed to signals
// as the owner of their handlers.
class DeskTest : public testing::Test, public Owner {
  protected:
    // Records each call in order with a space after it, so one comparison shows both which calls
    // came and how often.
    struct Session : SessionControl {
        void logout() override { said += "logout "; }
        void restart() override { said += "restart "; }
        std::string said;
    };
    struct Toasts : Notifier {
        void toast(const std::string& text) override { last = text; }
        std::string last;
    };

    // Files and settings are in place before launch runs. Storage lies in the temporary folder,
    // while the package is the built one of edition 3.
    DeskTest() {
        client.use<Files>(
            std::make_unique<Files>(FileRoots{(folder.path / "storage").string(), SOLVANE_BUILD "/package/3"}));
        settings().web = "http://web.test/";
        settings().texts["loginSalt"] = "salt";
        EXPECT_TRUE(launch({.attended = false}));
        EXPECT_TRUE(LangManager::getLang().init());
        addLogSink([this](LogLevel, std::string_view, std::string_view line) { log += std::string(line) + "\n"; });
    }

    static Settings& settings() { return Settings::instance(); }
    void frames(int n) {
        for (int i = 0; i < n; ++i) passFrame();
    }
    // Press and release are separate runs of the frame loop with a frame after each, so the game
    // sees a touch that lasts.
    void tap(double x, double y) {
        const auto touch = [=](TouchPhase phase) { FrameLoop::instance().run([=] { touchDisplays(1, phase, x, y); }); };
        pressUntilHeard([&] { touch(TouchPhase::began); });
        frames(1);
        touch(TouchPhase::ended);
        frames(1);
    }
    // What there is to see, for a person to look at.
    static void picture(const std::string& name) {
        std::filesystem::create_directories(SOLVANE_PICTURES);
        Window::instance().snapshot().savePng(std::string(SOLVANE_PICTURES) + "/" + name + ".png");
    }
    std::string url(std::size_t request) const { return net.requests.at(request)->url(); }
    // Answers the newest request with status 200, inside a run of the frame loop. A network
    // failure goes through onFailed instead.
    void answer(const std::string& text) {
        FrameLoop::instance().run([&] { net.last().onDone(200, text); });
    }

    // The order of these members matters: they are built from top to bottom before the
    // constructor's body and destroyed in reverse. The client must be current before anything is
    // used through it, and the folder outlasts the client whose files lie in it. The references
    // point to objects handed to the client.
    TemporaryFolder folder;
    Client client;
    Client::Scope here{client};
    ManualTime& time = client.use<TimeSource>(std::make_unique<ManualTime>());
    ScriptedHttp& net = client.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    ScriptedSystem& device = client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    Session& session = client.use<SessionControl>(std::make_unique<Session>());
    Toasts& toasts = client.use<Notifier>(std::make_unique<Toasts>());
    std::string log;
};

}  // namespace solvane
