/*
 * Turns touches into shots and steps, and draws the aiming range. The power bar charges frame by
 * frame while its button is held and on release sets the character's velocity and shoots. The
 * direction pad notes held directions in the shared `DirectionKeys` and dispatches each change as
 * an event. The aiming circle hangs on the character and is redrawn when the range or the angle
 * changes.
 */
#include "game/battlefield/controls.h"

#include <numbers>

#include "game/battle/freshguidevlaue.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/shell/constants.h"
#include "game/shell/eventcenter.h"
#include "game/ui/sector.h"
#include "game/ui/tools.h"

namespace solvane {
namespace {

constexpr double OFFIST = 4;  // points of the bar a frame
// The order must match the values of `DirectionKeys::Direction`, which serve as the index.
constexpr std::array directionNames = {"upBtn", "downBtn", "leftBtn", "rightBtn"};

}  // namespace

// ---- BtControlBar

BtControlBar::BtControlBar(Ref<Group> bar, IGameWorld& world)
    : EasyFunctions(std::move(bar)),
      world_(world),
      power_(part<Picture>("powerItem")),
      memory_(part<Picture>("memoryItem")) {
    auto* button = part<Button>("shootBtn");
    // If a part is missing, nothing is bound and `button_` stays empty, which is why
    // `setVisible()` checks it.
    if (!power_ || !memory_ || !button) return;
    width_ = power_->width();
    power_->setShare(0);
    remember(0);
    SmallCodeTools::setDisplayObjectInWidthScreen(Side::right, content());
    button_ = make<FashionButton>(*button);
    button->onTouch().add(this, &BtControlBar::touched);
    content().onFrame().add(this, &BtControlBar::frame);
    if (!Constants::isFresh()) return;
    EventCenter::GameEvent().add(GameEvent::FRESH_GAME, this, [this](const Notice& notice) {
        const auto* step = notice.as<FreshStep>();
        if (!step || step->name != FreshGuideVlaue::SHOOT) return;
        power_->setShare(0);
        // The lesson gives a velocity; divided by `KEDU` it becomes a share of the bar, the
        // reverse of what `fire()` does.
        remember(step->value / KEDU);
    });
}

void BtControlBar::setVisible(bool visible) {
    content().setVisible(visible);
    if (!visible) held_ = charging_ = false;  // a finger that stays fires nothing in the next turn
    if (button_) button_->setSelect(!visible);
}

void BtControlBar::touched(TouchEvent& event) {
    SelfCharacterCtrl* ctrl = world_.localController();
    const Node& button = *button_->imageBtn();
    // `held_` lets only the first finger charge, and charging needs control of the ant at that
    // moment.
    if (!held_ && event.find(button, TouchPhase::began) && ctrl && ctrl->isCtrl()) press();
    const Touch* ended = event.find(button, TouchPhase::ended);
    if (!held_ || !ended) return;
    // Cleared before control is checked, so a release after the turn still ends the charge.
    held_ = charging_ = false;
    if (!ctrl || !ctrl->isCtrl()) return;  // the turn was over first
    button_->setSelect(false);
    // A touch that the system broke off ends the charge without a shot.
    if (!ended->cancelled) fire();
}

void BtControlBar::press() {
    held_ = charging_ = true;
    charge_ = 0;
    step_ = OFFIST;
    button_->setSelect(true);
}

void BtControlBar::frame() {
    constexpr double ofAClick = 0.08;
    const bool isLesson = FreshGuideVlaue::instance().currentStepData.name == FreshGuideVlaue::SHOOT;  // says it itself
    // After a release the bar keeps its last power. The hint thus comes back after a mere tap, but
    // not after a real charge.
    showPart("holdHint", !held_ && !isLesson && power_->share() < ofAClick);
    if (!charging_) return;
    // The charge runs up once and down once. With a width of 100 it climbs to 104 in 26 frames,
    // turns, and stops charging at −4 after 27 more.
    if (charge_ > width_ || charge_ < 0) step_ = -step_;
    charge_ += step_;
    power_->setShare(charge_ / width_);
    if (charge_ < 0) charging_ = false;
}

void BtControlBar::fire() {
    const FreshStep& lesson = FreshGuideVlaue::instance().currentStepData;
    if (lesson.name == FreshGuideVlaue::SHOOT) power_->setShare(lesson.value / KEDU);  // nobody misses there
    // Remembered after the lesson has set its power, so the mark shows the power that is really
    // fired.
    remember(power_->share());
    // `touched()` has just checked that the controller exists; another caller would have to do the
    // same.
    SelfCharacterCtrl& ctrl = *world_.localController();
    ctrl.character()->velocity = power_->share() * KEDU;
    ctrl.shootInControlBar();
}

void BtControlBar::remember(double share) {
    memory_->setShare(share);
    showPart("memoryMark", share > 0);
    if (Node* mark = part("memoryMark")) mark->setX(memory_->x() + width_ * share);
}

// ---- NewDirectionControl

NewDirectionControl::NewDirectionControl(Ref<Group> pad) : EasyFunctions(std::move(pad)) {
    // The state is shared and outlives a pad. A direction held when the former pad went away would
    // otherwise stay pressed.
    DirectionKeys::instance() = {};
    SmallCodeTools::setDisplayObjectInWidthScreen(Side::left, content());
    for (int i = 0; i < 4; ++i) {
        Button* one = button(static_cast<DirectionKeys::Direction>(i));
        if (one) one->onTouch().add(this, directionNames[i], [this, i](TouchEvent& event) { touched(event, i); });
    }
}

Button* NewDirectionControl::button(DirectionKeys::Direction direction) const {
    return part<Button>(directionNames[direction]);
}

void NewDirectionControl::touched(TouchEvent& event, int direction) {
    const Node& one = *event.current;
    const bool began = event.find(one, TouchPhase::began), ended = event.find(one, TouchPhase::ended);
    // Moves of the finger change nothing; only a press or a release is noted and dispatched.
    if (!began && !ended) return;
    DirectionKeys::instance().held[direction] = began;
    EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{began, direction});
}

// ---- BtCharcterCtrlCircle

namespace {

constexpr double aboveFeet = 150, arcScale = 3;
constexpr Colour arcColour = 0xFFEC00;
constexpr double arcAlpha = 0.2, rimWidth = 1.9;
double radians(double degrees) { return degrees * std::numbers::pi / 180; }

}  // namespace

BtCharcterCtrlCircle::BtCharcterCtrlCircle(CharacterCtrl& ctrl) : AimArc(ctrl), view_(make<Group>()) {
    LayoutUitl("BattlefieldUI").buildLayout("btUIControlCircle", *view_);
    pointer_ = Ref<Picture>(view_->find<Picture>("point"));
    // Without the pointer there is neither sector nor rim, and the methods below check for that.
    if (pointer_) {
        sector_ = make<Sector>(pointer_->ownBounds().width, arcColour);
        sector_->setPosition(pointer_->x(), pointer_->y());
        sector_->setAlpha(arcAlpha);
        view_->insert(sector_.get(), 0);
    }
    view_->setPosition(0, -aboveFeet);
    view_->setScale(arcScale);
    view_->setTouchable(false);
    // Placed at the bottom of the character's children, so the circle lies behind them and moves
    // along with the ant.
    ctrl.character()->insert(view_.get(), 0);
    // Both are called by hand once, so the circle is right before the first change is reported.
    rangeChanged();
    angleChanged();
}

BtCharcterCtrlCircle::~BtCharcterCtrlCircle() = default;

void BtCharcterCtrlCircle::setVisible(bool visible) { view_->setVisible(visible); }

void BtCharcterCtrlCircle::rangeChanged() {
    if (!sector_) return;
    // Angles count upwards while the screen's y grows downwards, hence the minus. A range of 20 to
    // 70 degrees starts at −70 and spans 50.
    sector_->setAngles(-radians(maxAngle()), radians(maxAngle() - minAngle()));
    drawRim();
}

// The range has a thin bright border.
void BtCharcterCtrlCircle::drawRim() {
    if (rim_) rim_->dispose();
    rim_ = make<Group>();
    // The pointer's width is the radius, as for the sector, so the rim runs along its edge.
    const double radius = pointer_->ownBounds().width, span = maxAngle() - minAngle();
    auto line = [this](Point from, double angle, double length) {
        for (int side : {-1, 1}) {  // each half fades outwards: a bare edge would be a staircase
            auto* half = rim_->add(make<Quad>(length, rimWidth, arcColour));
            half->setCornerAlpha(1, 1, 0, 0);
            half->setScale(1, side);
            half->setPosition(from.x, from.y);
            half->setRotation(angle);
        }
    };
    for (double angle : {minAngle(), maxAngle()}) line({}, -radians(angle), radius);
    // The arc is made of straight pieces of less than 5 degrees: a span of 50 gives 11 pieces of
    // about 4.5. The added 1 also avoids a division by zero when the span is 0.
    const int pieces = static_cast<int>(span / 5) + 1;
    const double step = radians(span) / pieces, length = 2 * radius * std::sin(step / 2);
    for (int i = 0; i < pieces; ++i) {
        const double angle = -radians(minAngle()) - i * step;
        // Each piece is a chord to the next point. Its direction is the radius turned back by a
        // quarter turn and half a step, so the pieces join end to end.
        line({radius * std::cos(angle), radius * std::sin(angle)}, angle - (std::numbers::pi + step) / 2, length);
    }
    rim_->setPosition(sector_->x(), sector_->y());
    // Index 1 lies above the sector at 0 and below the pointer.
    view_->insert(rim_.get(), 1);
}

void BtCharcterCtrlCircle::angleChanged() {
    if (pointer_) pointer_->setRotation(-radians(shownAngle()));
}

void BtCharcterCtrlCircle::dispose() {
    // A second call must not dispose of the view again.
    if (disposed()) return;
    view_->dispose();
    AimArc::dispose();
}

}  // namespace solvane
