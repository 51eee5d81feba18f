/*
 * Collects changed controls and updates them in one pass before drawing. mark() gathers change
 * bits and queues a control that is on a stage; ControlUpdates sorts the queue by depth and calls
 * validate(), which makes the parts once and then runs update(). Off the stage the bits just pile
 * up, and onStageChanged() queues the control when it gets there. The box is kept in the control's
 * own units, apart from its scale.
 */
#include "platform/kit/control.h"

#include <algorithm>
#include <cmath>

#include "platform/base/log.h"
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

// The controls that wait for their update.
class ControlUpdates : public Owner {
  public:
    static ControlUpdates& instance() { return Client::of<ControlUpdates>(); }
    ControlUpdates() { FrameLoop::instance().beforeDrawing.add(this, &ControlUpdates::run); }

    void add(Control& control) {
        // The flag keeps a control from waiting twice, however often it is marked.
        if (control.queued_ || control.disposed()) return;
        control.queued_ = true;
        waiting_.emplace_back(&control);
    }

    void run() {
        // Updates mark further controls, as a list does with its rows. Those that never come to rest wait.
        constexpr int mostRounds = 50;
        for (int round = 0; !waiting_.empty(); ++round) {
            if (round == mostRounds) {
                logLine(LogLevel::error, "kit", "controls keep changing each other");
                // What still waits stays in the queue and gets its turn in the next run.
                return;
            }
            for (Ref<Control>& control : takeParentsFirst()) {
                // A control that has left the stage meanwhile is skipped but keeps its marks, so
                // it is queued again when it returns.
                if (control->stage()) FrameLoop::instance().run([&] { control->validate(); });
            }
        }
    }

  private:
    std::vector<Ref<Control>> takeParentsFirst() {
        std::vector<std::pair<int, Ref<Control>>> order;
        for (Ref<Control>& control : waiting_) {
            int depth = 0;
            for (Group* parent = control->parent(); parent; parent = parent->parent()) ++depth;
            // Cleared before the updates run, so that a mark made during them queues the control
            // for the next round.
            control->queued_ = false;
            order.emplace_back(depth, std::move(control));
        }
        waiting_.clear();
        // Stable, so controls of equal depth are updated in the order in which they were marked.
        std::stable_sort(order.begin(), order.end(), [](auto& a, auto& b) { return a.first < b.first; });
        std::vector<Ref<Control>> controls;
        for (auto& [depth, control] : order) controls.push_back(std::move(control));
        return controls;
    }

    std::vector<Ref<Control>> waiting_;
};

double Control::width() const { return boxWidth_ * std::abs(scaleX()); }
double Control::height() const { return boxHeight_ * std::abs(scaleY()); }

void Control::setWidth(double width) {
    // A scale of 0 would make the division below impossible.
    if (scaleX() == 0) setScaleX(1);
    // Before the comparison, so that writing the present width fixes it too.
    fixedWidth_ = true;
    // The width is meant as seen from outside: 50 at a scale of 0.5 or -0.5 gives a box of 100.
    double box = std::max(0.0, width / std::abs(scaleX()));
    if (box == boxWidth_) return;
    boxWidth_ = box;
    mark(sizeChanged);
}

void Control::setHeight(double height) {
    if (scaleY() == 0) setScaleY(1);
    fixedHeight_ = true;
    double box = std::max(0.0, height / std::abs(scaleY()));
    if (box == boxHeight_) return;
    boxHeight_ = box;
    mark(sizeChanged);
}

void Control::setSize(double width, double height) {
    setWidth(width);
    setHeight(height);
}

bool Control::takeNaturalSize(double width, double height) {
    double w = fixedWidth_ ? boxWidth_ : width;
    double h = fixedHeight_ ? boxHeight_ : height;
    if (w == boxWidth_ && h == boxHeight_) return false;
    boxWidth_ = w;
    boxHeight_ = h;
    return true;
}

Node* Control::hit(Point own, bool forTouch) {
    if (!visible() || (forTouch && !touchable())) return nullptr;
    // Children go first and aren't held to the box, so one that sticks out can still be hit.
    if (Node* part = Group::hit(own, forTouch)) return part;
    if (clip() && !clip()->contains(own)) return nullptr;
    return ownBounds().contains(own) ? this : nullptr;
}

void Control::mark(unsigned changes) {
    marks_ |= changes;
    if (!queued_ && stage()) ControlUpdates::instance().add(*this);
}

void Control::onStageChanged(bool on) {
    if (on && marks_ != 0) ControlUpdates::instance().add(*this);
}

void Control::validate() {
    // Keeps an update that validates its own control, directly or through others, from starting
    // over inside itself.
    if (updating_ || disposed()) return;
    struct Mark {
        explicit Mark(bool& mark) : on(mark) { on = true; }
        ~Mark() { on = false; }
        bool& on;
    } updating(updating_);
    if (!initialized_) {
        initialized_ = true;
        initialize();
    }
    // initialize() may have disposed of the control.
    if (marks_ == 0 || disposed()) return;
    shown_ = std::exchange(marks_, 0);  // what the update itself marks is for the next one
    update();
}

}  // namespace solvane
