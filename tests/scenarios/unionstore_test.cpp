// A union's store and warehouse, and the life of a rental as both sides see it.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/battle/character.h"
#include "game/data/forging.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/backpack/goodsactions.h"
#include "game/net/gameserver.h"
#include "game/union/boss/unionbossfightworld.h"
#include "game/union/warehouse/iwantrentdlg.h"
#include "game/union/warehouse/unionstorage.h"
#include "scenarios/unionist.h"
#include "servers/features/unionboss.h"

namespace solvane {
namespace {

using standin::Stage;

const UnionRoom puttingUp{"list_btn0/btn2", "IwantRentLayout"};

// An absent item has to be a valid question too: the result is dereferenced unchecked, so the
// lookup must then give an object with another onlyID and not null.
bool isInBag(int onlyID) { return GoodsList::instance().getGoodsByOnlyID(onlyID)->onlyID == onlyID; }

// Gives 0 for an empty hand. Unlike the lookup by onlyID, the one by position may give null, hence
// the test before the dereference.
int wornWeapon() {
    const GoodsList::Item weapon = GoodsList::instance().getGoodsByPosName("weapon");
    return weapon ? weapon->onlyID : 0;
}

// −1 when the list doesn't show the item.
int rowOf(Player& player, std::string_view list, int onlyID) {
    const List& rows = listAt(player, list);
    for (int i = 0; i < rows.size(); ++i) {
        const RowData row = rows.item(i);
        // Rows come in two kinds: the warehouse wraps its item in a WarehouseCell, while other
        // lists hold the item itself. get is used to ask for the kind, and as takes it for
        // granted.
        const GoodsList::Item item =
            row.get<WarehouseCell>() ? row.get<WarehouseCell>()->item : row.as<GoodsList::Item>();
        // A warehouse cell may be empty, so the pointer is tested before its id is compared.
        if (item && item->onlyID == onlyID) return i;
    }
    return -1;
}

// Waits for the row first, because a -1 from rowOf must not reach tapRow. The row is looked up
// again after the wait, so the tap goes by the list as it is now. A scale of 1 means that the tip
// has reached its full size; a button tapped earlier could still be on the move.
void openTip(Player& player, std::string_view list, int onlyID) {
    player.waitFor("the item in the list", [&] { return rowOf(player, list, onlyID) >= 0; });
    tapRow(player, list, rowOf(player, list, onlyID));
    player.waitFor("the tip", [&] { return player.see("itemTip") && player.see("itemTip")->scaleX() == 1; });
}

// Taps a fixed point of the screen and not a button, so a layout that puts something else at (190,
// 400) would disturb every caller.
void closeTip(Player& player) { player.tapAt({190, 400}); }

// Serves only to tell two hats apart: callers compare the texture's address before and after a
// tap. Null means that the bone shows something other than a picture, while an avatar that isn't a
// Character makes the cast throw.
const Texture* hatInTheStore(Player& player) {
    const auto& ant = dynamic_cast<Character&>(player.waitFor("UnionStoreLayout/avatar"));
    const auto* hat = dynamic_cast<Picture*>(ant.armature()->bone("hat")->display());
    return hat ? hat->texture().get() : nullptr;
}

// A second weapon like the one that the ant wears.
int giveSpareWeapon(standin::Servers& servers, const std::string& ant) {
    int onlyID = 0;
    servers.run([&](Stage& stage) {
        standin::Account& owner = *stage.world.named(ant);
        // The ant has to be wearing a weapon already, since its type and frame are what the spare
        // one copies.
        const GoodsRecord& worn = owner.goods.at(owner.wornIn("weapon"));
        const GoodsRecord spare = stage.world.give(owner, {worn.typeID, worn.frameID}, 30);
        stage.world.arrived(owner, {spare});
        // Carried out by reference, as run hands nothing back here; callers know the spare weapon
        // by this id from then on.
        onlyID = spare.onlyID;
    });
    return onlyID;
}

// With a stone that she gets for it.
bool canStrengthen(Company& people, Player& sari, int onlyID) {
    constexpr ItemKind kind = Forging::strengthStone;
    int stone = 0;
    people.servers().run([&](Stage& stage) {
        // Unlike the spare weapon, the stone isn't announced with arrived: its id goes straight
        // into the request below.
        stone = stage.world.give(*stage.world.named("Sari"), {kind.typeID, kind.frameID}).onlyID;
    });
    Owner test;
    // Stays empty until the reply comes, so that a refusal, which is a flag other than 1, can't be
    // mistaken for silence.
    std::optional<int> flag;
    // Asks through the server connection and not at the forge's screen, so the answer is the
    // server's own view of the item.
    GameServer::instance().strenthen(onlyID, {{stone, 1}},
                                     {&test, [&](const fromGame::Strengthen& reply) { flag = reply.flag; }});
    sari.waitFor("the forge's answer", [&] { return flag.has_value(); });
    return *flag == 1;
}

// Offers an item and tries two mistakes on the way: a price without a digit before the offer, and
// a second confirmation after it. It opens and closes the form itself, so the caller has to stand
// in the rent hall, with the item in the bag or the store.
void putUp(Player& player, int onlyID, const std::string& price) {
    openRoom(player, puttingUp);
    openTip(player, "rect", onlyID);
    closeTip(player);
    // A lone point is no price. The item is already chosen here, so the toast can only be about
    // the price.
    player.type("txt_rentprice", ".");
    player.tap("btnS_ok");
    expectToast(player, "rent_price");
    player.type("txt_rentprice", "");
    player.press(EditKey::backspace);
    player.type("txt_rentprice", price);
    player.picture("rentout");
    player.tap("btnS_ok");
    expectToast(player, "rentout_ok");
    // After a success the form must have let go of the item: the same button now asks for goods
    // instead of offering the old ones again.
    player.tap("btnS_ok");
    expectToast(player, "select_goods");
    closeRoom(player, puttingUp);
}

TEST(UnionStore, SellsWhatItsLevelOpens) {
    Evening evening("union-store");
    Player& player = evening.player;
    enterAsChairman(evening);
    openRoom(player, UnionRoom::store);
    player.tap("btnS_UnionStoreItemBtnc");
    // The goods behind this tab need store level 3, which the toast names. The tap may lead
    // neither to the buying dialog nor to its button.
    tapRow(player, "list", 0, "btnS_UnionStoreBuyBtn");
    expectToast(player, "unionStoreLocked", {3});
    EXPECT_FALSE(player.see("actions") || player.see("btnS_Buy"));
    player.picture("locked");
    player.tap("btnS_unionLevelBtn");
    player.waitFor("the price", [&] { return player.reads("144000"); });
    sayYes(player);
    // The first attempt meets a fund that is too small; the same question is answered again below
    // once there is money.
    expectToast(player, "noContributor");
    // Exactly the price, so this also tries the boundary: 144000 is enough for 144000 and leaves a
    // fund of 0.
    evening.servers.run([](Stage& stage) { unionsOf(stage).unionOf(*stage.world.named("Bimo"))->fund = 144000; });
    // The fund was changed on the server alone, so the client has to ask for its union again
    // before it can know.
    UnionManager::getInstance().isHaveUnion();
    player.tap("btnS_unionLevelBtn");
    // Has to listen before the question is answered, or the report could pass unheard. The
    // reference keeps filling, and the count below wants exactly one.
    const auto& reports = HeardReports::listen(player);
    sayYes(player);
    expectToast(player, "uplevelOK");
    EXPECT_EQ(std::ranges::count(reports, MissionReport::unionStoreUpgraded), 1);
    EXPECT_EQ(textOf(player, "LevelTF"), "3");
    EXPECT_EQ(myUnion().cdevote, 0);
    // The goods that were locked at the start can be bought now, without the room being opened
    // again.
    EXPECT_TRUE(player.see("btnS_UnionStoreBuyBtn")->touchable());

    player.tap("btnS_UnionStoreItemBtna");
    player.frames(2);
    listAt(player, "list").scrollTo(0, 90);
    // The tab is already chosen, so this tap must not build the list anew, which would throw the
    // scroll position of 90 away.
    player.tap("btnS_UnionStoreItemBtna");
    EXPECT_EQ(listAt(player, "list").position().y, 90) << "the chosen tab was tapped";
    constexpr int hat = 2;
    // Remembered before the row is tapped, since trying on is proved only by the texture being
    // another one afterwards.
    const Texture* const worn = hatInTheStore(player);
    tapRow(player, "list", hat, "btnS_storeItemBg");
    EXPECT_NE(hatInTheStore(player), worn);
    player.picture("tried-on");
    player.tap("unionStoreTip0");
    player.waitFor("itemTip");
    closeTip(player);

    const UnionShopData first = ShopDataList::instance().getUnionGoodsByLevel(1).at(0);
    // Price and goods are taken from the shop's data, so a change of the price list doesn't break
    // the sums below. The purse starts at 1000: a price of 300 would leave 700.
    const int price = ShopDataList::instance().getSingleData(first.typeID, first.frameID)->getPrice(5).at(0).price;
    tapRow(player, "list", 0, "btnS_UnionStoreBuyBtn");
    EXPECT_FALSE(player.see("actions"));
    player.tap("btnS_Buy");
    expectToast(player, "shop_success");
    EXPECT_EQ(textOf(player, "unionCoinTF"), std::to_string(1000 - price));
    EXPECT_TRUE(GoodsList::instance().getGoodsById(first.typeID, first.frameID));

    // Who has too little is led to the donation, and then goes on buying.
    evening.servers.run([](Stage& stage) { stage.world.named("Bimo")->contribution = 0; });
    // Only the server knows of the empty purse until the client asks, and the next line waits for
    // the answer to reach the screen.
    UnionManager::getInstance().isHaveUnion();
    player.waitFor("an empty purse", [&] { return textOf(player, "unionCoinTF") == "0"; });
    tapRow(player, "list", 0, "btnS_UnionStoreBuyBtn");
    player.tap("btnS_Buy");
    sayYes(player);
    awaitDialog(player, donation.layout);
    // One more than the price, to show that a donation counts one for one: 0 + (price + 1) - price
    // leaves 1, which is checked on the screen and on the server.
    player.type("numTF", std::to_string(price + 1));
    player.tap("btnS_unionManagerSubmitBtn");
    expectToast(player, "endowOK");
    player.picture("donation");
    closeRoom(player, donation);
    // The row isn't tapped again: the buying dialog has to be still there, with its choice, once
    // the donation is closed.
    player.tap("btnS_Buy");
    expectToast(player, "shop_success");
    EXPECT_EQ(textOf(player, "unionCoinTF"), "1");
    evening.servers.run([](Stage& stage) { EXPECT_EQ(stage.world.named("Bimo")->contribution, 1); });

    // However the store goes, the shop is the ordinary one again.
    EXPECT_EQ(ShopDataList::instance().shopType, 1);
    UnionManager::getInstance().goneToTown.dispatch();
    EXPECT_EQ(ShopDataList::instance().shopType, 0);
}

// Another officer is quicker, while the player reads.
TEST(UnionStore, ALevelCostsWhatTheQuestionHasNamed) {
    Evening evening("union-price", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    openRoom(player, UnionRoom::store);
    // Changes the union on the server only, so the client's knowledge is out of date afterwards.
    // The fund covers either price, which keeps a lack of money from hiding a wrong charge.
    const auto raise = [&](int level) {
        atUnion(evening, [level](standin::Union& own, std::uint32_t) {
            own.level = 10;
            own.storeLevel = level;
            own.fund = 1'000'000;
        });
    };
    // Each use begins by putting the store back to level 2, whatever the last round has left, and
    // ends with the question for 144000 open and unanswered.
    const auto question = [&] {
        raise(2);
        player.tap("btnS_unionLevelBtn");
        player.waitFor("the price", [&] { return player.reads("144000"); });
    };
    // The client may or may not have heard of the other officer's deed while the question was
    // open. Both ways must end alike: the old yes buys nothing.
    for (const bool isHeard : {true, false}) {
        SCOPED_TRACE(isHeard);
        question();
        raise(3);
        if (isHeard) UnionManager::getInstance().isHaveUnion();
        player.frames(5);
        sayYes(player);
        // The yes to 144000 is answered with a new question, as the step from level 3 costs
        // 224000. The fund is still whole at this point, and only the second yes takes 1,000,000 -
        // 224,000 = 776,000 as what remains.
        player.waitFor("today's price", [&] { return player.reads("224000"); });
        atUnion(evening, [](const standin::Union& own, std::uint32_t) { EXPECT_EQ(own.fund, 1'000'000); });
        sayYes(player);
        expectToast(player, "uplevelOK");
        EXPECT_EQ(myUnion().cdevote, 1'000'000 - 224'000);
    }

    // Who has been told that there is no answer pays nothing later.
    question();
    // The answer is late, not lost: it comes after the player has been told that there is none,
    // and must not set off the order then.
    evening.servers.fault("GameConsortion.getConsortion", {.kind = standin::Fault::delay, .seconds = 25});
    sayYes(player);
    waitInVain(player);
    expectToast(player, "noAnswer");
    // Gives the delayed answer time to arrive; checking at once would prove nothing about it.
    player.seconds(7);
    atUnion(evening, [](const standin::Union& own, std::uint32_t) { EXPECT_EQ(own.storeLevel, 2); });

    // Who has been put out meanwhile orders nothing.
    question();
    // Makes the first of the remaining members chairman, so the union needs at least one besides
    // Bimo. His client isn't told.
    atUnion(evening, [](standin::Union& own, std::uint32_t bimo) {
        own.members.erase(bimo);
        own.members.begin()->second = UnionPosition::chairman;
    });
    const std::string order = "GameConsortion.upConsortionLevel";
    // Works as a tripwire: the fault is used up by the first such order, so finding it still in
    // place at the end proves that none was sent.
    evening.servers.fault(order, {.kind = standin::Fault::say, .body = "false"});
    sayYes(player);
    awaitDialog(player, "applyUnionLayOut");
    evening.servers.run([&](standin::Stage& stage) { EXPECT_TRUE(stage.faults.has(order)); });
}

// The clock ties the parts together: the rental lasts 10800 seconds, of which 10500 pass before
// the renter's fight and the last 300 during it. Both clients keep their screens between their
// turns, so each part begins where the same player stopped.
TEST(UnionStore, AnItemIsLentAndComesBack) {
    Company people("union-rent", {"Bimo", "Sari"});
    enterBoth(people, 20, 20);
    readyUnion(people.servers(), {"Bimo", "Sari"});
    const int weapon = giveSpareWeapon(people.servers(), "Bimo");

    // Stored, listed, taken back, listed again.
    people.as(0, [&](Player& bimo) {
        enterUnion(bimo);
        openRoom(bimo, UnionRoom::warehouse);
        bimo.picture("entry");
        openRoom(bimo, UnionRoom::myWarehouse);
        openTip(bimo, "bagPos", weapon);
        bimo.tap("itemTip/btnS_intoMyware");
        // Row 0, since the store was empty and fills from its first cell.
        bimo.waitFor("the item in the store", [&] { return rowOf(bimo, "storePos", weapon) == 0; });
        EXPECT_FALSE(isInBag(weapon));
        closeRoom(bimo, UnionRoom::myWarehouse);
        openRoom(bimo, UnionRoom::rentHall);
        bimo.tap("item1");
        EXPECT_TRUE(bimo.see("txt_nothing"));
        // A fraction is cut off and not rounded: 12.9 is listed as 12, as the next line reads from
        // the list.
        putUp(bimo, weapon, "12.9");
        EXPECT_EQ(textOf(bimo, "txt_level"), LangManager::t("goods_0") + "12");
        openTip(bimo, "list", weapon);
        bimo.tap("itemTip/btn_cancell_rent");
        bimo.waitFor("txt_nothing");
        putUp(bimo, weapon, "100");
        // Offering costs contribution: the two offers have taken 100 of the 1000, although the
        // first one was withdrawn.
        EXPECT_EQ(textOf(bimo, "txt_contribution"), "900");
        bimo.tap("item0");
        openTip(bimo, "list", weapon);
        // The owner sees the offer among everybody's, but without a button to rent it from
        // himself.
        EXPECT_FALSE(bimo.see("btn_rent"));
        closeTip(bimo);
        closeRoom(bimo, UnionRoom::rentHall);
    });

    // Hands on the id by which the renter holds the weapon. Later steps use it on her side, and
    // the owner's id on his.
    const int copy = people.as(1, [&](Player& sari) {
        enterUnion(sari);
        openRoom(sari, UnionRoom::warehouse);
        openRoom(sari, UnionRoom::rentHall);
        openTip(sari, "list", weapon);
        EXPECT_EQ(textOf(sari, "itemTip/priceValue"), "100");
        sari.picture("renting");
        people.servers().fault("game 8008", {});  // not every server tells of the goods by itself
        sari.tap("itemTip/btn_rent");
        sayYes(sari);
        expectToast(sari, "union_storage_rent_ok");
        sari.picture("renthall");
        // The price of 100 is paid from her 1000 at once, and the offer leaves the list.
        EXPECT_EQ(textOf(sari, "txt_contribution"), "900");
        EXPECT_EQ(rowOf(sari, "list", weapon), -1);
        EXPECT_EQ(GoodsList::instance().rentArr.size(), 1u);
        const int rented = GoodsList::instance().rentArr.at(0);
        sari.waitFor("the weapon in the bag", [&] { return isInBag(rented); });
        // Five minutes short of the three hours, so the term can end later while she is in the
        // fight.
        people.servers().run([](Stage& stage) { stage.pass(3 * 3600 - 300); });
        EXPECT_FALSE(canStrengthen(people, sari, rented));
        // The same request with her own weapon has to succeed; without this the refusal above
        // could have some other cause.
        EXPECT_TRUE(canStrengthen(people, sari, wornWeapon()));

        // She wears it into a fight.
        closeRoom(sari, UnionRoom::rentHall);
        closeRoom(sari, UnionRoom::warehouse);
        FrameLoop::instance().run(
            [&] { GoodsActions::instance().takeOn(GoodsList::instance().getGoodsByOnlyID(rented)); });
        // Waits for the loading to end too, as the next step taps a door and needs the screen
        // free.
        sari.waitFor("the rented weapon in her hand", [&] { return wornWeapon() == rented && !LoadData::isUp(); });
        openRoom(sari, UnionRoom::boss);
        challengeUnionBoss(sari);
        return rented;
    });

    // The owner can neither take it back nor use it.
    people.as(0, [&](Player& bimo) {
        openRoom(bimo, UnionRoom::rentHall);
        bimo.tap("item1");
        bimo.waitFor("renting");
        bimo.picture("my-rentals");
        openTip(bimo, "list", weapon);
        EXPECT_FALSE(bimo.see("btn_cancell_rent"));
        closeTip(bimo);
        closeRoom(bimo, UnionRoom::rentHall);
        openRoom(bimo, UnionRoom::myWarehouse);
        bimo.picture("mywarehouse");
        // The item still lies in the owner's store while it is lent, but its tip offers no way to
        // move it.
        openTip(bimo, "storePos", weapon);
        EXPECT_FALSE(bimo.see("btnS_toBag") || bimo.see("btnS_intoMyware"));
        closeTip(bimo);
    });
    people.servers().run([&](Stage& stage) {
        standin::Account& owner = *stage.world.named("Bimo");
        // He had 900 after the two offers, and the 100 that the renter paid reach him whole.
        EXPECT_EQ(owner.contribution, 1000);
        // Asks the server directly, since hidden buttons alone don't show that it would refuse.
        EXPECT_FALSE(stage.world.wear(owner, "weapon", weapon) || stage.world.take(owner, weapon));
        // Completes the 10800 seconds. On the server the rented item is gone at once, whatever the
        // renter is doing.
        stage.pass(300);
        EXPECT_FALSE(stage.world.named("Sari")->goods.contains(copy));
    });

    people.as(1, [&](Player& sari) {
        // A few frames let the news arrive. Her client must keep the weapon all the same, because
        // the fight is still using it.
        sari.frames(5);
        EXPECT_TRUE(isInBag(copy));
        // Read while the item exists; by the time the toast names it, it has left the bag.
        const std::string name = GoodsList::instance().getGoodsByOnlyID(copy)->name;
        EXPECT_EQ(wornWeapon(), copy);
        people[1].shootAt(UnionBossFightWorld::bossSeat);
        // She had 900 left after the rent, so anything above that is pay, and it shows that her
        // hit still counts after the term's end.
        sari.waitFor("her pay for a hit", [] { return myContribution() > 900; });
        EXPECT_TRUE(isInBag(copy));
        people.servers().run([](Stage& stage) { stage.pass(standin::UnionBossRules::secondsOfAFight); });
        sari.waitFor("the union", [] { return isOn("SHOW_UINON"); });
        // The word on the end of the rental waits until she is back from the fight, and only then
        // is her hand emptied.
        expectToast(sari, "rentout_over", {name});
        EXPECT_EQ(wornWeapon(), 0);
        EXPECT_FALSE(isInBag(copy));
    });
    people.as(0, [&](Player& bimo) {
        // His warehouse has been open all along, so the mark has to go without the room being
        // entered again.
        bimo.waitFor("the mark to go", [&] { return !bimo.see("renting"); });
        openTip(bimo, "storePos", weapon);
        bimo.tap("itemTip/btnS_toBag");
        bimo.waitFor("the item in the bag", [&] { return rowOf(bimo, "bagPos", weapon) >= 0; });
        EXPECT_TRUE(GoodsList::instance().storageList().empty());
    });
}

TEST(UnionStore, TheWarehouseGrowsAndRefusalsChangeNothing) {
    Evening evening("union-warehouse");
    Player& player = evening.player;
    enterAsChairman(evening);
    // At level 0 no cell is open, which makes the first attempt to store something fail.
    evening.servers.run([](Stage& stage) { unionsOf(stage).unionOf(*stage.world.named("Bimo"))->warehouseLevel = 0; });
    UnionManager::getInstance().isHaveUnion();
    const int weapon = giveSpareWeapon(evening.servers, "Bimo");
    openRoom(player, UnionRoom::warehouse);
    // Used twice, with the same weapon: once to be refused and once, a level later, to succeed.
    auto store = [&] {
        openTip(player, "bagPos", weapon);
        player.tap("itemTip/btnS_intoMyware");
    };
    openRoom(player, UnionRoom::myWarehouse);
    store();
    expectToast(player, "union_locktip");
    closeRoom(player, UnionRoom::myWarehouse);
    player.tap("WarehouseClassify/btnS_unionLevelBtn");
    sayYes(player);
    expectToast(player, "uplevelOK");
    EXPECT_EQ(textOf(player, "WarehouseClassify/LevelTF"), "1");

    openRoom(player, UnionRoom::myWarehouse);
    player.picture("level1");
    // Level 1 opens four cells: index 3 is the last free one, and index 4 still answers with the
    // toast about the lock.
    EXPECT_FALSE(listAt(player, "storePos").item(3).as<WarehouseCell>().locked);
    tapRow(player, "storePos", 4);
    expectToast(player, "union_locktip");
    store();
    player.waitFor("the item in the store", [&] { return rowOf(player, "storePos", weapon) == 0; });
    closeRoom(player, UnionRoom::myWarehouse);

    evening.servers.fault("game 3117", {.kind = standin::Fault::drop});
    // Taps the door by hand and not with openRoom, because this entry has to end without an
    // answer. Going out and in again must then repeat the request.
    player.tap(UnionRoom::rentHall.door);
    player.waitFor(UnionRoom::rentHall.layout);
    waitInVain(player);
    expectToast(player, "noAnswer");
    closeRoom(player, UnionRoom::rentHall);
    openRoom(player, UnionRoom::rentHall);
    // Nothing has been typed yet, so the search only asks for a word.
    player.tap("btnS_search");
    expectToast(player, "search");
    const GoodsList::Item hat = GoodsList::instance().getGoodsByTypeIDFromUnionStorage(6).at(0);
    player.type("txt_search", hat->name);
    player.tap("btnS_search");
    // Deliberately without isHaveUnion: the client still believes in its 1000 and asks its
    // question, so the refusal has to come from the server.
    evening.servers.run([](Stage& stage) { stage.world.named("Bimo")->contribution = 0; });
    openTip(player, "list", hat->onlyID);
    player.tap("itemTip/btn_rent");
    // Compares both ways, so it holds for whichever hat the store lends: the warning must be there
    // if its level is above the player's, and must be missing if not.
    EXPECT_EQ(player.reads(LangManager::t("levelerror")), hat->lowerlevel > selfData().level());
    sayYes(player);
    expectToast(player, "union_storage_rent_no");
    // A refusal leaves the client as it was: no contribution is taken off beforehand, and the hat
    // stays on offer.
    EXPECT_EQ(myContribution(), 1000);
    EXPECT_GE(rowOf(player, "list", hat->onlyID), 0);
}

// Its owner takes it back and offers it for more, while another member still sees the old list.
TEST(UnionStore, ARentalCostsWhatTheQuestionHasNamedAndItsEndNeedsNoWord) {
    Company people("union-rental", {"Bimo", "Sari"}, {.takesPictures = false});
    enterBoth(people, 20, 20);
    readyUnion(people.servers(), {"Bimo", "Sari"});
    const int weapon = giveSpareWeapon(people.servers(), "Bimo");
    // Acts for the owner through UnionStorage, without screens. The second at the end lets the
    // answers arrive before the next deed builds on them: an item has to be stored before it is
    // offered, and withdrawn before its price changes.
    const auto asOwner = [&](const std::function<void(UnionStorage&)>& deed) {
        people.as(0, [&](Player& bimo) {
            deed(UnionStorage::instance());
            bimo.seconds(1);
        });
    };
    const auto offerFor = [&](int price) {
        asOwner([&](UnionStorage& storage) { storage.offer(weapon, RentTerm::all[0], price); });
    };
    people.as(0, enterUnion);
    asOwner([&](UnionStorage& storage) { storage.store(weapon); });
    offerFor(100);
    people.as(1, [](Player& sari) {
        enterUnion(sari);
        openRoom(sari, UnionRoom::warehouse);
        openRoom(sari, UnionRoom::rentHall);
    });
    asOwner([&](UnionStorage& storage) { storage.withdraw(weapon); });
    offerFor(900);
    people.as(1, [&](Player& sari) {
        openTip(sari, "list", weapon);
        sari.tap("itemTip/btn_rent");
        // A yes counts for the named price only. The yes to 100 brings up a second question with
        // 900, and the contribution is still 1000 when each one is read; only the last yes leaves
        // 1000 - 900 = 100.
        for (const int price : {100, 900}) {
            const std::string question = LangManager::t("union_storage_rent_tip", {price});
            sari.waitFor(question, [&] { return sari.reads(question); });
            EXPECT_EQ(myContribution(), 1000);
            sayYes(sari);
        }
        expectToast(sari, "union_storage_rent_ok");
        EXPECT_EQ(myContribution(), 100);
    });

    // Not every server tells the owner that the term is over.
    people.servers().fault("game " + std::to_string(fromGame::NobodyRented::id), {.kind = standin::Fault::drop});
    people.servers().run([](Stage& stage) { stage.pass(3 * 3600); });
    people.as(0, [&](Player& bimo) {
        openRoom(bimo, UnionRoom::warehouse);
        openRoom(bimo, UnionRoom::myWarehouse);
        // The message about the end was lost, so the mark must go by what the client finds out for
        // itself, and the item must be free to move.
        bimo.waitFor("the mark to go", [&] { return !bimo.see("renting"); });
        openTip(bimo, "storePos", weapon);
        bimo.tap("itemTip/btnS_toBag");
        bimo.waitFor("the item in the bag", [&] { return isInBag(weapon); });
    });
}

TEST(UnionStore, ASearchStaysUntilSomethingIsRented) {
    Evening evening("union-search", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    openRoom(player, UnionRoom::warehouse);
    openRoom(player, UnionRoom::rentHall);
    const GoodsList::Item hat = GoodsList::instance().getGoodsByTypeIDFromUnionStorage(6).at(0);
    player.type("txt_search", hat->name);
    player.tap("btnS_search");
    const int found = listAt(player, "list").size();
    // Both halves are needed: the size alone could match by chance, and the hat alone is in the
    // unfiltered list as well.
    const auto isFound = [&] {
        return listAt(player, "list").size() == found && rowOf(player, "list", hat->onlyID) >= 0;
    };
    PendingChanges::instance().markStale(Holding::membership);  // as by any news of the union
    player.seconds(2);
    // Meant for the first attempt only; the second one in the loop is let through.
    evening.servers.run([](Stage& stage) { stage.game.refuse<toGame::RentGoods>(fromGame::RentGoods{0, 1}); });
    for (const char* answer : {"rentNoAgain", "union_storage_rent_ok"}) {
        // Runs before each attempt, so it shows that the search has outlived first the news and
        // then the refusal.
        EXPECT_TRUE(isFound());
        openTip(player, "list", hat->onlyID);
        player.tap("itemTip/btn_rent");
        sayYes(player);
        expectToast(player, answer);
        player.seconds(2);
    }
    EXPECT_FALSE(isFound());
}

// The player does nothing twice: what the server has done is seen as soon as the game has asked.
TEST(UnionStore, WhatHadNoAnswerIsFoundByItself) {
    Evening evening("union-offer", {.takesPictures = false});
    Player& player = evening.player;
    enterAsChairman(evening);
    const int weapon = giveSpareWeapon(evening.servers, "Bimo");
    // Loses only the reply: the server has carried out the request, and the player is told that no
    // answer came. What follows must then appear without another tap on the same button.
    auto lose = [&](const char* reply, const char* button) {
        evening.servers.fault(reply, {.kind = standin::Fault::drop});
        player.tap(button);
        waitInVain(player);
        expectToast(player, "goodsNoAnswer");
    };
    openRoom(player, UnionRoom::warehouse);
    openRoom(player, UnionRoom::myWarehouse);
    openTip(player, "bagPos", weapon);
    lose("game 3018", "itemTip/btnS_intoMyware");
    player.waitFor("the item in the store", [&] { return rowOf(player, "storePos", weapon) == 0; });
    closeRoom(player, UnionRoom::myWarehouse);

    openRoom(player, UnionRoom::rentHall);
    player.tap("item1");
    putUp(player, weapon, "100");
    openTip(player, "list", weapon);
    lose("game 3108", "itemTip/btn_cancell_rent");
    player.waitFor("txt_nothing");
    // The steps of putUp are done by hand here, since its success toast can't come when the reply
    // is lost.
    openRoom(player, puttingUp);
    openTip(player, "rect", weapon);
    closeTip(player);
    player.type("txt_rentprice", "100");
    lose("game 3107", "btnS_ok");
    // The contribution shows that the lost offer did go through: two offers have brought 1000 down
    // to 900.
    player.waitFor("the second fee's end", [] { return myContribution() == 900; });
    // The form has dropped the item although no reply came, so a second tap can't offer it again.
    player.tap("btnS_ok");
    expectToast(player, "select_goods");
    closeRoom(player, puttingUp);

    // What nobody rents comes back by itself, too.
    EXPECT_EQ(GoodsList::instance().storageList().at(0)->rentStatus, 1);
    evening.servers.run([](Stage& stage) { stage.pass(3 * 3600); });
    player.waitFor("txt_nothing");
    // The item stays in the store after the term; only its status goes from 1 back to 0.
    EXPECT_EQ(GoodsList::instance().storageList().at(0)->rentStatus, 0);
}

TEST(UnionStore, OnlyFreeEquipmentWithAWeekLeftIsOffered) {
    Client client;
    // Makes this client the current one, so GoodsList::instance() below is its own list and
    // nothing is left over from other tests.
    Client::Scope here(client);
    // Item 7 counts as rented from somebody, which alone must rule it out in the last case.
    GoodsList::instance().rentArr = {7};
    constexpr int now = 1000;
    const struct {
        int onlyID, bound;
        // 0 stands for no end at all; other values are moments on the same clock as now. A week is
        // 604800 seconds, so an end at 605800 is just enough, 605799 is one second short, and 1 is
        // already past.
        unsigned ends;
        bool equipment, offered;
    } cases[] = {{1, 0, 0, true, true},  {1, 0, now + 604800, true, true}, {1, 0, now + 604799, true, false},
                 {1, 0, 1, true, false}, {1, 1, 0, true, false},           {1, 0, 0, false, false},
                 {7, 0, 0, true, false}};
    for (const auto& each : cases) {
        GoodsData item;
        item.onlyID = each.onlyID;
        item.isbind = each.bound;
        item.lefttime = each.ends;
        item.isEquipment = each.equipment;
        // The loop variable is a reference into the array, so the subtraction gives the index of
        // the case that failed.
        EXPECT_EQ(IwantRentDlg::canBeOffered(item, now), each.offered) << "case " << &each - cases;
    }
}

}  // namespace
}  // namespace solvane
