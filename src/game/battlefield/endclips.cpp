/*
 * Closes a fight with two displays: a short clip, then the result. EndClip is put together in its
 * constructor and stays still until play() grows it, begin() starts the animations and end() takes
 * it away and calls back. ResultView lays out its boards a little off their resting places;
 * setData() writes numbers and rows, then play() slides the boards in and raises completeSignal
 * when the time is up.
 */
#include "game/battlefield/endclips.h"

#include <numbers>

#include "game/battle/sounds.h"
#include "game/battlefield/numbers.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/text/textbox.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr int rays = 8;

Ref<PictureAnimation> animation(std::string_view frames) {
    return make<PictureAnimation>(Assets::sAsset().textures(frames, "fight"), 12);
}

}  // namespace

// ---- EndClip

EndClip::EndClip(bool win) {
    const auto ground = Assets::picture(win ? "win" : "lost");
    const double x = ground->width() / 2, y = ground->height() / 2;
    setTouchable(false);
    setPivot(x, y);
    setPosition(682, 384);
    setScale(0.5);
    for (int i = 0; win && i < rays; ++i) {
        auto ray = animation("star00");
        ray->setPivot(ray->width() / 2, ray->height());
        // A ray's pivot is the middle of its lower edge, so all spread from the centre: ray 2 gets
        // 2 * turn / 8, a quarter turn.
        ray->setRotation(i * turn / rays);
        ray->setPosition(x, y);
        add(ray);
        rays_.push_back(ray);
    }
    if (win) {
        glow_ = Assets::picture("glow");
        glow_->centrePivot();
        glow_->setScale(2);
        glow_->setPosition(x, y);
        add(glow_);
        setAlpha(0.5);
    }
    // Children are drawn in the order of adding: the ground covers the rays and the glow, while
    // the rain of a defeat comes later and falls in front of it.
    add(ground);
    if (!win) {
        auto rain = animation("lost00");
        rain->setPosition(x - rain->width() / 2, 80);
        rain->setVisible(false);
        add(rain);
        rays_.push_back(rain);
    }
    Assets::sAsset().wake("result");  // which follows
}

void EndClip::play(Callback<> done) {
    // The last word on the fight stands in the same place.
    if (TextTip& toast = TextTip::instance(); !toast.isSticky()) toast.hidden(0.3);
    done_ = std::move(done);
    tween(this, 0.3).to(Prop::scale, 1).to(Prop::alpha, 1).onComplete(this, &EndClip::begin);
    // One turn in two seconds: with loops_ at 2, two turns in four seconds. This has to read
    // loops_ before the listener in begin() counts it down.
    if (glow_) tween(glow_.get(), 2.0 * loops_).to(Prop::rotation, turn * loops_);
}

void EndClip::begin() {
    for (const auto& ray : rays_) {
        ray->setVisible(true);
        ray->joinClock();
    }
    // Without pictures the fight goes on all the same.
    if (rays_.front()->frameCount() == 0) {
        after(1, this, &EndClip::end);
    } else {
        // There is always a front: eight rays or one rain. Only that one is heard, or eight rays
        // would use up the loops in a single pass. loops_ goes from 2 to 1 to 0, so the second
        // complete ends the clip.
        rays_.front()->on(Event::complete).add(this, "loop", [this] {
            if (--loops_ == 0) end();
        });
    }
}

void EndClip::end() {
    // Taken out of the member first, so that the call after dispose() touches nothing of this
    // clip.
    const Callback<> done = std::move(done_);
    dispose();
    done();
}

// ---- ResultView

Ref<Picture> nightGround() {
    constexpr double margin = 30;
    auto ground = Assets::picture("resultbg");
    ground->setPosition(-margin, -margin);
    ground->setWidth(stageWidth + 2 * margin);
    ground->setHeight(stageHeight + 2 * margin);
    return ground;
}

ResultView::ResultView(bool win) : win_(win), top_(make<Group>()), bottom_(make<Group>()) {
    battleMusic(win ? "Music 12" : "Music 13");
    add(nightGround());

    auto* board = top_->add(Assets::picture("rtopbg"));
    board->setWidth(1000);
    board->setScaleY(board->scaleX());
    if (!win) board->setSaturation(-0.7);  // no weather for a party
    auto* title = top_->add(Assets::picture(win ? "rwin" : "rlost"));
    title->setX((board->width() - title->width()) / 2);
    board->setY(title->height() / 2);
    labels_ = Assets::picture("resulttext");
    labels_->setPosition(board->width() / 2 + 20, board->y() + (board->height() - labels_->height()) / 2);
    top_->add(labels_);
    // Measured only now, as the width of the group depends on the children it has been given.
    top_->setX((stageWidth - top_->width()) / 2);
    add(top_);

    auto* table = bottom_->add(Assets::picture("zdjs4"));
    bottom_->setPosition((stageWidth - table->width()) / 2, stageHeight - table->height());
    add(bottom_);
    if (win) {
        buildVictory();
    } else {
        buildDefeat();
    }
}

void ResultView::buildVictory() {
    for (const char* name : {"g1", "g2", "g3"}) {
        auto glow = Assets::picture(name);
        glow->centrePivot();
        glow->setScale(2);
        glow->setPosition(470, 306);
        add(glow);
        glows_.push_back(glow);
    }
    addAnt(500);
}

void ResultView::buildDefeat() {
    addAnt(450);
    ant_->cryAnimation();
    auto* clouds = add(Assets::picture("blackclouds"));
    clouds->centrePivot();
    clouds->setPosition(450, 100);
    rain_ = animation("lost00");
    rain_->centrePivot();
    rain_->setPosition(300, 100 + clouds->height());
    add(rain_);
}

void ResultView::addAnt(double x) {
    auto* podium = add(Assets::picture("rpodium"));
    podium->setPosition(x - podium->width() / 2, 371);
    if (!win_) podium->setSaturation(-0.7);
    const PlayerData& player = selfData();
    ant_ = CharacterFactory::checkOutCharacter(player.babySex);
    ant_->initData(player.getPropData());
    ant_->setScale(0.7);
    ant_->setPosition(x, 416);
    add(ant_);
}

void ResultView::setData(const std::array<int, 5>& numbers, const std::vector<Row>& own,
                         const std::vector<Row>& others) {
    // The numbers are children of the view, not of top_, and don't slide with it. The labels end
    // 40 lower once play() has run, so 50 leaves the first number 10 below their final top.
    const Point first{labels_->x() + labels_->width() + 230, labels_->y() + 50};
    for (int i = 0; i < 5; ++i) {
        // A loss is shown as zero, since the view puts a plus before each number.
        auto* number = add(make<StaticNumerView>(std::max(0, numbers[i]), "+"));
        number->setScale(0.5);
        number->setPosition(first.x, first.y + 60 * i);
    }
    addRows(own, 0);
    addRows(others, 470);
}

void ResultView::addRows(const std::vector<Row>& rows, double x) {
    auto text = [this](const std::string& words, double left, double y, double width) {
        auto* box = bottom_->add(make<TextBox>(width, 30, words, 22));
        box->setBold(true);
        box->setFit(TextBox::Fit::shrink);
        box->setPosition(left, y);
    };
    double y = 95;
    for (const Row& row : rows) {
        text(oneLine(row.name), x + 16, y, 118);
        text("LV " + std::to_string(row.level), x + 210, y, 65);
        text("+" + std::to_string(row.exp), x + 335, y, 65);
        y += 35;
    }
}

void ResultView::play(double seconds) {
    tween(top_.get(), 0.4).to(Prop::y, top_->y() + 40);
    tween(bottom_.get(), 0.4).to(Prop::y, bottom_->y() - 40);
    // The speed is fixed, one turn in five seconds, whatever the length: 5 seconds give one turn,
    // 10 give two. The middle glow turns against the others.
    const double angle = turn * seconds / 5;
    for (std::size_t i = 0; i < glows_.size(); ++i) {
        tween(glows_[i].get(), seconds).to(Prop::rotation, i == 1 ? -angle : angle);
    }
    if (rain_) rain_->joinClock();
    after(seconds, this, [this] { completeSignal.dispatch(); });
}

}  // namespace solvane
