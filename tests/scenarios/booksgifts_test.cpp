// What missions, calendar, VIP levels and the exchange center give, what a player packs for the next fight, and bought
// coins, on a bad line.
#include "game/battlefield/loadout.h"
#include "game/gateway/payment.h"
#include "game/hall/payprops.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/progress/exchange/trade.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/progress/missions/missionmanager.h"
#include "game/progress/signin/signrecord.h"
#include "game/progress/tutorial/lessonpacks.h"
#include "platform/native/extension.h"
#include "scenarios/mishaps.h"
#include "servers/features/signin.h"

namespace solvane {
namespace {

// Gives the name by which faults and deeds know an answer of the game server, built from the
// message's own id in the form "game 3013". A message type without a static id doesn't compile.
template <class M>
std::string game() {
    return "game " + std::to_string(M::id);
}

void claim(int mission) {
    MissionManager::instance().beRewarded(MissionDataList::getInstance().getMissionByID(mission));
}

// The record is read anew at each call, so a repeated deed signs the day that is open then, and
// not the one of the first attempt.
void sign() {
    const SignRecord record = SignRecord::own();
    SignRecord::sign(record.rewards.at(static_cast<std::size_t>(record.canSignDay())), {});
}

// The chosen goods are dereferenced unchecked, so the bag must hold enough for the offer before
// this is called.
void exchange(int offer) {
    Trade::send(offer, *Trade::choose(ExchangeList::instance().getNeedItemsByPropid(offer)), {});
}

// One call serves two entries below: once the answer about the order is disturbed, once the answer
// about the paid order.
void topUp() { PaymentManager::instance().makePayment("12-620"); }

// On a phone whose store sells everything.
struct Collector : Evening {
    explicit Collector(const std::string& name) : Evening(name, unseen) {
        player.device->makerText = "Android";
        // The client takes ownership of the scripted extensions and hands back a reference,
        // through which the store's answer is filled in afterwards.
        auto& kits = player.client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
        kits.answers["googlepayment"] = [](Extension& kit, auto& arguments) {
            // The store's result is raised from inside the call, before it returns, and carries
            // the second argument back. The text is put between the quotes as it is, so it must
            // hold nothing that JSON would have to escape.
            kit.raise("GOOGLE_RESULT", R"({"base64SignedData":")" + std::get<std::string>(arguments.at(1)) + R"("})");
            return ExtensionResult{};
        };
        // The phone and its store must be in place before the client starts, because it may look
        // at them from then on.
        start();
        enter("Bimo", 20, 5);
    }
    // The goods are added at the server and announced as news; the half second lets the client
    // take them in. An account named Bimo must exist.
    void give(standin::ItemCount item) {
        servers.run([&](standin::Stage& stage) {
            standin::Account& bimo = *stage.world.named("Bimo");
            stage.world.arrived(bimo, stage.world.giveAll(bimo, item));
        });
        player.seconds(0.5);
    }
};

TEST_P(Books, OfMissionsAndGifts) {
    Collector bimo("books-gifts-" + GetParam().name);
    bimo.give({34, 1011, 25});  // a mission asks for 20 of them
    keepsBooks(bimo, {{"an exchange", game<fromGame::Exchange>(), [] { exchange(1); }}});
    // The exchange may have used up some of the 25, so ten more come before the mission that takes
    // goods.
    bimo.give({34, 1011, 10});
    keepsBooks(bimo, {{"a mission that takes goods", "GameMember.getMissionPrize", [] { claim(1109); }},
                      {"a day signed", "GameSignin.v2sign", sign},
                      {"a VIP gift", game<fromGame::VipGifts>(), [] { GameServer::instance().getVipLevelGift(5, {}); }},
                      {"an order for coins", "create_order.php", topUp},
                      {"coins", "check_pay_order.php", topUp}});

    // A calendar can be begun anew once it is full, so the server is told that all days of the
    // cycle are signed. The client learns this from the fetch that follows.
    bimo.servers.run([](standin::Stage& stage) {
        stage.features.get<standin::SignInRules>().card(*stage.world.named("Bimo")).signedDays =
            standin::SignInRules::cycle;
    });
    SignRecord::fetch();
    bimo.player.seconds(0.5);
    keepsBooks(bimo, {{"a new calendar", "GameSignin.reset_v2sign_record", [] { SignRecord::reset(); }}});

    constexpr std::uint32_t fight = 1'700'000'000;  // when it was
    bimo.servers.run([](standin::Stage& stage) {
        // The fight is stored under the same number that the claim names further down; with
        // another one the server would find no prize to give.
        stage.world.named("Bimo")->rankFights.push_back({fight, stage.world.ranks.front(), true, false});
    });
    // The arena's prize is asked of the battle server, so the deed waits until the arena's button
    // is on the screen.
    bimo.player.tap("mrt");
    bimo.player.waitFor("rankRewardBtn");
    keepsBooks(bimo, {{"a prize of the arena", "battle " + std::to_string(fromBattle::RankReward::id),
                       [] { BattleServer::instance().getRankReward(fight); }, PlayersDeed::thenAgain,
                       refusal<&standin::Stage::battle, toBattle::RankReward>(fromBattle::RankReward{})}});
}

TEST_P(Books, OfTheLesson) {
    Collector bimo("books-lesson-" + GetParam().name);
    // The account is set back to no lessons, so the server still has weapons and a prize to give.
    bimo.servers.run([](standin::Stage& stage) { stage.world.named("Bimo")->lessons = 0; });
    keepsBooks(bimo, {{"its weapons", "GameMember.getNewWeapon", [] { takeLessonWeapons({}); }},
                      {"its prize", "GameMember.openFreshPack", openLessonPack}});
}

TEST_P(Books, OfTheNextFight) {
    constexpr int plane = 10, heart = 11;
    Collector bimo("books-loadout-" + GetParam().name);
    bimo.give({11, 1082});
    // The item is kept from here on because two deeds need it: the weapon is packed for the fight
    // and then sold while packed. The list must not be empty.
    const GoodsList::Item spare = GoodsList::instance().getWQ(2).front();
    // A prop must be bought before it can be given back, so these entries can't change places.
    keepsBooks(bimo, {{"a prop", "GameCopys.buyProp", [] { PayProps::instance().buy(plane, {}); }},
                      {"a prop given back", "GameCopys.backProp", [] { PayProps::instance().giveBack(plane, {}); }},
                      {"a spare weapon", "GameProps.handle_fight_weapons",
                       [&] { WeaponChangeManager::instance().pack(spare, {}); }},
                      {"its sale", "game 3004", [&] { GameServer::instance().sellGoods(spare->onlyID, 1, {}); }}});
    // In the lobby the same PayProps::buy is answered by the battle server and no longer by
    // GameCopys.buyProp. That is why a second round follows with another prop.
    bimo.player.tap("yxdt");
    bimo.player.waitFor("createRoomBtn");
    keepsBooks(bimo, {{"a prop in the lobby", "battle " + std::to_string(fromBattle::BuyPayProp::id),
                       [] { PayProps::instance().buy(heart, {}); }}});
}

// Most servers tell of the goods by themselves.
TEST(Gifts, AreAskedForWhereNoServerTellsOfThem) {
    Collector bimo("untold-gifts");
    // This takes away the server's own news of goods, so the client has to ask for what the gift
    // has brought.
    bimo.servers.fault("game 8008", {});
    GameServer::instance().getVipLevelGift(5, {});
    bimo.player.seconds(5);
    EXPECT_EQ(differences(bimo.servers), "");
}

TEST(PayPropsList, DoesntCountWhenItIsOlderThanAPurchase) {
    Collector bimo("older-list");
    // The list is asked for before the purchase but arrives 3 seconds later, so it doesn't know
    // prop 10. If it replaced the client's list, the purchase would disappear.
    bimo.servers.fault("GameCopys.backProp", {.kind = standin::Fault::delay, .seconds = 3});
    PayProps::instance().fetch();
    PayProps::instance().buy(10, {});
    bimo.player.seconds(5);
    // The braces make a vector with the single element 10, not one of ten elements.
    EXPECT_EQ(GoodsList::instance().payPorpIdArr, std::vector{10});
    EXPECT_EQ(differences(bimo.servers), "");
}

}  // namespace
}  // namespace solvane
