// Players, levels, balances, servers, the session, and the tables of xml.data.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/allroomdata.h"
#include "game/data/basevalues.h"
#include "game/data/copylist.h"
#include "game/data/gatewayrecords.h"
#include "game/data/logindata.h"
#include "game/data/modelopencontrl.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/data/shopdatalist.h"
#include "game/data/staticdata.h"
#include "game/data/statictables.h"
#include "game/data/valuewire.h"
#include "game/shell/hooks.h"
#include "game/shell/settings.h"
#include "platform/base/hash.h"
#include "platform/base/typed.h"
#include "platform/base/xml.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

// The fixture shared by the tests of players and the data around them. self is a reference taken
// once from the list, so it holds only while the list keeps that one object; TheRoom checks this
// after it has cleared the others. ear is the owner under which the tests subscribe to signals.
struct PlayersTest : WithFiles {
    PlayerDataList& players = PlayerDataList::instance();
    PlayerData& self = players.selfData();
    Owner ear;

    // Writes the rows as XML and loads them as the level table. Rows count from level 1 and give
    // the experience at which a level begins: with {0, 1000}, {100, 1100}, level 2 begins at 100
    // and has 1100 blood.
    static void levels(const std::vector<std::pair<int, int>>& rows) {
        std::string text = "<m>";
        for (auto [experience, blood] : rows) {
            text += "<memattr experience='" + std::to_string(experience) + "' blood='" + std::to_string(blood) + "'/>";
        }
        BaseValues::setmemlevelattr(XmlDocument::parse(text + "</m>")->root());
    }
    // charInfo carries win as a number but fail as text; TheRoom expects the text "3" to arrive as
    // the number 3.
    static BattleRoomPlayerRecord somebody(std::uint32_t mid, int seat, int team) {
        BattleRoomPlayerRecord record;
        record.mid = mid;
        record.siteID = seat;
        record.team = team;
        record.charInfo = R"({"babyName":"Semut","win":0,"fail":"3","babySex":1})";
        return record;
    }
};

TEST_F(PlayersTest, LevelsFollowFromExperience) {
    EXPECT_EQ(BaseValues::getLevel(0), 45);  // before the table is there
    levels({{0, 1000}, {100, 1100}, {300, 1200}});
    // A threshold belongs to the level it opens, so 99 is still level 1 and 100 is level 2.
    // Reaching the last row gives 45 instead of 3, the same answer as without a table.
    const std::pair<int, int> cases[] = {{0, 1}, {99, 1}, {100, 2}, {299, 2}, {300, 45}};
    for (auto [experience, level] : cases) EXPECT_EQ(BaseValues::getLevel(experience), level) << experience;
    EXPECT_EQ(BaseValues::getBloodVolume(2), 1100);
    EXPECT_EQ(BaseValues::getBloodVolume(0) + BaseValues::getBloodVolume(45), 0);
    // The score of a level is where the next one begins, so level 2 gives the 300 of the third
    // row. Level 3 has no row after it and -1 is no level; both give 0.
    EXPECT_EQ(BaseValues::getScoreByLevel(2), 300);
    EXPECT_EQ(BaseValues::getScoreByLevel(3) + BaseValues::getScoreByLevel(-1), 0);
}

TEST_F(PlayersTest, RisingIsAnnounced) {
    levels({{0, 1}, {100, 1}, {300, 1}, {600, 1}});
    self.uid = 5;
    std::vector<int> risen;
    int updates = 0;
    self.levelUp.add(&ear, [&](int level) { risen.push_back(level); });
    self.updateSignal.add(&ear, [&] { ++updates; });
    // On this table the values mean levels 1, 3, 3, 45 and 1. The jump from 1 to 3 is announced
    // once, with the level reached. Staying on a level or falling back announces nothing, though
    // each of the five calls sends an update.
    for (int exp : {50, 350, 360, 650, 10}) self.setExp(exp);
    EXPECT_EQ(risen, (std::vector{3, 45}));
    EXPECT_EQ(updates, 5);
    EXPECT_EQ(PlayerData::giftsOfLevel(3), 2);
    EXPECT_EQ(PlayerData::giftsOfLevel(4), 0);
    EXPECT_FALSE(ModelOpenContrl::checkIsOpen("unknown"));
    // Experience ended at 10, which is level 1, so this is still closed. With 650 the level is 45
    // and it opens.
    EXPECT_FALSE(ModelOpenContrl::checkIsOpen(ModelConstants::OPEN_MOPAY));
    self.setExp(650);
    EXPECT_TRUE(ModelOpenContrl::checkIsOpen(ModelConstants::OPEN_MOPAY));
}

TEST_F(PlayersTest, AbilityAndPower) {
    levels({{0, 1005}, {100, 1}});
    auto other = players.addPlayer(somebody(9, 1, 1));
    other->addPropInfo(R"([{},[[1,5,1,1,"0|50|0|100|0|100|10","",0,0,0,0,1,0]]])");
    Ability ability = other->ability();
    EXPECT_EQ(ability.HP, 1005);  // without a catalogue nothing is equipment
    ShopDataList::instance().addDataFromXML(XmlDocument::parse("<l><props pcate='5' pframe='1'/></l>")->root());
    // The same row as before, now that the catalogue knows the item. The blood of level 1 grows by
    // 100 and 50; the row has been given twice but counts once.
    other->addPropInfo(R"([{},[[1,5,1,1,"0|50|0|100|0|100|10","",0,0,0,0,1,0]]])");
    ability = other->ability();
    EXPECT_EQ(ability.HP, 1005 + 100 + 50);
    EXPECT_EQ(ability.necklace, 10);
    // (1105 / 1500) × ((50 / 2400 + 1) × 250)² / 360
    EXPECT_EQ(other->totalAblility(), 133);
    EXPECT_FALSE(other->getWeapon());
}

TEST_F(PlayersTest, ProfilesTravelAsText) {
    self.babyName = "Ani";
    self.win = 7;
    PlayerData other;
    other.addInfo(self.toString());
    EXPECT_EQ(other.babyName, "Ani");
    EXPECT_EQ(other.win, 7);
    // Pins the number of entries in the text, so a field added to toString has to be counted here
    // too.
    EXPECT_EQ(parseJson(self.toString())->size(), 16u);
    // Zero and empty text count as not told: win and babyName keep their values. A number may also
    // come as text, as kill does. Text that can't be parsed, as below, changes nothing.
    other.addInfo(R"({"win":0,"babyName":"","kill":"4"})");
    EXPECT_EQ(other.win, 7);
    EXPECT_EQ(other.babyName, "Ani");
    EXPECT_EQ(other.kill, 4);
    other.addInfo("damaged");
    EXPECT_EQ(other.kill, 4);

    // The birthday is worked out in local time. 631497600 is midnight UTC on 5 January 1990, which
    // a zone west of Greenwich would show as the 4th. tzset makes the new zone take effect.
    setenv("TZ", "UTC", 1);
    tzset();
    players.now = 1419984000;  // the last day of 2014
    // When both trailing objects are there, the second one wins: cid is 6 and not 4. Its null name
    // becomes empty text, not the "U" of the first object.
    other.addData(readValue<MemberRow>(*parseJson(
        R"([3,"N",1,"i","B",1,"",50,1,2,3,1,631497600,"R",99,{"cid":4,"cname":"U"},{"cid":6,"cname":null,"mdevote":7}])")));
    EXPECT_EQ(other.born, "1990-1-5");
    EXPECT_EQ(other.age, 24);
    EXPECT_EQ(other.webSid, "99");
    EXPECT_EQ(other.cid, 6);
    EXPECT_EQ(other.cname, "");
    // A 0 in place of the second object lets the first one count again, so cid goes back to 4.
    other.addData(readValue<MemberRow>(
        *parseJson(R"([3,"N",1,"i","B",1,"2|1|1|1",50,1,2,3,1,0,"R",99,{"cid":4,"cname":"U"},0])")));
    EXPECT_EQ(other.cid, 4);
    EXPECT_EQ(other.appearence, "2|1|1|1");
}

TEST_F(PlayersTest, TheRoom) {
    self.uid = 1;
    players.setSelfSite(3, 1);
    // Asked before anybody else has joined, so the answers come from the player's own place and
    // not from the records of others.
    EXPECT_TRUE(players.isSameTem(2));
    EXPECT_FALSE(players.isSameTem(1));
    players.addPlayer(somebody(2, 1, 0));
    players.addPlayer(somebody(3, 2, 1));
    players.addPlayer(somebody(2, 0, 0));  // comes again: now last
    ASSERT_EQ(players.list().size(), 3u);
    EXPECT_EQ(players.list()[2]->siteID, 0);
    EXPECT_EQ(players.list()[2]->fail, 3);
    // Oneself has been placed with team 1 as well, yet the other player is the one returned. The
    // highest site below is one's own 3, so that search does include oneself.
    EXPECT_EQ(players.getTeamPlayerData(1)->uid, 3u);
    EXPECT_EQ(players.getMaxSiteId(), 3);
    EXPECT_EQ(players.getRobotData()->siteID, 11111);

    CopyRoomPlayerRecord mate;
    mate.uid = 2;
    mate.babyName = "other";
    mate.charInfo = "{}";
    // Unlike addPlayer, which replaces a player who comes again, this leaves the known uid 2 as it
    // was. The name stays "Semut" and not "other".
    players.copyGameAddSinglePlayer(mate);
    EXPECT_EQ(players.getDataByUID(2)->babyName, "Semut");
    mate.uid = 4;
    // The same uid twice in one call adds one player: three become four.
    players.copyGameAddRoomPlayers({mate, mate});
    EXPECT_EQ(players.list().size(), 4u);

    players.getDataByUID(4)->isrobot = true;
    players.getDataByUID(3)->leaving = true;
    // Robot 4 and leaving player 3 go, which leaves oneself and uid 2. Uid 2 is in team 0 and so
    // also survives the next removal.
    players.removeRobotPlayers();
    players.removeLeavingPlayers();
    EXPECT_EQ(players.list().size(), 2u);
    players.removeOtherTeamPlayers(0);
    EXPECT_EQ(players.list().size(), 2u);  // oneself stays in any case
    // Neither removing one's own uid nor removing the players takes oneself out. The object also
    // keeps its address, on which references such as self depend.
    players.removePlayerByUID(1);
    players.removePlayers();
    EXPECT_EQ(&players.selfData(), &self);
    EXPECT_EQ(players.list().size(), 1u);
}

TEST_F(PlayersTest, BalancesNeverWrapAround) {
    AccountData& account = AccountData::instance();
    int signals = 0;
    account.updateSignal.add(&ear, [&] { ++signals; });
    // Balances are told by position: gold first, free coins third, then kestuCoin, here as text.
    // The last one is too large for a signed 32-bit number. The whole array causes one signal.
    account.updateAccountAry(*parseJson("[100,7,20,\"30\",9,4000000000]"));
    EXPECT_EQ(account.gameGold(), 100);
    EXPECT_EQ(account.freeCoin, 20);
    EXPECT_EQ(account.kestuCoin(), 30);
    EXPECT_EQ(account.aucteCoin, 4000000000);
    EXPECT_EQ(signals, 1);
    // 100 - 500 ends at 0, and that change is signalled like any other.
    account.setGameGold(account.gameGold() - 500);
    EXPECT_EQ(account.gameGold(), 0);
    EXPECT_EQ(signals, 2);
    account.updateAccount(*parseJson(R"({"currency":5,"kestucurrency":6,"excertificate":7})"));
    EXPECT_EQ(account.gameGold(), 5);
    EXPECT_EQ(account.aucteCoin, 4000000000);  // wasn't told
}

// The answer that tells of bought coins first may be about something else.
TEST_F(PlayersTest, WithMoreCoinsTheVipLevelMayHaveRisen) {
    AccountData& account = AccountData::instance();
    Holdings stale = 0;
    PendingChanges::instance().stale.add(&ear, [&](Holdings parts) { stale |= parts; });
    // Each step builds on the balance left by the one before. Rising from 10 to 60 marks the VIP
    // level as stale; falling to 20 doesn't, nor does staying at 70. The first balance after a
    // login doesn't count as a rise either, even from 20 to 70.
    for (const auto& [login, coins, wanted] :
         {std::tuple(true, 10, 0u), {false, 60, Holding::vip}, {false, 20, 0u}, {true, 70, 0u}, {false, 70, 0u}}) {
        if (login) LoginData::instance().login(1001, "key");  // asks for the level by itself
        account.updateAccount(Balances{.kestuCoin = coins});
        // Reading and clearing in one go keeps a mark from one step out of the next.
        EXPECT_EQ(std::exchange(stale, 0), wanted) << coins;
    }
}

TEST_F(PlayersTest, TheServersKnownLast) {
    AllRoomData& servers = AllRoomData::instance();
    servers.addRoomInServer({{1, 1, "old", 1, 1, 50}});
    // Server 1 comes again with a new address and port, and the later record is the one found.
    servers.addRoomInServer({{1, 1, "a", 9, 1, 50}, {2, 3, "b", 8, 0, 0}});
    EXPECT_EQ(servers.getDataByID(1).ip, "a");
    EXPECT_EQ(servers.getDataByType(3).port, 8);
    // An unknown id gives an empty record with port 0, so callers get something to read in any
    // case.
    EXPECT_EQ(servers.getDataByID(5).port, 0);
    // The last two numbers of a server bound its rooms, the upper one included: 50 belongs to 1 to
    // 50 and 51 doesn't. The type has to match too.
    EXPECT_TRUE(servers.getSerByRoomID(50, 1));
    EXPECT_FALSE(servers.getSerByRoomID(51, 1) || servers.getSerByRoomID(50, 3));
}

TEST_F(PlayersTest, TheSessionIsForgottenAtLogout) {
    LoginData& login = LoginData::instance();
    std::vector<int> platforms;
    login.platformLogout.add(&ear, [&](int method) { platforms.push_back(method); });
    login.setSidAndMethod("  abc", LoginData::facebook, "secret");
    // Spaces around the sid are dropped before hashing. For weibo the method's name goes in front,
    // so the same sid gives a different result.
    EXPECT_EQ(login.mkSiteMid(), md5Hex("abc"));
    login.method = LoginData::weibo;
    EXPECT_EQ(login.mkSiteMid(), md5Hex("weibo_abc"));
    // Asking uses the answer up: the second call already says no.
    EXPECT_TRUE(login.isFirstLogin());
    EXPECT_FALSE(login.isFirstLogin());
    login.login(7, "key");
    login.logout();
    EXPECT_FALSE(login.isLogin());
    EXPECT_EQ(login.mid, 0u);
    EXPECT_EQ(platforms, std::vector{2});

    // What a later run finds.
    auto remembered = [&](bool debug) {
        Client later;
        Client::Scope scope(later);
        later.use<Files>(std::make_unique<Files>(folder.roots()));
        Settings::instance().debug = debug;
        LoginData::instance().init();
        return LoginData::instance().isLogin();
    };
    login.setSidAndMethod("abc", LoginData::device);
    EXPECT_FALSE(remembered(true));  // players' devices keep nothing
    // This sets debug for the first client, the one that stores; remembered sets it for the one
    // that reads. Both need it, as the next two checks show.
    Settings::instance().debug = true;
    login.setSidAndMethod("abc", LoginData::device);
    EXPECT_TRUE(remembered(true));
    EXPECT_FALSE(remembered(false));
    // Logging out also removes what was stored, so that even a debug run finds no session.
    login.logout();
    EXPECT_FALSE(remembered(true));
}

// ---- xml.data

TEST_F(PlayersTest, TheTablesOfOneFile) {
    const auto document = ReadStaticXMLData::read(zlibPack(R"(<data>
        <memlevelattr><memattr experience="0" blood="10"/></memlevelattr>
        <maps><map mapid="12" dlevel="5" type="1"/><map mapid="9" type="2"/><map mapid="7" dlevel="5" type="1"/></maps>
        <skills><skill skid="1" secode="107" addvalue="5"/><skill skid="2" secode="113"/></skills>
        <skilleffects><skilleffect secode="107" lasttime="3" lasttype="1"/></skilleffects>
        <exchangeprop><prop propid="1" quantity="3" validperiod="7"/></exchangeprop>
        <exchangeneed><need propid="2"/><need propid="1" quantity="4"/></exchangeneed>
        <copylist><copy cpid="2"><details>
          <detail cpdtlid="21" difficulty="1" stage="1" powertips="5">
            <roles><role roleid="3" qty="4" bornpoints=" 100,200|300,400|"/><role bornpoints=""/></roles></detail>
          <detail cpdtlid="22" difficulty="1" stage="2"/><detail cpdtlid="31" difficulty="2" stage="1"/>
        </details></copy><copy cpid="3"/></copylist>
        <roleinfos><roleinfo roleid="3" spiece_type="8" remake=" 1Worm2x"><ats><at value="4"/><at value="5"/></ats></roleinfo></roleinfos>
        </data>)"));
    ASSERT_TRUE(document);
    const MapDataList& maps = MapDataList::instance();
    ASSERT_EQ(maps.mapAmount(), 3);
    // Map 0 isn't in the XML but is in the list, and map 9, with no dlevel, is left out. That
    // makes three. They are sorted by id, so 7 comes before 12.
    EXPECT_EQ(maps.getMapDataCount(0)->id, 0);
    EXPECT_EQ(maps.getMapDataCount(1)->id, 7);
    EXPECT_FALSE(maps.getMapDataCount(3) || maps.getMapData(9));
    const SkillDataList& skills = SkillDataList::instance();
    // The times come by way of the effect: skill 1 has code 107, whose row lasts 3. Code 113 of
    // skill 2 has no such row, which gives 0.
    EXPECT_EQ(skills.getSkillTimes(1), 3);
    EXPECT_TRUE(skills.getEffcts(107)->active);
    EXPECT_EQ(skills.getSkillTimes(2) + skills.getSkillValue(9), 0);
    EXPECT_EQ(ExchangeList::instance().getNeedItemsByPropid(1).at(0).quantity, 4);
    const ExchangePropItem offer = ExchangeList::instance().getPropItems().at(0);
    EXPECT_TRUE(offer.quantity == 3 && offer.validperiod == 7);

    CopyList& copies = CopyList::instance();
    // A stage is found by copy, difficulty and stage number, here the detail 21.
    const auto stage = copies.getCopyData(2, 1, 1);
    ASSERT_TRUE(stage);
    // The space in front and the bar at the end add no points. A role with empty bornpoints has
    // none to choose from.
    EXPECT_EQ(stage->monsterList[0].bornPoints, (std::vector<Point>{{100, 200}, {300, 400}}));
    EXPECT_FALSE(stage->monsterList[1].getRandomBronpoint());
    EXPECT_FALSE(copies.getCopyData(2, 1, 3));
    EXPECT_EQ(copies.countGradeByCpId(2), 0);
    // Grades are told by detail id, as numbers or text. Difficulty 1, the default, sums 3 and 2
    // from details 21 and 22; difficulty 2 has the 1 of detail 31. The unknown 99 is passed over.
    copies.setGradeData(*parseJson(R"({"21":3,"22":"2","31":1,"99":3})"));
    EXPECT_EQ(copies.countGradeByCpId(2), 5);
    EXPECT_EQ(copies.countGradeByCpId(2, 2), 1);
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(8);
    ASSERT_TRUE(role);
    // Just the letters between the two digits are kept.
    EXPECT_EQ(role->remake, "Worm");
    EXPECT_EQ(role->attr, (std::vector{4, 5}));

    // Neither data that can't be unpacked nor XML left open is accepted, and the tables read
    // before stay as they were.
    EXPECT_FALSE(ReadStaticXMLData::read("no archive"));
    EXPECT_FALSE(ReadStaticXMLData::read(zlibPack("<data>")));
    EXPECT_EQ(maps.mapAmount(), 3);
}

}  // namespace
}  // namespace solvane
