/*
 * Leads the player through the first lesson: it points the arrow at the control to touch next and
 * notices when a step is done. Some steps end by the events that listen subscribes to, others by
 * what frame checks, and both ways meet in complete, which dispatches FRESH_GUIDE_COMPLETE. The
 * current step is read afresh on each use; only the waiting time, the weapon requests and the
 * arrow's target are kept here.
 */
#include "game/progress/tutorial/freshcontrols.h"

#include <cmath>

#include "game/battlefield/picker.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/shell/eventcenter.h"

namespace solvane {

namespace {

using Steps = FreshGuideVlaue;
constexpr double patience = 3;       // seconds
constexpr double halfAimStep = 0.3;  // degrees: on a slope the aim never is a whole number
constexpr int fullAnger = 100;       // the player may have spent it before its step
constexpr int mostWeaponWishes = 3;  // a server that refuses the change doesn't hold the lesson up

const FreshStep& step() { return Steps::instance().currentStepData; }

}  // namespace

FreshControls::FreshControls(BtUILayer& hud, SelfCharacterCtrl& self) : hud_(hud), self_(self) {
    hud.onFrame().add(this, &FreshControls::frame);
    listen();
}

BtSkillAndWeaponDlg* FreshControls::picker() const { return hud_.find<BtSkillAndWeaponDlg>("picker"); }

// ---- what the player has done

void FreshControls::listen() {
    Dispatcher& events = EventCenter::GameEvent();
    events.add(GameEvent::FRESH_GAME, this, [this] {
        lostSeconds_ = 0;
        point(control());
    });
    events.add(GameEvent::MOVE_CONTROL, this, [this](const Notice& notice) {
        const auto* move = notice.as<PadMove>();
        // Only the start of a press counts; its end arrives as the same event.
        if (!move || !move->start) return;
        const bool left = move->direction == DirectionKeys::LEFT, right = move->direction == DirectionKeys::RIGHT;
        if ((left && step().name == Steps::TURN_LEFT) || (right && step().name == Steps::TURN_RIGHT)) complete();
    });
    events.add(GameEvent::USE_SKILL_COMPLETE, this, [this] {
        if (step().name == Steps::USE_PLANE || step().name == Steps::USE_SKILL) complete();
    });
    // Counts requests, not changes. The step normally ends with the event below, but isDone also
    // ends it after three requests.
    events.add(GameEvent::CHANGE_WEAPON, this, [this] { ++weaponWishes_; });
    events.add(GameEvent::CHANGE_WEAPON_COMPLTE, this, [this] {
        if (step().name == Steps::CHANGE_WEAPON) complete();
    });
    hud_.bombSignal.add(this, [this] {
        if (step().name == Steps::USE_POWER) complete();
    });
}

bool FreshControls::isDone() const {
    const std::string_view name = step().name;
    if (name == Steps::OPEN_SKILLBOX) return picker() != nullptr;
    if (name == Steps::CHANGE_TAB) return picker() && picker()->showsWeapons();
    if (name == Steps::CHANGE_WEAPON) return weaponWishes_ >= mostWeaponWishes;
    // With a goal of 45, an aim of 45.2 is done (0.2 off) and one of 44.6 is not (0.4 off).
    return name == Steps::CHANGE_ANGLE && std::abs(self_.character()->angle - step().value) < halfAimStep;
}

void FreshControls::frame(double seconds) {
    // While there is no step or the player has no control, the arrow goes away and the waiting
    // time stands still.
    if (step().name.empty() || !self_.isCtrl()) return point(nullptr);
    Node* target = control();
    // Separate gaps add up, as a control that comes back doesn't reset the sum; FRESH_GAME does.
    // Beyond three seconds the step counts as done, so a control that can't be found doesn't block
    // the lesson.
    if (!target) lostSeconds_ += seconds;
    // Returns without pointing, because target was chosen for the step that has just ended.
    if (isDone() || lostSeconds_ > patience) return complete();
    point(target);
}

void FreshControls::complete() {
    // Comes before the dispatch, since a listener may move on to another step with another
    // closesPicker.
    if (step().closesPicker && picker()) picker()->removeSelf();
    EventCenter::GameEvent().dispatch(GameEvent::FRESH_GUIDE_COMPLETE);
}

// ---- what is to be touched

Node* FreshControls::control() const {
    const std::string_view name = step().name;
    if (name.empty()) return nullptr;
    if (name == Steps::GET_WEAPON1 || name == Steps::TURN_RIGHT) return hud_.findDeep("rightBtn");
    if (name == Steps::TURN_LEFT) return hud_.findDeep("leftBtn");
    if (name == Steps::CHANGE_ANGLE) return angleButton();
    if (name == Steps::SHOOT) return hud_.findDeep("shootBtn");
    // Without enough anger there is nothing to press, so null is returned and frame's patience
    // ends the step.
    if (name == Steps::USE_POWER) return hud_.bombValue() >= fullAnger ? hud_.findDeep("bomb") : nullptr;
    // All others lie in the picker.
    if (!picker()) return hud_.part("skillBtn");
    const bool wantsWeapons = name == Steps::CHANGE_TAB || name == Steps::CHANGE_WEAPON;
    // When the wrong tab is open, the arrow goes to the other tab's button first and to the item
    // only after the switch.
    if (wantsWeapons != picker()->showsWeapons()) return picker()->part(wantsWeapons ? "weaponBtn" : "skillBtn");
    return picker()->findDeep((wantsWeapons ? "weapon" : "skill") + std::to_string(step().value));
}

// None when the weapon can't be turned that far.
Node* FreshControls::angleButton() const {
    const double angle = self_.character()->angle;
    // Up turns the aim towards 90 from either side. For a goal of 45, an aim of 30 needs up and 60
    // needs down; for 135, 150 needs up and 120 needs down.
    const bool up = (angle > 90) == (angle > step().value);
    const AimArc& arc = self_.controlCircle();
    if (arc.shownAngle() == (up ? arc.maxAngle() : arc.minAngle())) return nullptr;
    return hud_.findDeep(up ? "upBtn" : "downBtn");
}

void FreshControls::point(Node* target) {
    GuideTipManager& arrow = GuideTipManager::instance();
    // frame calls this every time, so an arrow that is already right is left alone. Its running
    // state is compared too, because others can start or stop the shared arrow.
    if (target == pointedAt_.get() && arrow.isRunning() == (target != nullptr)) return;
    pointedAt_ = Ref<Node>(target);
    if (!target) return arrow.stopGuide();
    arrow.showByDisplayObject(*target);
    Node* power = hud_.findDeep("powerTrack");
    if (step().name == Steps::SHOOT && power) arrow.lightToo(*power);
}

}  // namespace solvane
