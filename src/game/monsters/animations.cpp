/*
 * Animates monsters with picture clips and tweens instead of a skeleton. The eye holds two clips
 * in one place, shows one at a time and passes on the end of either as its own complete event. The
 * egg runs on tweens alone and starts each new glow from the end of the last.
 */
#include "game/monsters/animations.h"

#include "game/monsters/imonsterctrl.h"
#include "game/shell/assets.h"
#include "platform/base/numbers.h"
#include "platform/tween/tween.h"

namespace solvane {

EyeAnimation::EyeAnimation() : stand_(addClip("eye1000")), attack_(addClip("eye2000")) {
    attack_->loop = false;
    EyeAnimation::playStatus(IMonsterCtrl::STAND);
}

PictureAnimation* EyeAnimation::addClip(std::string_view frames) {
    auto* clip = add(make<PictureAnimation>(Assets::sAsset().textures(frames), 6));
    clip->setPivot(half(clip->width()) - 10, half(clip->height()));
    clip->on(Event::complete).add(this, "complete", [this] { raise(Event::complete); });
    clip->joinClock();
    return clip;
}

void EyeAnimation::playStatus(std::string_view status) {
    const bool attacks = status == IMonsterCtrl::ATTACK;
    PictureAnimation *shown = attacks ? attack_ : stand_, *other = attacks ? stand_ : attack_;
    // The hidden clip is stopped too, so it doesn't run on and raise complete while the other
    // shows.
    other->stop();
    other->setVisible(false);
    shown->play();
    shown->setVisible(true);
}

Eggs::Eggs(int type) {
    setTouchable(false);
    auto addPicture = [this](const std::string& picture, double scale) {
        auto* added = add(Assets::picture(picture));
        added->centrePivot();
        added->setScale(scale);
        return added;
    };
    // Added before the egg, so the stars lie beneath it.
    for (Point to : {Point{80, -17}, {55, -80}, {-110, -20}, {-10, -110}, {-65, -80}}) {
        tween(addPicture("星星", 0.4), 3, ease::inOut).to(Prop::x, to.x).to(Prop::y, to.y).to(Prop::alpha, 0).repeat(0);
    }
    addPicture("egg" + std::to_string(type), 0.7);
    glow_ = addPicture("光egg" + std::to_string(type), 0.7);
    glow_->setAlpha(0);
    pulse();
}

void Eggs::pulse() {
    tween(glow_, 1.5, ease::inOut).to(Prop::alpha, 1);
    // The delay equals the fade in, so the two tweens take turns on alpha; one round lasts 3
    // seconds.
    tween(glow_, 1.5).delay(1.5).to(Prop::alpha, 0).onComplete(this, &Eggs::pulse);
}

}  // namespace solvane
