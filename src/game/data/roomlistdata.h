// The team rooms of a boss stage, as the copy server has listed them last.
#pragma once
#include <string>
#include <vector>

#include "platform/client.h"

namespace solvane {

struct RoomData {
    enum { waiting = 0, fighting = 1 };  // values of roomState

    int roomId = 0;
    std::string roomName, roomOwner;
    int num = 0, totalNum = 0;  // players, seats
    int roomState = waiting;
    std::string roomMember;  // "3/4"

    // A row of the copy server's list.
    static RoomData readData(const auto& row) {
        const std::string members = std::to_string(row.num) + "/" + std::to_string(row.total);
        return {row.roomId, row.roomName, row.owner, row.num, row.total, row.state, members};
    }
    bool isFull() const { return num >= totalNum; }
};

struct RoomListData {
    static RoomListData& instance() { return Client::of<RoomListData>(); }
    void addListData(const auto& row) { list.push_back(RoomData::readData(row)); }
    std::vector<RoomData> list;
};

}  // namespace solvane
