// Requests that change what the player owns, from their sending until it is certain what has come of them.
//
// Sessions and gateway begin a deed with each request of that kind. An answer in time is booked, and that was it. When
// it is lost, or not there after the patience of a player, nobody here knows whether the server has done the deed: it
// is in doubt. Then the client asks what the player owns (gateway/stocktaking.h). Until that is known nothing of the
// same kind is sent, so that nobody pays twice; and an answer that comes still later isn't booked on top of it.
#pragma once
#include <string>
#include <vector>

#include "platform/base/signal.h"
#include "platform/loop.h"

namespace solvane {

class Deed : public RefCounted {
  public:
    Deed(std::string what, std::string how) : kind(std::move(what)), details(std::move(how)) {}
    const std::string kind, details;
    bool isSettled() const { return settled_; }  // what the player owns has been asked for since the doubt
    // Another one was open meanwhile. An answer that names a balance may then be older than the other's.
    bool isCrossed() const { return crossed_; }

  private:
    friend class Deeds;
    bool doubtful_ = false, settled_ = false, crossed_ = false;
    double due_ = 0;  // frame time, s, at which a player's patience ends
};

class Deeds : public Owner {
  public:
    static Deeds& instance();

    // A request leaves. None when it mustn't: the same one is under way, or one of its kind is in doubt.
    Ref<Deed> begin(std::string kind, std::string details);
    // Its answer has come: whether it is to be booked.
    bool answered(const Ref<Deed>& deed);
    void lost(const Ref<Deed>& deed);  // none will come any more
    void forget();                     // the session is over

    // Something else may have changed what the player owns, unheard.
    void raiseDoubt();
    Signal<> doubt;
    void noteChange() { ++changes_; }  // a request without an answer has changed it

    // ---- for whoever clears the doubts up: what is read while this stands still and nothing is under way is true
    int changes() const { return changes_; }
    bool isUnderWay() const;  // a deed whose answer may come any moment
    void settle();            // all that was in doubt is known
    Signal<> settled;         // it is

    // ---- for whoever reads a part of it: the answer is true if nothing has been under way since the question
    int rest() const { return isUnderWay() ? 0 : changes_ + 1; }  // names this moment; 0 while something is
    bool hasRestedSince(int moment) const { return moment != 0 && moment == rest(); }

  private:
    void watch();
    void suspect(const Ref<Deed>& deed);
    std::vector<Ref<Deed>> open_;  // under way or in doubt
    Timer watch_;
    int changes_ = 0;
};

}  // namespace solvane
