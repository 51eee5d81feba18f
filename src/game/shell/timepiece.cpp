/*
 * Keeps three lists of callbacks, one for each kind, and serves them from a single hook on the
 * frame loop. The first add() sets the hook, and removeFun() takes it away once the lists are
 * empty. Each frame drops entries whose owner has gone, then runs the frame callbacks, the timers
 * and the delays, in that order.
 */
#include "game/shell/timepiece.h"

#include <algorithm>

#include "platform/loop.h"

namespace solvane {

constexpr int stepMilliseconds = 30, mostSteps = 60'000 / stepMilliseconds;

CallbackId Timepiece::add(Kind kind, unsigned milliseconds, Callback<> call) {
    const std::int64_t now = FrameLoop::instance().milliseconds();
    if (!running_) {
        running_ = true;
        // Starts counting here; otherwise the first frame would make up for the idle time, with up
        // to 2000 steps.
        last_ = now;
        FrameLoop::instance().shellFrame.add(this, &Timepiece::frame);
    }
    // The number tells apart two addings of the same callback, whose ids are equal.
    lists_[kind].push_back({std::move(call), milliseconds, now, ++added_});
    return lists_[kind].back().call.id();
}

void Timepiece::removeFun(const CallbackId& id, Kind kind) {
    auto& list = lists_[kind];
    auto at = std::find_if(list.begin(), list.end(), [&](const Entry& e) { return e.call.id() == id; });
    if (at != list.end()) list.erase(at);
    if (std::any_of(std::begin(lists_), std::end(lists_), [](const auto& l) { return !l.empty(); })) return;
    running_ = false;
    FrameLoop::instance().shellFrame.remove(this, &Timepiece::frame);
}

bool Timepiece::hasFunction(const CallbackId& id, Kind kind) const {
    const auto& list = lists_[kind];
    return std::any_of(list.begin(), list.end(), [&](const Entry& e) { return e.call.alive() && e.call.id() == id; });
}

void Timepiece::frame() {
    for (auto& list : lists_) std::erase_if(list, [](const Entry& e) { return !e.call.alive(); });
    const std::int64_t now = FrameLoop::instance().milliseconds();
    // 100 ms since the last frame give 3 steps and 10 ms still give 1; what remains of a division
    // isn't carried over.
    const std::int64_t steps = std::clamp<std::int64_t>((now - last_) / stepMilliseconds, 1, mostSteps);
    last_ = now;
    for (std::int64_t i = 0; i < steps && !lists_[FRAME].empty(); ++i) framePass();
    timerPass(now);
    delayPass(now);
}

void Timepiece::framePass() {
    const auto now = lists_[FRAME];  // callbacks change the list
    for (const Entry& entry : now) FrameLoop::instance().run(entry.call);
}

void Timepiece::timerPass(std::int64_t now) {
    const auto timers = lists_[TIMER];
    for (const Entry& timer : timers) {
        if (now - timer.since < timer.interval) continue;
        // Looks the entry up again in the real list, by number, since earlier callbacks may have
        // moved it.
        for (Entry& entry : lists_[TIMER]) {
            if (entry.number != timer.number) continue;
            entry.since += entry.interval;
            // Keeps the rate without catching up: with an interval of 100, since 0 and now 130 it
            // becomes 100; at now 250 another round would be due at once, so it becomes 250.
            if (now - entry.since >= entry.interval) entry.since = now;
        }
        FrameLoop::instance().run(timer.call);
    }
}

void Timepiece::delayPass(std::int64_t now) {
    auto& delays = lists_[DELAY];
    // Delays added by the callbacks below have higher numbers and wait for a later frame, even
    // with 0 ms.
    const int youngest = added_;
    for (std::size_t i = 0; i < delays.size() && delays[i].number <= youngest;) {
        if (now - delays[i].since < delays[i].interval) {
            ++i;
            continue;
        }
        // Copied and erased first, because the callback may change the list and so move or free
        // the entry.
        const Callback<> call = delays[i].call;
        delays.erase(delays.begin() + static_cast<std::ptrdiff_t>(i));
        FrameLoop::instance().run(call);
    }
}

}  // namespace solvane
