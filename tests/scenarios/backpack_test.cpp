// The bag: wearing, using, selling and renewing.
#include "game/battle/character.h"
#include "game/battlefield/loadout.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/items/backpack/goodsactions.h"
#include "game/items/items.h"
#include "game/shell/systime.h"
#include "platform/display/display.h"
#include "scenarios/customer.h"
#include "scenarios/duellists.h"

namespace solvane {
namespace {

using namespace std::string_literals;

PlayerData& self() { return PlayerDataList::instance().selfData(); }

// The tab that shows the item has to be open already, for nothing here switches tabs. The item is
// tapped first because the buttons belong to the chosen one.
void act(Customer& bimo, int onlyID, const char* button) {
    bimo.player.tap("list/item" + std::to_string(onlyID));
    bimo.player.tap(button);
    if (bimo.player.see("itemTip")) bimo.player.seconds(0.6);  // it grows
}

// The bag hides it, and it keeps up nevertheless.
bool headInTheHallHasHat() {
    // Works only while playerInfo and its head are on the stage. It reads the figure in the hall,
    // so it tells whether a change in the bag has reached the display behind it.
    auto& info = dynamic_cast<Group&>(*Display::game().stage().findDeep("playerInfo"));
    const auto& head = dynamic_cast<Character&>(*info.findDeep("head"));
    return head.armature()->bone("hat")->display() != nullptr;
}

// Follows one hat through the slot: taken off, worn again from the picker, and kept when a later
// attempt to take it off fails.
TEST(Backpack, AHatIsTakenOffAndAnotherWornFromItsSlot) {
    Customer bimo("bag");
    Player& player = bimo.player;
    const int hat = bimo.give({6, 1011}), tooHigh = bimo.give({11, 1042});
    // The bow is given straight after tooHigh and is addressed as tooHigh + 1 further down, so
    // nothing may be given between the two.
    bimo.give({11, 1111, 1, true}, [](GoodsRecord& bow) { bow.synthesisLevel = "2|0|0|5|0|0|0"; });
    // A stutas of 0 stands for an expired item, so that one of these is among the weapons too.
    bimo.give({11, 1031}, [](GoodsRecord& grenade) { grenade.stutas = 0; });
    for (int frame : {1021, 1071, 1101, 1011, 1052, 1083, 1062}) bimo.give({11, frame});
    openBackpack(player);
    act(bimo, tooHigh, "btnWear");
    bimo.expectToast(LangManager::t("levelerror") + "40");
    player.tap("btnCheckEquip");
    player.seconds(0.6);
    bimo.tapItem(tooHigh + 1);
    player.seconds(0.7);
    player.picture("weapons");
    player.tap("btnCheck");
    player.seconds(0.6);
    EXPECT_EQ(bimo.textOf("synValue0"), "+20");
    EXPECT_EQ(bimo.textOf("strengthAddValue"), "+" + std::to_string(bimo.item(tooHigh + 1)->annexDamage()));
    EXPECT_EQ(bimo.textOf("priceValue"), "200");
    player.picture("tip");

    player.tap("tab1");
    // Kept for comparison: the value has to change when the hat comes off, and to agree with the
    // player's ability once it is on again.
    const std::string armour = bimo.textOf("backpack/value5");
    player.tap("hat");
    player.tap("btnTakeOff");
    // The caption shows while the slot is empty. Its presence tells that the hat is off, its
    // absence that something is worn.
    player.waitFor("hat/caption");
    EXPECT_NE(bimo.textOf("backpack/value5"), armour);
    EXPECT_FALSE(headInTheHallHasHat());
    player.tap("hat");
    player.waitFor("pickerList");
    player.picture("picker");
    // The picker has to outlive a change to an item it doesn't show, as the hat is then chosen
    // from it.
    bimo.give({34, 1011, 3});  // news of something else
    player.seconds(0.5);
    player.tap("pickerList/item" + std::to_string(hat));
    bimo.expectWord("equipOK");
    EXPECT_TRUE(headInTheHallHasHat());
    EXPECT_FALSE(player.see("hat/caption"));
    EXPECT_FALSE(player.see("item" + std::to_string(hat)));
    EXPECT_EQ(bimo.textOf("backpack/value5"), std::to_string(self().ability().armour));
    // Counts what was really put on. The weapon that was refused for its level adds nothing, so
    // the hat alone makes one.
    EXPECT_EQ(bimo.missions->times(MissionReport::itemWorn), 1);
    player.tap("glass");
    bimo.expectWord("bbTip");
    player.tap("btnCloseEquip");
    player.tap("btnCheckEquip");  // which comes back when the panel has gone
    bimo.expectAsAtServer();

    bimo.hear(fromGame::WearGoods{.result = 1});
    player.tap("hat");
    player.seconds(0.6);
    player.picture("slot");
    player.tap("btnCheckWorn");
    player.seconds(0.6);
    player.tap("tipTakeOff");
    // A failure leaves the slot as it was: no caption comes up, and the hat's place is still 1,
    // which means worn, where 0 would be the bag.
    bimo.expectWord("optFail");
    EXPECT_FALSE(player.see("hat/caption"));
    EXPECT_EQ(bimo.item(hat)->place, 1);
}

TEST(Backpack, ASpareWeaponThatIsPutOnIsNoneAnyMore) {
    Customer bimo("bagspare", {.takesPictures = false});
    WeaponChangeManager& spare = WeaponChangeManager::instance();
    const int weapon = bimo.give({11, 1082});
    spare.pack(bimo.item(weapon), {});
    bimo.player.seconds(0.5);
    // The first round still finds the weapon among the spares and then puts it on. The second
    // finds none, hence the expected sizes 1 and 0.
    for (const std::size_t left : {1, 0}) {
        spare.initWeapon({});
        bimo.player.seconds(0.5);
        EXPECT_EQ(spare.weaponVec().size(), left);
        GoodsActions::instance().takeOn(bimo.item(weapon));
        bimo.player.seconds(0.5);
    }
}

TEST(Backpack, WhoChoosesAHatGoesOnAtMidnight) {
    Customer bimo("bagnight");
    Player& player = bimo.player;
    openBackpack(player);
    player.tap("btnCheckEquip");
    player.tap("hat");
    player.tap("btnTakeOff");
    player.tap("hat");
    player.waitFor("pickerList");
    bimo.servers.run([](standin::Stage& stage) { stage.passDays(1); });
    // The half hour is at 1'700'001'000, which is 944445 times 1800 seconds, so the clock passes
    // it one second from here.
    SysTime::takeNow(1'700'000'999);  // a second before the next half hour
    // The capture is evaluated once, when the lambda is made. It keeps the old day, while the body
    // reads the current one at each check.
    player.waitFor(
        "the new day", [today = self().signData().today] { return self().signData().today != today; }, 40);
    player.seconds(3);
    // The new day must not close the picker of someone who is just choosing.
    EXPECT_TRUE(player.see("pickerList"));
}

TEST(Backpack, PropsAreUsedAndSold) {
    Customer bimo("bag_props");
    Player& player = bimo.player;
    // At 59 the first potion adds one point and fills the energy, so the second has to be refused.
    // Three potions then become two, not one.
    bimo.atServer([](standin::World&, standin::Account& account) { account.energy = 59; });
    bimo.setBalances(0, 0);
    const int potions = bimo.give({42, 1011, 3}), pack = bimo.give({25, 1021}), stones = bimo.give({16, 1011, 5});
    openBackpack(player);
    player.tap("tab2");
    act(bimo, potions, "btnUse");
    bimo.expectToast(LangManager::t("updateEnergy", {1}));
    EXPECT_EQ(bimo.textOf("item" + std::to_string(potions) + "/number"), "x2");
    act(bimo, potions, "btnUse");
    bimo.expectWord("energyIsFull");

    act(bimo, pack, "btnUse");
    player.waitFor("packContents");
    player.seconds(0.7);
    player.picture("pack");
    // What came out of the pack has an onlyID that the test doesn't know beforehand, so it is
    // looked up by type and frame.
    act(bimo, GoodsList::instance().getGoodsById(26, 2)->onlyID, "btnUse");
    bimo.expectToast(":1500");
    // The first potion, the pack and the item out of the pack make three. The refused potion isn't
    // counted.
    EXPECT_EQ(bimo.missions->times(MissionReport::itemUsed), 3);

    bimo.tapItem(stones);
    EXPECT_FALSE(player.waitFor("btnUse").touchable());
    player.tap("btnSell");
    bimo.expectWord("sellOK");
    // The balance began at 0, so this is the 1500 from the pack's content and 50 for one stone. A
    // sale takes a single piece off the heap, which leaves four of five.
    EXPECT_EQ(bimo.textOf("gameGold"), "1550");
    EXPECT_EQ(bimo.owned(16, 1011), 4);
    bimo.expectAsAtServer();

    // The stones vanish at the server without word to the client. The sale that follows fails, and
    // the client must neither take a stone off nor add gold on its own account.
    bimo.atServer([&](standin::World&, standin::Account& account) { account.goods.erase(stones); });
    act(bimo, stones, "btnCheck");
    player.tap("tipSell");
    bimo.expectWord("optFail");
    EXPECT_EQ(bimo.owned(16, 1011), 4);
    EXPECT_EQ(bimo.gold(), 1550);

    // Once the potions are listed as rented, the tap on the sale leaves the tip open.
    GoodsList::instance().rentArr = {potions};
    act(bimo, potions, "btnCheck");
    player.tap("tipSell");
    EXPECT_TRUE(player.see("itemTip"));
    player.picture("rented");
}

// Requests overlap here: while one answer is out, other items stay usable, but the same item can't
// be asked for twice. Nothing changes at the client before its answer has come.
TEST(Backpack, StaysUsableOnASlowLine) {
    Customer bimo("bag_slow");
    Player& player = bimo.player;
    player.complaints.expectBadLine();
    bimo.atServer([](standin::World&, standin::Account& account) { account.energy = 50; });
    const int hat = bimo.give({6, 1011}), shoes = bimo.give({2, 1021}), stones = bimo.give({15, 1013, 5});
    const int potion = bimo.give({42, 1011, 2}), other = bimo.give({42, 1021});
    openBackpack(player);
    // In these tests 3004 answers a sale, 3005 putting on or taking off, and 3006 a use. Ten
    // seconds leave room for the taps that follow.
    for (const char* answer : {"game 3004", "game 3005", "game 3006"})
        bimo.servers.fault(answer, {.kind = standin::Fault::delay, .seconds = 10});

    player.tap("tab1");
    act(bimo, hat, "btnWear");
    act(bimo, shoes, "btnWear");
    // The hat is asked for again while its first answer is still out. The shoes in between went
    // through, so waiting is a matter of the single item and not of the whole bag.
    act(bimo, hat, "btnWear");
    bimo.expectWord("goodsNoAnswer");
    act(bimo, hat, "btnCheck");
    player.picture("tip");
    player.tap("itemTip");
    player.tap("tab2");
    bimo.tapItem(stones);
    player.seconds(0.4);
    // The second tap of the pair must not sell another stone. The buttons go with the first one,
    // and the count of four out of five at the end confirms it.
    player.tapTwice("btnSell");
    player.seconds(0.4);
    EXPECT_FALSE(player.see("btnSell"));
    act(bimo, stones, "btnSell");
    bimo.expectWord("goodsNoAnswer");
    act(bimo, potion, "btnUse");
    act(bimo, other, "btnUse");  // it may be too much
    bimo.expectWord("goodsNoAnswer");
    player.tap("tab1");
    bimo.tapItem(shoes);
    player.waitFor("btnSell");
    // Place 0 is the bag, so a sum of 0 means that neither has been put on before the server has
    // said so.
    EXPECT_EQ(bimo.item(hat)->place + bimo.item(shoes)->place, 0);
    // The shoes are still chosen when they move to the body. Their buttons have to go then, or
    // they would stand at a tile that now holds another item.
    player.waitFor("hat and shoes", [&] { return bimo.item(hat)->place == 1 && bimo.item(shoes)->place == 1; });
    EXPECT_FALSE(player.see("btnSell")) << "beside something else";
    player.seconds(8);
    // Hat and shoes make two. The repeated attempt on the hat isn't counted.
    EXPECT_EQ(bimo.missions->times(MissionReport::itemWorn), 2);
    EXPECT_EQ(bimo.owned(15, 1013), 4);
    // Two potions and one of the other kind were given. One potion was used and the other kind
    // refused, so two of three are left.
    EXPECT_EQ(bimo.owned(42, 1011) + bimo.owned(42, 1021), 2);
    bimo.expectAsAtServer();

    // One answer is lost, and the player goes on.
    const int coat = bimo.give({1, 1011});
    player.seconds(0.5);
    // The faults are taken in turn: the answer about the coat is dropped, and the one about the
    // shoes comes three seconds late.
    for (const auto kind : {standin::Fault::drop, standin::Fault::delay})
        bimo.servers.fault("game 3005", {.kind = kind, .seconds = 3});
    act(bimo, coat, "btnWear");
    player.tap("btnCheckEquip");
    player.tap("wornPanel/shoes");
    player.tap("btnTakeOff");
    // The shoes are opened a second time while the answer about them is out, so that the button is
    // on display at the moment they come off.
    player.tap("wornPanel/shoes");
    player.waitFor("btnTakeOff");
    player.waitFor(
        "bare feet", [&] { return bimo.item(shoes)->place == 0; }, 4);
    // Two frames let the panel follow the data before it is looked at.
    player.frames(2);
    EXPECT_FALSE(player.see("btnTakeOff"));
    closeBackpack(player);
    bimo.expectWord("goodsNoAnswer");
    // The answer about the coat never arrives, so the client has to learn in some other way that
    // the server has put it on.
    player.waitFor("the coat", [&] { return bimo.item(coat)->place == 1; });
    bimo.expectAsAtServer();
}

TEST(Backpack, StonesOutOfAPackAreCountedWhileOneIsSold) {
    Customer bimo("bag_heap", {.takesPictures = false});
    const int stones = bimo.give({15, 1013, 5, true}), pack = bimo.give({25, 1021, 2});
    openBackpack(bimo.player);
    bimo.player.tap("tab2");
    const std::pair<int, const char*> sale{stones, "btnSell"}, use{pack, "btnUse"};
    // Each round holds back the answer to the first action while the second is done, once with the
    // sale first and once with the pack. If either answer overwrote the amount instead of allowing
    // for the other, the comparison with the server would show it. Each round uses up one of the
    // two packs.
    for (const auto& [late, first, second] : {std::tuple("game 3004", sale, use), {"game 3006", use, sale}}) {
        bimo.servers.fault(late, {.kind = standin::Fault::delay, .seconds = 3});
        act(bimo, first.first, first.second);
        act(bimo, second.first, second.second);
        bimo.player.seconds(8);
        bimo.expectAsAtServer();
    }
}

// Late answers rearrange the list or change an item while a finger or a question is on it. In each
// case the tap has to count for what the player saw, or for nothing.
TEST(Backpack, WhatALateAnswerHasChangedIsNeitherSoldNorPaidForUnseen) {
    Customer bimo("bag_moved", {.takesPictures = false});
    Player& player = bimo.player;
    const int kept = bimo.give({15, 1012}), stone = bimo.give({15, 1013});
    const int next = bimo.give({16, 1011}), last = bimo.give({16, 1021}), hat = bimo.give({6, 1011});
    bimo.setBalances(5000, 0);
    openBackpack(player);
    // 3007 answers a renewal. Each of the three kinds is late by three seconds, long enough to act
    // in between.
    for (const char* answer : {"game 3004", "game 3005", "game 3007"})
        bimo.servers.fault(answer, {.kind = standin::Fault::delay, .seconds = 3});

    player.tap("tab2");
    act(bimo, stone, "btnSell");
    // The finger stays down for four seconds and the answer comes after three, so the sold stone
    // leaves the list during the hold.
    player.hold("item" + std::to_string(next), 4);  // another one moves up under the finger
    EXPECT_EQ(bimo.owned(15, 1013), 0);
    EXPECT_FALSE(player.see("btnSell"));
    const int fourth = bimo.give({16, 1031});
    player.seconds(0.5);
    // The server loses the item first, so that both sides still agree in the comparison at the
    // end.
    bimo.atServer([&](standin::World& world, standin::Account& account) { world.take(account, next); });
    // The removal is put off by a hundredth of a second, so that it falls into the double tap that
    // follows and shifts the tiles under it.
    after(0.01, &GoodsList::instance(), [next] { GoodsList::instance().removeGoodsByOnlyID(next); });
    player.tapTwice("item" + std::to_string(last));
    EXPECT_FALSE(player.see("btnSell")) << "of the third";
    // Taps a point on the stage instead of a named node, so it hits whatever lies on top there, be
    // it the tile, its buttons or a neighbour that has moved up.
    const auto tapPlaceOf = [&](int onlyID) {
        const Node& tile = player.waitFor("item" + std::to_string(onlyID));
        player.tapAt(tile.pointTo(&Display::game().stage(), {tile.width() / 2, tile.height() / 2}));
        player.seconds(0.4);
    };
    player.seconds(0.4);
    tapPlaceOf(kept);  // where he expects the buttons
    EXPECT_FALSE(player.see("btnSell"));
    bimo.atServer([&](standin::World& world, standin::Account& account) { world.take(account, last); });
    GoodsList::instance().removeGoodsByOnlyID(last);
    player.seconds(0.2);
    tapPlaceOf(fourth);  // by a finger that was on its way to what lay there before
    tapPlaceOf(kept);
    EXPECT_FALSE(player.see("btnSell"));
    // The list doesn't stay shut after the move: a further tap on the same tile opens its buttons.
    tapPlaceOf(kept);
    EXPECT_TRUE(player.see("btnSell"));

    player.tap("tab1");
    act(bimo, hat, "btnWear");
    // The tip is opened while the hat is still in the bag. By the time its sale button is tapped
    // the hat is worn, and a worn hat must not be sold.
    act(bimo, hat, "btnCheck");
    player.waitFor("the hat", [&] { return bimo.item(hat)->place == 1; });
    player.tap("tipSell");
    player.seconds(1);
    EXPECT_EQ(bimo.item(hat)->place, 1);

    // What is taken off is the hat that is seen, not the next one.
    const int cap = bimo.give({6, 1021});
    // The cap is on its way to the slot while the old hat is still shown there. Taking off is
    // refused until the answer has come.
    bimo.servers.fault("game 3005", {.kind = standin::Fault::delay, .seconds = 3});
    player.seconds(0.5);
    act(bimo, cap, "btnWear");
    player.tap("btnCheckEquip");
    player.tap("wornPanel/hat");
    player.tap("btnTakeOff");
    bimo.expectWord("goodsNoAnswer");
    player.tap("wornPanel/hat");
    player.waitFor("btnTakeOff");
    player.waitFor("the next hat", [&] { return bimo.item(cap)->place == 1; });
    // When the cap arrives, the button that was opened for the hat has to go, or the next tap
    // would take off the cap.
    player.frames(2);
    EXPECT_FALSE(player.see("btnTakeOff"));

    const int old = bimo.give({6, 1011}, [](GoodsRecord& goods) { goods.stutas = 0; });
    const std::int64_t before = bimo.gold();
    player.seconds(0.5);
    act(bimo, old, "btnRenew");
    bimo.answer("renewTip", true);
    // The second request meets the first one, which is still unanswered. It must not be paid for:
    // the balance falls by 700 once, not by 1400.
    act(bimo, old, "btnRenew");
    bimo.expectWord("goodsNoAnswer");
    bimo.expectWord("renewOK");
    EXPECT_FALSE(player.see("btnRenew"));
    EXPECT_EQ(bimo.gold(), before - 700);
    bimo.expectAsAtServer();

    // He may still be asked when he hears of it.
    const int older = bimo.give({6, 1011}, [](GoodsRecord& goods) { goods.stutas = 0; });
    player.seconds(0.5);
    act(bimo, older, "btnRenew");
    player.waitFor("btnYes");
    // The item becomes valid at the server while the question is still open. The client hears of
    // it only because its goods are marked stale next.
    bimo.atServer([&](standin::World&, standin::Account& account) { account.goods.at(older).stutas = 1; });
    PendingChanges::instance().markStale(Holding::goods);
    player.waitFor("the news", [&] { return !bimo.item(older)->isExpired(); });
    // The yes comes after the news, so there is nothing left to renew and the gold stays where the
    // first renewal left it.
    bimo.answer("renewTip", true);
    player.seconds(1);
    EXPECT_EQ(bimo.gold(), before - 700);
    bimo.expectAsAtServer();
}

TEST(Backpack, WhatExpiredWhileWornIsWornAgainAfterItsRenewal) {
    Customer bimo("bag_renew");
    Player& player = bimo.player;
    const int hat = bimo.give({6, 1011});
    // The hat is worn and expired in the server's books only. The client learns of it by logging
    // in again.
    bimo.atServer([&](standin::World& world, standin::Account& account) {
        world.wear(account, "hat", hat);
        account.goods.at(hat).stutas = 0;
    });
    bimo.logout();
    bimo.enter("Bimo");
    // One short of the price of 700, so the first attempt fails for want of gold.
    bimo.setBalances(699, 0);
    openBackpack(player);
    player.tap("tab1");
    player.tap("btnCheckEquip");
    player.tap("hat");
    player.tap("pickerList/item" + std::to_string(hat));
    bimo.expectWord("timeOver");
    for (const char* word : {"goRecharge", "renewOK"}) {
        act(bimo, hat, "btnRenew");
        bimo.answer("renewTip", true);
        bimo.expectWord(word);
        // After the first round the gold is still 699 and is raised to 700. After the second it is
        // 0, so the condition keeps the balance from being filled again.
        if (bimo.gold() == 699) bimo.setBalances(700, 0);
    }
    // Nobody has tapped to wear it: the renewal alone brings the hat back to its slot.
    player.waitFor("the hat", [&] { return !player.see("hat/caption"); });
    EXPECT_EQ(bimo.gold(), 0);
    bimo.expectAsAtServer();

    // Who has put on another one since keeps that.
    const int cap = bimo.give({6, 1021});
    bimo.atServer([&](standin::World&, standin::Account& account) { account.goods.at(hat).stutas = 0; });
    bimo.logout();
    bimo.enter("Bimo");
    bimo.setBalances(700, 0);
    // The cap takes the slot before the hat is renewed, so the renewal must leave the hat in the
    // bag.
    GoodsActions::instance().takeOn(bimo.item(cap));
    bimo.expectWord("equipOK");
    openBackpack(player);
    player.tap("tab1");
    act(bimo, hat, "btnRenew");
    bimo.answer("renewTip", true);
    bimo.expectWord("renewOK");
    player.seconds(1);
    EXPECT_EQ(bimo.item(cap)->place, 1);
    bimo.expectAsAtServer();

    // The answer may be lost.
    bimo.atServer([&](standin::World&, standin::Account& account) { account.goods.at(cap).stutas = 0; });
    bimo.logout();
    bimo.enter("Bimo");
    // Far more than needed, as only the lost answer matters here and not the price.
    bimo.setBalances(9000, 0);
    bimo.servers.fault("game 3007", {.kind = standin::Fault::drop});
    openBackpack(player);
    player.tap("tab1");
    act(bimo, cap, "btnRenew");
    bimo.answer("renewTip", true);
    player.waitFor("the cap", [&] { return bimo.item(cap)->place == 1; });
    // Leaves time for a late second request or correction to show up before both sides are
    // compared.
    player.seconds(5);
    bimo.expectAsAtServer();
}

// An item can run out without a login in between: in the bag it then offers its renewal, on the
// body it stays until the next hall.
TEST(Backpack, GearExpiresWhileItsOwnerStaysLoggedIn) {
    Customer bimo("bag_expiry");
    auto giveHat = [&](int frame) {
        // The capture is evaluated at each call, so every hat gets five seconds from the moment it
        // is given, and the pauses of eight seconds outlast them.
        return bimo.give({6, frame}, [soon = static_cast<int>(SysTime::serverTime()) + 5](GoodsRecord& goods) {
            goods.termofvalidity = 1;
            goods.expiration = soon;
        });
    };
    const int hat = giveHat(1031);
    openBackpack(bimo.player);
    bimo.player.tap("tab1");
    bimo.tapItem(hat);
    bimo.player.waitFor("btnWear");
    bimo.player.seconds(8);
    bimo.tapItem(hat);
    bimo.player.waitFor("btnRenew");

    // What is worn then is taken off in the next hall.
    act(bimo, giveHat(1011), "btnWear");
    auto isWorn = [] { return GoodsList::instance().getGoodsByPosName("hat").get() != nullptr; };
    bimo.player.waitFor("the hat", isWorn);
    bimo.player.seconds(8);
    EXPECT_TRUE(isWorn());
    closeBackpack(bimo.player);
    // The way to the shop and back enters the hall anew, which is when the expired hat comes off.
    openShop(bimo.player);
    leaveShop(bimo.player);
    bimo.player.waitFor("the bare head", [&] { return !isWorn(); });
}

// Joko loses his things one after another, through a message, through a reload and by his own
// hand, and each time Bimo's client has to see fewer of them.
TEST(Backpack, TheRoomSeesWhatIsNoLongerWorn) {
    Duellists town("bag_room");
    town.openRoom();
    // Counts Joko's clothes as Bimo's client knows them, since as() runs the lambda for that
    // client. It gives 0 while no one else is in the list, and the typed zero keeps both returns
    // of the same type.
    auto wornByJoko = [&] {
        return town.as(town.bimo, [] {
            for (const auto& other : PlayerDataList::instance().list()) {
                if (other->uid != self().uid) return other->getPropData().size();
            }
            return std::size_t{0};
        });
    };
    town.wait("Joko in the room", [&] { return wornByJoko() > 0; });
    const std::size_t all = wornByJoko();
    town.joko.servers.run([](standin::Stage& stage) {  // its rental is over
        standin::Account& joko = *stage.world.named("Joko");
        const int hat = joko.wornIn("hat");
        stage.world.take(joko, hat);
        // The message goes to Joko alone, so Bimo can't have the change from this.
        stage.game.linkOf(&joko)->send(fromGame::RentalExpired{0, hat});
    });
    town.wait("the bare head", [&] { return wornByJoko() < all; });
    town.joko.servers.run([](standin::Stage& stage) {  // nobody was told what has become of these
        standin::Account& joko = *stage.world.named("Joko");
        stage.world.take(joko, joko.wornIn("shoes"));
    });
    // The shoes went without a message. Marking the goods stale makes Joko's client ask for them
    // again.
    town.as(town.joko, [] { PendingChanges::instance().markStale(Holding::goods); });
    // Two pieces have to be missing by now: with five at the start, four still fail as 4 + 1 is
    // not below 5, and three pass. Adding on the left avoids going below zero in an unsigned
    // subtraction.
    town.wait("the bare feet", [&] { return wornByJoko() + 1 < all; });
    // There are two ways out of the bag, its close button and the way to the shop, and the room
    // has to hear of the change by either.
    for (auto [slot, exit] : {std::pair("coat", "backpack/btnS_close"), std::pair("weapon", "btnShop")}) {
        const std::size_t before = wornByJoko();
        Player& joko = town.joko.player;
        town.as(town.joko, [&] { openBackpack(joko); });
        for (const std::string& control : {"btnCheckEquip"s, "wornPanel/"s + slot, "btnTakeOff"s, std::string(exit)}) {
            town.as(town.joko, [&] { joko.tap(control); });
        }
        town.wait("the new look", [&] { return wornByJoko() < before; });
    }
}

TEST(Backpack, TheRoomSeesWhatTheServerHearsOnlyWhenTheBagHasClosed) {
    Duellists town("bag_late");
    town.openRoom();
    auto jokosHat = [&] {
        return town.as(town.bimo, [] {
            for (const auto& other : PlayerDataList::instance().list()) {
                const GoodsList::Items worn = other->getPropData();
                if (other->uid != self().uid)
                    return std::ranges::any_of(worn, [](const auto& item) { return item->typeID == 6; });
            }
            return false;
        });
    };
    town.wait("Joko's hat", jokosHat);
    // The request gets a regular answer while the server's books stay unchanged, as if it hadn't
    // got round to it. The change itself is made by hand later.
    town.joko.servers.run(
        [](standin::Stage& stage) { stage.game.refuse<toGame::WearGoods>(fromGame::WearGoods{.position = "hat"}); });
    town.joko.servers.fault("game 3005", {.kind = standin::Fault::delay, .seconds = 3});
    town.as(town.joko, [&] {
        openBackpack(town.joko.player);
        for (const char* control : {"btnCheckEquip", "wornPanel/hat", "btnTakeOff", "backpack/btnS_close"})
            town.joko.player.tap(control);
    });
    // The bag is closed and the request is still unanswered. Thirty frames give a hasty client the
    // chance to tell the room too early.
    town.frames(30);
    // Zero empties the slot. From here on the server knows what the late answer will tell the
    // client.
    town.joko.servers.run([](standin::Stage& stage) { stage.world.wear(*stage.world.named("Joko"), "hat", 0); });
    EXPECT_TRUE(jokosHat());
    town.wait("the bare head", [&] { return !jokosHat(); });
}

TEST(Backpack, FingerAndArrowLeadToAnItem) {
    Customer bimo("bag_guide");
    Player& player = bimo.player;
    // No item can be worn at level 99, so the guide has nothing to point at and passes on to the
    // mission at once.
    for (const GoodsList::Item& item : GoodsList::instance().getFZ()) item->lowerlevel = 99;
    _guideOptionsData().pos = "backpack";
    openBackpack(player);
    EXPECT_EQ(bimo.guide->finger, "");
    EXPECT_EQ(_guideOptionsData().pos, "mission");
    closeBackpack(player);

    const int hat = bimo.give({6, 1011});
    _guideOptionsData().pos = "backpack";
    openBackpack(player);
    // With a hat to wear the finger leads from the list to the button and then to the way out.
    EXPECT_EQ(bimo.guide->finger, "list");
    bimo.tapItem(hat);
    EXPECT_EQ(bimo.guide->finger, "btnWear");
    // While the finger leads to wearing, the hat can't be sold instead.
    EXPECT_FALSE(player.waitFor("btnSell").touchable());
    bimo.servers.fault("game 3005", {.kind = standin::Fault::delay, .seconds = 3});
    player.tap("btnWear");
    EXPECT_EQ(bimo.guide->finger, "btnS_close");
    // The answer is three seconds late. Who taps the hat again meanwhile is led to the button once
    // more, and to the exit as soon as the hat is on.
    bimo.tapItem(hat);  // nothing seems to have happened
    EXPECT_EQ(bimo.guide->finger, "btnWear");
    player.waitFor("the hat", [&] { return bimo.item(hat)->place == 1; });
    player.frames(2);
    EXPECT_EQ(bimo.guide->finger, "btnS_close");
    closeBackpack(player);
    EXPECT_EQ(_guideOptionsData().pos, "mission");

    // Four types with five frames each, 1011 to 1051, make twenty more items, so the arrow has to
    // pick out the pack among many.
    for (int type = 16; type <= 19; ++type) {
        for (int frame = 1011; frame <= 1051; frame += 10) bimo.give({type, frame});
    }
    const int pack = bimo.give({25, 1041});
    bimo.guide->goal = {MissionReport::itemUsed, 25, 1041};
    openBackpack(player);
    EXPECT_EQ(bimo.guide->arrow, "tab2:20 ");
    player.tap("tab2");
    player.seconds(0.4);
    EXPECT_EQ(bimo.guide->arrow, "item" + std::to_string(pack) + ":30 ");
    bimo.tapItem(pack);
    EXPECT_EQ(bimo.guide->arrow, "btnUse:40 ");

    const int asked = bimo.give({6, 1021}), other = bimo.give({6, 1031});
    bimo.guide->goal = {MissionReport::itemWorn, 6, 1021};
    player.tap("tab1");
    // The item that the mission asks for can't be sold and gets the arrow. The other hat can be
    // sold and gets none. The arrow is cleared before each tap so that an old one isn't taken for
    // new.
    for (const auto& [item, isOther] : {std::pair{asked, false}, {other, true}}) {
        bimo.guide->arrow.clear();
        bimo.tapItem(item);
        EXPECT_EQ(player.waitFor("btnSell").touchable(), isOther);
        EXPECT_EQ(bimo.guide->arrow, isOther ? "" : "btnWear:40 ");
    }

    bimo.guide->goal = {MissionReport::itemUsed};  // of any kind, but nothing to wear
    player.seconds(0.4);
    // Cleared again, so that an arrow set by the tap or by the change of tabs would be noticed.
    bimo.guide->arrow.clear();
    bimo.tapItem(other);
    for (const char* tab : {"tab0", "tab1"}) player.tap(tab);
    player.seconds(0.4);
    EXPECT_EQ(bimo.guide->arrow, "");
}

}  // namespace
}  // namespace solvane
