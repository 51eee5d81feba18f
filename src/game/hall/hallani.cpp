/*
 * Sets the town's moving figures at their places in the "hall" layout and lets Timepiece drive the
 * gull through fly. A figure that can't be created is left out, and without a gull fly is never
 * registered, so it can rely on gull_.
 */
#include "game/hall/hallani.h"

#include <cmath>
#include <numbers>

#include "game/shell/assets.h"
#include "game/shell/timepiece.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

namespace {
constexpr Point gullStart{-50, stageHeight + 50};
}

HallAni::HallAni() {
    setTouchable(false);
    for (const std::string name : {"shopLight", "copySmoke", "copyEye", "forgeSmoke"}) {
        Ref<SkeletonFigure> figure = SmallCodeTools::createArmature(name);
        if (!figure) continue;
        auto* place = add(make<Group>());
        place->name = name;
        place->add(figure);
        Assets::positionDisplay(*place, "hall", name + "Pos");
        // The place of this one is where its smoke rises from.
        if (name == "copySmoke") place->setPosition(place->x() - place->width() / 2, place->y() - place->height() / 2);
    }
    addGull();
}

void HallAni::addGull() {
    Ref<SkeletonFigure> figure = SmallCodeTools::createArmature("haiou");
    if (!figure) return;
    gull_ = make<Group>();
    gull_->name = "haiou";
    gull_->add(figure);
    gull_->setPosition(gullStart.x, gullStart.y);
    gull_->setWidth(100);
    // The width has set only the horizontal scale; copying it keeps the proportions. A figure 200
    // wide gets 0.5 both ways.
    gull_->setScaleY(gull_->scaleX());
    add(gull_);
    Timepiece::instance().addFun(this, &HallAni::fly);
}

void HallAni::fly() {
    constexpr double speed = 3, pi = std::numbers::pi;
    // Each call moves the gull about 2.6 to the right and 1.3 up.
    gull_->setPosition(gull_->x() + speed * std::cos(pi / 6), gull_->y() - speed * std::sin(pi / 7));
    // Turning back only at one and a half stage widths leaves the sky empty for a while.
    if (gull_->x() < stageWidth * 1.5) return;
    gull_->setPosition(gullStart.x, gullStart.y);
    gull_->jump();
}

}  // namespace solvane
