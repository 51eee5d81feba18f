// The servers that the game server knows.
#pragma once
#include <string>
#include <vector>

#include "platform/client.h"

namespace solvane {

struct ServerData {
    int serverID = 0;
    int svtype = 0;  // ServerManager::BATTLE …
    std::string ip;
    int port = 0;
    int startRoomId = 0, endRoomId = 0;  // of the rooms that it has
    void fields(auto& w) {
        w.i32(serverID, svtype);
        w.str(ip);
        w.i32(port, startRoomId, endRoomId);
    }
    bool inRoomList(int room, int type) const { return svtype == type && startRoomId <= room && room <= endRoomId; }
};

class AllRoomData {
  public:
    static AllRoomData& instance() { return Client::of<AllRoomData>(); }
    int roomID = 0;  // of the battle room that the player is in

    void addRoomInServer(std::vector<ServerData> servers);  // replaces those known before
    // Without such a server an empty one, port 0: connecting to it fails as it should.
    ServerData getDataByID(int id) const;
    ServerData getDataByType(int type) const;
    const ServerData* getSerByRoomID(int room, int type) const;  // or none

  private:
    std::vector<ServerData> servers_;
};

}  // namespace solvane
