/*
 * Brings touches, the mouse and frames from the window to the nodes of a display tree, and draws
 * that tree. touch() turns window pixels into stage points, picks a target and keeps the finger in
 * touches_; tell() then brings the targets of all fingers up to date and raises the event.
 * Listeners may change the tree or end touches at any of these points, so nodes are held by Ref
 * and touches are looked up again by id. frame() moves on the clock shown_, by which covers are
 * timed, and replays a tap that was held back.
 */
#include "platform/display/display.h"

#include <cmath>

#include "platform/client.h"
#include "platform/display/listeners.h"
#include "platform/display/painter.h"
#include "platform/loop.h"

namespace solvane {

Viewport Viewport::fit(double areaWidth, double areaHeight) {
    constexpr double alwaysSeen = 1024;  // of the stage's width: all that is read or touched lies there
    // The height decides until the area is narrower than 4:3. 2048 × 1536 gives scale 2, x = (2048
    // − 2730) / 2 = −341 and y = 0. 1024 × 1000 gives height 768, scale 1, x = −170.5 and y = 116,
    // a bar above and below.
    const double height = std::min(areaHeight, areaWidth * stageHeight / alwaysSeen), scale = height / stageHeight;
    return {(areaWidth - stageWidth * scale) / 2, (areaHeight - height) / 2, scale};
}

Display::Display(Kind kind) : stage_(make<Stage>()), kind_(kind), running_(kind == Kind::native) {
    stage_->display = this;
    stage_->frame = &FrameLoop::instance().frames();
    resize(stageWidth, stageHeight);
}

Display::~Display() { stage_->dispose(); }

namespace {
// A client keeps one object per type, so each display needs a type of its own.
struct GameDisplay : Display {
    GameDisplay() : Display(Kind::game) {}
};
struct NativeDisplay : Display {
    NativeDisplay() : Display(Kind::native) {}
};
}  // namespace

Display& Display::game() { return Client::of<GameDisplay>(); }
Display& Display::native() { return Client::of<NativeDisplay>(); }

void Display::resize(double areaWidth, double areaHeight) {
    area_ = {areaWidth, areaHeight};
    if (kind_ == Kind::game) {
        viewport_ = Viewport::fit(areaWidth, areaHeight);
    } else {
        // The viewport stays at scale 1 without offset here, so stage points are window pixels.
        stage_->stageWidth = areaWidth;
        stage_->stageHeight = areaHeight;
    }
    stage_->setClip({0, 0, stage_->stageWidth, stage_->stageHeight});  // nothing shows in the bars at the sides
}

void Display::start() {
    running_ = true;
    if (kind_ == Kind::game) FrameLoop::instance().displayRunning = true;
}

void Display::stop() {
    running_ = false;
    // Comes after running_ is false, so that a listener hearing of the cancelled end can't begin a
    // new touch here.
    cancelTouches();
    if (kind_ == Kind::game) FrameLoop::instance().displayRunning = false;
}

// ---- touches

Touch* Display::touchOf(int id) {
    auto at = std::find_if(touches_.begin(), touches_.end(), [id](const Touch& t) { return t.id == id; });
    return at == touches_.end() ? nullptr : &*at;
}

Point Display::onStage(double windowX, double windowY) const {
    // With scale 2 and x = −341, window x 1024 is stage x (1024 + 341) / 2 = 682.5, the middle.
    return {(windowX - viewport_.x) / viewport_.scale, (windowY - viewport_.y) / viewport_.scale};
}

namespace {
// What the last first tap found around it, one for each client. The node pointers are compared but
// never followed.
struct LastTap : Owner {  // on either display
    struct Ear {
        Point window;
        const Node* node;
    };
    std::vector<Ear> ears;  // who would have heard it there and all about, without those that have left since
    int finger = 0;
    Point window;
    double seconds = -1;  // when the finger was there last; −1: nobody has heard it, or it has moved on
};

bool isNear(Point one, Point other, double points) {
    // Both points are in window pixels; at scale 2, 10 points are 20 pixels. The game's scale
    // counts for the native display too.
    return std::hypot(one.x - other.x, one.y - other.y) < points * Display::game().viewport().scale;
}
}  // namespace

// With no ears left, nothing counts as having lain there, so a quick tap close by is held back.
void Display::forgetTap() { Client::of<LastTap>().ears.clear(); }
// −1 fails the time check in isSecondTap(), so the next tap is taken as a first one.
void Display::endTap() { Client::of<LastTap>().seconds = -1; }

void Display::covered(Node& cover) {
    // What was awaited may open over a letter or an invitation: then the next tap is meant for that.
    const auto isUntouched = [this](const Cover& each) { return each.isUp() && each.since > touched_; };
    if (FrameLoop::instance().isAsked && std::ranges::none_of(covers_, isUntouched)) return;
    // The life goes along with the pointer, so that isUp() can tell whether the node is still
    // there before asking it.
    covers_.push_back({{&cover, cover.life()}, shown_});
}

bool Display::isTooEarly() const {
    constexpr double toSee = 0.6;  // s
    // A cover seen since 10 s holds touches off until 10.6 s. This is shown_ time, so a stopped
    // display doesn't use it up.
    return std::ranges::any_of(covers_, [&](const Cover& each) { return each.isUp() && shown_ < each.since + toSee; });
}

Node* Display::nodeAt(Point window) {
    // The native display lies on top and is asked first.
    for (const Display* display : {&native(), &game()}) {
        if (!display->running_) continue;
        if (Node* node = display->stage_->hit(display->onStage(window.x, window.y), true)) return node;
    }
    return nullptr;
}

Node* Display::earOf(Node* node) {
    while (node && !(node->listeners_ && node->listeners_->touch.count() > 0)) node = node->parent();
    // A climb that ends at the stage, which has no parent, counts as nobody: the stage hears every
    // touch that bubbles.
    return node && node->parent() ? node : nullptr;
}

bool Display::isSecondTap(int id, Point window) {
    constexpr double quick = 0.35;           // s
    constexpr double reach = 60, step = 10;  // points; 60 are 5 mm on a phone
    LastTap& last = Client::of<LastTap>();
    const double now = FrameLoop::instance().seconds();
    const Node* ear = earOf(nodeAt(window));
    const auto layThere = [&](const LastTap::Ear& each) {
        return each.node == ear && isNear(each.window, window, step);
    };
    // Quick and close to the first tap, but on something that wasn't there then. The touch is kept
    // in unheard_ until the finger lifts or frame() replays it. Where nobody hears, `ear` is null
    // and matches no entry, so that tap is held back as well.
    if (now < last.seconds + quick && isNear(last.window, window, reach) && std::ranges::none_of(last.ears, layThere)) {
        unheard_ = {id, window, now};
        return true;
    }
    last.dropCallbacks();
    last.ears.clear();
    last.finger = id;
    last.window = window;
    last.seconds = ear ? now : -1;
    const double scale = game().viewport().scale;
    // Samples 13 × 13 places, from −60 to 60 points each way. A spot between them is at most about
    // 7.1 points from the nearest, within the 10 that layThere allows.
    for (double x = -reach; ear && x <= reach; x += step) {
        for (double y = -reach; y <= reach; y += step) {
            const Point place{window.x + x * scale, window.y + y * scale};
            Node* near = earOf(nodeAt(place));
            if (!near) continue;
            const auto isKnown = [near](const LastTap::Ear& each) { return each.node == near; };
            // One listener per node is enough, though the node may have many entries: it erases
            // them all. An address used again by a later node can't then pass for the old one.
            if (std::ranges::none_of(last.ears, isKnown))
                near->on(Event::removed).add(&last, [&last, isKnown] { std::erase_if(last.ears, isKnown); });
            last.ears.push_back({place, near});
        }
    }
    return false;
}

bool Display::touch(int id, TouchPhase phase, double windowX, double windowY) {
    if (!running_) return false;
    FrameLoop::instance().isAsked = true;
    constexpr double longestSlip = 20;  // points, of a tap
    const Point at = onStage(windowX, windowY);
    Touch* known = touchOf(id);
    if (phase != TouchPhase::began) {
        // Lifted before frame() replayed it, so it was a quick tap, and it ends without anybody
        // hearing it.
        if (unheard_ && unheard_->id == id && phase == TouchPhase::ended) unheard_.reset();
        if (!known) return false;
        LastTap& last = Client::of<LastTap>();
        // The time is renewed while the finger stays within 20 points, so the 0.35 s count from
        // where it lifted. A finger that slips further was no tap, and what follows isn't a second
        // one.
        if (last.seconds >= 0 && last.finger == id)
            last.seconds = isNear(last.window, {windowX, windowY}, longestSlip) ? FrameLoop::instance().seconds() : -1;
        known->phase = phase;
        known->before = std::exchange(known->at, at);
        if (phase == TouchPhase::ended && !known->alone) known->under = Ref<Node>(nodeAt({windowX, windowY}));
        lastTouch_ = at;
        tell(*known);
        return true;
    }
    if (known) cancel(id);  // its end got lost
    Node* target = stage_->hit(at, true);
    // In the game a touch that hits nothing goes to the stage itself; here it is left for the
    // other display.
    if (!target && kind_ == Kind::native) return false;
    // Returns true although nobody hears it: the touch is used up. isTooEarly() comes first, so
    // that a touch refused by it isn't remembered as a first tap.
    if (isTooEarly() || isSecondTap(id, {windowX, windowY})) return true;
    lastTouch_ = at;
    // From now on the covers in sight count as touched, see covered().
    touched_ = shown_;
    Touch fresh{.id = id, .phase = phase, .at = at, .before = at, .target = Ref(target ? target : stage_.get())};
    // The new touch isn't in a list yet, so it doesn't take itself for another finger.
    for (Display* display : {&native(), &game()}) {
        for (Touch& other : display->touches_) fresh.alone = other.alone = false;
    }
    touches_.push_back(std::move(fresh));
    // Notes the parents before any listener runs; one that removes the target would otherwise
    // leave no way to find an heir.
    followTarget(touches_.back());
    touchBegan.dispatch(Touch(touches_.back()));  // listeners may end it
    if (Touch* began = touchOf(id)) tell(*began);
    return target != nullptr;
}

Node* Display::hover(double windowX, double windowY) {
    Ref<Node> under(running_ ? stage_->hit(onStage(windowX, windowY), true) : nullptr);
    std::vector<Ref<Node>> now;
    for (Node* node = under.get(); node; node = node->parent()) {
        if (node->listens(Event::pointerOver) || node->listens(Event::pointerOut)) now.emplace_back(node);
    }
    auto isIn = [](const std::vector<Ref<Node>>& list, const Ref<Node>& node) {
        return std::find(list.begin(), list.end(), node) != list.end();
    };
    // hovered_ is renewed before any event goes out. A parent in both lists hears nothing when the
    // mouse passes from one of its children to another.
    const std::vector<Ref<Node>> before = std::exchange(hovered_, now);
    for (const Ref<Node>& node : before) {
        if (!isIn(now, node)) node->raise(Event::pointerOut);
    }
    for (const Ref<Node>& node : now) {
        if (!isIn(before, node)) node->raise(Event::pointerOver);
    }
    return under.get();
}

// The loop ends because tell() takes an ended touch out of the list before raising its event.
void Display::cancelTouches() {
    unheard_.reset();
    while (!touches_.empty()) cancel(touches_.front().id);
}

// The finger must be in touches_.
void Display::cancel(int id) {
    Touch* touch = touchOf(id);
    touch->phase = TouchPhase::ended;
    touch->cancelled = true;
    touch->before = touch->at;
    tell(*touch);
}

void Display::followTarget(Touch& touch) {
    std::vector<Parent>& parents = parents_[touch.id];
    if (touch.target->stage() != stage_.get()) {
        // The list runs upwards, so the first parent still alive and on this stage is the nearest.
        // `life` is asked before the node is touched. If none has stayed, the stage takes over.
        auto heir = std::ranges::find_if(
            parents, [this](const Parent& each) { return each.life->on && each.node->stage() == stage_.get(); });
        touch.target = Ref<Node>(heir == parents.end() ? stage_.get() : heir->node);
        touch.cancelled = true;
    }
    // What another finger has hidden may be shown again for something else. A button may hide its own picture.
    for (const Node* node = touch.alone ? nullptr : earOf(touch.target.get()); node; node = node->parent())
        touch.cancelled |= !node->visible();
    // Written anew each time, since a target that has left can no longer tell where it was.
    parents.clear();
    for (Node* node = touch.target->parent(); node; node = node->parent()) parents.push_back({node, node->life()});
}

void Display::tell(Touch& touch) {
    constexpr Point outside{-1e6, -1e6};
    // Id and target are copied out: after the erase below, `touch` no longer refers to this
    // finger.
    const int id = touch.id;
    const bool over = touch.phase == TouchPhase::ended;
    for (Touch& each : touches_) followTarget(each);
    // A cancelled touch ends far from everything, so that no node finds the finger still on it.
    if (over && touch.cancelled) touch.at = outside;
    const Ref<Node> target = touch.target;
    TouchEvent event;
    event.bubbles = true;
    // Comes before the erase, so the event is given the list with the ended touch still in it.
    event.touches = touches_;
    if (over) {
        std::erase_if(touches_, [id](const Touch& t) { return t.id == id; });
        parents_.erase(id);
    } else {
        // While another finger moves this one rests where it is.
        touch.phase = TouchPhase::moved;
        touch.before = touch.at;
    }
    target->raiseTouch(event);
}

// ---- frames and drawing

void Display::collectFrameListeners(Node& node) {
    // The flags cut off whole branches in which nobody listens, so a frame needn't visit the full
    // tree.
    if (!node.hearsFrames_) return;
    if (node.listeners_ && node.listeners_->frame.count() > 0) frameListeners_.emplace_back(&node);
    if (!node.isGroup() || !static_cast<Group&>(node).childrenHearFrames_) return;
    for (const Ref<Node>& child : static_cast<Group&>(node).children_) collectFrameListeners(*child);
}

void Display::frame(double seconds) {
    if (!running_) return;
    shown_ += seconds;
    const auto hasLeft = [](const Cover& each) { return !each.isUp(); };
    auto below = std::find_if(covers_.rbegin(), covers_.rend(), hasLeft);
    // The search runs from the top down. If B has left from A, B, C, then A starts its 0.6 s
    // again, while C above keeps its time.
    for (; below != covers_.rend(); ++below) below->since = shown_;  // it may have been hidden until now
    std::erase_if(covers_, hasLeft);
    constexpr double longestTap = 0.2;
    // A finger down for longer than 0.2 s isn't tapping, so its touch is delivered late, at the
    // place where it went down.
    if (unheard_ && FrameLoop::instance().seconds() > unheard_->since + longestTap) {
        const SecondTap held = *std::exchange(unheard_, std::nullopt);
        // Otherwise touch() could take the replayed one for a second tap and hold it back again.
        Client::of<LastTap>().seconds = -1;
        FrameLoop::instance().run([&] { touch(held.id, TouchPhase::began, held.window.x, held.window.y); });
    }
    collectFrameListeners(*stage_);
    // Taken out of the member, so the list is empty again before listeners run, and its nodes live
    // until the loop ends.
    const auto listeners = std::exchange(frameListeners_, {});
    for (const Ref<Node>& node : listeners) {
        // A listener called earlier in this loop may have removed the node.
        if (node->stage() != stage_.get()) continue;
        node->listeners_->frame.dispatchEach([](auto&& call) { FrameLoop::instance().run(call); }, seconds);
    }
}

void Display::draw(double share) {
    Painter& painter = Painter::instance();
    painter.begin(nullptr, static_cast<int>(area_.x), static_cast<int>(area_.y));
    // The reverse of onStage(): at scale 2 and x = −341, stage x 682.5 is drawn at 1365 − 341 =
    // 1024.
    painter.draw(*stage_, {viewport_.scale, 0, 0, viewport_.scale, viewport_.x, viewport_.y}, share);
    painter.end();
}

}  // namespace solvane
