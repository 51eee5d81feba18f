/*
 * Keeps the open requests in one list, from begin until answered takes them out or settle drops
 * them. A deed becomes doubtful when lost reports it or when the timer finds it overdue, and doubt
 * is dispatched then. Whoever sent a request holds its own Ref, so the flags set here still reach
 * an answer that comes after settle. The counter changes_ moves with each of these steps except
 * settle, which lets readers notice that something happened in between.
 */
#include "game/data/deeds.h"

#include <algorithm>

#include "game/shell/reply.h"
#include "platform/client.h"

namespace solvane {

constexpr int watchMilliseconds = 500;

Deeds& Deeds::instance() { return Client::of<Deeds>(); }

Ref<Deed> Deeds::begin(std::string kind, std::string details) {
    const bool mustWait = std::ranges::any_of(open_, [&](const Ref<Deed>& other) {
        // Requests of one kind with different details may run side by side, until one of them is
        // doubtful.
        return other->kind == kind && (other->doubtful_ || other->details == details);
    });
    ++changes_;  // also for one that must wait: whoever wants it may show it as done, until all is asked for anew
    if (mustWait) return nullptr;
    // Crossing is mutual: those already open are marked here, the new one below, and the mark
    // stays.
    for (const Ref<Deed>& other : open_) other->crossed_ = true;
    const bool isAlone = open_.empty();
    Ref<Deed> deed = open_.emplace_back(make<Deed>(std::move(kind), std::move(details)));
    deed->due_ = FrameLoop::instance().seconds() + patienceMilliseconds / 1000.0;
    if (!watch_.running()) watch_.start(watchMilliseconds, 0, this, &Deeds::watch);
    deed->crossed_ = !isAlone;
    return deed;
}

void Deeds::watch() {
    // Walks a copy, because suspect dispatches doubt and a listener may change open_.
    for (const Ref<Deed>& deed : std::vector(open_)) {
        if (deed->due_ <= FrameLoop::instance().seconds()) suspect(deed);
    }
    // Doubtful deeds need no more watching; the next begin starts the timer again.
    if (!isUnderWay()) watch_.stop();
}

bool Deeds::answered(const Ref<Deed>& deed) {
    ++changes_;
    std::erase(open_, deed);
    // What was read since the doubt may already contain this deed, so it isn't booked but doubted
    // anew.
    if (!deed->settled_) return true;
    raiseDoubt();
    return false;
}

void Deeds::lost(const Ref<Deed>& deed) { deed->settled_ ? raiseDoubt() : suspect(deed); }

void Deeds::suspect(const Ref<Deed>& deed) {
    // An overdue deed is met again at each tick, but raises doubt only the first time.
    if (!std::exchange(deed->doubtful_, true)) raiseDoubt();
}

void Deeds::raiseDoubt() {
    ++changes_;
    doubt.dispatch();
}

bool Deeds::isUnderWay() const {
    return std::ranges::any_of(open_, [](const Ref<Deed>& deed) { return !deed->doubtful_; });
}

void Deeds::settle() {
    // The mark must be set before the erasing, which goes by it.
    for (const Ref<Deed>& deed : open_) deed->settled_ = deed->doubtful_;
    std::erase_if(open_, [](const Ref<Deed>& deed) { return deed->settled_; });
    settled.dispatch();
}

void Deeds::forget() { open_.clear(); }

}  // namespace solvane
