// Where the monkeys set out for: every door of the town, and the ways that chance alone would seldom go to their end,
// above all those on which two players must meet.
#pragma once
#include <array>

#include "monkey/monkey.h"

namespace solvane::monkey {

// Lists the outings the monkeys can be sent on, each a label with two errands and a limit on how
// long to stay. Run::roam draws one from allOutings(), gives the first errand to the veteran's
// monkey and the second to the other's, and Monkey::runErrand then presses whichever of the names
// it can find. Names are matched against the paths of what is on the screen, except a few such as
// "old hat", which roam first replaces by the tile of an item that Run::stockUp has given the
// veteran.
struct Outing {
    const char* name;
    std::array<Errand, 2> errands;  // of the veteran, of the other
    int mostSpells = 6;             // of weather, for which they stay
};

// Built anew at each call, so the caller may take outings out of its copy until none is left and
// then ask again.
inline std::vector<Outing> allOutings() {
    auto both = [](const char* name, const Errand& errand) { return Outing{name, {errand, errand}}; };
    // Takes the way by value, so that the shared ways below stay as they are while longer ones are
    // made from them.
    auto on = [](Errand way, const Errand& further) {
        way.insert(way.end(), further.begin(), further.end());
        return way;
    };
    // The order matters as a tie-break: of names pressed equally often, the earliest that can be
    // pressed wins.
    const Errand room{"yxdt", "createRoomBtn", "btnS_btHallCreateButton", "startButton"},
        guest{"yxdt", "refreshBtn", "joinButton", "readyButton"},
        matched{"yxdt", "createRoomBtn", "choice1", "btnS_btHallCreateButton", "startButton"},
        matchedPair{"yxdt", "createRoomBtn", "choice1", "choice3", "btnS_btHallCreateButton", "startButton"},
        teams{"mwsl", "lszc", "btnStart", "level1-10", "btnYes"};
    // The veteran gets "gh" and then the way, the other just "gh": for the union's office that
    // makes {"gh", "btnS_unionOffice"} and {"gh"}.
    auto inUnion = [&](const char* name, const Errand& way) { return Outing{name, {on({"gh"}, way), {"gh"}}}; };
    // Run::roam draws from 2 up to this many spells of 15 to 60 seconds, so a fight gets at most
    // 12 minutes, and an outing with the default of 6 gets at most 6.
    constexpr int ofAFight = 12;  // with its cards, and another one
    // An empty errand never claims a turn, so "anywhere" leaves both monkeys to the guide and to
    // chance.
    return {
        both("anywhere", {}),
        both("the shop", {"sc"}),
        both("the forge", {"wqgf"}),
        {"a transfer",
         {{{"wqgf", "transformBtn", "strong weapon", "weak weapon", "transferBtn"},
           {"wqgf", "additionBtn", "goodsIcon"}}}},
        both("the bag", {"backPackBtn"}),
        {"a renewal", {{{"backPackBtn", "tab1", "old hat", "btnRenew", "btnYes"}, {"backPackBtn", "tab1"}}}},
        both("the mail", {"emailBtn", "btnS_send", "btnS_friendList", "players", "titleInput", "contentInput"}),
        {"a proposal", {{{"jh", "popBtn", "btnS_Buy", "wordInput", "chooseBtn", "players", "okBtn"}, {"okBtn"}}}},
        both("the friends", {"friendBtn"}),
        both("the chapel", {"jh"}),
        both("a wedding", {"jh", "weddingBtn", "weddingSprite/okBtn"}),
        {"a finer ring", {{{"jh", "exchangeBtn", "exchange0/rewardBtn"}, {"jh"}}}},
        {"a divorce", {{{"jh", "divorceBtn", "btnS_Buy", "wordInput", "okBtn"}, {"okBtn"}}}},
        {"gifts", {{{"vipBtn"}, {"signInBtn"}}}},
        {"the exchange", {{{"exchangeBtn"}, {"missionBtn"}}}},
        both("the arena", {"mrt", "rankOtherBtn", "fightBtn"}),
        {"the tower", {{{"wjt", "fightBtn"}, {"wjt", "fightBtn", "flyBtn"}}}, ofAFight},
        {"a duel", {room, guest}, ofAFight},
        {"an invitation",
         {{{"yxdt", "createRoomBtn", "btnS_btHallCreateButton", "inviteButton", "btn_invite"}, {"btnNo"}}}},
        {"a search", {{{"yxdt", "searchRoomBtn"}, on(teams, {"btnS_findRoom", "roomNumber"})}}},
        {"robots", {matched, matchedPair}, ofAFight},
        {"a fight side by side", {matchedPair, guest}, ofAFight},
        {"stages", {{{"mwsl", "jlxg", "btnStart"}, {"mwsl", "tkzc", "btnStart", "level1-1"}}}, ofAFight},
        {"far stages", {{{"mwsl", "lszc", "btnStart"}, {"chatBtn"}}}},
        {"a boss", {on(teams, {"btnS_creatTeam", "btnS_fight"}), on(teams, {"btn_quickPlay", "readyBtn"})}, ofAFight},
        {"a closed seat", {on(teams, {"btnS_creatTeam", "seat1", "kickBtn"}), on(teams, {"btn_quickPlay"})}},
        {"the last boss",
         {{{"mwsl", "jlxg", "btnStart", "level1-10", "btnYes", "btnS_creatTeam", "btnS_fight"}, teams}},
         ofAFight},
        inUnion("the union's store", {"btnS_unionStore"}),
        inUnion("the union's board", {"btnS_unionBook"}),
        inUnion("the worship", {"btnS_unionWorship", "btnS_UnionWorshipRewardBtn"}),
        inUnion("the rent hall", {"btnS_unionStorage", "btnS_rent"}),
        inUnion("an offer for rent", {"btnS_unionStorage", "btnS_rent", "item1", "btn2", "rect", "txt_rentprice",
                                      "btnS_ok", "list", "btn_cancell_rent"}),
        inUnion("the union's office", {"btnS_unionOffice"}),
        inUnion("the union's warehouse", {"btnS_unionStorage", "btnS_myware"}),
        inUnion("the union's boss", {"btnS_unionCopy", "boss"}),
    };
}

}  // namespace solvane::monkey
