// What the screens of the copies hand on to each other: hub to map, room list to room, room to fight.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/data/records.h"
#include "platform/client.h"

namespace solvane {

constexpr int teamSeats = 4;

// Who sits in a team room, as the copy server tells it.
struct TeamSeating {
    std::vector<CopyRoomPlayerRecord> playerInfo;
    std::vector<int> siteArr;  // by seat: 1 open, 0 closed, else taken
};

struct CopyModeOptionsData {
    bool isHero = false;             // the road that was chosen in the hub
    bool isShowFingerFocus = false;  // the next map, if it is a hero's, points at its first level

    int roomId = 0;     // the team room to join
    int createBtn = 0;  // 1: the player has just made the room, and `retData` is who sits there
    TeamSeating retData;
    bool isBackFromFight = false;  // the next team room is that from which the fight began
    int teamRoomId = 0;            // number, name and difficulty (2 = hero) of the room that the player is in
    std::string teamRoomName;
    int diff = 0;
    std::array<int, teamSeats> playerInfoArr{};  // full health in the boss fight, by seat; 0 = nobody
};
inline CopyModeOptionsData& _copyModeOptionsData() { return Client::of<CopyModeOptionsData>(); }

}  // namespace solvane
