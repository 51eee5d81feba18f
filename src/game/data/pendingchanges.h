// Requests that change what the player owns, from their sending until it is certain what has come of them.
//
// Sessions and gateway begin a pending change with each request of that kind. An answer in time is booked, and that was
// it: a line that lives loses nothing, and what a server tells by itself is booked when it comes. Only when the answer
// is lost with its line, or not there after the patience of a player, nobody here knows whether the server has done it.
// Then what it may have changed is stale, and asked for anew (gateway/resync.h). Until that is known nothing of the
// same kind is sent, so that nobody pays twice; and an answer that comes still later isn't booked on top of it.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/data/holdings.h"
#include "platform/base/signal.h"
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {

class PendingChange : public RefCounted {
  public:
    PendingChange(std::string what, std::string how, Holdings parts)
        : kind(std::move(what)), details(std::move(how)), changes(parts) {}
    const std::string kind, details;
    const Holdings changes;                        // what it may change
    bool isResynced() const { return resynced_; }  // that has been asked for since the answer was missed

  private:
    friend class PendingChanges;
    bool overdue_ = false, resynced_ = false, crossed_ = false;
    double due_ = 0;  // frame time, s, at which a player's patience ends
};

class PendingChanges : public Owner {
  public:
    static PendingChanges& instance() { return Client::of<PendingChanges>(); }

    // A request leaves. None when it mustn't: the same one is under way, or one of its kind is overdue.
    Ref<PendingChange> begin(std::string kind, std::string details, Holdings changes = Holding::belongings);
    // Its answer has come: whether it is to be booked.
    bool answered(const Ref<PendingChange>& change);
    bool hasCrossed() const { return hasCrossed_; }  // the last that was answered: another one was under way with it
    void lost(const Ref<PendingChange>& change);     // none will come any more
    void forget();                                   // the session is over

    // A server may know these otherwise: they are asked for.
    void markStale(Holdings parts);
    Signal<Holdings> stale;
    void noteChange(Holdings parts);  // a request without an answer has changed these

    // ---- for whoever asks anew: what is read while this stands still and nothing is under way is true
    int revision() const { return revision_; }
    Holdings changedSince(int revision) const;             // the parts whose last change came after it
    bool isUnderWay(Holdings parts = Holding::all) const;  // one of these whose answer may come any moment
    void resynced(Holdings stale);                         // all but these is known again
    Signal<> known;                                        // all of it

    // ---- for whoever reads some parts: the answer is true if none of their changes has been under way since the
    // question
    int rest(Holdings parts) const;  // names this moment; 0 while one is
    bool hasRestedSince(int moment, Holdings parts) const { return moment != 0 && moment == rest(parts); }

  private:
    void watch();
    void miss(const Ref<PendingChange>& change);
    std::vector<Ref<PendingChange>> open_;  // under way or overdue
    Timer watch_;
    bool hasCrossed_ = false;
    int revision_ = 0;
    std::array<int, Holding::parts> changedAt_ = {};  // each part's last revision
};

}  // namespace solvane
