// The web view with the real browser behind it.
#include "platform/native/webview.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "harness/arrivals.h"
#include "harness/browser.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/client.h"
#include "platform/kit/keyboard.h"
#include "platform/native/runtime.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

// Tells what happens to it by the addresses that it goes to.
constexpr const char* page = R"html(<!DOCTYPE html>
<input style="position: fixed; inset: 0; height: 100px" oninput="tell('typed-' + value)" onfocus="tell('focus')">
<script>
  const tell = what => (location.href = 'test:' + what);
  onload = () => { confirm('nobody sees this'); setTimeout(tell, 100, innerWidth + 'x' + innerHeight); };
  onwheel = event => (location.href = 'http://127.0.0.1:1/' + event.deltaY);
</script>)html";

using WebViewTest = WithFiles;

// Checks the path in both directions: touches, wheel and letters go into the page, and the page
// answers by asking for addresses. Each step waits for its answer before the next, as typing needs
// the focus that the touch gives.
TEST_F(WebViewTest, HandsReachThePageAndItStaysWhenToldSo) {
    ASSERT_TRUE(launch({.attended = false}));
    files.write("storage:browser/Cache/of-a-killed-run", "who the player is");
    // Opening fails for want of the program, yet what an earlier run left behind has to be gone
    // even then.
    EXPECT_FALSE(WebView::open({0, 0, 10, 10}, "no-such-browser"));
    EXPECT_FALSE(files.exists("storage:browser"));
    const Ref<WebView> view = WebView::open({200, 300, 400, 250}, browserForTests());
    if (!view) GTEST_SKIP() << "this machine has no browser";
    std::vector<std::string> heard;
    view->locationChanging.add(view.get(), [&](LocationChange& change) {
        heard.push_back(change.location);
        // Each change is refused, so the page stays loaded and can go on telling. That is why the
        // location still starts with "data:" at the end.
        change.cancel();
    });
    auto expect = [&](const std::string& address) {
        // Exactly one: an address that is heard twice before it is looked for never satisfies
        // this.
        waitUntil(address, [&] { return std::ranges::count(heard, address) == 1; });
    };

    view->load("data:text/html," + percentEncode(page));
    // Shows that the page is as large as the view, and that the confirm before it did not hold up
    // the script.
    expect("test:400x250");
    // With the view at 200, 300, this is 50, 50 in the page, inside the field that is 100 high.
    // The wheel below turns at 50, 200, under the field.
    for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) touchDisplays(1, phase, 250, 350);
    expect("test:focus");
    wheelDisplays(250, 500, 2);
    expect("http://127.0.0.1:1/120");
    Keyboard::instance().typed.dispatch("ant");
    expect("test:typed-ant");
    EXPECT_TRUE(view->location().starts_with("data:"));
    EXPECT_FALSE(files.list("storage:browser").empty());
    view->dispose();
    // The browser's files exist while the view lives and go with it.
    EXPECT_FALSE(files.exists("storage:browser"));
}

TEST_F(WebViewTest, APageThatCannotBeReachedEndsIt) {
    ASSERT_TRUE(launch({.attended = false}));
    const Ref<WebView> view = WebView::open({0, 0, 400, 250}, browserForTests());
    if (!view) GTEST_SKIP() << "this machine has no browser";
    bool asked = false, died = false;
    // The handler doesn't cancel, so the browser really tries the address. That it was asked at
    // all shows that the browser was running and that the page ended the view.
    view->locationChanging.add(view.get(), [&](LocationChange&) { asked = true; });
    view->died.add(view.get(), [&] { died = true; });
    view->load("http://127.0.0.1:2/");
    waitUntil("its end", [&] { return died; });
    EXPECT_TRUE(asked) << "the browser itself has lived";
    view->dispose();
}

TEST_F(WebViewTest, ABrowserThatEndsAtOnceHasItsOwnWordsInTheLog) {
    ASSERT_TRUE(launch({.attended = false}));
    std::string log;
    addLogSink([&](LogLevel, std::string_view, std::string_view line) { log += line; });
    const std::string program = folder.path / "fussy-browser";
    // The stream closes at the end of this statement. A script still open for writing could not be
    // run.
    std::ofstream(program) << "#!/bin/sh\necho 'no sandbox here' >&2\n";
    std::filesystem::permissions(program, std::filesystem::perms::owner_all);

    const Ref<WebView> view = WebView::open({0, 0, 400, 250}, program);
    // Opening succeeds because the program does start; its end is told later, through died.
    ASSERT_TRUE(view);
    bool died = false;
    view->died.add(view.get(), [&] { died = true; });
    waitUntil("its end", [&] { return died; });
    // What the program wrote to its error output must have reached the log, or nobody could tell
    // why it ended.
    EXPECT_NE(log.find("no sandbox here"), std::string::npos) << log;
    view->dispose();
}

}  // namespace
}  // namespace solvane
