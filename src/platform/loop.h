// Time. The game advances in equal frames of 1/30 s on every device; what is drawn in between is interpolated.
//
// One pass of the loop: (1) system events, (2) results of sockets, HTTP and loaders in order of arrival, (3) the frames
// that are due, (4) one drawing. Inside a frame: shell listeners, native display, game display (its frame events), then
// the FrameClock in order of adding.
#pragma once
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

constexpr int framesPerSecond = 30;
constexpr double frameSeconds = 1.0 / framesPerSecond;

// Something that moves with the frames of a clock.
class Animated {
  public:
    // Called once a frame with frameSeconds.
    virtual void advance(double seconds) = 0;

  protected:
    ~Animated() = default;
};

// Steps its members and makes its delayed calls, in order of adding. Members may be added and removed at any time, also
// from inside a frame: whoever joins takes the first step in the next one, whoever leaves takes none. Whoever is a
// member must leave before it dies (Clocked does).
class FrameClock : public Owner {
  public:
    // That of the game's display; stands still while the display is stopped.
    static FrameClock& instance() { return Client::of<FrameClock>(); }

    void add(Animated* member);  // twice counts once
    void remove(Animated* member);
    bool contains(const Animated* member) const;
    void advance(double seconds);

    // Calls once, nearest(seconds × 30) frames from now, at least one. Returns an id for cancel().
    template <class... X>
    int after(double seconds, X&&... callback) {
        return delay(seconds, Callback<>(std::forward<X>(callback)...));
    }
    void cancel(int id);
    int pendingCalls() const;
    std::int64_t steps() const { return frame_; }  // taken so far

  private:
    friend class FrameLoop;
    struct Member {
        Animated* who;        // none for a delayed call
        std::int64_t joined;  // in which frame
        int id = 0;           // of a delayed call; 0 = it has gone
        std::int64_t due = 0;
        Callback<> call;

        bool gone() const { return !who && id == 0; }
    };
    int delay(double seconds, Callback<> call);
    void begin();  // of a frame, before anybody who might join
    void step(std::size_t index, double seconds);
    void sweep();

    std::vector<Member> members_;
    std::int64_t frame_ = 0;
    int lastId_ = 0;
    bool begun_ = false, stepping_ = false;
};

// after(0.15, this, [this] { … }); after(1, this, &Room::start);
template <class... X>
int after(double seconds, X&&... callback) {
    return FrameClock::instance().after(seconds, std::forward<X>(callback)...);
}

// A repeating or one-shot timer on frame time; goes on while the game's display is stopped. Stops with its object.
// After a pause of the whole app it fires once, not once for every round that it has missed.
class Timer {
  public:
    Timer() = default;
    ~Timer();
    Timer(const Timer&) = delete;
    Timer& operator=(const Timer&) = delete;

    // Starts anew. `times` 0 = for ever.
    template <class... X>
    void start(int milliseconds, int times, X&&... callback) {
        begin(milliseconds, times, Callback<>(std::forward<X>(callback)...));
    }
    void stop();
    bool running() const { return left_ != 0; }

  private:
    friend class FrameLoop;
    void begin(int milliseconds, int times, Callback<> call);
    void step();

    Callback<> call_;
    int period_ = 0;
    int left_ = 0;  // −1 = for ever
    double due_ = 0;
};

// Where time comes from. Tests use one that stands still until it is told.
class TimeSource {
  public:
    virtual ~TimeSource() = default;
    virtual double seconds() = 0;                 // since any fixed moment, never backwards
    virtual std::int64_t wallMilliseconds() = 0;  // since 1970, universal time
    static std::unique_ptr<TimeSource> makeDefault();
};
class ManualTime : public TimeSource {
  public:
    double seconds() override { return now; }
    std::int64_t wallMilliseconds() override { return wallStart + static_cast<std::int64_t>(now * 1000); }
    double now = 0;
    std::int64_t wallStart = 1700000000000;
};

class FrameLoop {
  public:
    static FrameLoop& instance() { return Client::of<FrameLoop>(); }
    FrameLoop();

    // One pass. Returns false after quit().
    bool pass();
    void quit() { quit_ = true; }

    // One step of the game's display, as a frame takes it. By itself it isn't drawn and takes none of the game's time.
    void stepDisplay();

    // Hands a function to the next pass, in order of arrival. The only call that other threads may make.
    void post(std::function<void()> event);
    // Runs an event now: what it throws is logged, what it gives up is released afterwards.
    template <class F>
    void run(F&& event) {
        ReleasePool pool;
        const bool outer = std::exchange(isAsked, false);
        try {
            event();
        } catch (...) {
            logFailure();
        }
        isAsked = outer;
    }
    // The player has asked for what the running event does: it is his touch or key, or brings what that has had to wait
    // for. Whoever waits for him remembers it until then. Outside of all events, where tests act, he always has.
    bool isAsked = true;
    // Of the exception being handled. `event` says what it was: "tap" on …
    static void logFailure(const std::string& event = "");
    // Sleeps until something has been posted, or for that long in real time. Returns whether something has.
    bool waitForPost(double seconds);

    // Steps of the frame, in this order; registered by whoever drives them.
    Signal<> pollSystem;          // (1)
    Signal<double> shellFrame;    // with the seconds passed: 1/30, or the whole gap after a pause
    Signal<double> nativeFrame;   // the native display
    Signal<double> displayFrame;  // the game's display, while it runs
    Signal<> beforeDrawing;       // pending control updates
    Signal<double> draw;          // with the share of the next frame that has passed, 0 … 1

    std::int64_t milliseconds() const;  // frame time since the start, whole ms
    double seconds() const { return frameTime_; }
    const std::int64_t& frames() const { return frames_; }
    // While false the FrameClock and displayFrame stand still; nothing is made up afterwards.
    bool displayRunning = true;

  private:
    friend class Timer;
    void frame(double seconds);
    template <class... A>
    void raise(Signal<A...>& signal, A... args) {
        signal.dispatchEach([this](auto&& call) { this->run(call); }, args...);
    }

    std::mutex mutex_;
    std::condition_variable arrived_;
    std::deque<std::function<void()>> posted_;
    std::vector<Timer*> timers_;
    double done_;           // time source's seconds up to which frames have run
    double heldBack_ = 0;   // of the time since then, what a covered window's picture took
    double lastLong_ = -1;  // time source's seconds at the end of the last long picture
    double frameTime_ = 0;  // seconds that the game has lived
    std::int64_t frames_ = 0;
    bool quit_ = false;
};

}  // namespace solvane
