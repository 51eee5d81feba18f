/*
 * Draws the anger gauge and the full-stage show for the strong shot. The gauge turns a value into
 * whole wedges of a masked picture and adds a flame at 100. The show builds all its pictures in
 * the constructor and is then driven by `frame()`: the stage darkens first, then `begin()` reveals
 * flames and stones once, and `rise()` moves everything on each later frame. `remove()` fades the
 * clip and disposes of it before telling the caller.
 */
#include "game/battlefield/bomb.h"

#include <numbers>

#include "game/shell/assets.h"
#include "game/ui/sector.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr int full = 100, wedgesOfRing = 24;
// Each wedge is 15 degrees. Angle 0 points to the right and y grows downwards, so minus a quarter
// turn is the top.
constexpr double wedge = 2 * std::numbers::pi / wedgesOfRing, top = -std::numbers::pi / 2;

Ref<PictureAnimation> flames(std::string_view name, double rate) {
    return make<PictureAnimation>(Assets::sAsset().textures(name, "magic"), rate);
}

}  // namespace

// ---- the gauge

Bomb::Bomb()
    : ring_(Assets::picture("dz63")),
      filling_(make<Group>()),
      fire_(make<PictureAnimation>(Assets::sAsset().textures("fire", "magic"), 20)) {
    add(ring_);
    const double x = half(ring_->width()), y = half(ring_->height());
    auto* core = add(Assets::picture("dz62"));
    core->setPosition(x - half(core->width()), y - half(core->height()));
    filling_->add(Assets::picture("dz66"));
    filling_->setTouchable(false);
    // The mask is a circle segment as wide as half the ring, centred on it. Only its angles change
    // later; the filling picture stays as it is.
    shape_ = make<Sector>(x);
    shape_->setPosition(x, y);
    filling_->setMask(shape_);
    filling_->setVisible(false);
    add(filling_);
    fire_->setTouchable(false);
    fire_->setPivot(half(fire_->width()), fire_->height());
    // The pivot is the flame's foot. As `x` is also the radius of the ring, the foot stands 20
    // above the lower edge.
    fire_->setPosition(x, y + x - 20);
    fire_->setScale(1.2);
}

// Defined here because the header only declares `Sector`, and releasing the reference needs the
// whole type.
Bomb::~Bomb() = default;

void Bomb::setValue(int value) {
    // Integer division rounds down: 3 gives 0 wedges, 4 gives 1 and 50 gives 12. Both 99 and 100
    // give all 24, but only 100 burns.
    fill((value + 1) * wedgesOfRing / full);
    const bool burns = value == full;
    // Whether the flame has a parent tells whether it burns already. A repeated 100 therefore
    // neither adds it twice nor restarts it.
    if (burns == (fire_->parent() != nullptr)) return;
    if (burns) {
        add(fire_);
        fire_->play();
        fire_->joinClock();
    } else {
        fire_->leaveClock();
        fire_->removeFromParent();
    }
}

void Bomb::fill(int wedges) {
    // `wedges_` starts at 0, so a first value of 0 changes nothing and the filling stays hidden as
    // the constructor left it.
    if (wedges == wedges_) return;
    wedges_ = wedges;
    filling_->setVisible(wedges > 0);
    shape_->setAngles(top, wedges * wedge);
}

// ---- the show

namespace {

constexpr double middleX = 682, middleY = 384;
struct FlamePlace {
    double aside, scale, rate;
};
constexpr FlamePlace flamePlaces[] = {{0, 2.2, 12},   {190, 2, 14},   {370, 1.6, 11}, {520, 1.25, 15},
                                      {650, 0.9, 13}, {270, 0.9, 16}, {90, 0.8, 12}};
struct LinePlace {
    double scale, x, start, speed;
};
constexpr LinePlace linePlaces[] = {{1, 10, 670, 10},   {3, 40, 768, 20},   {2, 80, 1800, 30},  {1, 100, 1700, 30},
                                    {4, 160, 1400, 30}, {3, 130, 1300, 30}, {1, 200, 1100, 30}, {2, 260, 1560, 30},
                                    {5, 342, 1430, 30}, {1, 790, 670, 10},  {3, 820, 768, 20},  {2, 860, 1800, 30},
                                    {1, 890, 1700, 30}, {4, 940, 1400, 30}, {3, 960, 1300, 30}, {1, 990, 1100, 30},
                                    {2, 1015, 1560, 30}};
struct StonePlace {
    double scale, rotation, x, start, speed;
    bool front;
};
constexpr StonePlace stonePlaces[] = {{1, 0, 250, 670, 2, false},       {0.6, 1.6, 548, 768, 2.5, true},
                                      {1, 0.8, 710, 800, 4, true},      {1, 2, 450, 268, 3, true},
                                      {1.2, 3, 852, 630, 30, false},    {0.5, 1.6, 990, 500, 8, false},
                                      {1, 2.5, 890, 1000, 10, true},    {0.6, 5.2, 490, 1800, 20, true},
                                      {1.5, 1.5, 346, 1400, 15, false}, {0.6, 5, 410, 1300, 18, false}};
struct LightningPlace {
    double scaleX, scaleY, x, y;
    bool front, upsideDown;
};
constexpr LightningPlace lightningPlaces[] = {{1.2, 2.5, 190, 0, false, false},
                                              {-1.5, 2, 320, 0, true, false},
                                              {-1.8, 2, 809, 0, false, false},
                                              {0.5, 2, 650, 768, false, true},
                                              {-0.6, 2, 900, 768, false, true}};

}  // namespace

AngerClip::AngerClip() : shade_(Assets::picture("5ytdhgb")), figure_(Assets::picture("y6uykjik")) {
    setTouchable(false);
    shade_->setWidth(stageWidth);
    shade_->setHeight(stageHeight);
    shade_->setAlpha(0);
    add(shade_);
    // The order of adding is the order of drawing: shade, back, figure, front. Only `back` is
    // shifted, so x = 250 there is 400 on the stage, while x in `front` is the stage's own.
    auto back = make<Group>(), front = make<Group>();
    back->setX(150);
    add(back);

    addFire(*back);
    addLines(*back);
    addStones(*back, *front);
    addLightning(*back, *front);

    figure_->setPivot(half(figure_->width()) + 20, half(figure_->height()));
    figure_->setScale(2);
    figure_->setPosition(middleX, middleY);
    figure_->setAlpha(0);
    add(figure_);
    add(front);
    // Flames and stones wait for `begin()`. The lines are not hidden, but they stand still until
    // the shade is dark.
    for (const auto& flame : flames_) flame->setVisible(false);
    for (const Riser& stone : stones_) stone.picture->setVisible(false);
    onFrame().add(this, &AngerClip::frame);
}

// Many flames near their own size: one picture spread over the stage would be blurred.
void AngerClip::addFire(Group& layer) {
    for (const FlamePlace& place : flamePlaces) {
        for (int side : {-1, 1}) {
            // A flame in the middle has no partner; all others come in pairs, one on each side.
            if (place.aside == 0 && side < 0) continue;
            // The partners run at different rates, 13 and 15 for a rate of 14, so they do not
            // flicker in step.
            auto flame = flames("angerFlame0", place.rate + side);
            flame->setPivot(half(flame->width()), flame->height() * 0.8);
            // A negative horizontal scale mirrors the left partner.
            flame->setScale(side * place.scale, place.scale);
            // The layer's own shift is taken off, so the flames are centred on the stage.
            flame->setPosition(middleX - layer.x() + side * place.aside, stageHeight);
            layer.add(flame);
            flames_.push_back(flame);
        }
    }
}

void AngerClip::addLines(Group& layer) {
    for (const LinePlace& place : linePlaces) {
        auto line = Assets::picture("lineio");
        line->setPivot(half(line->width()), 0);
        line->setAlpha(0.25);
        line->setScaleY(place.scale);
        line->setPosition(place.x, place.start);
        layer.add(line);
        lines_.push_back({line, place.start, place.speed});
    }
}

void AngerClip::addStones(Group& back, Group& front) {
    for (const StonePlace& place : stonePlaces) {
        auto stone = Assets::picture("yjh");
        stone->centrePivot();
        stone->setScale(place.scale);
        stone->setRotation(place.rotation);
        stone->setPosition(place.x, place.start);
        (place.front ? front : back).add(stone);
        stones_.push_back({stone, place.start, place.speed});
    }
}

void AngerClip::addLightning(Group& back, Group& front) {
    for (const LightningPlace& place : lightningPlaces) {
        auto flash = flames("sd100", 10);
        flash->setPivot(half(flash->width()), 20);
        flash->setScale(place.scaleX, place.scaleY);
        flash->setPosition(place.x, place.y);
        // The turn is about the pivot near the upper end, so a flash placed at y = 768 strikes
        // upwards.
        if (place.upsideDown) flash->setRotation(std::numbers::pi);
        (place.front ? front : back).add(flash);
        // Kept with the flames, so `begin()` shows and starts both together.
        flames_.push_back(flash);
    }
}

void AngerClip::frame(double seconds) {
    sinceJitter_ += seconds;
    if (sinceJitter_ > 0.06) {
        sinceJitter_ = 0;
        // The figure trembles by one point: x goes from 682 to 683 and back, at intervals a little
        // over 0.06 seconds.
        figure_->setX(figure_->x() + jitter_);
        jitter_ = -jitter_;
    }
    // The shade gains a tenth per frame, whatever the frame's length. Until it is dark enough, the
    // return holds back everything below.
    if (shade_->alpha() < 0.8) {
        shade_->setAlpha(shade_->alpha() + 0.1);
        return;
    }
    if (!std::exchange(begun_, true)) begin();
    rise();
}

void AngerClip::begin() {
    for (const auto& flame : flames_) {
        flame->setVisible(true);
        flame->joinClock();
    }
    for (const Riser& stone : stones_) stone.picture->setVisible(true);
}

void AngerClip::rise() {
    // The figure appears within 9 frames and only then climbs, from y = 384 to about 200, which
    // takes some 132 frames.
    if (figure_->alpha() < 1) {
        figure_->setAlpha(std::min(1.0, figure_->alpha() + 0.12));
    } else if (figure_->y() > 200) {
        figure_->setY(figure_->y() - 1.4);
    }
    for (const Riser& stone : stones_) {
        // Stones fly past once and stop above the stage, while the lines below start again from
        // their own place.
        if (stone.picture->y() > -100) stone.picture->setY(stone.picture->y() - stone.speed);
    }
    for (const Riser& line : lines_) {
        const bool isOut = line.picture->y() <= -300;
        line.picture->setY(isOut ? line.start : line.picture->y() - line.speed);
        if (isOut) line.picture->jump();
    }
}

void AngerClip::remove(Callback<> done) {
    tween(this, 0.5).to(Prop::alpha, 0).onComplete(this, [this, done] {
        // Disposed of before the call, so the caller finds the clip already gone.
        dispose();
        done();
    });
}

}  // namespace solvane
