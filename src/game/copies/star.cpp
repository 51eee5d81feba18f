#include "game/copies/star.h"

#include <numbers>

#include "game/shell/assets.h"

namespace solvane {

Star::Star() {
    setTouchable(false);
    const auto* plate = add(Assets::picture("fb10"));
    for (int i = -1; i <= 1; ++i) {
        auto star = Assets::picture("fb11");
        star->centrePivot();
        star->setPosition(plate->width() / 2 + i * star->width(), plate->height() / 2);
        add(star);
        stars_.push_back(star);
    }
}

void Star::updateStarNum(int value) {
    for (const Ref<Picture>& star : stars_) {
        star->setAlpha(0);
        star->setScale(2);
        if (value-- <= 0) continue;
        queue_.add(star, 1, {{Prop::alpha, 1}, {Prop::scale, 1}, {Prop::rotation, 2 * std::numbers::pi}},
                   "easeInOutBack");
    }
    queue_.start();
}

}  // namespace solvane
