/*
 * Readies a client for a fight without a login: the constructor puts in a battle server and a
 * mission report that the tests control, loads the map and fills the player and goods lists for
 * the own player, uid 7. Tests then add others with addPlayer, show a battle screen and speak to
 * it through tell. The destructor clears the screens inside the client's scope, while the members
 * still exist.
 */
#include "unit/battlefield/arena.h"

#include "game/battlefield/views.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/shell/assets.h"
#include "game/shell/missionreport.h"
#include "harness/game.h"

namespace solvane {

Arena::Arena(const std::string& name, const Player::Options& options) : player(name, options) {
    server = &static_cast<SpokenServer&>(player.client.use<BattleServer>(std::make_unique<SpokenServer>()));
    missions = &player.client.use<MissionReport>(std::make_unique<Missions>());
    useBattleViews();
    Assets::sAsset().enqueue("package:res/audio");
    startWithoutLogin(player, {"BT/BattlefieldUI", "BT/btdlg", "BT/emoticon"});
    loadMap();
    PlayerDataList& players = PlayerDataList::instance();
    players.mapId = mapId;
    players.bornPoint = {{400, 100}, {400, 100}, {1100, 100}, {1100, 100}};
    PlayerData& self = players.selfData();
    self.uid = 7;
    self.babyName = "Bimo";
    self.setExp(2000);
    GoodsRecord weapon;
    weapon.onlyID = 1;
    weapon.typeID = 11;
    weapon.frameID = 1011;
    weapon.attribute = "120|50|60|260|80|60|0";
    GoodsList::instance().wearGoods("weapon", weapon);
    GoodsList::instance().setBTPropAndSkill({11}, {0, 1, 2, 5, 10});
}

void Arena::loadMap() {
    Assets::sAsset().enqueueMap("map_" + std::to_string(mapId));
    loadQueued(player);
}

Arena::~Arena() {
    Client::Scope here(player.client);
    FrameLoop::instance().run([] { Navigator::instance().clear(); });
}

PlayerData& Arena::addPlayer(std::uint32_t uid, int seat, const std::string& name, bool isRobot) {
    BattleRoomPlayerRecord record;
    record.mid = uid;
    record.siteID = seat;
    // Integer division puts seats 0 and 1 in team 0, seats 2 and 3 in team 1.
    record.team = seat / 2;
    // The name goes in unescaped, so it must hold no quotes or backslashes.
    record.charInfo = R"({"babyName":")" + name + R"(","babySex":1})";
    record.exp = 2000;
    auto player = PlayerDataList::instance().addPlayer(record);
    player->isrobot = isRobot;
    return *player;
}

void Arena::fire(double power) {
    // hold takes seconds, so the frames are reckoned first: power 0.5 on a bar 200 wide is 100 to
    // grow, which at 4 a frame takes 25 frames.
    const double frames = power * player.waitFor("powerItem").ownBounds().width / 4;  // it grows by 4
    player.hold("shootBtn", frames / framesPerSecond);
}

void Arena::film(const std::string& name, double seconds, int every) {
    const int frames = static_cast<int>(seconds * framesPerSecond);
    for (int i = 0; i < frames; i += every) {
        char number[24];
        std::snprintf(number, sizeof number, "-%03d", i);
        player.picture(name + number);
        player.frames(every);
    }
}

}  // namespace solvane
