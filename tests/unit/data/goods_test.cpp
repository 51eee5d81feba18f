// Kinds of items, owned items, the bag, suits and renting.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/goodslist.h"
#include "game/data/localdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/data/shopdatalist.h"
#include "game/data/smelting.h"
#include "game/data/suits.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/systime.h"
#include "platform/base/xml.h"
#include "unit/files/temporary.h"

namespace solvane {
namespace {

using testing::ElementsAre;

// Remembers the latest report without its fourth argument; an earlier report is overwritten.
struct Missions : MissionReport {
    void report(int action, int category, int frame, int) override { last = {action, category, frame}; }
    std::vector<int> last;
};
struct Toasts : Notifier {
    void toast(const std::string& text) override { texts.push_back(text); }
    std::vector<std::string> texts;
};

struct GoodsTest : WithFiles {
    Missions& missions = client.use<MissionReport>(std::make_unique<Missions>());
    Toasts& toasts = client.use<Notifier>(std::make_unique<Toasts>());
    ShopDataList& shop = ShopDataList::instance();
    GoodsList& goods = GoodsList::instance();
    Owner ear;

    // Attributes of one kind after the other: kinds({"pcate='11' pframe='1'", …}).
    void kinds(const std::vector<std::string>& props) {
        // Builds a small catalogue in which each string becomes the attributes of one props
        // element, and has the shop read it after init().
        std::string text = "<l>";
        for (const std::string& kind : props) text += "<props " + kind + "/>";
        shop.init();
        shop.addDataFromXML(XmlDocument::parse(text + "</l>")->root());
    }
    // Makes a record with status 1, as the server would send it. The default position 0 puts it in
    // the bag; tests of the storage pass another.
    static GoodsRecord record(int onlyID, int type, int frame = 1, int amount = 1, int position = 0, int isbind = 0) {
        GoodsRecord r;
        r.onlyID = onlyID;
        r.typeID = type;
        r.frameID = frame;
        r.stutas = 1;
        r.amount = amount;
        r.position = position;
        r.isbind = isbind;
        return r;
    }
    static std::vector<int> ids(const GoodsList::Items& items) {
        std::vector<int> found;
        for (const auto& item : items) found.push_back(item->onlyID);
        return found;
    }
};

TEST_F(GoodsTest, AKindAsTheCatalogueTellsIt) {
    const auto document = XmlDocument::parse(R"(
        <props pcate="11" pframe="1082" pname="Meriam" pstatus="0100" pgender="2" plevel="3" upgradetype="1001"
               pdec="Bum." sellplace="0" lowerlevel="4" isconsum="0" proptype="1" saleobj="6">
          <atlist>
            <attribute atid="101" lower_value="7" high_value="11"/>
            <attribute atid="106" lower_value="40" high_value="50"/>
            <attribute atid="107" lower_value="9" high_value="9"/>
            <attribute atid="300" lower_value="1" high_value="1"/>
          </atlist>
          <pricelist>
            <attribute validperiod="7" curprice="0" exprice="30"/>
            <attribute validperiod="0" curprice="500" exprice="90"/>
          </pricelist>
        </props>)");
    ShopData kind;
    EXPECT_EQ(kind.updateForData(document->root()), 11);
    EXPECT_TRUE(kind.isWeapon && kind.isEquipment && !kind.isWear && !kind.isSynthetic);
    // The lower value of an attribute fills the plain field and the higher one the field ending in
    // _high, so armour is 7 while the top damage is 50.
    EXPECT_EQ(kind.defense, 7);
    EXPECT_EQ(kind.damage_high, 50);
    EXPECT_EQ(kind.best, 9);
    EXPECT_TRUE(kind.recommend && kind.vipGood);
    EXPECT_EQ(kind.strengthen, 1);
    EXPECT_EQ(kind.canTransfer, 1);
    // The four digits of pstatus are filled up to five. Ways to buy are counted from 1, so way 2
    // is the second digit; 0 and 9 lie outside the text and count as not for sale.
    EXPECT_EQ(kind.buyType, "01000");
    EXPECT_TRUE(kind.canBuyType(2));
    EXPECT_FALSE(kind.canBuyType(0) || kind.canBuyType(5) || kind.canBuyType(9));
    EXPECT_EQ(kind.getPriceType(), 2);
    ASSERT_EQ(kind.getPrice(2).size(), 2u);
    EXPECT_EQ(kind.getPrice(2)[1].price, 90);
    // A price of 0 is no offer: the row for 7 days costs 0 in the first currency, which leaves
    // just the one without a limit, told as 0 days. The second currency has prices in both rows,
    // 30 and 90.
    ASSERT_EQ(kind.getPrice(1).size(), 1u);
    EXPECT_EQ(kind.getPrice(1)[0].days, 0);
    EXPECT_TRUE(kind.getPrice(3).empty() && kind.getPrice(-1).empty());
    EXPECT_EQ(kind.validperiod(), 7);

    struct Case {
        const char* props;
        bool equipment, stone, enhance;
    };
    // The same kind can be equipment or not depending on its frame, as 6 and 18 show. Being
    // equipment is also not enough for enhancing, as the row for kind 9 shows.
    const Case cases[] = {{"pcate='105' pframe='6'", true, false, false},
                          {"pcate='105' pframe='18'", false, false, false},
                          {"pcate='17'", false, true, false},
                          {"pcate='9' upgradetype='0001'", true, false, false},
                          {"pcate='2' upgradetype='1'", true, false, true}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.props);
        ShopData other;
        other.updateForData(XmlDocument::parse("<props " + std::string(c.props) + "/>")->root());
        EXPECT_EQ(other.isEquipment, c.equipment);
        EXPECT_EQ(other.isSynthetic, c.stone);
        EXPECT_EQ(other.enhance, c.enhance);
    }
}

TEST_F(GoodsTest, TabsOfTheShop) {
    kinds({"pcate='15' plevel='5' pframe='1' pstatus='1'", "pcate='20' plevel='1' pframe='2' pstatus='1'",
           "pcate='42' plevel='5' pframe='3' pstatus='1'", "pcate='15' plevel='1' pframe='4' pstatus='1'",
           "pcate='15' plevel='1' pframe='5' pstatus='1' sellplace='1'", "pcate='34' pframe='6' pstatus='00000'",
           "pcate='8' pframe='7' pstatus='1'", "pcate='8' pframe='8' pstatus='1' pgender='2'",
           "pcate='22' pframe='9' pstatus='1' saleobj='1'"});
    auto frames = [](const ShopDataList::Entries& entries) {
        std::vector<int> found;
        for (const auto& entry : entries) found.push_back(entry->frameID);
        return found;
    };
    // Lower levels come first, and within a level the higher kind: 20 before 15 at level 1, then
    // 42 before 15 at level 5. Frame 5 is held back because of its other place of sale.
    EXPECT_THAT(frames(shop.getShopDataMobile(3, 0)), ElementsAre(2, 4, 3, 1));
    EXPECT_THAT(frames(shop.getShopData(7, 0)), ElementsAre(7));
    // For sex 1 the item meant for one sex joins the tab and stands before the one for everybody;
    // for sex 0 it is missing.
    EXPECT_THAT(frames(shop.getShopData(7, 1)), ElementsAre(8, 7));
    EXPECT_THAT(frames(shop.getShopDataMobile(1, 0)), ElementsAre(9));
    EXPECT_THAT(frames(shop.getStoneProp(15)), ElementsAre(4, 1));
    EXPECT_THAT(frames(shop.getOtherProps()), ElementsAre(3));
    shop.shopType = 1;
    // With the other type of shop, frame 5 counts as well, which makes three.
    EXPECT_EQ(shop.getStoneProp(15).size(), 3u);
    // An item that is not for sale can still be looked up, because a player may own one.
    EXPECT_EQ(shop.getSingleData(34, 6)->frameID, 6);
    // A failed lookup gives an empty entry with type 0 and no name, not null, so callers may read
    // its fields but have to check the type to know whether it was found. Frame 9 did show up in a
    // tab above.
    EXPECT_EQ(shop.getSingleData(22, 9)->typeID, 0);  // filed nowhere
    EXPECT_EQ(shop.getSingleData(15, 99)->name, "");

    ShopData weapon;
    weapon.frameID = 1013;
    EXPECT_EQ(ShopDataList::getWeaponImageString(&weapon), "xg1");
    weapon.frameID = 9999;
    // An unknown weapon falls back to the picture of the mallet.
    EXPECT_EQ(ShopDataList::getWeaponImageString(&weapon), "mallet");
}

TEST_F(GoodsTest, AnOwnedItem) {
    kinds({"pcate='11' pframe='1' pname='Busur' plevel='4'"});
    // The type comes as text, the attributes have two parts out of more, and the time is beyond a
    // signed 32-bit number. Missing parts read as 0, so the damage below is 0.
    const GoodsRecord fromList =
        GoodsRecord::of(*parseJson(R"([7,"11",1,2,"12|5","0|0|0|3|0|5",4000000000,9,0,"7",1,1])"));
    GoodsData item;
    item.updateGoodsInfo(fromList);
    EXPECT_EQ(item.name, "Busur");
    EXPECT_EQ(item.attack, 12);
    EXPECT_EQ(item.defense, 5);
    EXPECT_EQ(item.damage, 0);
    EXPECT_EQ(item.strengthenNum, 3);  // damage counts before armour
    EXPECT_EQ(item.lefttime, 4000000000u);
    EXPECT_EQ(item.color, 0);
    EXPECT_EQ(item.getPosName(), "weapon");

    item.updateGoodsInfoC(*parseJson(
        R"({"mppid":8,"pcate":11,"pframe":1,"mppstatus":1,"mpaddvalue":"1|2|3|100|5|100|7","mpbasevalue":"4||6|0|7|5",
            "mpplaytime":5,"color":null,"position":3,"validperiod":0,"quantity":2,"isbind":1})"));
    EXPECT_EQ(item.strengthenExp, 9u);
    // The fourth part, the damage, is 0 in this text, so the sixth, the armour, decides and gives
    // 5. Above, the fourth was 3 and won over the 5 in the sixth place.
    EXPECT_EQ(item.strengthenNum, 5);
    EXPECT_EQ(item.max_synthesis(), 7);
    EXPECT_EQ(item.amount, 2);

    struct Level {
        int level, gained, next, price, chance, badge;
    };
    // One level sets all the other values, and the gain is the same for damage and armour. Chances
    // fall from 100 to 5 while prices rise; at level 12 the experience needed is 0, as no further
    // level is told.
    for (const Level& l : {Level{0, 0, 10, 0, 100, 1},
                           {1, 10, 50, 20, 100, 1},
                           {3, 33, 600, 80, 100, 1},
                           {5, 61, 2500, 600, 50, 1},
                           {9, 135, 12500, 10000, 10, 2},
                           {12, 213, 0, 38000, 5, 3}}) {
        SCOPED_TRACE(l.level);
        item.strengthenNum = l.level;
        EXPECT_EQ(item.annexDamage(), l.gained);
        EXPECT_EQ(item.annexArmor(), l.gained);
        EXPECT_EQ(item.nextStrengthenExp(), l.next);
        EXPECT_EQ(item.getShiftKestuCoin(), l.price);
        EXPECT_EQ(item.getShiftProbability(), l.chance);
        EXPECT_EQ(item.iconID(), l.badge);
    }
}

TEST_F(GoodsTest, HowLongAnItemIsGood) {
    SysTime::takeNow(1000000);
    struct Case {
        int status;
        unsigned days, end;
        const char* text;  // keys, as there are no texts here
        int after;
    };
    // Without a number of days an item is good for ever, whatever its end. Status 3 shows the full
    // 7 days and ignores the end, while status 2 counts down to it: 129600 seconds are a day and a
    // half and are shown as 1 day.
    for (const Case& c : {Case{0, 7, 0, "ygq", 0},
                          {3, 7, 0, "hsy7day", 3},
                          {1, 0, 0, "yjyx", 1},
                          {2, 0, 0, "yjyx", 2},
                          {2, 7, 1000000 + 129600, "hsy1day", 2},
                          {2, 7, 1000000 - 100, "ygq", 0}}) {
        GoodsData item;
        item.stutas = c.status;
        item.termofvalidity = c.days;
        item.lefttime = c.end;
        // Asking for the text also changes the item: once the end has passed, the status drops to
        // 0. The status is therefore checked after this call and not before.
        EXPECT_EQ(item.expiration(), c.text);
        EXPECT_EQ(item.stutas, c.after);
    }
}

TEST_F(GoodsTest, TheBagFollowsTheServer) {
    kinds({"pcate='11' pframe='1'", "pcate='15' pframe='1' isconsum='1'"});
    goods.addGoodsByAry({record(1, 11), record(2, 15, 1, 10), record(3, 15, 1, 3, 0, 1)});
    // The report names the last of the three records, kind 15 with frame 1.
    EXPECT_EQ(missions.last, (std::vector{115, 15, 1}));
    // Wearing is known only to this side, as the record told again below says nothing of it.
    // Replacing item 1 must carry its place on the body over to the new one.
    goods.wearGoodsById("weapon", 11, 1);
    goods.addGoodsByStr(record(1, 11));  // told again: last in the bag, still worn
    EXPECT_EQ(ids(goods.list()), (std::vector{2, 3, 1}));
    EXPECT_EQ(ids(goods.getWQ(1)), std::vector{1});
    EXPECT_EQ(goods.getGoodsByPosName("weapon")->onlyID, 1);
    // An empty place on the body gives null, unlike a lookup by id, which gives an empty item of
    // type 0.
    EXPECT_FALSE(goods.getGoodsByPosName("glass"));
    EXPECT_EQ(ids(goods.getBagData()), (std::vector{2, 3}));

    EXPECT_EQ(goods.getOnlyIDArr(15, 1), (std::vector{3, 2}));  // bound first
    EXPECT_EQ(goods.getConsumeGoods(15, 1).total, 13);
    // Bound items go first: the 3 of heap 3 are used up and the heap vanishes, and the other 2
    // come from heap 2, leaving 10 - 2 = 8.
    goods.reduceConsumeGoods(15, 1, 5);
    EXPECT_EQ(ids(goods.list()), (std::vector{2, 1}));
    EXPECT_EQ(goods.getGoodsByOnlyID(2)->amount, 8);
    // This takes 3 of the 8 from one given heap. The weapon below is removed without an amount,
    // and the call returns 1.
    goods.removeGoodsByOnlyID(2, 3);
    EXPECT_EQ(goods.getGoodsNumInMission(15, 1), 5);
    EXPECT_EQ(goods.removeGoodsByOnlyID(1), 1);  // a weapon goes whole
    EXPECT_EQ(goods.getGoodsByOnlyID(1)->typeID, 0);
    goods.addGoodsByAry({record(4, 15), record(5, 15)});
    // Heap 2 gives its 5 and heap 4 its 1, so both disappear and heap 5 is not touched.
    goods.reduceConsumeGoods(15, 1, 6);  // of three heaps, in their order
    EXPECT_EQ(ids(goods.list()), std::vector{5});

    // The position decides where a record is filed: 3 and 5 go to the storage, 0 to the bag, and 8
    // to neither, which also takes item 5 out of the bag. An item must never remain in two lists,
    // so each record first leaves its old place.
    goods.addGoodsByStr(record(2, 15, 1, 5, 3));
    goods.addGoodsByStr(record(4, 15, 1, 1, 5));
    goods.addGoodsByStr(record(5, 15, 1, 1, 8));  // left for somewhere else
    EXPECT_TRUE(goods.list().empty());
    EXPECT_EQ(ids(goods.storageList()), (std::vector{2, 4}));
    // Position 5 marks an item of the storage that is offered for rent.
    EXPECT_EQ(goods.storageList()[1]->rentStatus, 1);
    goods.addGoodsByStr(record(2, 15, 1, 5));  // fetched back
    EXPECT_EQ(ids(goods.list()), std::vector{2});
    EXPECT_EQ(ids(goods.storageList()), std::vector{4});
}

TEST_F(GoodsTest, WornItemsFromTheirText) {
    kinds({"pcate='11' pframe='1'", "pcate='6' pframe='1'"});
    goods.addGoodsByStr(record(1, 11));
    goods.wearGoodsById("weapon", 11, 1);
    goods.resetBodyGoods("[{\"hat\":");  // damaged: nothing changes
    EXPECT_EQ(goods.getEquipment(1).size(), 1u);
    // The first part names the item for each place, the second brings the rows of items. Item 9 is
    // new and is added before it is put on; 77 is unknown, so the place stays empty and the old
    // weapon comes off but remains in the bag.
    goods.resetBodyGoods(R"([{"hat":9,"weapon":77},[[9,6,1,2,"","",0,0,0,0,1,0,""]]])");
    EXPECT_EQ(ids(goods.getEquipment(1)), std::vector{9});
    EXPECT_EQ(goods.list().size(), 2u);
    goods.resetBodyGoods("");
    EXPECT_TRUE(goods.getEquipment(1).empty());
    EXPECT_TRUE(GoodsList::getBodyGoods("").empty());
}

TEST_F(GoodsTest, TheChoiceForAFight) {
    EXPECT_EQ(goods.getMyFightGoodsMinActionPoint(), 100000);
    // Empty, blank and unreadable parts are skipped, which leaves 3, 8 and 77. The paid props
    // follow after the stored skills, not sorted in among them.
    LocalData::setData("skill", "3|| |8|x|77");
    goods.setPayPorps("10|15");
    EXPECT_EQ(goods.getBTPropAndSkill(), (std::vector{3, 8, 77, 10, 15}));
    // This is the cheapest of what has been chosen. Without any choice the answer was 100000, more
    // than any of these costs, so a comparison with the points at hand needs no special case.
    EXPECT_EQ(goods.getMyFightGoodsMinActionPoint(), 50);
    goods.setBTPropAndSkill({}, {});
    EXPECT_TRUE(goods.getBTPropAndSkill().empty());
    EXPECT_EQ(goods.normalSkillArr(), std::vector<int>());
    std::vector<int> skills;
    for (const auto& skill : goods.getFightGoodsListByType(1)) skills.push_back(skill.frame);
    // The numbers of the skills have a gap at 4, so a frame must not be used as an index into this
    // list.
    EXPECT_EQ(skills, (std::vector{0, 1, 2, 3, 5, 6, 7, 8}));
    EXPECT_EQ(goods.getPriceByFrame(12), 40);
    // A frame without a price gives 0.
    EXPECT_EQ(goods.getPriceByFrame(9), 0);
}

TEST_F(GoodsTest, SkillsHaveTheTextsOfTheirLogin) {
    // Texts have the form name|description; a skill's name is the part before the bar.
    auto read = [](const std::string& name) {
        const std::string text = "<l><config id='fightGoodsInfo_csk' value='" + name + "|It flies'/></l>";
        LangManager::getLang().resolveXML(*XmlDocument::parse(text));
    };
    read("Plane");  // the list is older
    EXPECT_EQ(goods.getFightDataByID(10)->name, "Plane");
    read("Glider");
    // The name was already taken from the first text, and after init() it has to come from the
    // second.
    goods.init();
    EXPECT_EQ(goods.getFightDataByID(10)->name, "Glider");
}

// ---- suits

struct SuitTest : GoodsTest {
    // The kinds are filed first, since the suits and formulas refer to them by kind and frame.
    // Formula 5 makes 7/2 from 7/1 and 7/3 from 7/2; its other two lines make 3/1 and 3/2 from
    // each other.
    void SetUp() override {
        kinds({"pcate='1' pframe='1'", "pcate='2' pframe='1'", "pcate='6' pframe='1'", "pcate='7' pframe='1'",
               "pcate='7' pframe='3'"});
        RLGSDataList::instance().getCanRLGoodByXml(XmlDocument::parse(R"(<smelts>
            <smelt formulapframe="4"><s str="1,1" spcate="6" spframe="1"/></smelt>
            <smelt formulapframe="5"><s str="7,1|9" spcate="7" spframe="2"/><s str="7,2" spcate="7" spframe="3"/>
              <s str="3,1" spcate="3" spframe="2"/><s str="3,2" spcate="3" spframe="1"/></smelt></smelts>)")
                                                       ->root());
        SuitDataList::instance().addSuitData(XmlDocument::parse(R"(<suits>
            <suit stid="4" stname="Kebun" skid1="9">
              <suitcontents>
                <suitcontent position="1" pcate="1" pframe="1"/><suitcontent position="2" pcate="2" pframe="1"/>
                <suitcontent position="3" pcate="6" pframe="1"/><suitcontent position="4" pcate="7" pframe="1"/>
              </suitcontents>
              <suitattributes>
                <suitattribute num="2" atid="102" value="10"/><suitattribute num="3" atid="102" value="20"/>
                <suitattribute num="4" atid="101" value="30"/>
              </suitattributes>
            </suit></suits>)")
                                                 ->root());
    }
};

TEST_F(SuitTest, SmeltedItemsCountAsWhatTheyWere) {
    const RLGSDataList& smelter = RLGSDataList::instance();
    // The way back is followed to its start: 7/3 came from 7/2, and that from 7/1, which is the
    // part the suit names.
    EXPECT_EQ(smelter.matchsuit({7, 3}), (ItemKind{7, 1}));
    EXPECT_EQ(smelter.matchsuit({6, 1}), (ItemKind{6, 1}));  // other formulas don't count
    // 3/1 comes from 3/2 and that from 3/1 again. The search has to notice this and end with the
    // item it began with instead of running for ever.
    EXPECT_EQ(smelter.matchsuit({3, 1}), (ItemKind{3, 1}));  // round in a circle
    EXPECT_TRUE(shop.getSingleData(7, 1)->isSuit);
    EXPECT_FALSE(shop.getSingleData(7, 3)->isSuit);
}

TEST_F(SuitTest, WornPartsRaiseTheAbility) {
    GoodsRecord coat = record(1, 1), shoes = record(2, 2), hat = record(3, 6), glove = record(4, 7, 3);
    // The coat alone gives 15 and 60: its 5 and 40 rise by 10 and 20 through the synthesis levels
    // 1 and 2. The sixth part, 100, gains the 33 of level 3, hence the 133 for every row.
    coat.attribute = "5|40|39|0|1|100";
    coat.synthesisLevel = "1|2|0|0|0|3";
    goods.addGoodsByAry({coat, shoes, hat, glove, record(5, 1)});
    PlayerData& self = PlayerDataList::instance().selfData();
    struct Case {
        const char* slot;
        int type, frame, attack, defence;
        std::size_t skills;
    };
    // Rewards of a suit add up and don't replace each other: two parts bring 10 attack, three
    // another 20, so 15 + 10 + 20 = 45. The fourth brings 30 defence and the skill. The glove is
    // 7/3 and counts as the 7/1 it was smelted from.
    for (const Case& c : {Case{"coat", 1, 1, 15, 60, 0},
                          {"shoes", 2, 1, 25, 60, 0},
                          {"hat", 6, 1, 45, 60, 0},
                          {"glove", 7, 3, 45, 90, 1}}) {
        SCOPED_TRACE(c.slot);
        goods.wearGoodsById(c.slot, c.type, c.frame);
        // Working out the ability also refills the player's lists of suits and skills, so those
        // are read after it.
        const Ability ability = self.ability();
        EXPECT_EQ(ability.attack, c.attack);
        EXPECT_EQ(ability.defence, c.defence);
        EXPECT_EQ(ability[5], 133);
        EXPECT_EQ(ability.actionPoints, 241);
        EXPECT_EQ(ability.HP, c.defence);  // no level table here
        EXPECT_EQ(self.hasSkill.size(), c.skills);
    }
    EXPECT_EQ(self.hasSuit[0].parts, 4);
    // The place is set directly, so that two coats are worn at once. Parts are counted by kind and
    // not by item, and the number stays at 4.
    goods.getGoodsByOnlyID(5)->place = 1;  // a second coat is no other part
    EXPECT_EQ(SuitDataList::instance().isSuit(1, 1).suit, 4);
    self.ability();
    EXPECT_EQ(self.hasSuit[0].parts, 4);
}

// ---- renting

TEST_F(GoodsTest, TheUnionsWarehouse) {
    kinds({"pcate='11' pframe='1' pname='Busur'"});
    PlayerDataList::instance().selfData().uid = 7;
    std::vector<int> signals;
    goods.rentalSiganl.add(&ear, [&](int what) { signals.push_back(what); });
    auto row = [&](int onlyID, std::uint32_t owner, int status, int isbind) {
        // The record's own status is always 1, so the status of the row is set afterwards.
        RentalRow r{{owner, 1}, record(onlyID, 11, 1, 1, 5, isbind)};
        r.goods.stutas = status;
        return r;
    };
    goods.addGoodsByStr(record(1, 11, 1, 1, 5));
    goods.addUnionRentalGoodsByArr({row(1, 7, 1, 0), row(2, 7, 20, 0), row(3, 8, 1, 0), row(4, 8, 1, 1)});
    // The union's list leaves out item 2 for its status and item 4 because it is bound. The
    // player's own list goes by the owner alone and therefore keeps item 2.
    EXPECT_EQ(ids(goods.unionStorageList), (std::vector{1, 3}));
    EXPECT_EQ(ids(goods.myRentalList), (std::vector{1, 2}));
    EXPECT_EQ(goods.search("usu").size(), 2u);
    // Owner 8 is somebody else, so nothing may change and no signal is sent. For the player's own
    // uid all three signals follow in order, and the item in the storage goes from offered back to
    // plain, at position 3.
    goods.nobodyRentBacktoMystore(8, 1);
    EXPECT_TRUE(signals.empty());
    goods.nobodyRentBacktoMystore(7, 1);
    EXPECT_THAT(signals, ElementsAre(0, 1, 2));
    EXPECT_EQ(goods.storageList()[0]->rentStatus, 0);
    EXPECT_EQ(goods.storageList()[0]->position, 3);
}

TEST_F(GoodsTest, RentedItemsLeaveAfterTheFight) {
    goods.addGoodsByAry({record(1, 11), record(2, 11), record(3, 11)});
    PlayerData& self = PlayerDataList::instance().selfData();
    self.setInFight(true);
    // Item 2 is told twice. During the fight the numbers just wait, so the bag keeps all three
    // items.
    goods._rentalGoodsOvertime = {2, 1, 2, 50};
    EXPECT_EQ(goods.list().size(), 3u);
    // The end of the fight takes items 1 and 2 out. The repeated number brings no third toast, and
    // 50, which is not in the bag, stays on the waiting list.
    self.setInFight(false);
    EXPECT_EQ(ids(goods.list()), std::vector{3});
    EXPECT_EQ(goods._rentalGoodsOvertime, std::vector{50});
    EXPECT_EQ(toasts.texts.size(), 2u);
}

}  // namespace
}  // namespace solvane
