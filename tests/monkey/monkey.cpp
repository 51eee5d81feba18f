/*
 * Plays one client by touches, keys and typed text. When its queue of moves is empty, step() lets
 * decide() look at the screen and queue the next deed; after that one move is taken from the queue
 * in each frame, so a deed spreads over many frames. An errand goes first, then the game's guide
 * or a shot in a fight, and otherwise a weighted draw among the targets in sight. The counts of
 * earlier presses steer that draw, and the mood decides whether it favours fresh targets or the
 * way home.
 */
#include "monkey/monkey.h"

#include <algorithm>
#include <numeric>

#include "game/battle/core/flight.h"
#include "game/battle/gameworld.h"
#include "game/battlefield/controls.h"
#include "game/progress/guide/pointer.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/kit/keyboard.h"
#include "platform/kit/navigator.h"
#include "platform/kit/textinput.h"
#include "platform/native/alert.h"
#include "platform/native/app.h"
#include "platform/native/runtime.h"

namespace solvane::monkey {
namespace {

// Null unless a fight is the active screen, so it serves as a test too.
GameWorld* fight() { return dynamic_cast<GameWorld*>(Navigator::instance().activeScreen()); }

bool isNamed(const Target& target, std::initializer_list<std::string_view> names) {
    return std::ranges::find(names, target.node->name) != names.end();
}

// The slashes at both ends make whole steps of the path match: "tab1" finds ".../tab1" and
// ".../tab1/icon" but not ".../tab10", and "weddingSprite/okBtn" needs both steps in a row. The
// result points into `sight` and must not outlive it.
const Target* find(const Sight& sight, const std::string& name) {
    const auto found = std::ranges::find_if(
        sight.targets, [&](auto& one) { return (one.path + '/').find('/' + name + '/') != std::string::npos; });
    return found == sight.targets.end() ? nullptr : &*found;
}

// Leaving a fight, and the way in from the login, don't sound like exits.
bool leadsHome(const Target& target) {
    if (fight() && isNamed(target, {"setButton", "suggestionBtn"})) return true;
    return target.isExit || isNamed(target, {"devicelogin", "enterGame", "sure"});
}

// Nearest is measured along x alone; the dead, the local player and bodies without a controller
// don't count.
std::optional<Point> nearestOther(GameWorld& world, Point from) {
    std::optional<Point> nearest;
    for (ICharacter* body : world.scene().fighters()) {
        const ICharacterCtrl* other = body->icharacterCtrl();
        if (!other || other->isLocal() || other->hp() <= 0) continue;
        const Point at = body->position();
        if (!nearest || std::abs(at.x - from.x) < std::abs(nearest->x - from.x)) nearest = at;
    }
    return nearest;
}

}  // namespace

// Moves already queued are kept: a press under way still gets its end, and an app in the
// background its return.
void Monkey::setMood(Mood mood, Errand errand) {
    mood_ = mood;
    errand_ = std::move(errand);
    pressedInMood_.clear();
    waits_ = 0;
    if (mood != Mood::curious) return;
    // Whole-number halving: 5 presses become 2, and a single one is forgotten.
    for (auto& [kind, times] : pressed_) times /= 2;  // much may have changed
}

// Must run while its client is the current one. A still monkey decides nothing new but finishes
// what is queued.
void Monkey::step() {
    FrameLoop::instance().run([this] {
        if (moves_.empty() && mood_ != Mood::still) decide();
        if (moves_.empty()) return;
        const std::function<void()> move = std::move(moves_.front());
        moves_.pop_front();
        if (move) move();
    });
}

// ---- the head

void Monkey::decide() {
    const Sight sight;
    saw(sight);
    // The errand outranks everything else in this turn; a homesick monkey was given none, so it
    // passes straight on.
    if (runErrand(sight)) return pause(45);
    const bool curious = mood_ == Mood::curious;
    if (curious && dice_.chance(0.01)) return dice_.chance(0.5) ? pressBack() : goAway();
    if (!(dice_.chance(0.7) && followGuide()) && !(curious && dice_.chance(0.3) && takeTurn(sight))) {
        if (const std::optional<Choice> choice = choose(sight)) handle(*choice);
    }
    // Now and then so fast that nothing has had time to answer, open or close.
    pause(curious && dice_.chance(0.25) ? dice_.between(0, 3) : dice_.between(8, 24));
}

// Tries the arrow before the finger, and skips a pointer that is hidden or whose target is gone
// from the stage or can't be touched.
bool Monkey::followGuide() {
    for (const char* name : {"guideArrow", "guideFinger"}) {
        const auto* pointer = dynamic_cast<Pointer*>(Display::game().stage().findDeep(name));
        const Node* target = pointer && pointer->visible() ? pointer->target() : nullptr;
        Point place;
        if (!target || !target->stage() || !findPlace(*target, place)) continue;
        // Outside a fight a homesick monkey follows the guide in about 0.7 × 0.3 = 21% of its
        // turns, so the guide can't keep it from the exits for long.
        if (mood_ == Mood::homesick && !fight() && dice_.chance(0.7)) return false;
        did("follows the guide to " + target->name);
        press(place, fight() ? 30 : 2);
        return true;
    }
    return false;
}

// Shots at random would hardly ever win a fight.
bool Monkey::takeTurn(const Sight& sight) {
    // Each missing condition returns false, and decide() then falls back on choose().
    const Target* trigger = find(sight, "shootBtn");
    SelfCharacterCtrl* self = trigger && fight() ? fight()->localController() : nullptr;
    if (!self || !self->isCtrl()) return false;
    const Character& ant = *self->character();
    const std::optional<Point> to = nearestOther(*fight(), ant.position());
    const Node* bar = fight()->findDeep("powerItem");
    if (!to || !bar) return false;

    Point place;
    const bool right = to->x > ant.x();
    // The turn is merely queued here, so the shot has to wait for a later decision, which sees the
    // new direction.
    if (self->direction() != right) {
        const Target* turn = find(sight, right ? "rightBtn" : "leftBtn");
        if (!turn || !findPlace(*turn->node, place)) return false;
        did("turns round");
        press(place, 3);
        return true;
    }
    const double speed = speedTo(self->course(), to->x - ant.x(), ant.y() - to->y, ant.angle);
    // Turns the needed speed into the time to hold the button. The range test is written as a
    // negation so that a speed that is no number fails it too, before it gets to the rounding.
    const double frames = speed / BtControlBar::KEDU * bar->ownBounds().width / 4;
    if (!(frames >= 1 && frames < 300) || !findPlace(*trigger->node, place)) return false;
    did("aims and fires");
    press(place, static_cast<int>(std::lround(frames)));
    return true;
}

// Returns whether the errand has taken this turn, with a tap or with waiting for the next button.
bool Monkey::runErrand(const Sight& sight) {
    constexpr int mostTries = 6, mostWaits = 3;  // then it doesn't lead on
    const std::string* next = nullptr;
    const Node* node = nullptr;
    Point place;
    for (const std::string& name : errand_) {
        const Target* target = find(sight, name);
        // Picks the reachable name pressed least in this mood: with "createRoomBtn" pressed once
        // and "startButton" not yet, the latter goes first although it is later in the list. A
        // name pressed 6 times is passed over.
        if (!target || pressedInMood_[name] >= (next ? pressedInMood_[*next] : mostTries)) continue;
        if (Point there; findPlace(*target->node, there))
            std::tie(next, node, place) = std::tuple(&name, target->node, there);
    }
    // With nothing to press, up to 3 turns after the last tap are spent waiting; then chance takes
    // over until a name can be pressed again. An errand of one name doesn't wait.
    if (!next) return waits_-- > 0;
    waits_ = errand_.size() > 1 ? mostWaits : 0;
    ++pressedInMood_[*next];
    did("goes on by " + *next);
    press(place, 1);
    if (dynamic_cast<const TextInput*>(node)) type();
    return true;
}

// An exit keeps its weight, so it is taken when all else has become stale.
double Monkey::weightOf(const Target& target) {
    // The cube makes a way home that leads nowhere give up its lead: 3000 at first, 375 after one
    // press, and 3 after nine, close to the 1 of an untouched target.
    if (mood_ == Mood::homesick) return (leadsHome(target) ? 3000 : 1) / std::pow(1 + pressedInMood_[target.path], 3);
    // Fresh targets weigh 1, then 0.25, 0.11 and 0.0625, so a kind pressed three times falls below
    // an exit.
    if (target.isExit || target.node->name == "devicelogin") return 0.08;
    if (leadsHome(target)) return 0.002;
    const double fresh = 1 / std::pow(1 + pressed_[target.kind], 2);
    // In a fight, targets outside dialogs don't sink below 0.02, which they would reach after
    // seven presses.
    return fight() && target.path.find("Dlg") == std::string::npos ? std::max(fresh, 0.02) : fresh;
}

// A draw in proportion to the weights: with 1, 0.25 and 0.08, a lot of 1.1 passes the first and
// falls on the second. A target that can't be touched gets weight 0 and the draw is repeated, so
// nothing is returned when none can.
std::optional<Monkey::Choice> Monkey::choose(const Sight& sight) {
    std::vector<double> weights;
    for (const Target& target : sight.targets) weights.push_back(weightOf(target));
    for (std::size_t tries = 0; tries < weights.size(); ++tries) {
        double lot = dice_.share() * std::accumulate(weights.begin(), weights.end(), 0.0);
        // Stopping at the last target keeps rounding from carrying the draw past the end.
        std::size_t drawn = 0;
        while (drawn + 1 < weights.size() && (lot -= weights[drawn]) >= 0) ++drawn;
        if (const auto choice = reach(sight.targets[drawn])) return choice;
        weights[drawn] = 0;
    }
    return std::nullopt;
}

// Four random spots come first, so that different parts of a target get touched; the fixed search
// is a last resort, and a wide target goes without it.
std::optional<Monkey::Choice> Monkey::reach(const Target& target) {
    Point place;
    for (int tries = 0; tries < 4; ++tries) {
        const Point share{dice_.share(), dice_.share()};
        if (findOwnPlace(*target.node, share, place)) return Choice{&target, place};
    }
    if (!target.isWide && findPlace(*target.node, place)) return Choice{&target, place};
    return std::nullopt;
}

void Monkey::handle(const Choice& choice) {
    const Target& target = *choice.target;
    // Counted before the gesture is chosen, so drags and holds make a target stale as well as taps
    // do.
    ++pressed_[target.kind];
    ++pressedInMood_[target.path];
    const bool curious = mood_ == Mood::curious;
    // The drag goes up to 400 points sideways and 300 up or down.
    if (curious && dice_.chance(target.isWide ? 0.5 : 0.03)) {
        did("drags " + target.path);
        return press(choice.place, 8, {(dice_.share() - 0.5) * 800, (dice_.share() - 0.5) * 600});
    }
    if (curious && dice_.chance(fight() ? 0.3 : 0.02)) {
        did("holds " + target.path);
        return press(choice.place, dice_.between(10, 60));
    }
    const bool twice = curious && dice_.chance(0.06);
    did((twice ? "taps twice " : "taps ") + target.path);
    tap(choice.place);
    if (twice) {
        pause(dice_.between(1, 9));
        tap(choice.place + aside(50));
    }
    // Comes after the tap in the queue, since the input has to be tapped before the keys arrive.
    // Drags and holds have returned by now and type nothing.
    if (dynamic_cast<TextInput*>(target.node)) type();
}

// ---- the hand

// Some taps slip, and some are over before the next frame.
void Monkey::tap(Point place) {
    const int frames = dice_.chance(0.05) ? 0 : 1;
    press(place, frames, dice_.chance(0.1) ? aside(15) : Point{});
}

Point Monkey::aside(double most) {
    // The factor 0.7 keeps the diagonal within bounds: for 15, each part stays within 10.5, and
    // both together within 14.9.
    const auto part = [&] { return (dice_.share() * 2 - 1) * most * 0.7; };
    const double x = part();
    return {x, part()};
}

// Queues frames + 1 moves: for 8 frames a beginning, 7 steps between and an end. Without a way the
// steps are empty and the finger rests. The touches hold copies of their points, as they run long
// after this has returned.
void Monkey::press(Point place, int frames, Point way) {
    auto touch = [](TouchPhase phase, Point at) { return [=] { touchDisplays(1, phase, at.x, at.y); }; };
    const auto begin = touch(TouchPhase::began, place), end = touch(TouchPhase::ended, place + way);
    if (frames == 0) {
        moves_.emplace_back([=] {
            begin();
            end();
        });
        return;
    }
    moves_.emplace_back(begin);
    for (int i = 1; i < frames; ++i) {
        const Point at{place.x + way.x * i / frames, place.y + way.y * i / frames};
        moves_.emplace_back();
        if (way.x != 0 || way.y != 0) moves_.back() = touch(TouchPhase::moved, at);
    }
    moves_.emplace_back(end);
}

// Nobody leaves the app for good: whatever the key has asked is denied.
void Monkey::pressBack() {
    did("presses the back key");
    moves_.emplace_back([] { NativeApp::instance().press({.code = KeyPress::back}); });
    pause(dice_.between(5, 30));
    // The screen is looked at when this move runs, as an alert that the key brings up isn't there
    // yet.
    moves_.emplace_back([this] { sayNo(); });
}

// Queues itself again after each refusal, and stops when no alert is up or its "no" can't be
// touched.
void Monkey::sayNo() {
    const Sight sight;
    const Target* no = alertIsUp() ? find(sight, "no") : nullptr;
    Point place;
    if (!no || !findPlace(*no->node, place)) return;
    did("says no");
    press(place, 1);
    pause(10);
    moves_.emplace_back([this] { sayNo(); });  // to the alert below
}

void Monkey::goAway() {
    const int seconds = dice_.chance(0.5) ? 1 : dice_.between(2, 40);
    did("goes away for " + std::to_string(seconds) + " s");
    // Set at once, and cleared when the app is back; Run::goHome doesn't take a client for home in
    // between.
    away_ = true;
    moves_.emplace_back([] { NativeApp::instance().deactivate(); });
    pause(seconds * framesPerSecond);
    moves_.emplace_back([this] {
        away_ = false;
        NativeApp::instance().activate();
    });
}

void Monkey::type() {
    const std::string odd[] = {" ",
                               "0",
                               "-1",
                               "99999999999",
                               "1.5",
                               "a|b,c\"d'{0}%s\\",
                               "<b>&amp;</font>",
                               "蚂蚁 Kiến 🐜",
                               std::string(300, 'W')};
    const std::string text = dice_.chance(0.3) ? dice_.oneOf(odd) : dice_.oneOf(words_);
    const bool anew = dice_.chance(0.8), enter = dice_.chance(0.2);
    did("types " + text.substr(0, 30));
    moves_.emplace_back([=] {
        // More than the 300 letters of the longest odd text, so a field that holds just that text
        // is emptied.
        constexpr int longest = 320;
        Keyboard& keys = Keyboard::instance();
        for (int i = 0; anew && i < longest; ++i) keys.pressed.dispatch(EditKey::backspace);
        keys.typed.dispatch(text);
        if (enter) keys.pressed.dispatch(EditKey::enter);
    });
}

// Adds empty moves, each of which passes one frame; 0 adds none.
void Monkey::pause(int frames) { moves_.resize(moves_.size() + static_cast<std::size_t>(frames)); }

}  // namespace solvane::monkey
