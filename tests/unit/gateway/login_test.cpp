// Every way to log in, up to the member's number and the session key.
#include <fstream>

#include "game/data/logindata.h"
#include "game/gateway/loginmanager.h"
#include "game/gateway/nativebridges.h"
#include "platform/kit/frameclip.h"
#include "platform/native/alert.h"
#include "unit/gateway/desk.h"

namespace solvane {
namespace {

// Drives a LoginManager from the button to the session. The package's own form is tapped by
// position; forms made by useEdition are clicked by name. What the manager signals gathers in
// states, and what it sends is read back with form and url.
struct LoginTest : DeskTest {
    ScriptedExtensions* kits = nullptr;  // none: a desktop
    std::unique_ptr<LoginManager> manager;
    std::string states;

    // A test may call this twice, so the quad is added only to an empty stage. On a second call
    // the new manager is built before the old one is destroyed.
    void makeManager() {
        if (Display::native().stage().count() == 0)
            Display::native().stage().add(make<Quad>(1365, 768, 0));  // "loading"
        manager = std::make_unique<LoginManager>();
        // The handler is added before login, since an open session can start a login without any
        // press. It takes the manager off the stage at the start, which is why isShown turns false
        // while a request is under way.
        manager->stateSignal.add(this, [this](LoginManager::State state) {
            states += state == LoginManager::STATE_START ? "start " : "complete ";
            if (state == LoginManager::STATE_START) manager->removeToStage();
        });
        manager->login();
        frames(2);
    }
    // The scripted host has to be in use before startKits, which calls into it.
    void usePhone() {
        device.makerText = "Android";
        kits = &client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
        startKits();
    }
    // The forms of the package are those of edition 3.
    void useEdition(int edition, const std::string& buttons) {
        // Writes a forms.json with one button per name, all at 0,0, and then swaps Files so that
        // the package is read from the temporary folder. Call it before makeManager, and press
        // with click, as the buttons lie on top of each other.
        settings().edition = edition;
        std::string items;
        for (const std::string& name : split(buttons, " ")) {
            items +=
                (items.empty() ? "" : ",") + (R"({"name":")" + name + R"(","x":0,"y":0,"frames":["a","b","c","d"]})");
        }
        std::filesystem::create_directories(folder.path / "package/native");
        std::ofstream(folder.path / "package/native/forms.json") << R"({"login":[)" + items + "]}";
        client.use<Files>(std::make_unique<Files>(folder.roots()));
    }
    void click(const char* name) {
        // Dispatches the click directly, without a position. A button that is not touchable is
        // passed over in silence, as a real press would be. The assertion leaves only this method,
        // so the test goes on after it.
        auto* clip = dynamic_cast<FrameClip*>(Display::native().stage().findDeep(name));
        ASSERT_TRUE(clip) << name;
        if (clip->touchable()) FrameLoop::instance().run([&] { clip->click.dispatch(); });
    }
    // Reads the newest request; a field that was not sent gives "".
    std::string form(const char* name) { return fields(net.last())[name]; }
};

constexpr double deviceX = 460, facebookX = 870, buttonY = 670;

TEST_F(LoginTest, ThisDeviceIsEnough) {
    makeManager();
    picture("login");
    tap(deviceX, buttonY);
    ASSERT_EQ(net.requests.size(), 1u);
    EXPECT_EQ(url(0), "http://web.test/solvanemobile/mobile/devicelogin.php");
    const std::string sid = form("sid"), name = form("name");
    EXPECT_EQ(sid, deviceIdentifier(""));
    EXPECT_FALSE(name.empty());
    // The salt is the one DeskTest put into the settings.
    EXPECT_EQ(form("sign"), md5Hex(sid + name + "salt"));
    EXPECT_EQ(form("loginMethod") + form("channel") + form("accessToken"), "14");
    EXPECT_FALSE(manager->isShown());
    // The first request is still unanswered, so a second press must not send another.
    tap(deviceX, buttonY);
    EXPECT_EQ(net.requests.size(), 1u);

    answer(R"({"data":{"mid":1001,"key":"k1"}})");
    EXPECT_EQ(states, "start complete ");
    EXPECT_EQ(LoginData::instance().mid, 1001u);
    EXPECT_EQ(LoginData::instance().key, "k1");
}

TEST_F(LoginTest, AnAntThatTheDeviceCantRememberIsNotMade) {
    makeManager();
    // Makes Device.json a folder, so the new identity cannot be saved. Without a saved identity
    // the player would not be known again, hence a toast and no request.
    Files::instance().write("storage:store/Solvane/Device.json/in the way", "");
    tap(deviceX, buttonY);
    EXPECT_TRUE(net.requests.empty() && manager->isShown());
    EXPECT_EQ(toasts.last, LangManager::t("cantKeep"));
    // With the obstacle gone the same screen must work again, without a new manager.
    std::filesystem::remove_all(folder.path / "storage");
    tap(deviceX, buttonY);
    EXPECT_EQ(net.requests.size(), 1u);
}

TEST_F(LoginTest, EveryFailureLeadsBackToTheScreen) {
    makeManager();
    // A reply counts as a login only with a number above zero and a key that is not empty. The
    // last row has no text: the network fails, which restarts without an alert.
    const std::pair<const char*, const char*> cases[] = {{R"({"data":{"mid":0,"key":"k"}})", "loginFailure"},
                                                         {R"({"data":{"mid":5,"key":""}})", "loginFailure"},
                                                         {R"({"ret":1})", "loginFailure"},
                                                         {"<html>busy</html>", "jsonerror"},
                                                         {nullptr, nullptr}};
    for (const auto& [text, message] : cases) {
        SCOPED_TRACE(text ? text : "no network");
        session.said.clear();
        tap(deviceX, buttonY);
        EXPECT_FALSE(manager->isShown());
        text ? answer(text) : net.last().onFailed("down");
        EXPECT_EQ(session.said, "restart ");
        EXPECT_EQ(alertIsUp(), message != nullptr);
        EXPECT_FALSE(LoginData::instance().isLogin());
        manager->login();  // as the restart does
        EXPECT_TRUE(manager->isShown());
        frames(1);
        // The alert is still up after the new login, and it has to be closed before the next round
        // taps the button.
        if (message) tap(682, 500);  // the alert's button
        EXPECT_FALSE(alertIsUp());
    }
    // One start for each of the five rounds and no completion.
    EXPECT_EQ(states, "start start start start start ");
    EXPECT_NE(log.find("no JSON, status 200"), std::string::npos);
}

TEST_F(LoginTest, FacebookSaysWhoThePlayerIs) {
    makeManager();
    tap(facebookX, buttonY);  // a desktop has no such kit and says so
    EXPECT_TRUE(net.requests.empty());

    usePhone();
    // Here states also holds the kit's reply, read when the call comes, so it must be set before
    // each tap. The manager's signal still appends to it once a login starts.
    kits->answers["openSession"] = [this](Extension& kit, auto&) {
        kit.raise("session", states);
        return ExtensionResult{};
    };
    kits->answers["request"] = [](Extension& kit, auto&) {
        kit.raise("me", R"({"id":"77","name":"Ann","accessToken":"secret-token"})");
        return ExtensionResult{};
    };
    makeManager();
    states = R"({"success":false,"error":""})";  // turned back
    tap(facebookX, buttonY);
    // Gives the kit's events time to pass through the loop: first the session, then the player's
    // data.
    frames(3);
    EXPECT_TRUE(net.requests.empty());
    EXPECT_TRUE(manager->isShown());
    states = R"({"success":true})";
    tap(facebookX, buttonY);
    frames(3);
    ASSERT_EQ(net.requests.size(), 1u);
    // Number 77, name Ann, method 5 and the token, checked in one string.
    EXPECT_EQ(form("sid") + form("name") + form("loginMethod") + form("accessToken"), "77Ann5secret-token");
    EXPECT_EQ(log.find("secret-token"), std::string::npos);
    LoginData::instance().logout();
    EXPECT_EQ(kits->calls.back().name, "closeSession");
}

TEST_F(LoginTest, AnOpenFacebookSessionNeedsNoPress) {
    usePhone();
    // The session is reported open from the beginning, so the request must go out with no tap in
    // this test.
    kits->answers["isSessionOpen"] = [](Extension&, auto&) { return ExtensionResult{"", true}; };
    kits->answers["request"] = [](Extension& kit, auto&) {
        kit.raise("me", R"({"id":"77","name":"Ann"})");
        return ExtensionResult{};
    };
    makeManager();
    frames(2);
    EXPECT_EQ(net.requests.size(), 1u);
    EXPECT_EQ(states, "start ");
}

TEST_F(LoginTest, PhonesStartTheirStatisticsAndHandLinksToTheirKit) {
    // usePhone is not used here: it starts the kits at once, before the statistics key is set.
    device.makerText = "iOS";
    kits = &client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
    settings().texts["umengKey"] = "statistics-key";
    startKits();
    ASSERT_FALSE(kits->calls.empty());
    EXPECT_EQ(kits->calls.back().name, "UMstartWithAppKeyAndReportPolicyAndChannelId");
    EXPECT_EQ(std::get<std::string>(kits->calls.back().arguments.at(0)), "statistics-key");
    EXPECT_EQ(std::get<std::string>(kits->calls.back().arguments.at(2)), "facebook-id-Android");
    // The edition changes without the kits being started again, so the call for a link must be
    // chosen when the link arrives.
    for (auto [edition, call] : {std::pair{3, "SWhandleOpenURL"}, {2, "PellamGamehandleOpenURL"}}) {
        settings().edition = edition;
        NativeApp::instance().invoke({"solvane://back"});
        EXPECT_EQ(kits->calls.back().name, call);
    }
    EXPECT_EQ(log.find("statistics-key"), std::string::npos);
}

TEST_F(LoginTest, EditionOneAsksTheMakersAccounts) {
    usePhone();
    useEdition(1, "devicelogin qqlogin");
    std::string user;
    // The handler holds user by reference, so each new value below changes the kit's next reply.
    kits->answers["KestuLogin"] = [&](Extension& kit, auto&) {
        kit.raise("KestuLoginEvent", user);
        return ExtensionResult{};
    };
    makeManager();
    // A reply without a login, which must send nothing. The second reply gives "b93": bid b9 and
    // method 3.
    user = R"({"isGuest":false,"isLogined":false})";
    click("qqlogin");
    frames(2);
    EXPECT_TRUE(net.requests.empty());
    user = R"({"isGuest":false,"isLogined":true,"bid":"b9"})";
    click("qqlogin");
    frames(2);
    ASSERT_EQ(net.requests.size(), 1u);
    EXPECT_EQ(form("sid") + form("loginMethod"), "b93");
    LoginData::instance().logout();
    EXPECT_EQ(kits->calls.back().name, "KestuLogout");
}

TEST_F(LoginTest, EditionOneAsksTheMicroblogForItsNames) {
    usePhone();
    useEdition(1, "devicelogin qqlogin weibologin");
    std::string answer;
    kits->answers["SWlogIn"] = [&](Extension& kit, auto&) {
        kit.raise("sinaweiboDidLogIn", answer);
        return ExtensionResult{};
    };
    kits->answers["SWrequestWithURL"] = [&](Extension& kit, auto& arguments) {
        // Only u7 may be looked up. A lookup for u8 would fail here.
        EXPECT_EQ(std::get<std::string>(arguments.at(1)), "uid=u7");
        kit.raise("requestComplete", R"({"url":"https://api.test/users/show.json?uid=u7","ret":0,
                                         "data":{"id":7,"screen_name":"Ann"}})");
        return ExtensionResult{};
    };
    makeManager();
    // The first reply is a refusal and sends nothing. The second gives a UserID whose lookup
    // returns id 7 and Ann, with method 2. The third brings its uid directly, and its name is left
    // out of the comparison.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"ret":1})", ""}, {R"({"ret":0,"UserID":"u7"})", "7Ann2"}, {R"({"uid":"u8"})", "u82"}};
    for (auto [told, wanted] : cases) {
        SCOPED_TRACE(told);
        const std::size_t before = net.requests.size();
        answer = told;
        click("weibologin");
        frames(3);
        ASSERT_EQ(net.requests.size(), before + (*wanted ? 1 : 0));
        if (!*wanted) continue;
        const std::string name = answer.find("u8") == std::string::npos ? form("name") : "";
        EXPECT_EQ(form("sid") + name + form("loginMethod"), wanted);
        // Failing the request ends this login, which must also log out of the kit, and lets the
        // next row start afresh.
        net.last().onFailed("down");
        EXPECT_EQ(kits->calls.back().name, "SWlogOut");
        manager->login();
    }
}

TEST_F(LoginTest, EditionTwoLetsDesktopsAndDevelopersInWithoutItsPublisher) {
    useEdition(2, "weibologin");
    makeManager();
    // The maker changes after the manager was built, so the way to log in must be chosen at the
    // click. On Android without a kit nothing is sent; on Linux the device's own identity goes out
    // with method 1.
    device.makerText = "Android";
    click("weibologin");
    EXPECT_TRUE(net.requests.empty());
    device.makerText = "Linux";
    click("weibologin");
    ASSERT_EQ(net.requests.size(), 1u);
    EXPECT_EQ(form("sid") + form("loginMethod"), deviceIdentifier("") + "1");
    // With debug on, the same button leads to the test login, whose made-up player has method 4.
    settings().debug = true;
    LoginData::instance().logout();
    manager->login();
    click("weibologin");
    ASSERT_EQ(net.requests.size(), 2u);
    EXPECT_EQ(url(1), "http://web.test/solvanemobile/mobile/testlogin.php");
    EXPECT_NE(form("sid").find("debug_ip_"), std::string::npos);
    EXPECT_EQ(form("name") + form("loginMethod"), "debug4");
}

// The kit answers whoever has set it up last, so that a second login works as the first.
TEST_F(LoginTest, EditionTwoAsksThePublishersAccountsAgainAfterALogout) {
    usePhone();
    useEdition(2, "weibologin");
    kits->answers["PellamGameLogin"] = [&](Extension& kit, auto&) {
        kit.raise("PellamLoginEvent", R"({"user_id":9,"username":"Ann","token":"t0k"})");
        return ExtensionResult{};
    };
    // Each round builds a new manager on the same kit host. If the kit still answered the first
    // manager, the second round would send no request.
    for (int round : {1, 2}) {
        makeManager();
        click("weibologin");
        click("weibologin");  // ignored: the kit is opening
        frames(3);
        // One request per round, although the button was clicked twice.
        ASSERT_EQ(net.requests.size(), std::size_t(round));
        // The kit gives user_id as a number, and it is sent as the text 9.
        EXPECT_EQ(form("sid") + form("name") + form("loginMethod"), "9Ann4");
        answer(R"({"data":{"mid":1001,"key":"k1"}})");
        LoginData::instance().logout();
    }
    EXPECT_EQ(states, "start complete start complete ");
    // Neither the token nor the player's name may reach the log.
    for (const char* secret : {"t0k", "Ann"}) EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

}  // namespace
}  // namespace solvane
