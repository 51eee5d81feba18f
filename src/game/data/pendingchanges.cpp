/*
 * Follows each request from begin() until its answer is booked or what it may have changed has
 * been read anew. answered() takes it out of the open list, while lost() and the timer's watch()
 * make it overdue through miss(), which signals its parts as stale. resynced() then drops it. A
 * revision counter, raised with each noted change, lets readers find out whether what they have
 * read still holds.
 */
#include "game/data/pendingchanges.h"

#include <algorithm>

#include "game/shell/reply.h"
#include "platform/display/display.h"

namespace solvane {

constexpr int watchMilliseconds = 500;

Ref<PendingChange> PendingChanges::begin(std::string kind, std::string details, Holdings changes) {
    // Orders of one kind with different details may run side by side, but an overdue one blocks
    // its whole kind.
    const bool mustWait = std::ranges::any_of(open_, [&](const Ref<PendingChange>& other) {
        return other->kind == kind && (other->overdue_ || other->details == details);
    });
    noteChange(changes);  // also when it must wait: whoever wants it may show it as done, until all is asked for anew
    if (mustWait) return nullptr;
    Ref<PendingChange> change = make<PendingChange>(std::move(kind), std::move(details), changes);
    change->crossed_ = !open_.empty();
    for (const Ref<PendingChange>& other : open_) other->crossed_ = true;
    open_.push_back(change);
    change->due_ = FrameLoop::instance().seconds() + patienceMilliseconds / 1000.0;
    if (!watch_.running()) watch_.start(watchMilliseconds, 0, this, &PendingChanges::watch);
    Display::forgetTap();  // a double tap orders once, also where the answer comes between
    return change;
}

void PendingChanges::watch() {
    // Works on a copy, because miss() dispatches stale and a listener may change open_ meanwhile.
    for (const Ref<PendingChange>& change : std::vector(open_)) {
        if (change->due_ <= FrameLoop::instance().seconds()) miss(change);
    }
    if (!isUnderWay()) watch_.stop();
}

bool PendingChanges::answered(const Ref<PendingChange>& change) {
    noteChange(change->changes);
    std::erase(open_, change);
    hasCrossed_ = change->crossed_;
    if (change->overdue_) {
        markStale(change->changes);  // the server has done it only now, or some of that was read already
    } else if (change->crossed_) {
        markStale(Holding::balances | Holding::experience | Holding::energy);  // it may name them as they were before
    }
    return !change->resynced_;
}

void PendingChanges::lost(const Ref<PendingChange>& change) {
    // A change made overdue here stays in open_ and blocks its kind until resynced() drops it.
    change->resynced_ ? markStale(change->changes) : miss(change);
}

void PendingChanges::miss(const Ref<PendingChange>& change) {
    // Marks the parts stale once, whether the timer or the lost line comes first.
    if (!std::exchange(change->overdue_, true)) markStale(change->changes);
}

void PendingChanges::markStale(Holdings parts) {
    noteChange(parts);
    stale.dispatch(parts);
}

void PendingChanges::noteChange(Holdings parts) {
    ++revision_;
    for (std::size_t part = 0; part < changedAt_.size(); ++part) {
        // Bit n of parts belongs to changedAt_[n]; the shift binds before the &.
        if (parts >> part & 1) changedAt_[part] = revision_;
    }
}

Holdings PendingChanges::changedSince(int revision) const {
    Holdings parts = 0;
    for (std::size_t part = 0; part < changedAt_.size(); ++part) parts |= Holdings{changedAt_[part] > revision} << part;
    return parts;
}

bool PendingChanges::isUnderWay(Holdings parts) const {
    return std::ranges::any_of(open_, [parts](const Ref<PendingChange>& change) {
        return !change->overdue_ && (change->changes & parts) != 0;
    });
}

int PendingChanges::rest(Holdings parts) const {
    if (isUnderWay(parts)) return 0;
    int last = 0;
    for (std::size_t part = 0; part < changedAt_.size(); ++part) {
        if (parts >> part & 1) last = std::max(last, changedAt_[part]);
    }
    // A part that never changed has revision 0, so adding 1 keeps the result apart from the 0 for
    // under way.
    return last + 1;
}

void PendingChanges::resynced(Holdings stale) {
    for (const Ref<PendingChange>& change : open_) {
        // Whoever still holds the dropped change gets false from answered(), as the new reading
        // already contains its effect.
        change->resynced_ = change->overdue_ && (change->changes & stale) == 0;
    }
    std::erase_if(open_, [](const Ref<PendingChange>& change) { return change->resynced_; });
    if (stale == 0) known.dispatch();
}

void PendingChanges::forget() { open_.clear(); }

}  // namespace solvane
