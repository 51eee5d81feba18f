/*
 * Draws numbers from digit pictures and counts time down with them. Countdown measures by the
 * frame loop's seconds and leaves the drawing to show(), which TimerView and TimerSecond supply;
 * TimerMinute counts by the seconds that advance() is given. Each of them leaves the clock before
 * it sends timeoverSignal, so that a listener can start it again. dropHpView places itself when it
 * comes onto the stage, then rises and disposes of itself.
 */
#include "game/battlefield/numbers.h"

#include <algorithm>

#include "game/shell/assets.h"
#include "platform/base/numbers.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr int trembling = 5;  // seconds
constexpr double areaWidth = 97, areaHeight = 57;

Ref<Picture> digit(std::string_view what) { return Assets::picture("num" + std::string(what)); }

}  // namespace

// ---- numbers

NumberView::NumberView(double width, double height) : width_(width), height_(height) { setTouchable(false); }

void NumberView::setNumber(double number) {
    const int n = cutToInt(number);
    if (n < 0 || n > 99) return;
    const int values[2] = {n / 10, n % 10};
    for (int i = 0; i < 2; ++i) {
        // The former digit must go first, or it would stay among the children under the new one.
        if (digits_[i]) digits_[i]->dispose();
        digits_[i] = digit(std::to_string(values[i]));
        add(digits_[i]);
    }
    // The first digit's size serves for both, so the pictures have to be equally large. In an area
    // 100 wide, digits of 20 stand at 30 and 50; 7 is shown as 07.
    const double w = digits_[0]->width(), h = digits_[0]->height();
    for (int i = 0; i < 2; ++i) digits_[i]->setPosition(half(width_ - 2 * w) + i * w, half(height_ - h));
}

// The value must not be negative, since its minus would be looked up as a digit picture;
// dropHpView passes the absolute value.
StaticNumerView::StaticNumerView(int value, std::string_view sign) {
    setTouchable(false);
    const std::string text = std::to_string(value);
    const Ref<Picture> zero = digit("0");
    double x = 0;
    auto* picture = add(digit(sign == "+" ? "add" : "dec"));
    picture->setY(half(zero->height() - picture->height()));
    for (char letter : text) {
        // The step comes before the digit, which leaves the first place to the sign: with a zero
        // 20 wide, the digits stand at 20, 40 and so on.
        x += zero->width();
        add(digit({&letter, 1}))->setX(x);
    }
}

dropHpView::dropHpView(Point start, int value, bool isBomb) {
    setTouchable(false);
    // A loss of 35 reads -35, a value of -20 reads +20, and 0 reads +0.
    auto number = make<StaticNumerView>(std::abs(value), value > 0 ? "-" : "+");
    if (isBomb) {
        auto* plate = add(Assets::picture("dropHpbg"));
        number->setPosition(half(plate->width() - number->width()), half(plate->height() - number->height()));
    }
    add(number);
    centrePivot();
    setPosition(start.x, start.y);
}

void dropHpView::onStageChanged(bool on) {
    Group::onStageChanged(on);
    // Once start_ is set, coming onto the stage again doesn't start a second rise.
    if (!on || start_) return;
    constexpr double leastOnStage = 0.7;  // however wide the camera stands
    // With the parent at 0.5 the number grows to 1.4, which gives 0.7 on the stage; with the
    // parent at 1 it keeps its scale of 1.
    setScale(std::max(scaleX(), leastOnStage / parent()->scaleX()));
    standAbove();
    start_ = y();
    tween(this, 2, ease::in).to(Prop::alpha, 0);  // it can still be read when the blast is gone
    tween(this, 2, ease::out).to(Prop::y, y() - 50).onComplete(this, &dropHpView::dispose);
}

// Neighbours lose at the same moment. Side by side, two numbers would read as one.
void dropHpView::standAbove() {
    for (int i = 0; i < parent()->count(); ++i) {
        const auto* other = dynamic_cast<const dropHpView*>(parent()->at(i));
        // Only numbers that haven't begun to rise are in the way.
        if (!other || other == this || other->start_ != other->y()) continue;
        const Rect own = bounds(parent()), taken = other->bounds(parent());
        // Its bottom edge moves up to the other's top: with 120 against 100 it rises by 20. The
        // bounds are taken anew for each neighbour, so several pile up.
        if (!own.common(taken).empty()) setY(y() - own.bottom() + taken.y);
    }
}

// ---- countdowns

void Countdown::start(int seconds, bool othersWait) {
    const Ref<Countdown> stays(this);
    left_ = seconds;
    othersWait_ = othersWait;
    spent_ = 0;
    // It joins the clock before show(), because TimerView trembles only while it is running.
    play();
    show(left_);
    if (left_ > 0) return;
    stop();
    timeoverSignal.dispatch();
}

void Countdown::play() {
    // Counting resumes from now, so the time spent stopped isn't charged.
    counted_ = FrameLoop::instance().seconds();
    joinClock();
}

void Countdown::advance(double seconds) {
    const double now = FrameLoop::instance().seconds(), gone = now - std::exchange(counted_, now);
    // If 10 seconds have gone by and the step says 0.1, the countdown loses 0.1, or all 10 where
    // others wait.
    spent_ += othersWait_ ? gone : std::min(gone, seconds);          // made-up steps take no time
    const int passed = static_cast<int>(spent_ + frameSeconds / 2);  // thirty frames, whatever their sum says
    if (passed == 0) return;
    // What is over or short of a whole second is carried on, so the rounding doesn't add up.
    spent_ -= passed;
    left_ = std::max(0, left_ - passed);
    show(left_);
    if (left_ > 0) return;
    // A TimerSecond leaves its parent in stop(), and a listener may drop the countdown; this
    // reference keeps it alive to the end.
    const Ref<Countdown> stays(this);
    stop();
    timeoverSignal.dispatch();
}

void Countdown::dispose() {
    leaveClock();
    timeoverSignal.removeAll();
    Group::dispose();
}

TimerView::TimerView()
    : plate_(make<PictureAnimation>(Assets::sAsset().textures("timebg"), 3)),
      number_(make<NumberView>(plate_->width(), plate_->height())) {
    setTouchable(false);
    plate_->stop();
    plate_->joinClock();
    add(plate_);
    add(number_);
}

void TimerView::stop() {
    Countdown::stop();
    plate_->pause();
}

void TimerView::show(int left) {
    number_->setNumber(left);
    if (left <= trembling && running()) {
        plate_->play();
    } else if (left > trembling) {
        // A new start above five seconds ends the trembling of the last one.
        plate_->stop();
    }
}

TimerSecond::TimerSecond() : number_(make<NumberView>(areaWidth, areaHeight)) { add(number_); }

void TimerSecond::stop() {
    Countdown::stop();
    removeFromParent();
}

// ---- minutes

TimerMinute::TimerMinute()
    : minutes_(make<NumberView>(areaWidth, areaHeight)), seconds_(make<NumberView>(areaWidth, areaHeight)) {
    setTouchable(false);
    add(minutes_);
    add(Assets::picture("fb60"))->setPosition(areaWidth + 5, 5);
    add(seconds_)->setX(areaWidth + 35);
    show();
}

void TimerMinute::show() {
    minutes_->setNumber(left_ / 60);
    seconds_->setNumber(left_ % 60);
}

void TimerMinute::startMinute(int minutes) {
    left_ = minutes * 60;
    spent_ = 0;
    show();
    joinClock();
}

void TimerMinute::advance(double seconds) {
    spent_ += seconds;
    if (spent_ < 1 - frameSeconds / 2) return;
    // One call takes off one second at most: a step of 2.5 leaves 1.5 for the following frames.
    spent_ -= 1;
    if (--left_ >= 0) {
        show();
        return;
    }
    left_ = 0;
    stop();
    timeoverSignal.dispatch();
}

void TimerMinute::dispose() {
    leaveClock();
    timeoverSignal.removeAll();
    Group::dispose();
}

}  // namespace solvane
