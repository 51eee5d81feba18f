#include "platform/loop.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <exception>

#include "platform/base/log.h"
#include "platform/client.h"

namespace solvane {

// ---- FrameClock

FrameClock& FrameClock::instance() { return Client::of<FrameClock>(); }

void FrameClock::add(Animated* member) {
    if (!contains(member)) members_.push_back({member, frame_});
}

void FrameClock::remove(Animated* member) {
    for (Member& m : members_) {
        if (m.who == member) m.who = nullptr;  // swept after the step
    }
    if (!stepping_) std::erase_if(members_, [](const Member& m) { return !m.who; });
}

bool FrameClock::contains(const Animated* member) const {
    return std::any_of(members_.begin(), members_.end(), [&](const Member& m) { return m.who == member; });
}

int FrameClock::delay(double seconds, Callback<> call) {
    auto frames = std::max<std::int64_t>(1, static_cast<std::int64_t>(std::floor(seconds * framesPerSecond + 0.5)));
    delayed_.push_back({++lastId_, frame_ + frames, std::move(call)});
    return lastId_;
}

void FrameClock::cancel(int id) {
    std::erase_if(delayed_, [id](const Delayed& d) { return d.id == id; });
}

int FrameClock::pendingCalls() const {
    return static_cast<int>(
        std::count_if(delayed_.begin(), delayed_.end(), [](const Delayed& d) { return d.call.alive(); }));
}

void FrameClock::advance(double seconds) {
    FrameLoop& loop = FrameLoop::instance();
    ++frame_;
    stepping_ = true;
    for (std::size_t i = 0; i < members_.size(); ++i) {  // members may be added meanwhile
        if (members_[i].who && members_[i].joined < frame_) {
            loop.run([&] { members_[i].who->advance(seconds); });
        }
    }
    stepping_ = false;
    std::erase_if(members_, [](const Member& m) { return !m.who; });

    std::vector<int> due;
    for (const Delayed& d : delayed_) {
        if (d.due <= frame_) due.push_back(d.id);
    }
    for (int id : due) {
        auto at = std::find_if(delayed_.begin(), delayed_.end(), [id](const Delayed& d) { return d.id == id; });
        if (at == delayed_.end()) continue;  // cancelled by an earlier one
        Callback<> call = std::move(at->call);
        delayed_.erase(at);
        loop.run([&] { call(); });
    }
}

// ---- Timer

Timer::~Timer() { stop(); }

void Timer::begin(int milliseconds, int times, Callback<> call) {
    stop();
    FrameLoop& loop = FrameLoop::instance();
    call_ = std::move(call);
    period_ = std::max(1, milliseconds);
    left_ = times > 0 ? times : -1;
    due_ = loop.frameTime_ * 1000 + period_;
    loop.timers_.push_back(this);
}

void Timer::stop() {
    if (left_ == 0) return;
    left_ = 0;
    call_ = nullptr;
    auto& timers = FrameLoop::instance().timers_;
    std::replace(timers.begin(), timers.end(), this, static_cast<Timer*>(nullptr));
}

void Timer::step() {
    if (left_ == 0 || FrameLoop::instance().frameTime_ * 1000 + 1e-6 < due_) return;
    due_ += period_;
    Callback<> call = call_;  // it may stop, restart or destroy the timer
    if (left_ > 0 && left_ == 1) {
        stop();
    } else if (left_ > 0) {
        --left_;
    }
    call();
}

// ---- FrameLoop

namespace {
class SystemTime : public TimeSource {
  public:
    double seconds() override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    std::int64_t wallMilliseconds() override {
        return std::chrono::duration_cast<std::chrono::milliseconds>(
                   std::chrono::system_clock::now().time_since_epoch())
            .count();
    }
};
constexpr int mostFramesBehind = 8;
}  // namespace

std::unique_ptr<TimeSource> TimeSource::makeDefault() { return std::make_unique<SystemTime>(); }

FrameLoop& FrameLoop::instance() { return Client::of<FrameLoop>(); }

FrameLoop::FrameLoop() : start_(Client::of<TimeSource>().seconds()), done_(start_) {}

std::int64_t FrameLoop::milliseconds() const { return static_cast<std::int64_t>(frameTime_ * 1000 + 1e-6); }

void FrameLoop::post(std::function<void()> event) {
    std::lock_guard lock(mutex_);
    posted_.push_back(std::move(event));
}

void FrameLoop::run(const std::function<void()>& event) {
    ReleasePool pool;
    try {
        event();
    } catch (const std::exception& e) {
        logLine(LogLevel::error, "loop", e.what());
    } catch (...) {
        logLine(LogLevel::error, "loop", "an event handler failed");
    }
}

bool FrameLoop::pass() {
    run([this] { pollSystem.dispatch(); });
    std::deque<std::function<void()>> events;
    {
        std::lock_guard lock(mutex_);
        events.swap(posted_);
    }
    for (auto& event : events) run(event);

    double behind = Client::of<TimeSource>().seconds() - done_;
    auto due = static_cast<int>(std::floor(behind * framesPerSecond + 1e-6));
    if (due > mostFramesBehind) {  // the app was asleep: one frame, and the clock jumps
        done_ += behind;
        frame(behind);
    } else {
        for (int i = 0; i < due; ++i) {
            done_ += frameSeconds;
            frame(frameSeconds);
        }
    }
    if (due > 0) run([this] { beforeDrawing.dispatch(); });
    double share = (Client::of<TimeSource>().seconds() - done_) * framesPerSecond;
    run([&] { draw.dispatch(std::clamp(share, 0.0, 1.0)); });
    return !quit_;
}

void FrameLoop::frame(double seconds) {
    ++frames_;
    frameTime_ += seconds;
    run([&] { shellFrame.dispatch(seconds); });
    for (std::size_t i = 0; i < timers_.size(); ++i) {
        if (timers_[i]) run([&] { timers_[i]->step(); });
    }
    std::erase(timers_, nullptr);
    run([&] { nativeFrame.dispatch(frameSeconds); });
    if (!displayRunning) return;
    run([&] { displayFrame.dispatch(frameSeconds); });
    FrameClock::instance().advance(frameSeconds);
}

}  // namespace solvane
