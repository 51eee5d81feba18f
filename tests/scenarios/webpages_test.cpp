// The activity page and edition 1's pay page, in the scripted browser and once in the real one.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/progress/activity/pagecommand.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "harness/arrivals.h"
#include "harness/browser.h"
#include "platform/base/hash.h"
#include "platform/display/window.h"
#include "platform/native/alert.h"
#include "platform/native/webview.h"
#include "scenarios/rewards.h"
#include "scenarios/road.h"
#include "servers/loopback.h"

namespace solvane {
namespace {

using standin::Stage;

// A command is an address that is not meant to be visited: a fixed prefix, then the JSON in
// Base64.
std::string command(const std::string& json) { return "tuoba:[SWVData]" + base64Encode(json); }
// For commands with one argument, which still travels in an array: command("openMenu", "Mission")
// carries {"method":"openMenu","arguments":["Mission"]}.
std::string command(const char* method, const std::string& argument) {
    return command(writeJson(Value{{"method", method}, {"arguments", {argument}}}));
}
// The argument is Base64 of its own inside the command's Base64. For 77 it holds
// [{},{"currency":77}], the gold standing in the second element.
std::string goldBecomes(int gold) {
    return command("updateRole", base64Encode(R"([{},{"currency":)" + std::to_string(gold) + "}]"));
}
std::int64_t gold() { return AccountData::instance().gameGold(); }

struct WebPages : testing::Test {
    // The running test lends its name to the evening, as in "web-EveryWayOutEndsThePage", so the
    // tests of this fixture don't share one name. GoogleTest knows the current test by the time a
    // fixture is built.
    explicit WebPages(int edition = 3)
        : evening(std::string("web-") + testing::UnitTest::GetInstance()->current_test_info()->name(), {}, edition) {
        evening.start();
        evening.enter("Bimo", 7);
    }
    // The two frames give the game time to act on the address before the caller checks what has
    // come of it.
    void follow(const std::string& address) {
        browser.follow(address);
        player.frames(2);
    }

    // Must stay above the two references: members are initialized in the order of declaration, and
    // both are taken from the evening.
    Evening evening;
    Player& player = evening.player;
    ScriptedBrowser& browser = browserOf(player);
};

TEST_F(WebPages, OnlyTheActivityPageCommandsTheGame) {
    // These characters would end a query parameter or a JSON string if they weren't escaped. The
    // value is set before the page opens because the page's address carries it.
    LoginData::instance().sid = "a&b=\"#";
    openActivity(player);
    const std::string home = browser.visited.at(0);
    // The parameter "api" is taken out of the address and parsed as JSON, so the sid has to
    // survive both ways of escaping to come out unchanged.
    const Value told = parseJson(standin::WebRequest(home, "").query.at("api")).value();
    EXPECT_EQ(told["sitemid"], "a&b=\"#");
    EXPECT_EQ(told["sid"], 139);
    EXPECT_EQ(told["mid"], LoginData::instance().mid);

    follow(goldBecomes(77));
    EXPECT_EQ(gold(), 77);
    // A browser may hand over the address percent-encoded. The amount differs from the 77 before,
    // so that a command without effect would show.
    follow(percentEncode(goldBecomes(78)));
    EXPECT_EQ(gold(), 78);
    player.complaints.expect("a command that makes no sense");
    // In turn: no Base64, JSON that is cut off, arguments that are no array, a missing argument,
    // one too many, an unknown screen, a screen that pages may not open, an unknown method, and a
    // role that is no Base64. Each must leave the page open and the hall in place.
    for (const std::string& nonsense :
         {std::string("tuoba:[SWVData]%%%"), command("{"), command(R"({"method":"close","arguments":7})"),
          command(R"({"method":"gotoScreen"})"), command("close", "now"), command("gotoScreen", "NOWHERE"),
          command("gotoScreen", "BATTLEFIELD"), command("dance", ""), command("updateRole", "*")}) {
        follow(nonsense);
        ASSERT_TRUE(browser.isOpen() && isOn("HALL")) << nonsense;
    }
    EXPECT_EQ(browser.visited.size(), 1u) << "a command is no place to go to";

    const std::string host = evening.servers.web().substr(0, evening.servers.web().size() - 1);
    player.complaints.expect("a command from a foreign page");
    for (const std::string& foreign : {"http://other.test/?" + host, host + ".other.test/", host + "@other.test/"}) {
        follow(foreign);
        ASSERT_EQ(browser.visited.back(), foreign);
        follow(goldBecomes(5));
        follow(command("openMenu", "Logout"));
        ASSERT_TRUE(browser.isOpen() && gold() == 78) << foreign;
    }
    // The right to command belongs to the page that is shown and not to the browser: back at home,
    // the same kind of command works again.
    follow(home);
    follow(command("openMenu", "Mission"));
    EXPECT_FALSE(browser.isOpen());
    player.waitFor("MissionDlg");

    // The prefix depends on the device: under iOS the one used so far is no command, and "about:"
    // takes its place.
    player.device->makerText = "iOS";
    EXPECT_FALSE(PageCommand::isIn(goldBecomes(1)));
    EXPECT_TRUE(PageCommand::isIn("about:[SWVData]e30="));
}

TEST_F(WebPages, EveryWayOutEndsThePage) {
    // The closure keeps its own copy of the address, because the temporary string is gone by the
    // time the loop calls it.
    auto byCommand = [&](const std::string& address) { return [this, address] { follow(address); }; };
    const std::function<void()> ways[] = {[&] { player.pressBack(); }, byCommand(command(R"({"method":"close"})")),
                                          byCommand(command("openMenu", "Nothing")),
                                          [&] {
                                              // A touch at the top edge raises a question. After
                                              // "no" the next round finds the page still open, and
                                              // "yes" in that round closes it.
                                              for (const char* answer : {"alert/no", "alert/yes"}) {
                                                  EXPECT_TRUE(browser.isOpen());
                                                  player.tapAt({682, 10});
                                                  player.tap(answer);
                                              }
                                          },
                                          [&] {
                                              browser.crash();
                                              player.waitFor("a word on it",
                                                             [&] { return player.reads(LangManager::t("pageLost")); });
                                          }};
    // The page is opened anew for each way out. Besides the browser, its view, its window and a
    // question that is still up must be gone.
    for (const auto& leave : ways) {
        openActivity(player);
        leave();
        EXPECT_FALSE(browser.isOpen() || player.see("webView") || player.see("activity") || alertIsUp());
    }
    player.pressBack();  // is the application's again
    player.tap("alert/no");

    // Without a browser the button leads to a toast, and once there is one the same button opens
    // the page again.
    browser.installed = false;
    player.tap("activityBtn");
    player.waitFor("a word on the browser", [&] { return player.reads(LangManager::t("noBrowser")); });
    browser.installed = true;
    openActivity(player);
    SessionControl::instance().logout();  // as when the line breaks
    EXPECT_FALSE(browser.isOpen());

    evening.enter("Bimo");
    openActivity(player);
    follow(command("gotoScreen", "SHOP"));
    EXPECT_TRUE(isOn("SHOP") && !browser.isOpen());
}

// Of the colour of buttons, on the line down the middle of the window.
std::optional<Point> greenInTheMiddle() {
    const PixelBitmap seen = Window::instance().snapshot();
    // Goes down the middle column and leaves out 100 pixels at the top and at the bottom. The
    // first match from above wins.
    for (int x = seen.width() / 2, y = 100; y < seen.height() - 100; ++y) {
        // Four bytes to a pixel, row after row. In a window 1365 wide, the pixel at x 682, y 100
        // starts at 4 * (100 * 1365 + 682) = 548728.
        const std::uint8_t* pixel = seen.data() + 4 * (y * seen.width() + x);
        // The differences of the three channels are added up. Being off by 3 in each gives 9 and
        // still counts as green; 4 in each gives 12 and does not.
        const int distance = std::abs(pixel[0] - 0x58) + std::abs(pixel[1] - 0xBE) + std::abs(pixel[2] - 0x3F);
        if (distance < 12) return Point{1.0 * x, 1.0 * y};
    }
    return std::nullopt;
}

// The browser needs real sockets, so its pages come from a copy of the world.
TEST_F(WebPages, InTheRealBrowser) {
    standin::Options copy{.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_BUILD "/package/3"};
    // Saved after the fixture has entered, so the player's account is known to the copied world as
    // well.
    evening.servers.run([&](Stage& stage) { copy.saved = stage.save(); });
    standin::LoopbackServers site(copy);
    // The address is read from the settings, so it has to point at the copy before the button is
    // tapped.
    Settings::instance().texts["activityPage3"] = site.web() + "operating/web/index.php";
    // A browser that is set already is kept. The name hides the fixture's scripted browser within
    // this statement.
    if (std::string& browser = Settings::instance().texts["browser"]; browser.empty()) browser = browserForTests();
    player.client.use<Browser>(Browser::makeDefault());
    player.tap("activityBtn");
    if (player.reads(LangManager::t("noBrowser"))) GTEST_SKIP() << "this machine has no browser";
    // The Ref holds on to the view, so that it can still be asked below whether it was disposed
    // of.
    Ref<WebView> view(&dynamic_cast<WebView&>(player.waitFor("webView")));
    std::optional<Point> giftLink;
    // The assignment inside the condition keeps the very point that ended the wait, for the tap
    // that follows.
    waitUntil("the page's green button", [&] { return (giftLink = greenInTheMiddle()).has_value(); });
    player.picture("page");

    const auto before = gold();
    player.tapAt(*giftLink);
    waitUntil("the gift", [&] { return gold() == before + 500; });
    // Tab moves the focus to the first link of the page and Enter follows it, which shows that
    // keys reach the real browser as well as touches do.
    for (int code : {KeyPress::tab, KeyPress::enter}) NativeApp::instance().press({.code = code});  // the first link
    waitUntil("the page to close", [&] { return view->disposed(); });
    player.waitFor("MissionDlg");

    Settings::instance().texts["browser"] = "false";  // a program that ends at once
    player.complaints.expect("[WebView]");
    player.seconds(1);
    player.tap("closeBtn");
    player.tap("activityBtn");
    waitUntil("a word on it", [&] { return player.reads(LangManager::t("pageLost")); });
}

// The same fixture in edition 1, where coins are paid for on a page.
struct PayPage : WebPages {
    PayPage() : WebPages(1) {}
};

TEST_F(PayPage, CoinsAreCountedWhenItCloses) {
    const auto coins = AccountData::instance().kestuCoin();
    player.tap("paymentBtn");
    player.seconds(0.5);
    player.tap("3");  // 110 coins
    player.waitFor("the page", [&] { return !browser.visited.empty(); });
    EXPECT_TRUE(player.device->opened.empty());
    const std::string address = browser.visited.at(0);
    evening.servers.run([&](Stage& stage) {
        // The gateway reports the same payment twice. It must count once: the coins at the end are
        // 110 more, not 220.
        for (int twice = 0; twice < 2; ++twice) stage.gateway.reply({address + "&pay=1", ""});
        EXPECT_EQ(stage.world.named("Bimo")->vipLevel, 1);
    });

    // When the page is lost, its address is handed to the device's own browser, which had opened
    // nothing until then. The question that comes up lets the player say that he is done, and
    // after his "yes" the coins are counted.
    browser.crash();
    player.waitFor("alert/yes");
    EXPECT_EQ(player.device->opened, std::vector{address});
    player.tap("alert/yes");
    player.frames(5);
    EXPECT_EQ(AccountData::instance().kestuCoin(), coins + 110);
}

}  // namespace
}  // namespace solvane
