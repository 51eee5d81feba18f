// Whether the player is in a union, that union's record, and the board on which its dialogs and rows tell each other
// what has happened.
#pragma once
#include <string_view>
#include <vector>

#include "game/gateway/gateway.h"
#include "game/union/unionmodel.h"
#include "platform/base/dispatcher.h"
#include "platform/client.h"

namespace solvane {

struct UnionEvent {
    // The record or the own contribution has changed or been told anew: whoever shows them does so again.
    static constexpr std::string_view UNION_DATA_REFRESH = "UnionEvent::UNION_DATA_REFRESH";
    // The player has founded, joined or dismissed a union.
    static constexpr std::string_view UNION_VIEW_CHANGE = "UnionEvent::UNION_VIEW_CHANGE";
    static constexpr std::string_view GOTO_HALL = "UnionEvent::goto_hall";
    // Of buttons in rows, with the row's data.
    static constexpr std::string_view UNION_LIST_APPLY_UNION = "UnionEvent::UNION_LIST_APPLY_UNION";
    static constexpr std::string_view WORSHIP_THIS_BODY = "worshipThisBody";
    static constexpr std::string_view UNION_BUY_ITEM = "unionBuyDone";
    static constexpr std::string_view PRIVATE_CHAT = "UnionEvent::PRIVATE_CHAT";  // Ref<PlayerData>
};

class UnionManager : public Dispatcher, public Owner {
  public:
    static UnionManager& getInstance() { return Client::of<UnionManager>(); }

    bool isHave = false;
    // The player's own successes change it (unionbooks.h), and each query replaces it. Without a union it is empty, or
    // that of the last one.
    UnionListItemModel myUnionModel;

    // Asks for the membership. An answer with `ret` 0 is applied and raises UNION_DATA_REFRESH. Of queries that overlap
    // the newest counts, and all who have asked hear its end, as of any call of GameTable.
    void isHaveUnion(const Answer& answer = {});
    // The same, and for a member also what is offered for rent. Calls one of the two.
    void takeStock(const Callback<>& known, const Callback<>& lost);
    void leftUnion();  // the player is in none any more
    void forget();     // another account has logged in

  private:
    void isHaveUnionHandle(const Value& reply);
    bool isAwaited() const;  // by somebody who goes on when it fails

    Owner query_;
    std::vector<Answer> askers_;
    int moment_ = 0;  // of the pending changes, when it was asked
};

inline UnionListItemModel& myUnion() { return UnionManager::getInstance().myUnionModel; }

// The player's own contribution. It never falls below 0.
int myContribution();
void changeContribution(std::int64_t by);

}  // namespace solvane
