/*
 * Builds a plate with three stars and lets the earned ones spin in. The constructor leaves all
 * three visible; updateStarNum() hides them and queues one tween for each earned star, which the
 * queue then plays.
 */
#include "game/copies/star.h"

#include <numbers>

#include "game/shell/assets.h"

namespace solvane {

Star::Star() {
    constexpr double size = 1.35, wider = 1.26;  // as wide as the experience that the cards show beside it
    constexpr int apart = 24;                    // as the plate's empty places
    setTouchable(false);
    auto* grade = add(make<Group>());
    auto* plate = grade->add(Assets::picture("fb10"));
    plate->setScaleX(wider);
    for (int i = -1; i <= 1; ++i) {
        auto star = Assets::picture("fb11");
        star->centrePivot();
        star->setPosition(plate->width() / 2 + i * wider * apart, plate->height() / 2);
        grade->add(star);
        stars_.push_back(star);
    }
    grade->setScale(size);
    // The scale grows the plate downwards from its top; moving it up by half the growth, 0.175 of
    // its height, keeps its middle where it was.
    grade->setY(plate->height() * (1 - size) / 2);
}

void Star::updateStarNum(int value) {
    for (const Ref<Picture>& star : stars_) {
        star->setAlpha(0);
        star->setScale(2);
        // Counts down over the stars: with 2, the first two are queued and the third stays
        // transparent.
        if (value-- <= 0) continue;
        queue_.add(star, 1, {{Prop::alpha, 1}, {Prop::scale, 1}, {Prop::rotation, 2 * std::numbers::pi}},
                   ease::inOutBack);
    }
    queue_.start();
}

}  // namespace solvane
