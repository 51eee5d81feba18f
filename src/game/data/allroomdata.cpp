/*
 * Keeps the list of servers and searches it from the front, so the first match counts.
 */
#include "game/data/allroomdata.h"

namespace solvane {

void AllRoomData::addRoomInServer(std::vector<ServerData> servers) { servers_ = std::move(servers); }

ServerData AllRoomData::getDataByID(int id) const {
    for (const ServerData& server : servers_) {
        if (server.serverID == id) return server;
    }
    return {};
}

ServerData AllRoomData::getDataByType(int type) const {
    for (const ServerData& server : servers_) {
        if (server.svtype == type) return server;
    }
    return {};
}

const ServerData* AllRoomData::getSerByRoomID(int room, int type) const {
    for (const ServerData& server : servers_) {
        // Points into servers_, so it is valid only until addRoomInServer replaces the list; the
        // other two lookups return copies.
        if (server.inRoomList(room, type)) return &server;
    }
    return nullptr;
}

}  // namespace solvane
