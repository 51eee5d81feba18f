#include "platform/loop.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <exception>
#include <thread>

#include "platform/base/failure.h"
#include "platform/base/log.h"
#include "platform/client.h"

namespace solvane {

// ---- FrameClock

void FrameClock::add(Animated* member) {
    if (!contains(member)) members_.push_back({.who = member, .joined = frame_});
}

void FrameClock::remove(Animated* member) {
    for (Member& m : members_) {
        if (m.who == member) m.who = nullptr;
    }
    sweep();
}

bool FrameClock::contains(const Animated* member) const {
    return member && std::any_of(members_.begin(), members_.end(), [&](const Member& m) { return m.who == member; });
}

int FrameClock::delay(double seconds, Callback<> call) {
    const double wanted = std::floor(seconds * framesPerSecond + 0.5);
    const auto frames = static_cast<std::int64_t>(wanted >= 1 ? std::min(wanted, 1e15) : 1);  // NaN and ∞ too
    members_.push_back(
        {.who = nullptr, .joined = frame_, .id = ++lastId_, .due = frame_ + frames, .call = std::move(call)});
    return lastId_;
}

void FrameClock::cancel(int id) {
    for (Member& m : members_) {
        if (id != 0 && m.id == id) m.id = 0;
    }
    sweep();
}

int FrameClock::pendingCalls() const {
    return static_cast<int>(
        std::count_if(members_.begin(), members_.end(), [](const Member& m) { return m.id != 0 && m.call.alive(); }));
}

void FrameClock::begin() {
    if (!begun_) ++frame_;
    begun_ = true;
}

void FrameClock::advance(double seconds) {
    begin();
    stepping_ = true;
    for (std::size_t i = 0; i < members_.size(); ++i) step(i, seconds);  // members may be added meanwhile
    stepping_ = false;
    begun_ = false;
    sweep();
}

void FrameClock::step(std::size_t index, double seconds) {
    Member& member = members_[index];
    if (member.gone() || member.joined >= frame_) return;
    FrameLoop& loop = FrameLoop::instance();
    if (Animated* who = member.who) {
        loop.run([&] { who->advance(seconds); });
    } else if (member.due <= frame_) {
        member.id = 0;
        loop.run([call = std::move(member.call)] { call(); });
    }
}

// While members take their steps, the gaps stay.
void FrameClock::sweep() {
    if (!stepping_) std::erase_if(members_, [](const Member& m) { return m.gone(); });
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
    double now = FrameLoop::instance().frameTime_ * 1000;
    if (left_ == 0 || now + 1e-6 < due_) return;
    due_ += period_;
    if (due_ < now + 1e-6) due_ = now + period_;
    Callback<> call = call_;  // it may stop, restart or destroy the timer
    if (left_ == 1) {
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
#ifdef __linux__
        timespec now{};  // elsewhere the steady clock counts the sleep of the device, too
        clock_gettime(CLOCK_BOOTTIME, &now);
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
#else
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
    }
    std::int64_t wallMilliseconds() override {
        return std::chrono::duration_cast<std::chrono::milliseconds>(
                   std::chrono::system_clock::now().time_since_epoch())
            .count();
    }
};
constexpr int mostFramesBehind = 8;
constexpr double longestHitch = 1;  // s
constexpr auto wakingUp = std::chrono::milliseconds(50);
constexpr double longestPicture = 2;  // s; what takes longer is the device asleep
}  // namespace

std::unique_ptr<TimeSource> TimeSource::makeDefault() { return std::make_unique<SystemTime>(); }

FrameLoop::FrameLoop() : done_(Client::of<TimeSource>().seconds()) {}

std::int64_t FrameLoop::milliseconds() const { return static_cast<std::int64_t>(frameTime_ * 1000 + 1e-6); }

void FrameLoop::post(std::function<void()> event) {
    {
        std::lock_guard lock(mutex_);
        posted_.push_back(std::move(event));
    }
    arrived_.notify_one();
}

bool FrameLoop::waitForPost(double seconds) {
    std::unique_lock lock(mutex_);
    return arrived_.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return !posted_.empty(); });
}

void FrameLoop::logFailure(const std::string& event) {
    std::string about = placeOfFailure();
    if (!event.empty()) about += (about.empty() ? "" : ", ") + event;
    if (!about.empty()) about = " (" + about + ")";
    try {
        throw;
    } catch (const std::exception& e) {
        logLine(LogLevel::error, "loop", e.what() + about);
    } catch (...) {
        logLine(LogLevel::error, "loop", "an event handler failed" + about);
    }
}

bool FrameLoop::pass() {
    raise(pollSystem);
    auto now = [] { return Client::of<TimeSource>().seconds(); };
    auto behind = [&] { return now() - done_; };
    auto framesDue = [&] { return static_cast<int>(std::floor(behind() * framesPerSecond + 1e-6)); };
    double slept = 0;
    auto wake = [&] {  // one frame for all that time, and the clock jumps
        const double gap = behind() - heldBack_;
        if (gap * framesPerSecond < mostFramesBehind + 1) return;
        done_ += gap;
        frameTime_ += gap;
        slept += gap;
    };

    auto hear = [&] {
        std::deque<std::function<void()>> events;
        {
            std::lock_guard lock(mutex_);
            events.swap(posted_);
        }
        for (auto& event : events) run(event);
    };

    wake();  // what has come meanwhile is heard now: its waits and countdowns begin here
    hear();
    wake();
    if (slept > longestHitch) {  // the network's threads have slept, too: what they bring now ends waits
        std::this_thread::sleep_for(wakingUp);
        hear();
    }
    if (slept > 0) frame(slept);
    for (int due = framesDue(); due > 0; --due) {
        done_ += frameSeconds;
        frameTime_ += frameSeconds;
        frame(frameSeconds);
    }
    raise(beforeDrawing);  // also after events between two frames
    const double began = now();
    raise(draw, std::clamp((began - done_) * framesPerSecond, 0.0, 1.0));

    // Some desktops hold back the pictures of a covered window, for up to a second each, and its fight must go on. A
    // long one that comes alone is a hitch like any other: whoever sees it mustn't see things jump ahead.
    const double ended = now(), took = ended - began;
    const bool isLong = took * framesPerSecond > mostFramesBehind - 1;  // with the rest of the pass it is one too many
    heldBack_ = isLong && took < longestPicture && began < lastLong_ + 1 ? took : 0;
    if (isLong) lastLong_ = ended;
    return !quit_;
}

void FrameLoop::frame(double seconds) {
    ++frames_;
    if (displayRunning) FrameClock::instance().begin();
    raise(shellFrame, seconds);
    for (std::size_t i = 0; i < timers_.size(); ++i) {
        if (Timer* timer = timers_[i]) run([&] { timer->step(); });
    }
    std::erase(timers_, nullptr);
    raise(nativeFrame, frameSeconds);
    if (displayRunning) stepDisplay();
}

void FrameLoop::stepDisplay() {
    FrameClock::instance().begin();
    raise(displayFrame, frameSeconds);
    FrameClock::instance().advance(frameSeconds);
}

}  // namespace solvane
