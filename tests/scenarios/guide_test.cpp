// The "go" button of every kind of mission, followed by the guide's arrow or finger alone.
#include <gtest/gtest.h>

#include "game/data/basevalues.h"
#include "game/data/pendingchanges.h"
#include "game/data/shopdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/net/battleserver.h"
#include "game/progress/guide/pointer.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/native/extension.h"
#include "scenarios/itemsway.h"
#include "scenarios/missionways.h"
#include "scenarios/socialways.h"
#include "scenarios/unionroad.h"
#include "servers/features/chat.h"
#include "servers/features/copies.h"

namespace solvane {
namespace {

// An evening whose player obeys the pointer. go() begins a mission, follow() taps what is pointed
// at, and expectFinished() asks for the end of the mission that go() noted.
struct Led : Evening {
    // He has done no mission, whatever his level.
    Led(const std::string& name, int level)
        : Evening(name, {.width = 1024, .height = 768, .package = {}, .pictures = {}}) {
        start();
        // The role is made at the server before the player enters, under the identity of this
        // device, so that entering finds it. Experience is set directly: for level 3 it is the
        // score of level 2, where level 3 begins.
        servers.run([level, device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
            standin::Account& account = stage.world.login(device);
            stage.world.giveRole(account, "Bimo", 0);
            account.exp = BaseValues::getScoreByLevel(level - 1);
        });
        enter("Bimo");
    }
    void atServer(const std::function<void(standin::Stage&, standin::Account&)>& call) {
        // The call runs at the server, and the short wait afterwards gives its messages time to
        // reach the player.
        servers.run([&](standin::Stage& stage) { call(stage, *stage.world.named("Bimo")); });
        player.seconds(0.2);
    }
    void give(standin::ItemCount item) {
        atServer([&](auto& stage, auto& bimo) { stage.world.arrived(bimo, stage.world.giveAll(bimo, item)); });
    }
    void go(int id) {
        mission_ = id;
        chooseMission(player, id);
        player.tap("goBtn");
    }
    // The guide must point at something whose name begins so.
    void expect(const std::string& control) {
        // Only the beginning of the name is compared, so "tab" also accepts a name with a number
        // behind it.
        player.waitFor(
            "the guide on " + control, [&] { return pointedAt().starts_with(control); }, 4);
        player.seconds(0.7);
        player.picture(std::to_string(mission_) + "-" + control);
    }
    // Of a list he takes the first row.
    void follow(std::initializer_list<const char*> controls) {
        for (const char* control : controls) {
            expect(control);
            auto* list = dynamic_cast<List*>(pointed());
            const Node* row = list ? list->rowAt(0) : nullptr;
            // A row is tapped in its middle, converted to coordinates of the stage. Where the
            // target is no list, or has no first row, the pointed thing itself is tapped.
            row ? player.tapAt(row->pointTo(nullptr, {row->width() / 2, row->height() / 2})) : tapPointed();
        }
    }
    // A press on what is closed is answered so; "": with nothing.
    void expectWords(const char* key, const Node& pressed) {
        // Words left from an earlier tap would otherwise be taken for the answer to this one.
        TextTip::instance().reset();
        player.tapAt(pressed.pointTo(nullptr, {pressed.width() / 2, pressed.height() / 2}));
        EXPECT_EQ(TextTip::instance().isUp() ? TextTip::instance().text() : "", *key ? LangManager::t(key) : "");
    }
    void expectFinished() {
        player.waitFor(
            "the mission's end", [this] { return mission(mission_).isFinished(); }, 20);
    }

  private:
    int mission_ = 0;
};

TEST(Ways, ANewcomerIsLedThroughShopForgeAndBag) {
    Led bimo("way-first", 3);
    bimo.go(1023);
    bimo.expect("sc");
    // Another window hides the pointer. After it is closed the way must go on from the same step.
    openMail(bimo.player);
    EXPECT_FALSE(bimo.pointer());
    closeWindow(bimo.player, "mailBox");
    bimo.follow({"sc", "tab"});
    bimo.player.seconds(1);
    bimo.player.picture("stone");
    const auto rowOfList = [&](const char* list, int row) {
        return dynamic_cast<List&>(bimo.player.waitFor(list)).rowAt(row);
    };
    // The finger is on the first of the goods, so the second one's button is closed and answers
    // with words.
    bimo.expectWords("guide11", *rowOfList("list_rect", 1)->findDeep("btnS_buy"));
    bimo.tapPointed();
    bimo.follow({"btnS_Buy", "btnS_close"});
    bimo.expectFinished();
    bimo.expect("missionBtn");

    bimo.go(1024);
    bimo.follow({"wqgf", "qiangHuaBtn", "goodsList", "forgeBtn"});
    bimo.player.seconds(2);
    bimo.follow({"exitBtn"});
    bimo.expectFinished();
    bimo.expect("missionBtn");

    // The piece to be worn must be in the bag before the mission sends him there.
    bimo.give({7, 1031});
    bimo.go(1034);
    bimo.follow({"backPackBtn"});
    bimo.expect("list");
    bimo.expectWords("guide13", bimo.player.waitFor("backpack/btnShop"));
    bimo.expectWords("", *Display::game().stage().findDeep("yxdt"));  // below the bag
    // Two taps a tenth of a second apart on the row that is pointed at. They bring no words, and
    // btnWear must still be the next step.
    for (int tap = 0; tap < 2; ++tap) {
        bimo.expectWords("", *rowOfList("backpack/list", 0));
        bimo.player.seconds(0.1);
    }
    bimo.follow({"btnWear", "btnS_close"});
    bimo.expectFinished();
    bimo.expect("missionBtn");
}

TEST(Ways, ToAnItemTheUnionsAndTheTopUp) {
    Led bimo("way-town", 13);
    bimo.give({26, 1});
    bimo.go(2010);
    bimo.follow({"backPackBtn", "tab2", "item", "btnUse"});
    bimo.expectFinished();
    bimo.player.tap("backpack/btnS_close");

    bimo.go(1105);
    bimo.follow({"gh"});
    bimo.player.seconds(2);
    bimo.player.picture("unions");
    EXPECT_TRUE(isOn("SHOW_UINON"));
    // The way ends at the unions' door: there the pointer is gone, and the choice is his.
    EXPECT_FALSE(bimo.pointer());
    leaveUnion(bimo.player);

    bimo.go(1109);  // goods to be brought: the way there is told, not shown
    bimo.player.seconds(0.5);
    // The expected words are the item's own description from the catalogue.
    EXPECT_TRUE(bimo.player.reads(ShopDataList::instance().getSingleData(34, 1011)->dec));

    bimo.go(2070);
    bimo.player.seconds(1.5);
    bimo.player.picture("topup");
    EXPECT_FALSE(bimo.pointer());
}

TEST(Ways, ToAFriendAProposalAndAWedding) {
    Led bimo("way-love", 13);
    Player& player = bimo.player;
    player.tap("menuBtn");                                                   // folds the menu, which the way unfolds
    FrameLoop::instance().run([] { MainMenu::instance().onMissionBtn(); });  // as the activity page does
    bimo.go(1101);
    bimo.follow({"friendBtn", "onlineBtn"});
    // An empty name matches whatever is pointed at, so this line just lets things settle and takes
    // a picture.
    bimo.expect("");
    std::uint32_t girl = 0;
    bimo.atServer([&](standin::Stage& stage, auto&) {
        for (std::uint32_t mid : stage.features.get<standin::ChatRules>().regulars()) {
            // Takes the first regular whose sex differs from Bimo's 0, since the proposal below
            // needs a bride.
            if (girl == 0 && stage.world.find(mid)->babySex != 0) girl = mid;
        }
    });
    player.tap(rowOf(girl));
    player.seconds(0.7);
    player.picture("offer");
    player.tap("playerActions/btn2");
    player.seconds(1);
    player.picture("added");
    closeWindow(player, "friends");
    chooseMission(player, 1101);
    bimo.expectFinished();

    // Given before the proposal begins, whose way leads on to the chooser and okBtn.
    bimo.give({36, 1071});
    bimo.go(1113);
    bimo.follow({"jh", "popBtn", "chooseBtn"});
    player.seconds(0.7);
    player.picture("chooser");
    player.tap(rowOf(girl));
    bimo.follow({"okBtn"});
    bimo.expectFinished();
    closeWeddingHall(player);

    // With 99 coins okBtn is answered by a question, and the finger must not stay on behind it.
    bimo.atServer([](auto&, auto& account) { account.coin = 99; });
    bimo.go(1114);
    bimo.follow({"jh", "weddingBtn", "rightBtn", "okBtn"});
    player.waitFor("btnYes");
    EXPECT_FALSE(bimo.pointer());
}

TEST(Ways, FromARoomToCopiesLobbyAndTower) {
    Led bimo("way-room", 13);
    bimo.openRoom();
    bimo.go(1107);
    bimo.expect("startButton");
    bimo.atServer([](standin::Stage& stage, standin::Account& account) {
        // Stars for the first nine copies, set before mission 1111, whose way ends at btnStart1.
        for (int first = 1; first <= 9; ++first) stage.features.get<standin::CopyRules>().stars(account)[first] = 3;
        account.friends.push_back(stage.world.create("Ani", 1, 0).mid);
    });
    bimo.go(1111);
    bimo.follow({"tkzc"});
    // The way led out of the room, so the connection to the battle server must have ended with it.
    EXPECT_FALSE(BattleServer::instance().isConnect());
    bimo.expect("btnStart1");  // for heroes
    bimo.player.tapAt({200, 100});
    bimo.go(1108);
    bimo.expect("yxdt");
    bimo.go(1112);
    bimo.follow({"wjt", "fightBtn"});
}

TEST(Ways, TheFingerLetsGoOfWhoHasNoEnergy) {
    Led bimo("way-tired", 4);
    // Without energy the level cannot be entered, though the guide leads up to its door.
    bimo.atServer([](auto&, auto& account) { account.energy = 0; });
    bimo.go(1055);
    bimo.follow({"mwsl", "tkzc", "btnStart"});
    bimo.expect("loadoutBtn");
    bimo.expectWords("guide17", bimo.player.waitFor("level1-1"));  // not yet
    bimo.follow({"loadoutBtn"});
    bimo.player.tap("BtSkillDlg/btnS_close");
    bimo.follow({"level1-1"});
    bimo.player.seconds(1);
    bimo.player.tap("lessPowerDlg/cancel");
    bimo.player.seconds(1);
    bimo.player.picture("refused");
    // After the refusal the finger lets go. Both taps on returnBtn must work, where a guide still
    // in force would hold him.
    bimo.player.tap("returnBtn");
    bimo.player.waitFor("the hub", [] { return isOn("COPYGAME"); });
    bimo.player.tap("returnBtn");
    bimo.player.waitFor("the hall", [] { return isOn("HALL"); });
}

TEST(Ways, TheFingerFindsAMenuThatIsFoldedAway) {
    Led bimo("way-folded", 3);
    bimo.player.tap("menuBtn");
    bimo.player.seconds(1);
    // Going to the shop and back builds the hall anew with the menu folded, and the finger must
    // then begin at menuBtn.
    openShop(bimo.player);
    leaveShop(bimo.player);
    bimo.expect("menuBtn");
    for (int i = 0; i < 2; ++i) {  // the second time it folds the menu, too
        bimo.player.tapTwice("menuBtn");
        bimo.expect("missionBtn");
    }
}

TEST(Ways, WhoCannotPayIsShownTheWayOut) {
    Led bimo("way-poor", 3);
    const auto setCoins = [&](int coins) {
        bimo.atServer([coins](auto&, auto& account) { account.coin = coins; });
        // A change at the server alone would go unnoticed. Marking the balances stale makes the
        // player read them again, within the second that follows.
        FrameLoop::instance().run([] { PendingChanges::instance().markStale(Holding::balances); });
        bimo.player.seconds(1);
    };
    bimo.go(1023);
    bimo.follow({"sc", "tab"});
    bimo.player.seconds(1);
    bimo.tapPointed();
    // The purchase is refused although he can pay. After one refusal the finger stays on btnS_Buy
    // for another try.
    bimo.servers.run([](standin::Stage& stage) { stage.game.refuse<toGame::Buy>(fromGame::Buy{.ret = 1}); });
    bimo.follow({"btnS_Buy"});
    bimo.expect("btnS_Buy");  // once may be the line
    setCoins(0);              // spent on another device
    bimo.tapPointed();
    bimo.player.seconds(1);
    bimo.player.tap("btnNo");
    // Reading the same empty purse again must not send the finger back to btnS_Buy; it stays on
    // the way out.
    setCoins(0);  // nothing new
    bimo.expect("btnS_Close");
    setCoins(20);  // he has topped up
    bimo.follow({"btnS_Buy", "btnS_close"});
    bimo.expect("missionBtn");
}

TEST(Ways, TheFingerStaysWithWhoIsInvitedToARoomThatHasGone) {
    Led bimo("way-gone", 3);
    // Sends an invitation over Bimo's own line and accepts it. The room does not exist, so he must
    // end up where he was, with the finger on the same step.
    const auto accept = [&] {
        bimo.atServer([](standin::Stage& stage, auto& account) {
            stage.game.linkOf(&account)->send(
                fromGame::InvitedToFight{1, 77, 1, stage.game.servers.front().serverID, "Ani", ""});
        });
        bimo.player.tap("btnYes");
    };
    accept();
    bimo.expect("missionBtn");
    bimo.go(1023);
    bimo.follow({"sc"});
    bimo.expect("tab");
    accept();
    bimo.follow({"tab"});
    // Here the finger is up but pointed() finds nothing under it, so a named control cannot be
    // waited for.
    bimo.player.waitFor("the finger on the first of the goods", [&] { return bimo.pointer() && !bimo.pointed(); });
    // This time the line to the battle server drops. While the overlay waits for it the finger
    // must be hidden, which is checked half a second in.
    bimo.servers.fault("battle 1", {.kind = standin::Fault::drop});
    accept();
    bimo.player.seconds(0.5);
    EXPECT_TRUE(LoadingOverlay::instance().isShow());
    EXPECT_FALSE(bimo.pointer());
}

}  // namespace
}  // namespace solvane
