// The browser of desktops: a headless Chromium, one process for each page, driven by its DevTools protocol (JSON texts,
// each ended by a zero byte). Nothing of it is linked.
#include <chrono>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <thread>

#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/value.h"
#include "platform/display/window.h"
#include "platform/files/files.h"
#include "platform/native/app.h"
#include "platform/native/browser.h"
#include "platform/native/childprocess.h"

namespace solvane {
namespace {

// Tried in this order when the caller names no program; the first that can be started is used.
constexpr const char* usualNames[] = {"chromium-headless-shell", "chrome-headless-shell", "chromium", "google-chrome"};

// The density given here has to be the one that ChromiumPage divides by, so open() passes the same
// value to both.
std::vector<std::string> switches(const std::string& profile, double density) {
    std::vector<std::string> all{"--headless",
                                 "--remote-debugging-pipe",
                                 "--user-data-dir=" + profile,
                                 "--force-device-scale-factor=" + numberText(density),
                                 "--no-first-run",
                                 "--disable-background-networking",
                                 "--disable-component-update",
                                 "--disable-sync",
                                 "--disable-extensions",
                                 "--disable-breakpad",
                                 "--disable-gpu",
                                 "--block-new-web-contents"};
    if (ChildProcess::wouldRunAsRoot()) all.push_back("--no-sandbox");  // with it, it refuses to start
    return all;
}

// What has just been killed may still write for a moment.
void throwAway(const std::string& profile) {
    // With 5 ms after each failure it gives up after some 25 ms and reports nothing. What is left
    // then goes at the next freshProfile().
    for (int attempt = 0; attempt < 5; ++attempt) {
        std::error_code error;
        std::filesystem::remove_all(profile, error);
        if (!error) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

// For the user alone: pages know who he is. There is one, and whatever a killed run has left in it goes first.
std::string freshProfile() {
    const auto path = Files::instance().systemPath("storage:browser");
    if (!path) return "";
    throwAway(*path);
    std::error_code error;
    const std::filesystem::path folder = std::filesystem::absolute(*path, error);
    std::filesystem::create_directories(folder, error);
    // Replaces the whole mode, so group and others lose whatever access the folder was created
    // with.
    if (!error) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    // An empty text tells open() that there is no usable folder, and it then starts no process.
    return error ? "" : folder.string();
}

bool isOnTheWeb(std::string_view address) { return address.starts_with("http:") || address.starts_with("https:"); }

// One page and the process that runs it. The start is a chain of answers: creating gives the
// target, attaching the session, and enabling makes the page ready; until then ask() only queues.
// From then on poll() cuts the stream into messages, hear() tells answers from notices, and
// notice() passes on what concerns the viewer. The viewer may call close() from inside these
// calls, so process_ can vanish in the middle of a poll().
class ChromiumPage : public Browser::Page {
  public:
    ChromiumPage(Browser::Viewer& viewer, std::unique_ptr<ChildProcess> process, std::string profile, double density)
        : viewer_(viewer), process_(std::move(process)), profile_(std::move(profile)), density_(density) {
        // This and the next request go to the browser itself, as session_ is still empty. The two
        // after them concern the page and wait in early_.
        send(withoutAnswer, "Browser.setDownloadBehavior", {{"behavior", "deny"}});
        send(creating, "Target.createTarget", {{"url", "about:blank"}});
        ask("Inspector.enable");
        // Queued ahead of any load(), so that even the first address is held back for decide().
        // Only documents are paused; pictures and scripts pass without a question.
        ask("Fetch.enable", {{"patterns", Value::array({{{"resourceType", "Document"}}})}});
    }
    ~ChromiumPage() override { ChromiumPage::close(); }

    void close() override {
        if (!process_) return;
        // The process goes first, or it would go on writing into the folder that is being removed.
        process_.reset();
        throwAway(profile_);
    }

    void poll() override {
        if (!process_) return;
        const bool lives = process_->read(heard_);
        // One read may bring several messages or a part of one: after a whole message and half of
        // another, the first is heard and the half stays in heard_ for the next poll(). process_
        // is tested each time round because hear() may have closed the page.
        for (std::size_t end; process_ && (end = heard_.find('\0')) != std::string::npos;) {
            const std::optional<Value> message = parseJson(std::string_view(heard_).substr(0, end));
            heard_.erase(0, end + 1);
            if (message) hear(*message);
        }
        if (!lives) fail("the browser has ended" + reason());
    }

    void load(const std::string& address) override { ask("Page.navigate", {{"url", address}}); }

    void resize(int width, int height) override {
        // The protocol counts in the page's own pixels: at a density of 1.5 a window width of 900
        // becomes 600.
        ask("Emulation.setDeviceMetricsOverride", {{"width", std::lround(width / density_)},
                                                   {"height", std::lround(height / density_)},
                                                   {"deviceScaleFactor", density_},
                                                   {"mobile", false}});
    }

    void touch(TouchPhase phase, Point at) override {
        // The page sees a touch as the left mouse button. Press and release carry a click count of
        // 1, moves 0, and a phase that is neither began nor moved counts as a release.
        const char* type = phase == TouchPhase::began   ? "mousePressed"
                           : phase == TouchPhase::moved ? "mouseMoved"
                                                        : "mouseReleased";
        mouse(type, at, {{"button", "left"}, {"clickCount", phase == TouchPhase::moved ? 0 : 1}});
    }

    void wheel(Point at, double pixels) override { mouse("mouseWheel", at, {{"deltaX", 0}, {"deltaY", pixels}}); }

    void type(const std::string& text) override { ask("Input.insertText", {{"text", text}}); }

    void press(int code) override {
        static const std::map<int, const char*> names = {
            {KeyPress::backspace, "Backspace"}, {KeyPress::tab, "Tab"},    {KeyPress::enter, "Enter"},
            {KeyPress::escape, "Escape"},       {KeyPress::end, "End"},    {KeyPress::home, "Home"},
            {KeyPress::left, "ArrowLeft"},      {KeyPress::up, "ArrowUp"}, {KeyPress::right, "ArrowRight"},
            {KeyPress::down, "ArrowDown"},      {KeyPress::del, "Delete"}};
        const auto name = names.find(code);
        // A key outside the table is dropped here; what it types comes through type() instead.
        if (name == names.end()) return;
        for (const char* type : {"keyDown", "keyUp"}) {
            // The code is sent on unchanged as a Windows virtual key code, so the KeyPress
            // constants in the table have to agree with those. Only Enter carries a text, the
            // carriage return that the key types.
            ask("Input.dispatchKeyEvent", {{"type", type},
                                           {"key", name->second},
                                           {"windowsVirtualKeyCode", code},
                                           {"text", code == KeyPress::enter ? "\r" : ""}});
        }
    }

  private:
    // Numbers of the requests whose answers matter.
    enum Request { withoutAnswer, creating, attaching, enabling, filming, firstOther };

    void send(Request request, const std::string& method, const Value& params) {
        // lastRequest_ starts at firstOther, which is 5, so the first running number is 6 and
        // can't be taken for one of the fixed ones, 1 to 4. 0 is never sent, which lets hear()
        // read a missing id as the sign of a notice.
        Value message = {
            {"id", request == withoutAnswer ? ++lastRequest_ : int{request}}, {"method", method}, {"params", params}};
        // Once the page is attached, each message has to name its session, or it would be
        // addressed to the browser and not to the page.
        if (!session_.empty()) message["sessionId"] = session_;
        // After close() requests are dropped here, so a handler may go on asking when the viewer
        // has just closed the page.
        if (process_) process_->write(writeJson(message) + '\0');
    }

    // Of the page, once it has given its first answer. One that is asked and sent elsewhere while it starts may crash.
    void ask(const std::string& method, const Value& params = Value::object()) {
        if (ready_) return send(withoutAnswer, method, params);
        // Kept in the order of asking, so a resize() made before a load() also reaches the page
        // before it.
        early_.emplace_back(method, params);
    }

    void mouse(const char* type, Point at, Value params) {
        // At a density of 2 the window place (300, 100) becomes (150, 50) on the page.
        params.update({{"type", type}, {"x", at.x / density_}, {"y", at.y / density_}});
        ask("Input.dispatchMouseEvent", params);
    }

    void hear(const Value& message) {
        const int request = asInt(member(message, "id"));
        if (request == 0) return notice(asText(member(message, "method")), member(message, "params"));
        if (request >= firstOther) return;
        const Value& result = member(message, "result");
        if (request == filming) {
            // A refusal carries an error in place of a result. The request is repeated with each
            // refusal until one is accepted.
            if (!result.is_object()) film();
            return;
        }
        // What is left are the three requests of the start, and without any one of them there is
        // no page to show.
        if (!result.is_object()) return fail("the browser opens no page");
        if (request == creating) {
            // The target id of a page is also the id of its main frame; notice() and arrived()
            // rely on this to tell it from the frames inside.
            mainFrame_ = asText(member(result, "targetId"));
            // With flatten, messages of the session travel over the same pipe and are marked by a
            // sessionId, which send() adds.
            return send(attaching, "Target.attachToTarget", {{"targetId", mainFrame_}, {"flatten", true}});
        }
        if (request == attaching) {
            session_ = asText(member(result, "sessionId"));
            return send(enabling, "Page.enable", Value::object());
        }
        // Has to be set before the queue is worked off, or ask() would only queue everything
        // again.
        ready_ = true;
        for (const auto& [method, params] : std::exchange(early_, {})) ask(method, params);
    }

    void notice(const std::string& what, const Value& about) {
        const bool ofMainFrame = asText(member(about, "frameId")) == mainFrame_;
        if (what == "Page.screencastFrame") {
            // Chromium holds back further pictures until earlier ones are acknowledged. The
            // sessionId here is the number that came with the picture, not our session_.
            ask("Page.screencastFrameAck", {{"sessionId", member(about, "sessionId")}});
            viewer_.show(PixelBitmap::decode(base64Decode(asText(member(about, "data"))).value_or("")));
        } else if (what == "Fetch.requestPaused") {
            decide(about, ofMainFrame);
        } else if (what == "Page.frameRequestedNavigation") {
            // Addresses of the web come again as a request. The others lead nowhere, whatever the viewer says.
            const std::string address = asText(member(about, "url"));
            if (ofMainFrame && !isOnTheWeb(address)) viewer_.mayGoTo(address);
        } else if (what == "Page.frameNavigated") {
            arrived(member(about, "frame"));
        } else if (what == "Page.javascriptDialogOpening") {
            // Nobody sees it, and the page would wait for ever. Nothing is confirmed in the player's name.
            ask("Page.handleJavaScriptDialog", {{"accept", asText(member(about, "type")) == "beforeunload"}});
        } else if (what == "Inspector.targetCrashed" || what == "Target.detachedFromTarget") {
            fail("the page has ended");
        }
    }

    void decide(const Value& paused, bool ofMainFrame) {
        const Value& id = member(paused, "requestId");
        // Frames inside the page load without asking the viewer. A paused request waits until it
        // is answered, so both branches have to send something.
        if (!ofMainFrame || viewer_.mayGoTo(asText(member(member(paused, "request"), "url")))) {
            ask("Fetch.continueRequest", {{"requestId", id}});
        } else {
            ask("Fetch.failRequest", {{"requestId", id}, {"errorReason", "Aborted"}});
        }
    }

    void arrived(const Value& frame) {
        // Frames inside the page report their arrivals too, and the viewer is told only of the
        // page itself.
        if (asText(member(frame, "id")) != mainFrame_) return;
        if (frame.contains("unreachableUrl")) return fail("the page can't be reached");  // it would stay blank
        // Filming is started once, at the first arrival; later ones find isFilmed_ set and don't
        // start it again.
        if (!std::exchange(isFilmed_, true)) film();
        viewer_.arrivedAt(asText(member(frame, "url")));
    }

    // A page that has only just arrived may refuse it, and is asked again.
    void film() { send(filming, "Page.startScreencast", {{"format", "jpeg"}, {"quality", 92}}); }

    // In its own words, of a browser that hasn't even started. Later ones may be the page's, with what it knows.
    std::string reason() const {
        const std::string_view words = trim(process_->firstWords());
        return ready_ || words.empty() ? "" : ": " + std::string(words);
    }

    void fail(std::string_view why) {
        // Keeps lost() from being called twice, or after the owner has closed the page himself.
        if (!process_) return;
        logLine(LogLevel::error, "WebView", why);
        // Closed before the viewer hears of it, so lost() finds the page already closed and the
        // process gone.
        close();
        viewer_.lost();
    }

    Browser::Viewer& viewer_;
    std::unique_ptr<ChildProcess> process_;  // none once closed
    std::string profile_;                    // its folder
    double density_;                         // window pixels for one of the page's
    std::string heard_, mainFrame_, session_;
    std::vector<std::pair<std::string, Value>> early_;
    int lastRequest_ = firstOther;
    bool ready_ = false, isFilmed_ = false;
};

class Chromium : public Browser {
  public:
    std::unique_ptr<Page> open(Viewer& viewer, const std::string& program) override {
        const std::string profile = freshProfile();
        if (profile.empty()) return nullptr;
        const double density = Window::instance().density();
        std::vector<std::string> names{program};
        // A program given by the caller is the only one tried; the usual names don't stand in for
        // it.
        if (program.empty()) names.assign(std::begin(usualNames), std::end(usualNames));
        for (const std::string& name : names) {
            // All attempts use the same folder. The page that gets a process also takes over the
            // folder and removes it in close(); if none starts, it is removed below.
            auto process = ChildProcess::start(name, switches(profile, density));
            if (process) return std::make_unique<ChromiumPage>(viewer, std::move(process), profile, density);
        }
        logLine(LogLevel::warnning, "WebView", "there is no " + names.front());
        throwAway(profile);
        return nullptr;
    }
};

}  // namespace

std::unique_ptr<Browser> Browser::makeDefault() { return std::make_unique<Chromium>(); }

}  // namespace solvane
