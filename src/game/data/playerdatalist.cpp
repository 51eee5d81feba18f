/*
 * Manages the players of a room in one list, whose first entry is the logged-in player from
 * construction on. selfData() relies on that entry, so removals by condition go through
 * removeOthers(), which skips it. Lookups scan the list from the front and hand out shared
 * records, so a change made through a result shows up everywhere. Only removePlayerByUID() sends
 * leftSignal; clearing by team, robots or given records is silent.
 */
#include "game/data/playerdatalist.h"

#include <algorithm>

#include "game/data/records.h"
#include "game/shell/lang.h"

namespace solvane {
namespace {

PlayerDataList::Player find(const std::vector<PlayerDataList::Player>& players, auto fits) {
    auto at = std::find_if(players.begin(), players.end(), [&](const auto& player) { return fits(*player); });
    return at == players.end() ? nullptr : *at;
}
std::vector<PlayerDataList::Player> select(const std::vector<PlayerDataList::Player>& players, auto fits) {
    std::vector<PlayerDataList::Player> found;
    std::copy_if(players.begin(), players.end(), std::back_inserter(found), [&](const auto& p) { return fits(*p); });
    return found;
}
// Starts behind the first entry, so the list must never be empty, and the logged-in player stays
// even if he fits.
void removeOthers(std::vector<PlayerDataList::Player>& players, auto fits) {
    players.erase(std::remove_if(players.begin() + 1, players.end(), [&](const auto& p) { return fits(*p); }),
                  players.end());
}

// Nobody is listed twice, and each has a seat of his own.
void makeRoomFor(const PlayerData& comes, std::vector<PlayerDataList::Player>& players) {
    removeOthers(players, [&](const PlayerData& p) { return p.uid == comes.uid || p.siteID == comes.siteID; });
}

}  // namespace

PlayerDataList::PlayerDataList() : list_{make<PlayerData>()} {}

PlayerDataList::Player PlayerDataList::getDataBySiteID(int seat) const {
    return find(list_, [&](const PlayerData& p) { return p.siteID == seat; });
}
PlayerDataList::Player PlayerDataList::getDataByUID(std::uint32_t uid) const {
    return find(list_, [&](const PlayerData& p) { return p.uid == uid; });
}
std::vector<PlayerDataList::Player> PlayerDataList::getDataByTeamId(int team) const {
    return select(list_, [&](const PlayerData& p) { return p.team == team; });
}
PlayerDataList::Player PlayerDataList::getTeamPlayerData(int team) const {
    // Compares addresses and not uids: only the very record at the front is passed over.
    return find(list_, [&](const PlayerData& p) { return p.team == team && &p != &selfData(); });
}

PlayerDataList::Player PlayerDataList::getRobotData() const {
    if (Player robot = find(list_, [](const PlayerData& p) { return p.isrobot; })) return robot;
    // Made anew at each call and not put into the list, so what a caller writes into it is gone
    // with his reference.
    auto nobody = make<PlayerData>();
    nobody->siteID = 11111;
    return nobody;
}
std::vector<PlayerDataList::Player> PlayerDataList::getRobotTeam() const {
    return select(list_, [](const PlayerData& p) { return p.isrobot; });
}

int PlayerDataList::getMaxSiteId() const {
    int highest = 0;
    for (const Player& player : list_) highest = std::max(highest, player->siteID);
    return highest;
}

bool PlayerDataList::isSameTem(int seat) const {
    // While nobody is listed on that seat, sides follow from seat numbers in pairs: 2 and 3 both
    // give 1 and are one side, 1 and 2 are not.
    if (const Player player = getDataBySiteID(seat)) return player->team == selfData().team;
    return seat / 2 == selfData().siteID / 2;
}

PlayerDataList::Player PlayerDataList::addPlayer(const BattleRoomPlayerRecord& record) {
    auto player = make<PlayerData>();
    player->uid = record.mid;
    player->siteID = record.siteID;
    player->team = record.team;
    player->ready = record.ready;
    player->houseOwner = record.isHouseOwner;
    player->addInfo(record.charInfo);
    player->addPropInfo(record.propInfo);
    // Needs the uid and seat set above, and must run before push_back(), or the newcomer would
    // match his own seat and be removed again.
    makeRoomFor(*player, list_);
    player->setExp(record.exp);
    player->delay = record.delay;
    player->energy = record.energy;
    list_.push_back(player);
    return player;
}

void PlayerDataList::copyGameAddSinglePlayer(const CopyRoomPlayerRecord& record) {
    // The first record wins, also within one batch and against the logged-in player, whose own
    // entry isn't overwritten.
    if (getDataByUID(record.uid)) return;
    auto player = make<PlayerData>();
    player->uid = record.uid;
    player->babyName = record.babyName;
    player->babySex = record.babySex;
    player->houseOwner = record.houseOwner;
    player->siteID = record.siteID;
    player->addPropInfo(record.propInfo);
    player->energy = record.energy;
    player->ready = record.ready;
    player->addInfo(record.charInfo);
    player->setExp(record.exp);
    list_.push_back(player);
}
void PlayerDataList::copyGameAddRoomPlayers(const std::vector<CopyRoomPlayerRecord>& records) {
    for (const CopyRoomPlayerRecord& record : records) copyGameAddSinglePlayer(record);
}

void PlayerDataList::setSelfSite(int seat, int team) {
    selfData().siteID = seat;
    selfData().team = team;
}

void PlayerDataList::changeWeapon(std::uint32_t uid, const GoodsRecord& weapon) {
    // A uid that isn't in the room is ignored.
    if (const Player player = getDataByUID(uid)) player->changeWeapon(weapon);
}

void PlayerDataList::removePlayerByUID(std::uint32_t uid) {
    removeOthers(list_, [&](const PlayerData& p) { return p.uid == uid; });
    // Goes out after the removal, so listeners see the list without him. It is also sent when no
    // entry had this uid.
    leftSignal.dispatch(uid);
}
// Cutting down to one entry keeps just the logged-in player.
void PlayerDataList::removePlayers() { list_.resize(1); }
void PlayerDataList::removePlayers(const std::vector<Player>& those) {
    // Looks for the same object among those given, so a newer record with an equal uid isn't
    // touched.
    removeOthers(list_, [&](const PlayerData& p) { return std::ranges::find(those, &p, &Player::get) != those.end(); });
}
void PlayerDataList::removeLeavingPlayers() {
    // Walks over a copy, since each removal changes list_ and listeners of leftSignal may do so
    // too.
    for (const Player& player : std::vector(list_)) {
        if (player->leaving) removePlayerByUID(player->uid);
    }
}
void PlayerDataList::removeOtherTeamPlayers(int team) {
    removeOthers(list_, [&](const PlayerData& p) { return p.team != team; });
}
void PlayerDataList::removeRobotPlayers() {
    removeOthers(list_, [](const PlayerData& p) { return p.isrobot; });
}

std::string missingLevel(const ShopData& goods) {
    // The required level itself is enough: goods for level 5 give "" at level 5 and the message at
    // level 4.
    if (goods.lowerlevel <= selfData().level()) return "";
    return LangManager::t("levelerror") + std::to_string(goods.lowerlevel);
}

}  // namespace solvane
