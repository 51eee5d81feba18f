// Whether the player is in a union, that union's record, and the signals by which its dialogs hear of changes.
#pragma once
#include <vector>

#include "game/gateway/gateway.h"
#include "game/union/unionmodel.h"
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

class UnionManager : public Owner {
  public:
    static UnionManager& getInstance() { return Client::of<UnionManager>(); }

    bool isHave = false;
    // The player's own successes change it (unionbooks.h), and each query replaces it. Without a union it is empty, or
    // that of the last one.
    UnionListItemModel myUnionModel;

    // The record or the own contribution has changed or been told anew: whoever shows them does so again.
    Signal<> refreshed;
    Signal<> joinedOrLeft;  // the player has founded, joined or dismissed a union
    Signal<> goneToTown;    // by a button of the union's screen

    // Asks for the membership. An answer with `ret` 0 is applied and signals `refreshed`. Of queries that overlap
    // the newest counts, and all who have asked hear its end, as of any call of GameTable.
    void isHaveUnion(const Answer& answer = {});
    // The same, and for a member also what is offered for rent. Calls one of the two.
    void takeStock(const Callback<>& known, const Callback<>& lost);
    // Withdraws the player's application there. Nobody hears the answer.
    void cancelApplyUnion(int cid);
    void leftUnion();  // the player is in none any more
    void forget();     // another account has logged in

  private:
    void isHaveUnionHandle(const Value& reply);
    bool isAwaited() const;  // by all who have asked: each goes on when it fails

    Owner query_;
    std::vector<Answer> askers_;
    int moment_ = 0;  // of the pending changes, when it was asked
};

inline UnionListItemModel& myUnion() { return UnionManager::getInstance().myUnionModel; }

// The player's own contribution. It never falls below 0.
int myContribution();
void changeContribution(std::int64_t by);

}  // namespace solvane
