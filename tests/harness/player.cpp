/*
 * Plays the client from outside: looks at the visible nodes of the native and the game stage,
 * sends touches and keys inside FrameLoop::run, and moves the client on by whole frames. Looking
 * walks the node trees from the top. A touch by name goes through reach, which plays frames until
 * the node can be met, and ends in window pixels. Waits are measured on the manual clock `time`,
 * so their limits don't depend on the speed of the machine. What goes wrong on the way ends in
 * fail, which throws with a list of what is visible.
 */
#include "harness/player.h"

#include <GLES2/gl2.h>

#include <filesystem>
#include <stdexcept>

#include "harness/frames.h"
#include "harness/reach.h"
#include "harness/temporary.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/display/renderer.h"
#include "platform/files/files.h"
#include "platform/journal.h"
#include "platform/native/browser.h"
#include "platform/native/runtime.h"
#include "platform/sound/sound.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {

constexpr int framesBetweenPictures = 15;  // drawn though nobody looks: drawing has faults of its own

// Chance that is the same in every run.
class Lots : public Random {
  public:
    // Even a draw of 9999 gives 0.9999, so the result stays below 1.
    double next() override { return lots_.draw(0, 9999) / 10000.0; }

  private:
    SeededRandom lots_;
};

// From the topmost to the lowest, the native display first. Stops when `visit` returns true.
bool walk(Node& node, const std::function<bool(Node&)>& visit) {
    // Comes before the children, so a hidden or fully transparent group takes all that is in it
    // out of sight. The false lets the walk go on with its neighbours.
    if (!node.visible() || node.alpha() <= 0) return false;
    if (auto* group = dynamic_cast<Group*>(&node)) {
        // Later children lie over earlier ones, hence the count downwards. The group itself comes
        // after its children.
        for (int i = group->count() - 1; i >= 0; --i) {
            if (walk(*group->at(i), visit)) return true;
        }
    }
    return visit(node);
}

void walkAll(const std::function<bool(Node&)>& visit) {
    if (!walk(Display::native().stage(), visit)) walk(Display::game().stage(), visit);
}

// A text that has got no place has no extent either: a player sees nothing of it.
bool hasExtent(const Node& node) {
    const Rect box = node.ownBounds();
    return box.width > 0 && box.height > 0;
}

// Compares from the end of the path: for "hall/list/button" the node must be named "button", and
// some node above it must lie on "hall/list". Nodes between the named ones don't matter, and a
// nearer "list" that isn't below "hall" doesn't keep a farther one from matching.
bool liesOn(const Node& node, std::string_view path) {
    auto slash = path.rfind('/');
    if (node.name != path.substr(slash + 1)) return false;  // npos + 1 = 0
    if (slash == std::string_view::npos) return true;
    for (const Node* above = node.parent(); above; above = above->parent()) {
        if (liesOn(*above, path.substr(0, slash))) return true;
    }
    return false;
}

// All but the pixels, which would take most of a test's time.
void drawUnseen() {
    Renderer::instance().setTarget(nullptr);  // its context
    // With both faces culled the triangles are dropped before they become pixels, while the
    // drawing code still runs in full.
    glCullFace(GL_FRONT_AND_BACK);
    glEnable(GL_CULL_FACE);
    Window::instance().draw(1);
    // Left on, culling could empty the next real drawing, such as the snapshot of a picture. The
    // mode stays set but has no effect while culling is off.
    glDisable(GL_CULL_FACE);
}

}  // namespace

Player::Player(std::string name, const Options& options)
    : name_(std::move(name)),
      pictures_(options.pictures.empty() ? SOLVANE_PICTURES : options.pictures),
      takesPictures_(options.takesPictures && options.isVisible) {
    // Comes first, because what follows works on the current client. Held in a member, so that the
    // client stays current after the constructor has returned.
    scope_ = std::make_unique<Client::Scope>(client);
    complaints.listen();
    if (!options.again) std::filesystem::remove_all(storage());
    std::string package = options.package.empty() ? SOLVANE_PACKAGE : options.package;
    // The client owns the clock and the system. `time` and `device` only point at them, and they
    // are in place before launch.
    time = &client.use<TimeSource>(std::make_unique<ManualTime>());
    device = &client.use<NativeSystem>(std::make_unique<ScriptedSystem>());
    client.use<Files>(std::make_unique<Files>(FileRoots{storage(), package}));
    client.use<Random>(std::make_unique<Lots>());
    client.use<Browser>(std::make_unique<ScriptedBrowser>());
    client.use<Mixer>(Mixer::makeSilent());
    Launch how{.window = {.width = options.width, .height = options.height, .vsync = false},
               .attended = false,
               .visible = options.isVisible};
    if (!launch(how)) throw std::runtime_error("no window off screen; is SDL_VIDEODRIVER=offscreen set?");
    // Asks the option and not takesPictures_: a player without a window still keeps its journal,
    // though it takes no pictures.
    if (options.takesPictures) {
        std::filesystem::create_directories(pictures_);
        keepJournal(pictures_ + "/" + name_ + ".log");
    }
    FrameLoop::instance().pass();
}

Player::~Player() = default;

// One folder serves the whole process. It is made at the first call and removed with the static at
// exit, so a second player of the same name with `again` finds the files of the first.
std::string Player::storage() const {
    static const TemporaryFolder ofThisRun;  // other tests run beside it
    return (ofThisRun.path / name_).string();
}

void Player::frames(int n) {
    for (int i = 0; i < n; ++i) {
        passFrame();
        // Looked at after every frame, so that the test stops at the frame that logged the error
        // and the picture shows that moment.
        if (const std::string line = complaints.next(); !line.empty()) fail("logged: " + line);
        // Goes by the loop's own count and not by `i`, so that waits, which ask for one frame at a
        // time, get drawn too.
        if (FrameLoop::instance().frames() % framesBetweenPictures == 0) drawUnseen();
    }
}

// Rounds to whole frames: at 30 a second, 0.4 s plays 12 frames, and 0.01 s plays none.
void Player::seconds(double game) { frames(static_cast<int>(std::lround(game * framesPerSecond))); }

void Player::waitFor(const std::string& what, const std::function<bool()>& done, double atMost) {
    const double end = time->now + atMost;
    // Asked before the clock is: a condition that holds already costs no frame, and one that the
    // last frame fulfils still counts.
    while (!done()) {
        if (time->now > end) fail("waited " + std::to_string(std::lround(atMost)) + " s in vain for " + what);
        frames();
    }
}

void Player::frames(const Company& players, int n) {
    for (int i = 0; i < n; ++i) {
        for (Player* player : players) player->as([player] { player->frames(); });
    }
}

// The first player's clock stands for all, so `players` must not be empty. `done` runs with
// whichever client is current at the call; a condition about a certain player has to switch to it
// with as().
void Player::waitFor(const Company& players, const std::string& what, const std::function<bool()>& done,
                     double atMost) {
    Player& first = *players.front();
    const double end = first.time->now + atMost;
    while (!done()) {
        // Inside as(), so that the picture and the lists in the message are those of the first
        // player.
        if (first.time->now > end) first.as([&] { first.fail("all waited in vain for " + what); });
        frames(players, 1);
    }
}

// Skips nodes without extent and goes on to lower ones of the same path. The pointer is good for
// now only: frames played later may remove the node.
Node* Player::see(std::string_view path) const {
    Node* found = nullptr;
    walkAll([&](Node& node) {
        if (liesOn(node, path) && hasExtent(node)) found = &node;
        return found != nullptr;
    });
    return found;
}

Node& Player::waitFor(std::string_view path, double atMost) {
    waitFor(
        std::string(path), [&] { return see(path) != nullptr; }, atMost);
    // Can't be null: the wait has just ended on a look that found the node, and no frame has
    // passed since.
    return *see(path);
}

bool Player::reads(std::string_view words) const { return texts().find(words) != std::string::npos; }

std::string Player::texts() const {
    std::string all;
    walkAll([&](Node& node) {
        auto* box = dynamic_cast<TextBox*>(&node);
        if (box && !box->text().empty() && hasExtent(node)) all += box->text() + "\n";
        // Never stops the walk, so the texts of both stages are gathered, the topmost first.
        return false;
    });
    return all;
}

std::string Player::tree() const {
    std::string all;
    walkAll([&](Node& node) {
        const Rect box = node.bounds(node.stage());
        char place[80];
        std::snprintf(place, sizeof place, "  %.0f, %.0f  %.0f × %.0f", box.x, box.y, box.width, box.height);
        // Nodes without a name are left out, but named ones below them are still listed.
        if (!node.name.empty()) all += pathOf(node) + " (" + kindOf(node) + ")" + place + "\n";
        return false;
    });
    return all;
}

void Player::picture(const std::string& picture) {
    if (!takesPictures_) return;
    const std::string file = pictures_ + "/" + name_ + "-" + picture + ".png";
    if (!Window::instance().snapshot().savePng(file)) throw std::runtime_error("can't write " + file);
}

Point Player::reach(const std::string& what, const std::function<Node*()>& find) {
    Point place;
    const double end = time->now + 10;
    for (;;) {
        // Looked up anew in each round, since the client may have replaced the node in the
        // meantime.
        Node* node = find();
        if (node && findPlace(*node, place)) return place;
        if (time->now > end) {
            if (!node) fail("there is no " + what + " to touch");
            // findPlace leaves behind the last place it tried, so this names what covers that
            // spot, not necessarily what covers the middle.
            Node* above = under(place);
            fail(pathOf(*node) + " can't be touched" + (above ? ": " + pathOf(*above) + " lies there" : ""));
        }
        frames();
    }
}

void Player::touch(TouchPhase phase, Point window) {
    FrameLoop::instance().run([&] { touchDisplays(1, phase, window.x, window.y); });
}

void Player::press(Point window) {
    pressUntilHeard([&] { touch(TouchPhase::began, window); });
}

// The finger stays down for two frames, and one more follows the release, so that the client has
// had a frame to react when this returns.
void Player::tapWindow(Point window) {
    press(window);
    frames(2);
    touch(TouchPhase::ended, window);
    frames();
}

void Player::tap(std::string_view path) {
    tapWindow(reach(std::string(path), [&] { return see(path); }));
}

void Player::tapTwice(std::string_view path, std::string_view slipsTo) {
    Point first = reach(std::string(path), [&] { return see(path); }), second = first;
    if (!slipsTo.empty()) {
        // Brings both taps close to the common border. If the node spans 0 to 100 across and its
        // neighbour 100 to 200, a first tap at 50 puts the second at 104, and that pulls the first
        // to 96.
        second = nearestPlace(waitFor(slipsTo), first);
        first = nearestPlace(waitFor(path), second);
    }
    // The second press comes 5 frames after the first, a sixth of a second at 30 frames a second.
    for (const Point window : {first, second}) {
        touch(TouchPhase::began, window);
        frames(2);
        touch(TouchPhase::ended, window);
        frames(3);
    }
}

// Plays no frame before it has decided, so a false leaves the client as it was.
bool Player::tryTap(std::string_view path) {
    Point place;
    const Node* node = see(path);
    if (!node || !findPlace(*node, place)) return false;
    tapWindow(place);
    return true;
}

void Player::tapText(std::string_view words) {
    tapWindow(reach("\"" + std::string(words) + "\"", [&] {
        Node* found = nullptr;
        walkAll([&](Node& node) {
            auto* box = dynamic_cast<TextBox*>(&node);
            // Labels take no touches themselves: what they stand on does.
            if (box && box->text().find(words) != std::string::npos) {
                found = &node;
                if (!box->touchable()) found = node.parent();
            }
            return found != nullptr;
        });
        return found;
    }));
}

void Player::hold(std::string_view path, double howLong) {
    // Taken once: the finger is lifted where it was put down, even if the node has moved away.
    const Point at = reach(std::string(path), [&] { return see(path); });
    press(at);
    seconds(howLong);
    touch(TouchPhase::ended, at);
    frames();
}

void Player::drag(std::string_view path, double dx, double dy, double howLong) {
    const Point from = reach(std::string(path), [&] { return see(path); });
    const double scale = Display::game().viewport().scale;
    // At least one step, so that a drag of no length in time still moves before it ends.
    const int steps = std::max(1, static_cast<int>(std::lround(howLong * framesPerSecond)));
    // dx and dy are stage points and become window pixels by the scale. With dx 90, scale 2 and 9
    // steps, each step goes 20 pixels and the last ends at 180. Counting from the start keeps
    // errors from adding up.
    auto at = [&](int step) { return Point{from.x + dx * scale * step / steps, from.y + dy * scale * step / steps}; };
    press(from);
    for (int i = 1; i <= steps; ++i) {
        frames();
        touch(TouchPhase::moved, at(i));
    }
    touch(TouchPhase::ended, at(steps));
    frames();
}

// Neither waits nor checks what lies there, unlike tap.
void Player::tapAt(Point stage) {
    const Viewport& view = Display::game().viewport();
    tapWindow({view.x + stage.x * view.scale, view.y + stage.y * view.scale});
}

void Player::type(std::string_view path, const std::string& text) {
    tap(path);
    FrameLoop::instance().run([&] { Keyboard::instance().typed.dispatch(text); });
    frames();
}

void Player::press(EditKey key) {
    FrameLoop::instance().run([&] { Keyboard::instance().pressed.dispatch(key); });
    frames();
}

void Player::pressBack() {
    FrameLoop::instance().run([] { NativeApp::instance().press({.code = KeyPress::back}); });
    frames();
}

void Player::fail(const std::string& why) {
    // No frame is played from here on, so the picture, the tree and the texts show the same
    // moment.
    picture("failed");
    const std::string shown =
        takesPictures_ ? name_ + "-failed.png" : "a picture needs takesPictures and isVisible of Player::Options";
    throw std::runtime_error(why + ". To be seen (" + shown + "):\n" + tree() + "Texts:\n" + texts());
}

}  // namespace solvane
