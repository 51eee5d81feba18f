// Whoever has exactly what something costs gets it, and nobody who has one less. Goods for coins, the forge and
// weddings have tests of their own for that.
#include <gtest/gtest.h>

#include <set>

#include "game/data/currency.h"
#include "game/data/shopdatalist.h"
#include "game/data/uniontables.h"
#include "game/items/items.h"
#include "game/social/chat/chatsender.h"
#include "scenarios/customer.h"
#include "scenarios/socialways.h"
#include "scenarios/teamway.h"
#include "scenarios/unionist.h"
#include "servers/features/chat.h"
#include "servers/features/tower.h"

namespace solvane {
namespace {

using standin::TowerRules;

// The balance that a price is taken from. Gold and coins are compared at the server and in the
// client, energy at the server alone.
enum class Purse { gold, coins, energy };

// One thing to pay for, as data for Buyer::visit. There open runs once, pay twice and close once,
// so pay must work again from wherever a refused attempt leaves the screen.
struct Door {
    const char* name;
    Purse purse;
    std::int64_t price;
    std::string answer;  // that only a player who can pay asks for
    std::function<void()> open, pay, close;
};

// A customer who tries a Door with one less than its price and then with exactly the price. The
// hook set in the constructor notes what the server is about to answer, and visit compares these
// notes with the balances. The hook keeps a pointer to this object, so the Buyer must outlive its
// use.
struct Buyer : Customer {
    explicit Buyer(const std::string& name) : Customer(name) {
        servers.run([this](standin::Stage& stage) {
            stage.faults.otherwise = [this](const std::string& what, std::uint32_t) {
                answers.insert(what);
                return std::nullopt;
            };
        });
    }
    template <class M>
    static std::string of(const char* server) {
        // The brackets make a std::string first, since two plain character pointers can't be
        // added. For "game" and an id of 7 the result is "game 7", the form in which answers are
        // looked up.
        return server + (" " + std::to_string(M::id));
    }
    // Writes the balance on both sides, so that client and server judge the purchase by the same
    // amount. Energy is set at the server alone.
    void set(Purse purse, std::int64_t amount) {
        atServer([&](standin::World&, standin::Account& account) {
            if (purse == Purse::gold) account.gold = amount;
            if (purse == Purse::coins) account.coin = amount;
            if (purse == Purse::energy) account.energy = static_cast<int>(amount);
        });
        if (purse == Purse::gold) AccountData::instance().setGameGold(amount);
        if (purse == Purse::coins) AccountData::instance().setKestuCoin(amount);
    }
    std::int64_t left(Purse purse) {
        std::int64_t amount = 0;
        atServer([&](standin::World&, standin::Account& account) {
            amount = purse == Purse::gold ? account.gold : purse == Purse::coins ? account.coin : account.energy;
        });
        return amount;
    }
    // Empty for energy, which makes the client's check in visit pass at once through value_or.
    static std::optional<std::int64_t> known(Purse purse) {
        if (purse == Purse::energy) return std::nullopt;
        return purse == Purse::gold ? gold() : coins();
    }
    void sayYes() {
        player.waitFor("btnYes");
        player.seconds(0.4);
        player.tap("btnYes");
    }
    void visit(const Door& door) {
        SCOPED_TRACE(door.name);
        door.open();
        // The poor attempt comes first, as the successful one may change the scene, for instance
        // by founding a union. With a price of 3 the amounts are 2 and 3, and what must remain is
        // 2 and then 0.
        for (const std::int64_t amount : {door.price - 1, door.price}) {
            const bool isEnough = amount == door.price;
            set(door.purse, amount);
            // Cleared just before paying, so that an answer from opening the door or from the poor
            // attempt can't pass for this one.
            answers.clear();
            door.pay();
            // The refused case expects an answer to be absent, which means something only after
            // there was time for it to arrive.
            player.seconds(1);
            EXPECT_EQ(answers.contains(door.answer), isEnough) << amount;
            const std::int64_t rest = isEnough ? 0 : amount;
            // The server's balance is awaited first, then the client's, which may lag behind it.
            // An unchanged balance satisfies both at once when the purchase is refused.
            player.waitFor("the price to be paid", [&] { return left(door.purse) == rest; });
            player.waitFor("the player to know it", [&] { return known(door.purse).value_or(rest) == rest; });
            if (player.see("btnNo")) player.tap("btnNo");  // the offer to raise the balance
            player.seconds(0.5);
        }
        door.close();
    }
    // Names noted since the last clear. As a set, it tells whether an answer was asked for, not
    // how often.
    std::set<std::string> answers;
};

TEST(Prices, AreHadByWhoeverHasJustEnough) {
    Buyer bimo("prices");
    Player& player = bimo.player;
    std::uint32_t friendly = 0;
    bimo.servers.run([&](standin::Stage& stage) {
        // The letter below needs a friend to be addressed to, and its recipient is picked by this
        // id in the list.
        const std::uint32_t regular = stage.features.get<standin::ChatRules>().regulars().front();
        stage.world.named("Bimo")->friends = {regular};
        friendly = regular;
        // Five floors lie between floor 0 and peak 5, which is where the 5 in the price of the
        // flight comes from. The two must change together.
        stage.features.get<TowerRules>().climber(*stage.world.named("Bimo")) = {.floor = 0, .peak = 5};
    });
    resetMyFriendsList();
    const auto tap = [&](const char* path) { return [&player, path] { player.tap(path); }; };
    const auto nothing = [] {};
    const auto found = [&](const char* button) {
        return [&player, button] {
            // After a refusal the form may still be open, so the room is entered only when it
            // isn't. The name is typed afresh for both attempts.
            if (!player.see("createUnionLayOut")) openRoom(player, founding);
            retype(player, "createUnionLayOut/unionNameTF", "Rajin");
            player.tap(button);
        };
    };
    const auto leaveTheUnion = [&] {
        leaveUnion(player);
        bimo.servers.run([](standin::Stage& stage) {
            standin::UnionRules& unions = unionsOf(stage);
            // The next door founds a union named Rajin too, so this one is taken out of the
            // server's table. int{} copies the id, so the key given to erase doesn't live in the
            // entry being erased.
            unions.all().erase(int{unions.unionOf(*stage.world.named("Bimo"))->cid});
        });
    };
    // The order matters. The flight opens the tower and leaves it open for the two doors after it,
    // and the last of these closes it. Both unions share one answer name, which works because
    // answers is cleared before each payment.
    const Door doors[] = {
        {"goods", Purse::gold, offerOf(*ShopDataList::instance().getSingleData(42, 1011), Currency::gold)->price,
         Buyer::of<fromGame::Buy>("game"),
         [] {
             // The currency is chosen before the dialog is shown, to agree with the gold price of
             // this door.
             ShopManager::instance().buyType = Currency::gold;
             ShopManager::instance().showBuyDlgByTypeID(42, 1011);
         },
         tap("btnS_Buy"), nothing},
        {"a line to the world", Purse::gold, ChatSender::LOUDER_COIN, Buyer::of<fromGame::LoudSpeaker>("game"),
         [&] {
             openChat(player);
             player.tap("tabBar1");
         },
         [&] {
             sayInChat(player, "halo");
             player.seconds(0.4);
             player.tryTap("btnYes");
         },
         [&] { closeWindow(player, "chatRoom"); }},
        {"a letter", Purse::gold, toGame::SendMail::postage, Buyer::of<fromGame::SendMail>("game"),
         [&] {
             // The letter is filled in once here, while pay just taps send. The text must
             // therefore survive the refused attempt.
             openMail(player);
             player.tap("btnS_send");
             player.tap("sendMailView/friendName_tf");
             player.tap(rowOf(friendly));
             player.type("titleInput", "Halo");
             player.type("contentInput", "Apa kabar?");
         },
         tap("btnS_sendMail"), [&] { closeWindow(player, "mailBox"); }},
        {"a union for gold", Purse::gold, UnionFounding::COIN, "GameConsortion.createConsortion",
         [&] { enterUnion(player); }, found("btnS_createByCoinBtn"), leaveTheUnion},
        {"a union for coins", Purse::coins, UnionFounding::BY_COIN, "GameConsortion.createConsortion",
         [&] { enterUnion(player); }, found("btnS_createByBYCoinBtn"), leaveTheUnion},
        {"a flight up the tower", Purse::coins, 5 * TowerRules::coinsOfAFloor, Buyer::of<fromCopy::FlyToTop>("copy"),
         [&] { openTower(player); },
         [&] {
             player.tap("flyBtn");
             bimo.sayYes();
         },
         nothing},
        {"a try in the tower", Purse::coins, TowerRules::coinsOfATry, Buyer::of<fromCopy::TowerBuyTime>("copy"),
         nothing,
         [&] {
             player.tap("addBtn");
             bimo.sayYes();
         },
         nothing},
        {"life in the tower", Purse::coins, TowerRules::coinsOfARelive, Buyer::of<fromCopy::TowerRelive>("copy"),
         [&] {},
         [&] {
             // The floor is entered unless a fight is already on, so the second attempt can go on
             // in the world of the first.
             if (!isOn("ENDLESSTOWERWORLD")) enterTowerFloor(player);
             auto& world = dynamic_cast<MonsterWorld&>(*Navigator::instance().activeScreen());
             player.waitFor(
                 "the own turn", [&] { return world.localController()->isCtrl(); }, 60);
             // Setting the own hit points to 0 on the own turn brings up the question that sayYes
             // answers. It runs inside the frame loop, like the game's own code.
             FrameLoop::instance().run([&] { world.localController()->setHp(0); });
             bimo.sayYes();
         },
         [&] {
             bimo.leaveFight("ENDLESSTOWER");
             player.tap("btnS_close");
         }},
        {"a boss for a team", Purse::energy, 3, Buyer::of<fromCopy::StartGame>("copy"),
         [&] {
             openCopyHub(player);
             openTeamList(player, spiderCity);
             createTeamRoom(player);
         },
         [&] {
             player.tap("btnS_fight");
             player.seconds(1);
             // With too little energy a dialog may stand in the way. Cancelling it keeps the team
             // room usable for the attempt with exactly 3.
             if (player.see("lessPowerDlg")) player.tap("lessPowerDlg/cancel");
         },
         nothing},
    };
    // One Buyer goes through the doors in a single session, so whatever a door leaves open or
    // changes is what the next one finds.
    for (const Door& door : doors) bimo.visit(door);
}

}  // namespace
}  // namespace solvane
