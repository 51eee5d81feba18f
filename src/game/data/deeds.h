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

  private:
    friend class Deeds;
    bool doubtful_ = false, settled_ = false;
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

    // ---- for whoever clears the doubts up: what is read while this stands still and nothing is under way is true
    int changes() const { return changes_; }
    bool isUnderWay() const;  // a deed whose answer may come any moment
    void settle();            // all that was in doubt is known
    Signal<> settled;         // it is

  private:
    void watch();
    void suspect(const Ref<Deed>& deed);
    std::vector<Ref<Deed>> open_;  // under way or in doubt
    Timer watch_;
    int changes_ = 0;
};

}  // namespace solvane
