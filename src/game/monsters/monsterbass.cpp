/*
 * Turns a status into animation, sound and planned actions, and tells the controller when it has
 * run to its end. Each setStatus raises a counter; delayed actions and the ends of shells and
 * effects carry the count under which they were planned, so a new status cancels them. The ways of
 * ending a status meet in report, whose signal the controller listens to. The ground meets a plain
 * mask, but shells meet the figure as it is drawn.
 */
#include "game/monsters/monsterbass.h"

#include "game/battle/battlescene.h"
#include "game/battle/igameworld.h"
#include "game/monsters/imonsterctrl.h"
#include "game/monsters/shells.h"
#include "game/shell/assets.h"
#include "game/ui/soundmanager.h"
#include "platform/display/recoloured.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

// The data is copied, so a controller can change its own monster's values without touching
// another's.
MonsterBass::MonsterBass(const Ref<Group>& figure, const MonsterData& data, bool isDrawnFacingRight)
    : data_(data), figure_(figure), isDrawnFacingRight_(isDrawnFacingRight) {
    add(figure);
    figure->on(Event::complete).add(this, "complete", [this] { onAnimationComplete(); });
    // No wider than an ant's: a wide one would rest on its corner, and hover over every slope.
    const int width = std::min(data.monster_width, AntBody::maskWidth);
    if (width > 0 && data.monster_height > 0) bitmapModel_ = PixelBitmap(width, data.monster_height, 0xFFFFFF, 255);
    // The height sets the scale and the width follows it, which keeps the proportions; at 0 the
    // figure stays at its own size.
    if (data.monster_height > 0) {
        Group::setHeight(data.monster_height);
        setScaleX(scaleY());
    }
    if (armature()) armature()->joinClock(skeletonClock());
}

void MonsterBass::dispose() {
    if (status_ == IMonsterCtrl::MOVE) stopActSound();  // what isn't endless may ring out
    // From here on icharacterCtrl and target give none.
    ctrl_ = nullptr;
    animationCompleteSignal.removeAll();
    Group::dispose();
}

SkeletonFigure* MonsterBass::armature() const { return dynamic_cast<SkeletonFigure*>(figure_.get()); }
ICharacterCtrl* MonsterBass::icharacterCtrl() const { return ctrl_; }
ICharacter* MonsterBass::target() const { return ctrl_ ? ctrl_->attackTarget() : nullptr; }

// ---- status

void MonsterBass::setStatus(std::string_view status) {
    if (disposed()) return;
    status_ = status;
    // Counts even when the same status is set again. It comes before playActSound, which may plan
    // a delayed start under the new count.
    ++statuses_;
    if (armature()) armature()->play(labelOf(status_));
    if (auto* pictures = dynamic_cast<Animation*>(figure_.get())) pictures->playStatus(status_);
    playActSound();
}

void MonsterBass::report() {
    const std::string ended = status_;  // listeners set the next
    animationCompleteSignal.dispatch(ended);
}

// An action planned at count 3 runs only while the count is 3; the next setStatus makes it 4, and
// the action does nothing.
Callback<> MonsterBass::whileItLasts(Callback<> action) {
    return {this, [this, action, then = statuses_] {
                if (statuses_ == then) action();
            }};
}

void MonsterBass::later(double seconds, Callback<> action) { after(seconds, whileItLasts(std::move(action))); }

void MonsterBass::playActSound() {
    // Seat 7 starts after 0.14 seconds (7 % 5 = 2), seats 5 and 10 at once.
    const bool walks = status_ == IMonsterCtrl::MOVE;
    // A pack sets out together. With all feet in step it would be louder than a blast.
    const double delay = walks && ctrl_ ? 0.07 * (ctrl_->siteID() % 5) : 0;
    const auto start = [this, walks] {
        const Ref<Channel> sound = SoundManager::instance().playSound(soundOf(status_), walks ? 99 : 1);
        // A walk without a sound leaves the last one ringing. Another status cuts it off even when
        // it has no sound itself, so that steps don't outlast the walk.
        if (sound || !walks) stopActSound();
        if (sound) channel_ = sound;
    };
    delay > 0 ? later(delay, {this, start}) : start();
}

void MonsterBass::stopActSound() {
    if (channel_) channel_->stop();
}

// ---- attacks

void MonsterBass::follow(Node& node) {
    BattleScene& scene = ctrl_->gameworld()->scene();
    scene.cameraFocusCtrlByTouch(false);
    scene.camera().swapFocus(&node);
}

void MonsterBass::fire(const Launch& launch) {
    // Nothing is launched without a target, so no shell could end the status later.
    if (!target()) return report();
    ctrl_->faceTarget();
    const Ref<Bullet> shell = launchShell(*ctrl_, launch);
    shell->blowoutCompleteSignal.addOnce(whileItLasts({this, [this] { shootComplete(); }}));
    follow(*shell);
}

// The caller makes sure that there is a target. The listener is added before start, so an end that
// comes during start isn't missed.
void MonsterBass::showOnTarget(const Ref<TargetEffect>& effect) {
    ctrl_->faceTarget();
    effect->completeSignal.addOnce(whileItLasts({this, [this] { shootComplete(); }}));
    effect->start(ctrl_->gameworld()->scene());
    follow(target()->node());
}

// ---- looks

void MonsterBass::face(bool right) {
    // Only the sign changes: a figure drawn facing left at 0.5 gets -0.5 to face right.
    const double scale = std::abs(scaleX()) * (right == isDrawnFacingRight_ ? 1 : -1);
    if (scale == scaleX()) return;
    setScaleX(scale);
    jump();  // it turns at once, not through a thin line
}

void MonsterBass::setMonsterColor(const std::vector<std::string_view>& bones, const ColourMatrix& colour) {
    for (std::string_view name : bones) {
        Bone* bone = armature() ? armature()->bone(name) : nullptr;
        // Names without a bone, and bones that show something other than a Picture, are passed
        // over.
        if (const auto* picture = bone ? dynamic_cast<Picture*>(bone->display()) : nullptr)
            bone->setDisplay(make<RecolouredPicture>(*picture, colour));
    }
}

// ---- what meets it

Rect MonsterBass::bitmapRectangle() const {
    return {x(), y(), double(data_.monster_width), double(data_.monster_height)};
}

bool MonsterBass::hitMap(int x, int y, const Terrain& map) const {
    constexpr int soles = 5;  // points above its origin
    if (data_.isfly || bitmapModel_.width() == 0) return true;
    // The mask is centred on x and ends 5 points above y: one of 30 by 40 at (100, 200) spans 85
    // to 115 across and 155 to 195 down.
    return map.hitBody(bitmapModel_, {x - bitmapModel_.width() / 2.0, double(y - bitmapModel_.height() - soles)});
}

bool MonsterBass::struckBy(Point p) const { return figure_->hit(figure_->pointFrom(parent(), p), false) != nullptr; }

}  // namespace solvane
