// The players of the room, the first of whom is always the one who is logged in.
#pragma once
#include <cstdint>
#include <vector>

#include "game/data/playerdata.h"
#include "platform/client.h"
#include "platform/display/geometry.h"

namespace solvane {

struct BattleRoomPlayerRecord;
struct CopyRoomPlayerRecord;

class PlayerDataList {
  public:
    using Player = Ref<PlayerData>;
    static PlayerDataList& instance() { return Client::of<PlayerDataList>(); }
    PlayerDataList();

    PlayerData& selfData() const { return *list_.front(); }
    const std::vector<Player>& list() const { return list_; }

    // ---- from the login
    std::int64_t now = 0;  // the server's time then, in s since 1970; it stands still
    void setTime(std::uint32_t seconds) { now = seconds; }
    int loginDays = 1, luckTimes = 0;
    bool isHaveHome = false;
    double firstLogTime = 0;

    // ---- the battle room
    int pk_type = 0;    // 0 one against one, 1 two against two
    int fightMode = 0;  // StaticString::FIGHT_MODE_…
    std::vector<Point> bornPoint;
    int mapId = 0;

    // The first that fits, or none.
    Player getDataBySiteID(int seat) const;
    Player getDataByUID(std::uint32_t uid) const;
    std::vector<Player> getDataByTeamId(int team) const;
    Player getTeamPlayerData(int team) const;  // not the one who is logged in
    Player getRobotData() const;               // without robots an empty one on seat 11111, never none
    std::vector<Player> getRobotTeam() const;
    int getMaxSiteId() const;
    bool isSameTem(int seat) const;  // on the side of the one who is logged in

    Player addPlayer(const BattleRoomPlayerRecord& record);            // whoever is listed already is replaced
    void copyGameAddSinglePlayer(const CopyRoomPlayerRecord& record);  // whoever is listed already stays as he is
    void copyGameAddRoomPlayers(const std::vector<CopyRoomPlayerRecord>& records);
    void setSelfSite(int seat, int team);
    void changeWeapon(std::uint32_t uid, const GoodsRecord& weapon);  // another player wears it from now on

    // The one who is logged in always stays.
    void removePlayerByUID(std::uint32_t uid);
    void removePlayers();
    void removePlayers(const std::vector<Player>& those);  // records, not numbers: whoever was replaced stays
    void removeLeavingPlayers();
    void removeOtherTeamPlayers(int team);
    void removeRobotPlayers();
    Signal<std::uint32_t> leftSignal;  // this one has left the room, in which the others stay

  private:
    std::vector<Player> list_;
};

inline PlayerData& selfData() { return PlayerDataList::instance().selfData(); }

// What the one who is logged in is told of goods that he can't use yet; "" when his level is enough.
std::string missingLevel(const ShopData& goods);

}  // namespace solvane
