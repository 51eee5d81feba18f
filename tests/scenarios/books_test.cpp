// Whatever a player does with goods and money, on a bad line.
#include "game/data/forging.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/gateway/resync.h"
#include "game/items/items.h"
#include "game/net/gameserver.h"
#include "scenarios/customer.h"
#include "scenarios/mishaps.h"

namespace solvane {
namespace {

// GetParam().name goes into the customer's name, so each kind of mishap plays its own scenario.
// Every entry handed to keepsBooks holds a label, the name of the answer that can go wrong and the
// call that does the deed. The deeds capture shop and weapon by reference, so both must live until
// keepsBooks returns.
TEST_P(Books, OfTheShop) {
    Customer bimo("books-shop-" + GetParam().name, unseen, 3, 5);
    bimo.setBalances(20000, 500);
    ShopManager& shop = ShopManager::instance();
    const Ref<ShopData> weapon = ShopDataList::instance().getSingleData(11, 1082);
    keepsBooks(bimo, {{"a weapon for gold", "game 3013",
                       [&] {
                           shop.buy({weapon, Currency::gold, 1}, {});
                       }},
                      {"two weapons for coins", "game 3013",
                       [&] {
                           shop.buy({weapon, Currency::paidCoin, 2}, {});
                       }},
                      {"a cart", "game 3013",
                       [&] {
                           // Filling the cart belongs to the deed itself, so a run of it always
                           // has one weapon to pay for. Were the cart filled outside, a repeated
                           // run would have nothing left to buy.
                           shop.intoShoppingCart(*weapon, Currency::gold);
                           shop.buyCart({});
                       }},
                      {"goods for VIPs", "game 3013", [&] {
                           shop.buy({ShopDataList::instance().vipData().at(0), Currency::paidCoin, 1}, {});
                       }}});
    EXPECT_TRUE(shop.shopCartArr().empty()) << "what is paid for isn't offered again";
}

TEST_P(Books, OfTheBag) {
    Customer bimo("books-bag-" + GetParam().name, unseen);
    bimo.setBalances(20000, 500);
    GameServer& game = GameServer::instance();
    // The same 20 goes into the server's account and into the client's own data. If one of them
    // were left out, the energy would differ before any deed was done.
    bimo.atServer([](standin::World&, standin::Account& account) { account.energy = 20; });
    selfData().setEnergy(20);
    const int stones = bimo.give({15, 1013, 5}), hat = bimo.give({6, 1011}), potion = bimo.give({42, 1011});
    const int gold = bimo.give({26, 1}), pack = bimo.give({25, 1021}), second = bimo.give({25, 1041});
    // The place is copied into a string, and the term below is copied too, before the first deed.
    // The deeds then don't depend on what becomes of the hat's record while answers are lost or
    // late.
    const std::string place(bimo.item(hat)->getPosName());
    bimo.player.seconds(0.5);
    // The offer is dereferenced unchecked, so the hat must have one for gold.
    const Offer term = *offerOf(*bimo.item(hat), Currency::gold);
    // This makes a deed out of an item's number. The number is captured by value because the
    // parameter is gone as soon as use returns, while the inner function runs later, inside
    // keepsBooks.
    auto use = [&](int onlyID) { return [&game, onlyID] { game.useGoods(onlyID, {}); }; };
    // The order matters: the hat must be on before it can be taken off. A sale takes two of the
    // five stones, so one sale doesn't use up the stack.
    keepsBooks(bimo, {{"a sale", "game 3004", [&] { game.sellGoods(stones, 2, {}); }},
                      {"a hat put on", "game 3005", [&] { game.setMemBody(place, true, hat); }},
                      {"a hat taken off", "game 3005", [&] { game.setMemBody(place, false, hat); }},
                      {"a longer term", "game 3007",
                       [&] {
                           game.renew({{hat, Currency::gold, term.days}}, {});
                       }},
                      {"energy", "game 3006", use(potion)},
                      {"gold", "game 3006", use(gold)},
                      {"a pack", "game 3006", use(pack)},
                      {"another pack", "game 3006", use(second)}});
}

TEST_P(Books, OfTheForge) {
    Customer bimo("books-forge-" + GetParam().name, unseen);
    bimo.setBalances(20000, 2000);
    GameServer& game = GameServer::instance();
    const int strong = bimo.give({11, 1051}), stones = bimo.give({15, 1013, 30});
    const int weapon = bimo.give({11, 1061}), luck = bimo.give({40, 1013, 30});
    const int stone = bimo.give({16, 1031}), shoes = bimo.give({2, 1041}), powder = bimo.give({20, 1021, 2});
    // The deeds build on each other: strong is strengthened first, its level then moves to weapon,
    // and the next deed moves it back. An entry put between them would change what the later ones
    // find.
    keepsBooks(bimo, {{"strength", "game 3008",
                       [&] {
                           game.strenthen(strong, {{stones, 12}}, {});
                       }},
                      {"a level moved for coins", "game 3009", [&] { game.transfer(strong, weapon, {}, {}); }},
                      {"a level moved with stones", "game 3009",
                       [&] {
                           // The way back, from weapon to strong. This time stonesOfATransfer
                           // pieces of luck are handed over, where the deed before gave an empty
                           // list.
                           game.transfer(weapon, strong, {{luck, Forging::stonesOfATransfer}}, {});
                       }},
                      {"a synthesis", "game 3010", [&] { game.onSynthesis(strong, stone, Currency::gold, {}); }},
                      {"an addition", "game 3116", [&] { game.onAddition(shoes, powder, Currency::paidCoin, {}); }}});
}

TEST(Doubt, EndsThoughAServerWontTellEverything) {
    Customer bimo("doubt");
    bimo.player.complaints.expectBadLine();
    const int stones = bimo.give({15, 1013, 5});
    // A hundred refusals outlast the 90 seconds that follow, so this one question stays without a
    // usable answer while the client tries to find out what became of the sale.
    bimo.servers.fault("GameConsortion.getConsortion", {.kind = standin::Fault::say, .body = "false", .times = 100});
    bimo.servers.fault("game 3004", {.kind = standin::Fault::drop});
    GameServer::instance().sellGoods(stones, 2, {});
    bimo.player.seconds(90);
    // The sale was done though its answer was dropped: 5 - 2 = 3. The client has had to learn that
    // by asking.
    EXPECT_EQ(bimo.owned(15, 1013), 3);
    // A second sale is answered within one second, 3 - 1 = 2. If the first were still held to be
    // open, this one would queue behind it and the count would stay at 3.
    GameServer::instance().sellGoods(stones, 1, {});
    bimo.player.seconds(1);
    EXPECT_EQ(bimo.owned(15, 1013), 2) << "the next deed of its kind must not wait for ever";
}

// What nobody has listed: mishaps that meet.
struct Mixture : Customer {
    // The complaints about a bad line are announced first, before anything can go wrong. The nine
    // stones are enough for several sales of two, and the closing second lets balances and goods
    // arrive before a test sets its faults.
    explicit Mixture(const std::string& name) : Customer(name) {
        player.complaints.expectBadLine();
        setBalances(20000, 500);
        stones = give({15, 1013, 9});
        player.seconds(1);
    }
    // Half a minute is the time that a late answer, or the asking after a lost one, has to settle.
    // A fault whose delay reaches beyond it would be compared too early, so delays in the tests
    // must be chosen with these 30 seconds in mind.
    void expectEqualBooks() {
        player.seconds(30);
        PendingChanges::instance().markStale(Holding::missions);  // buttons would have counted for them
        // The missions marked stale are fetched anew in this second; without it the comparison
        // would see the old ones.
        player.seconds(1);
        EXPECT_EQ(differences(servers), "");
    }
    // The server closes its first link to the game client. One must be open, since front() is
    // taken unchecked.
    void cutLine() {
        servers.run([](standin::Stage& stage) { stage.game.links().front()->close(); });
    }
    // It passes no callback, so nobody hears how the purchase ends; the books alone show it.
    static void buy() {
        ShopManager::instance().buy({ShopDataList::instance().getSingleData(11, 1082), Currency::gold, 1}, {});
    }
    void sell() const { GameServer::instance().sellGoods(stones, 2, {}); }
    int stones = 0;
};

// Both answers are held back for 10 seconds and the line is cut after 2, so the client loses two
// different answers at once and must find out about each.
TEST(Mixtures, TwoDeedsAreOwedWhenTheLineIsCut) {
    Mixture bimo("mixture-two");
    for (const char* answer : {"game 3013", "game 3004"})
        bimo.servers.fault(answer, {.kind = standin::Fault::delay, .seconds = 10});
    bimo.buy();
    bimo.sell();
    bimo.player.seconds(2);
    bimo.cutLine();
    bimo.expectEqualBooks();
}

// However the first one's ends: lost, or only very late.
TEST(Mixtures, TheNextOfItsKindIsAnswered) {
    // The first sale is asked at 0 and the second at 20. A delayed first answer is due at 25, so
    // it arrives while the second sale is open and before the check at 30.
    for (const auto kind : {standin::Fault::drop, standin::Fault::delay}) {
        Mixture bimo("mixture-next-" + std::to_string(kind));
        Owner seller;
        std::string heard;
        const auto sell = [&] {
            GameServer::instance().sellGoods(
                bimo.stones, 2,
                {{&seller, [&](const fromGame::SellGoods& reply) { heard += reply.sold ? "sold " : "refused "; }},
                 {&seller, [&] { heard += "lost "; }}});
        };
        bimo.servers.fault("game 3004", {.kind = kind, .seconds = 25});
        sell();
        bimo.player.seconds(20);
        sell();
        bimo.player.seconds(10);
        // Two sales share these callbacks, yet one "sold " is heard, and neither "lost " nor
        // "refused ". Both have still been carried out if the books agree.
        EXPECT_EQ(heard, "sold ");
        bimo.expectEqualBooks();
    }
}

// A refusal that comes late is taken for the answer to the next purchase.
TEST(Mixtures, NobodyPaysTwiceAfterALateRefusal) {
    Mixture bimo("mixture-refusal");
    // The count is taken beforehand, as the customer may own this weapon already; the end is
    // measured against it.
    const int owned = bimo.owned(11, 1082);
    bimo.servers.run([](standin::Stage& stage) { stage.game.refuse<toGame::Buy>(fromGame::Buy{.ret = 1}); });
    // The refusal of the purchase made at 0 arrives at 40. The next purchase is made at 35, so it
    // is open when that refusal comes.
    bimo.servers.fault("game 3013", {.kind = standin::Fault::delay, .seconds = 40});
    bimo.buy();
    bimo.player.seconds(35);
    Owner customer;
    std::string heard;
    const auto buy = [&] {
        const Ref<ShopData> weapon = ShopDataList::instance().getSingleData(11, 1082);
        ShopManager::instance().buy({weapon, Currency::gold, 1},
                                    {&customer, [&](bool bought) { heard += bought ? "yes " : "no "; }});
    };
    buy();
    // This leads to 40.1, just past the late refusal, and then the customer tries once more.
    bimo.player.seconds(5.1);
    buy();
    bimo.expectEqualBooks();
    // Two purchases carry this callback but three words are heard, so one that has said "no" can
    // speak again. Callers must not take the first "no" for the last word.
    EXPECT_EQ(heard, "no no yes ");
    // However often the customer pressed, one weapon has been added and paid for.
    EXPECT_EQ(bimo.owned(11, 1082), owned + 1);
}

TEST(Mixtures, AnAnswerIsOlderThanAnotherDeed) {
    Mixture bimo("mixture-energy");
    bimo.atServer([](standin::World&, standin::Account& account) { account.energy = 20; });
    selfData().setEnergy(20);
    const int potion = bimo.give({42, 1011});
    bimo.servers.fault("game 3052", {.kind = standin::Fault::delay, .seconds = 5});
    // The order is the point: the answer to this request is written before the potion is used but
    // arrives 5 seconds later. Taken as it stands, it would set the energy back to what it was
    // before the potion.
    GameServer::instance().sentConsumeEnergy();
    GameServer::instance().useGoods(potion, {});
    bimo.expectEqualBooks();
}

// The server tells what comes and goes by itself, too.
TEST(Mixtures, NewsOfTheBagCrossesASale) {
    Mixture bimo("mixture-news");
    const int hat = bimo.give({6, 1011}), coat = GoodsList::instance().getGoodsByPosName("coat")->onlyID;
    std::vector<GoodsRecord> uncounted;
    bimo.servers.fault("game 3004", {.kind = standin::Fault::delay, .seconds = 1});
    bimo.sell();
    GameServer::instance().sellGoods(hat, 1, {});
    bimo.player.seconds(0.3);
    bimo.atServer([&](standin::World& world, standin::Account& account) {
        // These records come without a count: the coat's amount is set to 0 and the hat's is not
        // given. The coat is copied before its strengthenExp becomes 70, so the later news is old
        // in that respect too.
        uncounted = {{.onlyID = hat, .typeID = 6, .frameID = 1011, .stutas = 1}, account.goods.at(coat)};
        uncounted.back().amount = 0;
        account.goods.at(coat).strengthenExp = 70;
        // The server has already sold two stones when it gives three more, so this news carries
        // the sale's effect ahead of the sale's delayed answer.
        world.arrived(account, {world.give(account, {15, 1013, 3}), account.goods.at(coat)});
    });
    bimo.player.frames(3);
    EXPECT_EQ(bimo.item(coat)->strengthenExp, 70);
    EXPECT_EQ(bimo.item(bimo.stones)->amount, 9 - 2 + 3) << "what is won is seen at once";
    bimo.player.seconds(2);
    // The hat has been sold by now. News that names it without a count must not bring it back, and
    // a coat with amount 0 must not vanish from the body.
    bimo.atServer([&](standin::World& world, standin::Account& account) { world.arrived(account, uncounted); });
    bimo.player.frames(3);
    EXPECT_EQ(bimo.item(hat)->onlyID, 0) << "it is sold";
    EXPECT_EQ(bimo.item(coat)->place, 1);
    bimo.expectEqualBooks();
}

TEST(Mixtures, TheAnswerComesWhenTheDialogHasGone) {
    Mixture bimo("mixture-closed");
    openShop(bimo.player);
    bimo.player.tap("btnS_buy");
    bimo.player.seconds(1);
    bimo.servers.fault("game 3013", {.kind = standin::Fault::delay, .seconds = 18});
    bimo.player.tap("buyDlg/btnS_Buy");
    // The answer is due after 18 seconds. At 16 the dialog has already given up, and the screen
    // behind it is closed too, so the answer finds none of those who asked.
    bimo.player.seconds(16);
    EXPECT_FALSE(bimo.player.see("buyDlg"));
    bimo.player.tap("btnS_close");
    bimo.expectEqualBooks();
}

// The gateway has told the new balance meanwhile.
TEST(Mixtures, TheWholeLineWaitsBehindAnAnswer) {
    // A stall holds up all that follows on the line as well. With 30.7 seconds it ends 10.7 into
    // the final wait of 30, which leaves some 19 seconds for settling. The cast to int gives the
    // two scenarios the names 20 and 30.
    for (const double seconds : {20., 30.7}) {
        Mixture bimo("mixture-stalled-" + std::to_string(static_cast<int>(seconds)));
        bimo.servers.fault("game 3013", {.kind = standin::Fault::stall, .seconds = seconds});
        bimo.buy();
        bimo.player.seconds(20);
        bimo.expectEqualBooks();
    }
}

TEST(Mixtures, AFightEndsWhileAnAnswerIsMissing) {
    Mixture bimo("mixture-fight");
    bimo.openRoom();
    bimo.player.tap("startButton");
    bimo.player.waitFor("the robot", [] { return isOn("ROBOTBATTLEFIELD"); });
    bimo.player.seconds(8);
    // The fault is set once the fight is running, and the fight is left 3 seconds after the sale,
    // while the lost answer is still being waited for.
    bimo.servers.fault("game 3004", {.kind = standin::Fault::drop});
    bimo.sell();
    bimo.player.seconds(3);
    bimo.leaveFight();
    bimo.expectEqualBooks();
}

TEST(Mixtures, TheLineIsCutWhileAllIsAskedAnew) {
    Mixture bimo("mixture-again");
    bimo.servers.fault("game 3004", {.kind = standin::Fault::refuse});
    // These are answers the client needs when it asks for everything again after the failed sale.
    // 3014 stands here twice, so its second attempt fails as well.
    for (const char* answer : {"game 3014", "game 3016", "game 3051", "game 3014"})
        bimo.servers.fault(answer, {.kind = standin::Fault::refuse});
    bimo.sell();
    bimo.expectEqualBooks();
}

TEST(Mixtures, APartOfWhatIsAskedAnewIsRefusedOrLost) {
    Mixture bimo("mixture-part");
    const int weapon = bimo.give({11, 1082});
    // The weapon is entered at the server alone. The client can learn of it by asking, so the
    // books can't agree until a repeated request gets through.
    bimo.atServer([&](standin::World&, standin::Account& account) { account.weapons = {weapon}; });
    const std::pair<const char*, standin::Fault> parts[] = {
        {"GameProps.get_fight_weapons", {.kind = standin::Fault::say, .body = "false"}},
        {"game 3114", {.kind = standin::Fault::drop}}};
    for (const auto& [answer, fault] : parts) {
        bimo.servers.fault(answer, fault);
        PendingChanges::instance().markStale(Holding::all);
        bimo.expectEqualBooks();
        // Equal books aren't enough: the client must also have stopped asking after the one
        // failure.
        EXPECT_TRUE(Resync::instance().isDone()) << "it asks for ever after " << answer;
    }
}

TEST(Mixtures, OnlyHalfOfAnAnswerComes) {
    Mixture bimo("mixture-half");
    // The half answer is to be reported in these words. What the pack held must then come from
    // another question, as the damaged answer can't tell it.
    bimo.player.complaints.expect("damaged reply about a used item");
    const int pack = bimo.give({25, 1021});
    bimo.servers.fault("game 3006", {.kind = standin::Fault::damage});
    GameServer::instance().useGoods(pack, {});
    bimo.expectEqualBooks();
}

TEST(Mixtures, AnswersAreLostWhileThePlayerEnters) {
    Mixture bimo("mixture-entry");
    // The faults are set before the logout, so they meet the questions asked on entering again.
    bimo.servers.fault("GameSignin.get_v2sign_info", {.kind = standin::Fault::say, .body = "<html>"});
    for (const char* answer : {"GameMember.getMission", "GameProps.get_fight_weapons"})
        bimo.servers.fault(answer, {.kind = standin::Fault::refuse});
    bimo.logout();
    bimo.enter("Bimo");
    bimo.expectEqualBooks();
}

TEST(Mixtures, TheAppIsAwayForAMinute) {
    for (const auto kind : {standin::Fault::drop, standin::Fault::refuse, standin::Fault::delay}) {
        Mixture bimo("mixture-away-" + std::to_string(kind));
        // Of the 60 seconds away, the delayed answer takes 40, so it arrives while the app is
        // inactive. The dropped one never does.
        bimo.servers.fault("game 3004", {.kind = kind, .seconds = 40});
        bimo.sell();
        // The app is put to sleep and woken from within the frame loop, where the client's own
        // code runs.
        FrameLoop::instance().run([] { NativeApp::instance().deactivate(); });
        bimo.player.seconds(60);
        FrameLoop::instance().run([] { NativeApp::instance().activate(); });
        bimo.expectEqualBooks();
    }
}

}  // namespace
}  // namespace solvane
