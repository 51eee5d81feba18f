// What lies around the screens: settings, sounds, purse, the app's life in the background, the shapes of screens.
#include "game/ui/settings.h"

#include <gtest/gtest.h>

#include "app/game.h"
#include "game/battlefield/hooks.h"
#include "game/data/accountdata.h"
#include "game/data/copylist.h"
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/resync.h"
#include "game/net/battleserver.h"
#include "game/net/messages/directory.h"
#include "game/net/messages/goods.h"
#include "game/net/servermanager.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/base/log.h"
#include "platform/native/alert.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

// No channel, a stopped one and one at a volume of 0.9 or less all count as silence. Music that is
// still fading in at 0.5 therefore gives false.
bool musicPlays() {
    const Channel* music = SoundManager::instance().bgChannel();
    return music && music->playing() && music->volume() > 0.9;
}

TEST(Settings, MusicStaysAsItWasSetAndFeedbackArrives) {
    Evening evening("settings");
    Player& player = evening.player;
    evening.start();
    // The login screen is silent; music belongs to the game, so it is asked for again after the
    // entry.
    EXPECT_FALSE(musicPlays());
    evening.enter("Bimo");
    EXPECT_TRUE(musicPlays());

    player.tap("setBtn");
    player.seconds(1);
    player.tap("bgSound");
    player.seconds(1);
    player.picture("silent");
    EXPECT_FALSE(musicPlays());
    player.tap("helpBtn");
    player.seconds(1);
    player.picture("help");
    player.tap("closeBtn2");
    player.seconds(1);

    player.tap("suggestionBtn");
    player.seconds(1);
    // Nothing has been typed yet, so the form must answer with a request for content.
    player.tap("submit");
    player.seconds(0.3);
    EXPECT_TRUE(player.reads(LangManager::t("entercontent")));
    player.picture("feedback");
    // Keeps the last logged line that names the feedback call. If it is still empty below, no such
    // call was logged.
    std::string sent;
    addLogSink([&](LogLevel, std::string_view, std::string_view line) {
        if (line.find("GameMember.feedback") != std::string_view::npos) sent = line;
    });
    player.type("suggestionText", "abc");
    player.tap("submit");
    player.waitFor("the thanks", [&] { return player.reads(LangManager::t("feedBackTip")); });
    EXPECT_NE(sent.find(R"([42,"bug","abc"])"), std::string::npos) << sent;
    player.tap("closeBtn");
    player.seconds(1);

    // A later start under the same name and on the same servers: the music has to be off still, as
    // the first client left it. The role exists by now, so enter() needs no name.
    Evening next("settings", evening, {.again = true});
    next.start();
    next.enter("");
    EXPECT_FALSE(musicPlays());
    next.player.tap("setBtn");
    next.player.seconds(1);
    // The same button that silenced the music brings it back, so the setting isn't stuck after the
    // new start.
    next.player.tap("bgSound");
    next.player.seconds(1);
    EXPECT_TRUE(musicPlays());
}

// Each line in turn breaks while the player is busy with something else, or has asked for a trifle.
TEST(Settings, NobodyIsLoggedOutByWhatHeDidntWaitFor) {
    // The two editions differ in what the settings offer: a feedback form in 3, and in 1 a form
    // for the identity.
    for (int edition : {3, 1}) {
        SCOPED_TRACE(edition);
        Evening evening("trifles-" + std::to_string(edition), {}, edition);
        Player& player = evening.player;
        player.complaints.expectBadLine();
        auto lose = [&](std::initializer_list<const char*> answers) {
            for (const char* answer : answers) evening.servers.fault(answer, {.kind = standin::Fault::refuse});
        };
        // The key is built from the message's own id, so that it follows if the number changes.
        const std::string vip = "game " + std::to_string(fromGame::VipLevel::id);
        // Dropped, not refused: the client hears nothing at all, while the calls below get a
        // refusal. All of it is arranged before the start, so that requests on the way in are
        // struck too.
        evening.servers.fault(vip, {.kind = standin::Fault::drop});
        lose({"GameMember.mobileUpdate", "GameMember.getNotice", "GameSignin.get_v2sign_info",
              "GameMember.getIndulgeInfo", "GameMember.feedback", "GameMember.indulgeCheck"});
        evening.start();
        evening.enter("Bimo");
        player.seconds(20);
        // Twenty seconds give the failures time to come in. None of them may raise a toast or lead
        // out of the hall.
        EXPECT_TRUE(isOn("HALL") && !TextTip::instance().isUp()) << player.texts();

        player.tap("setBtn");
        player.seconds(1);
        if (edition == 3) {
            player.tap("suggestionBtn");
            player.seconds(1);
            player.type("suggestionText", "abc");
            player.tap("submit");
            // The feedback is refused, but the form closes all the same and no toast tells of it.
            player.waitFor("the form to go", [&] { return !player.see("suggestionText"); });
            EXPECT_FALSE(TextTip::instance().isUp());
        } else {
            player.tap("btnCertificate");  // counts as a minor
            player.seconds(1);
            player.type("identityNumber", "1234");
            player.type("identityName", "abc");
            player.tap("btnCommit");
            // Here the player has asked for something and waits, so a word is due. Still it
            // mustn't end the session, which the check below covers for both editions.
            player.waitFor("a word", [&] { return player.reads(LangManager::t("inputError")); });
        }
        player.seconds(1);
        EXPECT_TRUE(isOn("HALL"));
    }
}

TEST(Settings, TheAppIsSilentInTheBackground) {
    Evening evening("background");
    evening.start();
    // Away and back before there is any music; this mustn't keep it from starting in the hall.
    NativeApp::instance().deactivate();
    NativeApp::instance().activate();
    evening.enter("Bimo");
    SoundManager& sound = SoundManager::instance();
    // Sound and music are separate: at the end the music is back, and the sounds must still be
    // off.
    sound.setSoundSwitch(false);
    NativeApp::instance().deactivate();
    // A second call on purpose. If each call noted the state to return to, this one would note the
    // silence, and activate() would bring back nothing.
    NativeApp::instance().deactivate();
    evening.player.seconds(1);
    EXPECT_FALSE(musicPlays());
    // Music that is asked for in the background stays unheard, and is heard after activate().
    sound.playBgSound("Music 12");  // a fight that is decided meanwhile
    evening.player.seconds(1);
    EXPECT_FALSE(musicPlays());
    NativeApp::instance().activate();
    evening.player.seconds(1);
    EXPECT_TRUE(musicPlays());
    EXPECT_FALSE(sound.soundSwitch());

    evening.logout();
    evening.player.seconds(1);
    // After a logout there is no music to return to, so coming back mustn't start any.
    NativeApp::instance().deactivate();
    NativeApp::instance().activate();
    EXPECT_FALSE(musicPlays()) << "behind the login screen";
}

TEST(Settings, TheGatewayTellsOfCoinsAndANewerApp) {
    // Keeps the amounts that are reported for action 112 and lets other reports pass unheeded.
    struct Missions : MissionReport {
        void report(int action, int amount, int, int) override {
            if (action == 112) bought.push_back(amount);
        }
        std::vector<int> bought;
    };
    Evening evening("purse");
    Player& player = evening.player;
    // Makes a notice of twenty numbered lines. It is set before the login, since the client shows
    // it on arrival.
    evening.servers.run([](standin::Stage& stage) {
        for (int i = 1; i <= 20; ++i) stage.gateway.notice += std::to_string(i) + ". Selamat datang di kebun!\n";
    });
    evening.start();
    evening.enter("Bimo");
    player.picture("notice");
    player.tap("btn_sure");
    player.seconds(1);
    // The client owns the object from here on; the reference serves to read `bought` later.
    auto& missions = player.client.use<MissionReport>(std::make_unique<Missions>());
    const std::int64_t before = AccountData::instance().kestuCoin();
    // Changes the coins on the servers only and tells the client nothing. Within 15.5 seconds it
    // has to find out by asking.
    auto give = [&](std::int64_t coins) {
        evening.servers.run([&](standin::Stage& stage) { stage.world.named("Bimo")->coin = coins; });
        player.seconds(15.5);
        EXPECT_EQ(AccountData::instance().kestuCoin(), coins);
    };
    give(before + 100);
    EXPECT_TRUE(player.reads(std::to_string(before + 100)));
    give(before - 5);
    // From 50 coins, the two calls lead to 150 and then 45. The rise is reported as 100, the fall
    // not at all.
    EXPECT_EQ(missions.bought, std::vector<int>{100});

    // The offer of a newer app is repeated for up to 100 answers, so that the client hears it
    // again after the player has declined.
    evening.servers.fault(
        "GameMember.mobileUpdate",
        {.kind = standin::Fault::say,
         .body = R"({"ret":0,"kestuCoin":7,"update":1,"updateMsg":"Versi baru!","updateUrl":"http://x.example/"})",
         .times = 100});
    player.seconds(15.5);
    player.picture("newer");
    player.tapText(LangManager::t("no"));
    // Whoever says no mustn't be sent to the address.
    EXPECT_TRUE(player.device->opened.empty());
    // Twice the wait that brought the first alert: the offer has come again by now, but mustn't be
    // shown again. The same holds after the new login below.
    player.seconds(31);
    EXPECT_FALSE(alertIsUp());
    evening.logout();
    evening.enter("");
    player.seconds(16);
    EXPECT_FALSE(alertIsUp());
    EXPECT_FALSE(player.see("btn_sure")) << "a second notice";
}

TEST(Settings, TheGameServerKnowsWhereThePlayerIs) {
    Evening evening("places");
    Player& player = evening.player;
    std::string places;
    // Of each line about a place, only what follows its last colon is kept, together with the
    // colon. So a line that ends in :1 adds :1.
    addLogSink([&](LogLevel, std::string_view category, std::string_view line) {
        if (category == "Game" && line.find("]: IN_") != std::string_view::npos) places += line.substr(line.rfind(':'));
    });
    evening.start();
    evening.enter("Bimo");
    for (auto [building, screen, back] :
         {std::tuple{"mrt", "RANK", "btnS_back"}, {"yxdt", "SHOW_BT_HALL", "backBtn"}}) {
        player.tap(building);
        player.waitFor(screen, [screen = screen] { return isOn(screen); });
        player.seconds(1);
        player.tap(back);
        player.waitFor("the hall", [] { return isOn("HALL"); });
    }
    // One entry for the arrival in the hall, then a 0 for leaving it and a 1 for coming back, for
    // each of the two buildings: 1 + 2 × 2 = 5.
    EXPECT_EQ(places, ":1:0:1:0:1");
}

// With stand-ins for the screens: what counts is the way from one to the next.
TEST(Settings, LeavingAFightGoesWhereItCameFrom) {
    Evening evening("ways", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo");
    // `next` is what has to be heard: the name of an event, the id of the screen that is opened,
    // or the word that the signal's handler writes. `city` goes into cpid, and `rank` says whether
    // it is a rank fight.
    struct Case {
        const char* screen;
        int city;
        bool rank;
        const char* next;
    };
    // The same screen stands here more than once where the way depends on more than its id:
    // ROBOTBATTLEFIELD leads to exit or, in a rank fight, to showRank, while BATTLEFIELD keeps to
    // exit even then.
    const Case cases[] = {
        {"BATTLEFIELD", 0, true, "exit"},          {"ROBOTBATTLEFIELD", 0, false, "exit"},
        {"ROBOTBATTLEFIELD", 0, true, "showRank"}, {"ROBOT_2VS2_BATTLEFIELD", 0, false, "exit"},
        {"COPYGAMEWORLD", 1, false, "SKYCITY"},    {"COPYGAMEWORLD", 3, false, "SPRITECITY"},
        {"ZHUNHUANGWORLD", 2, false, "TEAMLIST"},  {"LEIENTWORLD", 3, false, "TEAMLIST"},
        {"ENDLESSTOWERWORLD", 0, false, "tower"},  {"FRESHGAMEWORLD", 0, false, "complete"},
        {"UNIONBOSSWORLD", 0, false, "complete"},
    };
    Navigator& navigator = Navigator::instance();
    std::string heard;
    Owner owner;
    // The tower is left by a signal of the dialog and not by an event of the screen, so it gets a
    // word of its own.
    GameConfigDlg::exitSignal().add(&owner, [&] { heard = "tower"; });
    for (const char* next : {"TEAMLIST", "SKYCITY", "SPRITECITY"}) {
        // The function runs when the navigator makes the screen, so `heard` tells which one was
        // opened.
        navigator.add(next, [&, next] {
            heard = next;
            return make<Screen>();
        });
    }
    for (const Case& c : cases) {
        SCOPED_TRACE(c.screen);
        navigator.clear();
        navigator.add(c.screen, [] { return make<Screen>(); });
        navigator.show(c.screen);
        for (const char* event : {"exit", "showRank", "complete"}) {
            // `event` is captured by value, as the handler runs long after the loop has moved on.
            navigator.activeScreen()->on(event).add(&owner, [&, event] { heard = event; });
        }
        CopyList::instance().currentCopyData = make<CopyDetailData>();
        CopyList::instance().currentCopyData->cpid = c.city;
        FightKind::instance().isRankFight = c.rank;
        // Another player from the fight, who has to be forgotten once it is left; the last check
        // of the round looks for 77.
        PlayerDataList::instance().addPlayer({.mid = 77, .charInfo = "{}"});
        // Holds for the three ids that end so, among them ROBOT_2VS2_BATTLEFIELD. Only with a
        // connection that is really up does the check that it is closed afterwards prove
        // something.
        if (std::string_view(c.screen).ends_with("BATTLEFIELD")) {
            ServerManager::instance().connectServer({}, {});
            evening.player.waitFor("the battle server", [] { return BattleServer::instance().isConnect(); });
        }
        // Forgets whatever the preparations have set off, so that only the way out is heard.
        heard.clear();
        auto dialog = make<GameConfigDlg>(true);
        dialog->open();
        evening.player.seconds(1);
        evening.player.tap("suggestionBtn");
        evening.player.seconds(0.5);
        EXPECT_EQ(heard, c.next);
        EXPECT_FALSE(BattleServer::instance().isConnect());
        EXPECT_FALSE(dialog->parent());
        EXPECT_FALSE(PlayerDataList::instance().getDataByUID(77));
    }

    navigator.clear();
    navigator.show("ZHUNHUANGWORLD");
    make<GameConfigDlg>(true)->open();
    evening.player.seconds(1);
    evening.player.tap("suggestionBtn");
    // Falls between the touch and the change of screen that follows from it. From this fight the
    // way leads to TEAMLIST, and it mustn't open any more: the active id stays empty.
    navigator.clear();  // a log-out
    evening.player.seconds(0.5);
    EXPECT_EQ(navigator.activeId(), "");
}

// An item that has expired on the body lies in the bag after the login; the server takes it off, too. Rentals are heard
// of at any time.
TEST(Settings, GoodsFollowTheServer) {
    Evening evening("goods");
    evening.start();
    evening.enter("Bimo");
    GoodsList& list = GoodsList::instance();
    int item = 0, worn = 0;
    // The second round goes through it again in the same client, to show that nothing of the first
    // one stands in the way.
    for (const bool isAgain : {false, true}) {
        SCOPED_TRACE(isAgain);
        if (isAgain) list.isBodyExpiration(item);  // it has been renewed
        evening.servers.run([&](standin::Stage& stage) {
            standin::Account& bimo = *stage.world.named("Bimo");
            // Read anew in each round, since the first one has taken an item off: with 5 worn at
            // first, the second round starts from 4 and expects 3.
            worn = static_cast<int>(bimo.worn.size());
            item = bimo.worn.begin()->second;
            // Changed on the servers only. The client learns of it through the logout and the new
            // login.
            bimo.goods[item].stutas = 0;
        });
        evening.logout();
        evening.enter("");
        EXPECT_EQ(list.getGoodsByOnlyID(item)->place, 0);
        // Exactly one, in the second round too: the item of the first mustn't be listed any more.
        EXPECT_EQ(list.inBodyExpiration.size(), 1u);
        EXPECT_TRUE(evening.player.reads(LangManager::t("wornExpired"))) << "it has waited for the end of the cover";
        EXPECT_EQ(static_cast<int>(list.getEquipment(1).size()), worn - 1);
        // The client's list could be right by itself, so the server's account is counted as well.
        evening.servers.run([&](standin::Stage& stage) {
            EXPECT_EQ(static_cast<int>(stage.world.named("Bimo")->worn.size()), worn - 1);
        });
    }
}

// What the server leaves on the body, or hasn't heard of, is no reason to read the bag for ever.
TEST(Settings, AServerThatTakesNothingOffIsntAskedWithoutEnd) {
    Evening evening("stuck", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo");
    evening.servers.run([](standin::Stage& stage) {
        standin::Account& bimo = *stage.world.named("Bimo");
        // A key can't be changed inside the map. extract() takes the whole entry out, so that it
        // can go back under another name.
        auto coat = bimo.worn.extract("coat");
        bimo.goods.at(coat.mapped()).stutas = 0;
        coat.key() = "Coat";  // by this name nobody takes it off
        bimo.worn.insert(std::move(coat));
    });
    evening.logout();
    evening.player.complaints.expectBadLine();
    // Requests to change what is worn are refused as well, so the client can't bring the server to
    // agree with it.
    evening.servers.fault("game " + std::to_string(fromGame::WearGoods::id), {.kind = standin::Fault::refuse});
    evening.enter("");
    // Each round needs the reading to come to an end; a client that asked for ever would let the
    // wait run out. Marking everything stale then raises the doubt anew.
    for (int doubt = 0; doubt < 2; ++doubt) {
        evening.player.seconds(5);
        evening.player.waitFor("the truth", [] { return Resync::instance().isDone(); });
        PendingChanges::instance().markStale(Holding::all);
    }
}

TEST(Settings, ScreensOfAllShapesShowTheirButtons) {
    // Only the width differs between the two shapes, so only the left and right edges are checked.
    for (auto [name, width] : {std::pair{"tablet", 1024}, {"phone", 1536}}) {
        Evening evening(name, {.width = width});
        evening.start();
        evening.enter("Bimo");
        for (const char* button : {"chatBtn", "menuBtn", "vipBtn"}) {
            const Node& node = evening.player.waitFor(button);
            // Taken relative to the stage, so that it can be compared with the corners whatever
            // the button's parents are.
            const Rect box = node.bounds(node.stage());
            EXPECT_GE(box.x, Assets::leftTop().x) << name << " " << button;
            EXPECT_LE(box.right(), Assets::rightTop().x) << name << " " << button;
        }
    }
}

}  // namespace
}  // namespace solvane
