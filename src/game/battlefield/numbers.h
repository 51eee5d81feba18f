// Numbers made of digit pictures, and countdowns.
#pragma once
#include <optional>
#include <string>

#include "platform/base/signal.h"
#include "platform/display/node.h"
#include "platform/tween/clocked.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

// Two digits in the middle of an area. What needs more, or is negative, leaves the last number standing.
class NumberView : public Group {
  public:
    NumberView(double width, double height);
    void setNumber(double number);  // fractions are cut
    Rect ownBounds() const override { return {0, 0, width_, height_}; }

  private:
    double width_, height_;
    Ref<Picture> digits_[2];
};

// All digits of a number behind its sign, "+" or "-".
class StaticNumerView : public Group {
  public:
    StaticNumerView(int value, std::string_view sign);
};

// What somebody has lost (positive) or gained: rises from its start, fades and ends by itself once it is on the stage.
class dropHpView : public Group {
  public:
    dropHpView(Point start, int value, bool isBomb = false);  // isBomb: on a plate, for heavy blows

  protected:
    void onStageChanged(bool on) override;

  private:
    void standAbove();

    std::optional<double> start_;  // its height before it rises
};

// Counts whole seconds down while it is on the frame clock. Where others wait for the player, those that the app has
// spent in the background count, too.
class Countdown : public Group, public Clocked {
  public:
    void start(int seconds, bool othersWait = false);  // anew, from here; 0 is over at once
    void play();
    void setOthersWait(bool wait) { othersWait_ = wait; }  // from now on
    virtual void stop() { leaveClock(); }
    int left() const { return left_; }
    bool running() const { return onClock(); }
    Signal<> timeoverSignal;  // once for each start, after the last second

    void advance(double seconds) override;
    void dispose() override;

  protected:
    virtual void show(int left) = 0;

  private:
    int left_ = 0;
    bool othersWait_ = false;
    double spent_ = 0;    // of the running second
    double counted_ = 0;  // the loop's seconds up to which it has counted
};

// That of a turn and of the cards: on a clock that trembles from five seconds on.
class TimerView : public Countdown {
  public:
    TimerView();
    void stop() override;
    Rect ownBounds() const override { return plate_->ownBounds(); }

  protected:
    void show(int left) override;

  private:
    Ref<PictureAnimation> plate_;
    Ref<NumberView> number_;
};

class TimerSecond : public Countdown {
  public:
    TimerSecond();
    void stop() override;  // and leaves its parent

  protected:
    void show(int left) override { number_->setNumber(left); }

  private:
    Ref<NumberView> number_;
};

// Minutes and seconds, for stages that have a limit. It is over one second after 0:00.
class TimerMinute : public Group, public Clocked {
  public:
    TimerMinute();
    void startMinute(int minutes);
    void play() { joinClock(); }
    void stop() { leaveClock(); }
    int left() const { return left_; }  // seconds in all
    Signal<> timeoverSignal;

    void advance(double seconds) override;
    void dispose() override;

  private:
    void show();

    Ref<NumberView> minutes_, seconds_;
    int left_ = 0;
    double spent_ = 0;
};

}  // namespace solvane
