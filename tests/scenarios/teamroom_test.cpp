// Team rooms: finding one, its seats, and how its players get under way. Invitations.
#include <gtest/gtest.h>

#include "game/copies/copymodeoptions.h"
#include "game/copies/team/teamseat.h"
#include "game/data/friendslist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "harness/patience.h"
#include "platform/kit/list.h"
#include "scenarios/itemsway.h"
#include "scenarios/socialways.h"
#include "scenarios/teamway.h"
#include "servers/battlehost.h"

namespace solvane {
namespace {

// Compares the text alone and doesn't ask whether the toast is still up, so the last word said
// counts until another takes its place.
bool told(std::string_view key) { return TextTip::instance().text() == LangManager::t(key); }
void awaitToast(Player& player, const char* key) {
    // The key names the wait as well as the text. The toast is left as it is, so told() can still
    // be asked about it afterwards.
    player.waitFor(key, [key] { return told(key); });
}

// The start control that is shown, and what of loadout and menu bar can be touched.
std::string controlsOf(Team& team, std::size_t who) {
    // What the other players did has a few frames to arrive before anything is read.
    team.frames(4);
    return team.as(who, [](Player& player) {
        // Names of visible controls come first, with a space after each, then what can be touched,
        // without spaces. An owner who may start gives "btnS_fight +loadout+chat+menu", and one in
        // the countdown "btnS_stopFight countdown " with nothing behind it.
        std::string state;
        for (const char* name :
             {"btnS_fight", "btnS_stopFight", "image_disFight", "readyBtn", "cancelBtn", "countdown"}) {
            if (player.see(name)) state += std::string(name) + " ";
        }
        if (player.see("btnS_select")->touchable()) state += "+loadout";
        if (MainMenu::instance().leftMenu().content().touchable()) state += "+chat";
        if (MainMenu::instance().rightMenu().content().touchable()) state += "+menu";
        return state;
    });
}
const std::string unlocked = "+loadout+chat+menu";

void tap(Team& team, std::size_t who, const char* name) {
    team.as(who, [name](Player& player) { player.tap(name); });
    // The whole team moves on, not just the one who tapped, so the others see the result too.
    team.frames(4);
}

// An empty number leaves the field untouched. The dialog is not closed here: after a refusal the
// caller does that, and a room that is found takes its place.
void search(Player& player, const std::string& number) {
    player.tap("btnS_findRoom");
    player.seconds(0.8);
    if (!number.empty()) player.type("roomNumber", number);
    player.tap("dzrs15");
}

TEST(TeamRoom, IsFoundByItsNumberAndStartsByItself) {
    Team team("teamroom", {"Bimo", "Sari"}, spiderCity, 19);
    team.as(1, [&](Player& sari) {
        sari.picture("empty");
        sari.tap("btn_quickPlay");
        awaitToast(sari, "teamList4");
        // A list of one room whose name and owner contain a line break. In the list it has to
        // become a space, or the row would need two lines.
        fromCopy::RoomList odd{{{}}};
        odd.rooms[0].roomName = odd.rooms[0].owner = "Ibu\nRatu";
        team.servers().fault("copy 4008", {.kind = standin::Fault::say, .body = writeBody(odd)});
        sari.tap("btnRefresh");
        for (const char* text : {"rooms/roomName", "rooms/owner"})
            EXPECT_EQ(dynamic_cast<TextBox&>(sari.waitFor(text)).text(), "Ibu Ratu");
        // Without a number the player is told so, and 77 is the number of no room.
        for (const auto& [number, refusal] : {std::pair{"", "srjrfjh"}, {"77", "noRoom"}}) {
            search(sari, number);
            awaitToast(sari, refusal);
            sari.picture("search");
            sari.tap("closeBtn");
            sari.seconds(0.6);
        }
    });
    team.as(0, createTeamRoom);
    // An owner who is alone waits for nobody and may start at once.
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);

    // With the three other seats closed the room is full with its owner, hence "1/1", and can't be
    // entered from the list.
    for (const char* seat : {"seat1/btn_close", "seat2/btn_close", "seat3/btn_close"}) tap(team, 0, seat);
    team.as(1, [](Player& sari) {
        sari.tap("btnRefresh");
        sari.tapText("1/1");
        awaitToast(sari, "teamList0");
        sari.picture("list");
    });
    // Seat 1 stays closed. Whoever comes next has to skip it and sit on seat 2.
    tap(team, 0, "seat2/btnOpen");
    tap(team, 0, "seat3/btnOpen");
    team.as(1, [](Player& sari) {
        // Rooms are numbered from 1001, and this is the first one.
        search(sari, "1001");
        sari.waitFor("readyBtn");
        EXPECT_EQ(PlayerDataList::instance().selfData().siteID, 2);
        EXPECT_TRUE(sari.see("seat1/btnOpen") && sari.see("seat0/img_owner") && !sari.see("btnS_invite"));
        sari.tap("seat3/btn_close");  // only the owner may
        EXPECT_FALSE(sari.see("seat3/btnOpen"));
    });
    // As long as a guest isn't ready, the owner sees a start control that does nothing.
    EXPECT_EQ(controlsOf(team, 0), "image_disFight " + unlocked);

    // The owner opens his loadout and leaves it open, to see below that the countdown closes it.
    tap(team, 0, "btnS_select1");
    // The last guest to get ready starts the countdown without the owner doing anything. Being
    // ready locks the guest's loadout and menu and leaves the chat.
    tap(team, 1, "readyBtn");
    EXPECT_EQ(controlsOf(team, 1), "cancelBtn +chat");
    team.as(0, [](Player& bimo) {  // who was about to press "start", doesn't press "stop"
        const Node& stop = *bimo.see("btnS_stopFight");
        bimo.tapAt(stop.pointTo(nullptr, {stop.width() / 2, stop.height() / 2}));
    });
    // The tap on "stop" came too early to count, so the countdown still runs.
    EXPECT_EQ(controlsOf(team, 0), "btnS_stopFight countdown ");
    team.seconds(5);
    team.as(0, [](Player& bimo) {
        EXPECT_FALSE(bimo.see("propButton"));  // the loadout has closed
        bimo.picture("countdown");
    });
    // A guest who takes it back ends the countdown for both, and everything is unlocked again.
    tap(team, 1, "cancelBtn");
    EXPECT_EQ(controlsOf(team, 1), "readyBtn " + unlocked);
    EXPECT_EQ(controlsOf(team, 0), "image_disFight " + unlocked);

    tap(team, 1, "readyBtn");
    tap(team, 0, "btnS_stopFight");
    // Longer than the countdown. Once the owner has stopped it, it doesn't start again by itself,
    // but he can start by hand.
    team.seconds(11);
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);

    // Nobody goes without a weapon, also who has taken it off in a bag that was open.
    const auto restart = [&] {
        tap(team, 1, "cancelBtn");
        tap(team, 1, "readyBtn");
    };
    restart();
    const Ref<GoodsData> weapon = team.as(0, [](Player&) { return PlayerDataList::instance().selfData().getWeapon(); });
    // Place 0 takes the weapon off in the owner's own data, without the bag and without a word to
    // the server. The same object is put back on below, which is why it is kept.
    weapon->place = 0;
    // The countdown runs out, but instead of a fight there is a toast, and the owner has his start
    // button back.
    team.seconds(11);
    EXPECT_TRUE(team.as(0, [](Player&) { return told("noWeapon"); }));
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);
    weapon->place = 1;

    restart();
    // Still in the room after 9 seconds, while 11 were enough above: the countdown lasts about
    // ten.
    team.seconds(9);
    EXPECT_TRUE(team.isOn(0, "TEAMROOM"));
    team.wait("both in the fight", [&] { return team.awaitTurn(); });
    EXPECT_TRUE(team.isOn(0, "ZHUNHUANGWORLD") && team.isOn(1, "ZHUNHUANGWORLD"));
    team.as(1, [](Player&) {
        const auto& health = _copyModeOptionsData().playerInfoArr;
        // Health is kept by seat. Sari sits on seat 2, so her own is third, and the seats that
        // were closed or empty hold 0. The owner's entry is compared with itself and may be
        // anything.
        EXPECT_EQ(health, (std::array{health[0], 0, PlayerDataList::instance().selfData().HP(), 0}));
        EXPECT_EQ(PlayerDataList::instance().selfData().energy, 57);
    });
}

TEST(TeamRoom, TheOwnerKicksAndHandsOver) {
    Team team("teamkick", {"Bimo", "Sari", "Joko"}, spriteCity, 30, false, {.width = 1024});
    team.as(0, [](Player&) { GoodsList::instance().setBTPropAndSkill({11}, {0, 1, 3, 8}); });
    team.gather();
    // Looks up seat 2 in the data of whoever runs it. Run by Bimo, it tells what has reached him
    // of Joko's clothes.
    auto wornByJoko = [](Player&) { return PlayerDataList::instance().getDataBySiteID(2)->getPropData().size(); };
    const std::size_t worn = team.as(0, wornByJoko);
    team.as(2, [](Player& joko) {
        openBackpack(joko);
        for (const char* control : {"btnCheckEquip", "hat", "btnTakeOff"}) joko.tap(control);
        joko.waitFor("hat/caption");
        EXPECT_FALSE(joko.see("roomHead"));  // it would look out behind the bag
        closeBackpack(joko);
    });
    // Bimo's count is read once Joko is ready: taking off the hat must have reached him by then.
    tap(team, 2, "readyBtn");
    EXPECT_EQ(team.as(0, wornByJoko), worn - 1);  // as the fight will show him
    team.as(0, [&](Player& bimo) {
        bimo.tap("seat1");
        bimo.picture("menu");
        bimo.tap("checkBtn");
        bimo.waitFor("btn_addFriend");
        // What the window shows is compared with a text made from the server's own account.
        EXPECT_EQ(shownProfile(bimo), profileOf(team.servers(), "Sari"));
        bimo.tap("btnS_close");
        // The profile has to be gone before the seat behind it is tapped again.
        bimo.waitFor("the room", [&] { return !bimo.see("txtName"); });
        bimo.tap("seat1");
        bimo.tap("kickBtn");
        EXPECT_EQ(PlayerDataList::instance().list().size(), 2u);
    });
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);  // the only one who wasn't ready has gone
    // Who is kicked lands in the list with a word on it, and may come back.
    team.as(1, [](Player& sari) {
        EXPECT_TRUE(isOn("TEAMLIST") && told("teamList3"));
        sari.seconds(1);
        sari.picture("list");
        joinTeamRoom(sari);
    });

    // Both guests are ready now, so the room can start as soon as it has a new owner.
    tap(team, 1, "readyBtn");
    tap(team, 0, "btnS_close");
    // The question needs a moment before its button can be tapped.
    team.seconds(0.4);
    tap(team, 0, "btnYes");
    EXPECT_TRUE(team.isOn(0, "TEAMLIST"));
    // The room passes to Sari on seat 1. Owners don't have to be ready, so her mark goes, and
    // Joko, who still is, lets her start.
    EXPECT_EQ(controlsOf(team, 1), "btnS_fight " + unlocked);
    EXPECT_EQ(controlsOf(team, 2), "cancelBtn +chat");
    team.as(2, [](Player& joko) { EXPECT_TRUE(joko.see("seat1/img_owner") && !joko.see("seat1/img_ready")); });

    team.as(1, [](Player& sari) {
        sari.tap("btnS_invite");
        sari.waitFor("btn_invite");
        sari.picture("invite");
        const Node& button = *sari.see("btn_invite");
        EXPECT_FALSE(button.touchable());  // nobody could follow it into a team room
        // A button that can't be touched is tapped by its place on the stage. The tap has to reach
        // what lies behind it and bring up the room's number to pass on.
        const Rect place = button.bounds(button.stage());
        sari.tapAt({place.x + place.width / 2, place.y + place.height / 2});
        EXPECT_TRUE(sari.reads(LangManager::t("inviteByNumber", {1001})));
        sari.tap("btn_close");
        sari.seconds(0.6);
    });
    // Two is too little for a fight. She stays in the room with everything unlocked and is offered
    // more energy.
    team.servers().run([](standin::Stage& stage) { stage.world.named("Sari")->energy = 2; });
    tap(team, 1, "btnS_fight");
    team.seconds(1);
    EXPECT_EQ(controlsOf(team, 1), "btnS_fight " + unlocked);
    team.as(1, [](Player& sari) { EXPECT_TRUE(sari.reads(LangManager::t("lessPowerBuy"))); });

    tap(team, 2, "btnS_close");  // ready as he is
    team.seconds(0.4);
    tap(team, 2, "btnYes");
    // Joko was ready when he left. Coming back, he has to start as not ready, or the owner could
    // begin without him.
    team.seconds(0.6);
    team.as(2, joinTeamRoom);
    EXPECT_EQ(controlsOf(team, 2), "readyBtn " + unlocked);
    EXPECT_EQ(controlsOf(team, 1), "image_disFight " + unlocked);

    // Bimo has been in the list since he gave up the room, and from there the way leads back to
    // the city.
    tap(team, 0, "btn_close");
    team.wait("the city", [&] { return team.isOn(0, "SPRITECITY"); });
}

// Servers tell all who has come, what he wears and what he has drunk, or only the others.
TEST(TeamRoom, IsTheSameWhoeverIsTold) {
    constexpr int bow = 1101;
    Team team("teamtold", {"Bimo", "Sari"}, spiderCity, 30, false, {.takesPictures = false});
    team.as(0, createTeamRoom);
    int onlyID = 0;
    // The server tells Bimo of his own arrival and gives him a bow, as one that tells everybody
    // would.
    team.servers().run([&](standin::Stage& stage) {
        standin::Account& bimo = *stage.world.named("Bimo");
        fromCopy::OtherJoins himself;
        himself.uid = bimo.mid;
        stage.copy.linkOf(&bimo)->send(himself);
        stage.world.arrived(bimo, {stage.world.give(bimo, {11, bow, 1})});
        // The bag is ordered by number and the newest piece has the highest, so the last one is
        // the bow. Its tile is named after that number.
        onlyID = bimo.goods.rbegin()->first;
    });
    // Had he been taken for a second player, that one would not be ready and the start button
    // would be blocked.
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);

    // The countdown ends while his bag is open.
    team.as(1, joinTeamRoom);
    team.as(0, openBackpack);
    // The guest's being ready starts the countdown while the owner is still looking into his bag.
    tap(team, 1, "readyBtn");
    team.as(0, [&](Player& bimo) {
        bimo.tap("item" + std::to_string(onlyID));
        bimo.seconds(0.7);
        bimo.tap("btnWear");
        bimo.seconds(0.5);
        // The ant on his seat has to hold the bow at once, although the bag is still open over it.
        const Group& seat = dynamic_cast<TeamSeat&>(*bimo.see("seat0")).content();
        for (int i = 0; i < seat.count(); ++i) {
            if (const auto* ant = dynamic_cast<const Character*>(seat.at(i))) {
                EXPECT_EQ(ant->wqGoods()->frameID, bow);
            }
        }
        // The energy is changed in the player's data alone, and the display has to follow.
        PlayerDataList::instance().selfData().setEnergy(33);
        EXPECT_TRUE(bimo.reads("33/60"));
    });
    team.wait("the fight", [&] { return team.awaitTurn(); });
    // Both players' worlds are asked about the ant on seat 0: the owner's own, and the one his
    // guest was told of.
    for (std::size_t who : {0, 1}) {
        const auto& ant = dynamic_cast<CharacterCtrl&>(*team.world(who)->combatantAt(0));
        EXPECT_EQ(ant.character()->wqGoods()->frameID, bow) << who;
    }
}

TEST(TeamRoom, WhoGoesShoppingGivesUpHisSeatAndStaysInTheShop) {
    Team team("teamshop", {"Bimo", "Sari"}, spiderCity, 19, false, {.takesPictures = false});
    team.gather();
    team.as(1, [](Player& sari) {
        openBackpack(sari);
        sari.tap("btnShop");
        sari.waitFor("the shop", [] { return isOn("SHOP"); });
        // Going to the shop drops the connection to the rooms' server, which frees the seat: the
        // owner is alone again and may start.
        EXPECT_FALSE(CopyServer::instance().isConnect());
    });
    EXPECT_EQ(controlsOf(team, 0), "btnS_fight " + unlocked);
    // With that server down, the owner is thrown back to the city. Sari no longer has a connection
    // to lose and must not be moved out of the shop.
    team.servers().run([](standin::Stage& stage) { stage.copy.setUp(false); });
    team.seconds(6);
    EXPECT_TRUE(team.isOn(1, "SHOP"));
    EXPECT_TRUE(team.isOn(0, "SPIDERCITY"));
}

// Nobody says that a server answers whoever has made a room and joins none.
TEST(TeamRoom, CanBeLeftForAnotherOne) {
    Team team("teamchange", {"Bimo", "Sari"}, spiderCity, 19, false, {.takesPictures = false});
    // Message 4005 gets lost, so leaving his own room must not depend on it.
    team.servers().fault("copy 4005", {.kind = standin::Fault::drop});
    team.as(0, [](Player& bimo) {
        createTeamRoom(bimo);
        bimo.tap("btnS_close");
        bimo.seconds(0.4);
        bimo.tap("btnYes");
        bimo.waitFor("rooms");
    });
    team.as(1, createTeamRoom);
    team.as(0, joinTeamRoom);
    // Time for anything left over from the first room to throw him out of the second. He has to
    // sit there as a guest, with a button to get ready.
    team.seconds(2);
    EXPECT_TRUE(team.as(0, [](Player& bimo) { return bimo.see("readyBtn") != nullptr; }));
}

TEST(TeamRoom, NoAnswerLeavesAPlayerStranded) {
    int rooms = 0;  // asked for
    Team team("teamfaults", {"Bimo"}, spiderCity, 19);
    team.as(0, [&](Player& bimo) {
        // An answer without a room in it. The player is told, and must not be left as the owner of
        // nothing.
        team.servers().fault("copy 4003", {.kind = standin::Fault::say, .body = writeBody(fromCopy::CreateRoom{})});
        bimo.tap("btnS_creatTeam");
        awaitToast(bimo, "createTeamFail");
        EXPECT_EQ(PlayerDataList::instance().selfData().houseOwner, 0);

        team.servers().fault("copy 4004", {.kind = standin::Fault::say, .body = writeBody(fromCopy::QuickMatch{1, 5})});
        bimo.tap("btn_quickPlay");  // into a room that has closed
        bimo.seconds(1);
        EXPECT_TRUE(isOn("TEAMLIST"));

        team.servers().run([&](standin::Stage& stage) {
            // Counts from here on, so the failed attempt above isn't in it.
            stage.faults.requested = [&](const std::string& what, std::uint32_t) { rooms += what == "copy 4003"; };
        });
        // The answer comes four seconds after the game has given up on it. The second attempt has
        // to end up in the room already asked for instead of requesting another.
        team.servers().fault("copy 4003", {.kind = standin::Fault::delay, .seconds = outOfPatience + 4});
        bimo.tap("btnS_creatTeam");
        bimo.seconds(outOfPatience);
        createTeamRoom(bimo);
        EXPECT_EQ(rooms, 1);  // or he would sit in another one
        // The start is never answered. The player gets a word on it and is back in a list, from
        // where he can go on.
        team.servers().fault("copy 4052", {.kind = standin::Fault::drop});
        bimo.tap("btnS_fight");
        awaitToast(bimo, "connectFail");
        bimo.waitFor("an empty list", [&] { return bimo.reads(LangManager::t("teamListEmpty")); });
    });
}

TEST(Invitations, TenGoOutOfAListWhichMayBeFetchedAgainAfterAMinute) {
    Evening bimo("invitelimit", {.takesPictures = false});
    Player& player = bimo.player;
    bimo.start();
    bimo.enter("Bimo");
    player.tap("yxdt");
    player.tap("createRoomBtn");
    player.tap("btnS_btHallCreateButton");
    player.tap("inviteButton");
    Node& button = player.waitFor("btn_invite");
    FrameLoop::instance().run([&] {
        // Nine invitations are raised on one button, which saves having nine players. The tenth is
        // a real tap and reaches the limit.
        for (int sent = 0; sent < 9; ++sent) button.raise("invited", {}, true);
    });
    auto& players = dynamic_cast<List&>(player.waitFor("players"));
    // Scrolled to the end, so that a list built anew by the tenth invitation would be noticed: it
    // would stand at its top again.
    players.scrollToIndex(players.size() - 1);
    player.frames(2);
    player.tap("btn_invite");
    player.frames(2);
    EXPECT_TRUE(told("invite3") && player.reads("10/10"));
    EXPECT_GT(players.position().y, 0);
    EXPECT_FALSE(player.see("btn_invite")->touchable());
    player.seconds(60);
    player.tap("btnRefresh");
    // The space in " 0/10" matters, since "10/10" contains "0/10" too and the old count would pass
    // for the new one.
    player.waitFor("a new list", [&] { return player.reads(" 0/10") && player.see("btn_invite"); });
    EXPECT_TRUE(player.see("btn_invite")->touchable());
}

TEST(Invitations, LeadIntoTheRoomUnlessThePlayerIsBusy) {
    Company people("invite", {"Bimo", "Sari"});
    people.enter();
    people.servers().run([](standin::Stage& stage) { stage.world.named("Sari")->babySex = 1; });
    // Sends one from the room and tells whether Sari has an alert up, whichever it is. The dialog
    // is opened afresh, so its count is back at 1/10.
    auto invite = [&] {
        people.as(0, [](Player& bimo) {
            bimo.tap("inviteButton");
            bimo.waitFor("btn_invite");
            EXPECT_TRUE(bimo.see("Sari/girl"));
            bimo.tap("Sari/btn_invite");
            EXPECT_TRUE(told("invite2") && bimo.see("img_invited") && bimo.reads("1/10"));
            bimo.tap("btn_close");
            bimo.seconds(0.6);
        });
        people.frames(3);
        return people.as(1, [](Player&) { return SystemTip::instance().isUp(); });
    };
    people.as(0, [](Player& bimo) {
        bimo.tap("yxdt");
        bimo.tap("createRoomBtn");
        // The room has a password. An invitation leads in without asking for it.
        bimo.type("inputPW", "123");
        bimo.tap("btnS_btHallCreateButton");
        bimo.tap("inviteButton");
        bimo.waitFor("btn_invite");
        bimo.tapText("Sari");
        bimo.seconds(0.7);
        bimo.picture("menu");
        bimo.tap("btn2");
        bimo.waitFor("a friend", [] { return FriendsList::instance().getFriendListData().size() == 1; });
        // The list has just been fetched and can't be fetched again yet.
        EXPECT_FALSE(dynamic_cast<Button&>(*bimo.see("btnRefresh")).enabled());
        bimo.tap("btn_close");
        bimo.seconds(0.6);
    });

    ASSERT_TRUE(invite());
    people.as(1, [](Player& sari) {
        EXPECT_TRUE(sari.reads(LangManager::t("invite1v1", {"Bimo"})));
        // An invitation that isn't answered goes away after about ten seconds and leaves her where
        // she was.
        sari.seconds(10.5);
        EXPECT_TRUE(!SystemTip::instance().isUp() && isOn("HALL"));
        PlayerDataList::instance().selfData().setInFight(true);
    });
    EXPECT_FALSE(invite());
    people.as(1, [](Player&) {
        PlayerDataList::instance().selfData().setInFight(false);
        SystemTip::instance().showSystemAlert("Bubarkan?");
    });
    // The result says nothing here, as an alert is up already. What counts is that its question
    // stays and isn't replaced by the invitation.
    invite();
    people.as(1, [](Player& sari) {
        EXPECT_TRUE(sari.reads("Bubarkan?"));
        sari.tap("btnNo");
    });

    ASSERT_TRUE(invite());
    // Nothing answers at the battle server. Accepting has to end with a word, with neither the
    // loading screen nor a half-made connection left.
    people.servers().fault("battle 1", {.kind = standin::Fault::drop});
    people.as(1, [](Player& sari) {
        sari.seconds(0.4);
        sari.tap("btnYes");
        awaitToast(sari, "connectFail");
        EXPECT_FALSE(LoadingOverlay::instance().isShow() || BattleServer::instance().isConnect());
    });

    // This time she is in another place, with the settings open over it. Both have to be gone once
    // she is in the room.
    people.as(1, [](Player& sari) {
        openCopyHub(sari);
        sari.tap("setBtn");
        sari.waitFor("bgSound");
    });
    ASSERT_TRUE(invite());
    people.seconds(0.4);
    people.as(1, [](Player& sari) { sari.tap("btnYes"); });
    people.wait("the room", 1, [](Player& sari) { return sari.see("readyButton") && sari.reads("Bimo"); });
    people.as(1, [](Player& sari) { EXPECT_FALSE(sari.see("returnBtn") || sari.see("bgSound")); });  // of the hub
}

TEST(Invitations, WhoIsToldNoTwiceInARowIsntHeardForAMinute) {
    Evening bimo("inviteno", {.takesPictures = false});
    bimo.start();
    bimo.enter("Bimo", 10);
    // Sends an invitation straight from the server and tells whether it is shown. Asking takes a
    // second, which counts in the times below.
    const auto isAskedBy = [&](std::uint32_t inviter) {
        bimo.servers.run([&](standin::Stage& stage) {
            stage.game.linkOf(stage.world.named("Bimo"))->send(fromGame::InvitedToFight{inviter, 1, 0, 1, "Joko", ""});
        });
        bimo.player.seconds(1);
        return SystemTip::instance().isUp();
    };
    EXPECT_TRUE(isAskedBy(7));
    // If running out counted as a "no", the second round below would not be asked any more.
    bimo.player.seconds(10);  // its time passes: that is no answer
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(isAskedBy(7));
        bimo.player.tap("btnNo");
    }
    EXPECT_FALSE(isAskedBy(7));
    // Silence goes by the inviter's number and not by the name.
    EXPECT_TRUE(isAskedBy(8));  // of the same name
    bimo.player.tap("btnNo");
    // With the two seconds of asking this makes 57 since the second "no", and the next question
    // 58: still silent. Five more are past the minute.
    bimo.player.seconds(55);
    EXPECT_FALSE(isAskedBy(7));
    bimo.player.seconds(5);
    // The "yes" in between starts the count again, so the last "no" is the first of a new row and
    // he is still heard.
    for (const char* said : {"btnNo", "btnYes", "btnNo"}) {
        EXPECT_TRUE(isAskedBy(7));
        bimo.player.tap(said);
        bimo.player.seconds(8);  // his room is gone: back to the hall
    }
    EXPECT_TRUE(isAskedBy(7));
}

TEST(Invitations, LeadToTheServerOfTheirRoom) {
    Company people("inviteserver", {"Bimo", "Sari"}, {.takesPictures = false});
    people.enter();
    people.as(0, [](Player& bimo) {
        bimo.tap("yxdt");
        bimo.tap("createRoomBtn");
        bimo.tap("btnS_btHallCreateButton");
        bimo.waitFor("startButton");
    });
    std::unique_ptr<standin::BattleHost> second;  // to which whoever asks for any is sent from now on
    people.servers().run([&](standin::Stage& stage) {
        second = std::make_unique<standin::BattleHost>(stage.engine, stage.faults, stage.world);
        // Put in front of the list, so that Sari is sent to this server while Bimo's room stays on
        // the other one.
        stage.game.servers.insert(stage.game.servers.begin(),
                                  {9, ServerManager::BATTLE, "127.0.0.1", second->port(), 20000, 29999});
    });
    const auto accept = [&](int room) {
        people.servers().run([&](standin::Stage& stage) {
            const std::uint32_t bimo = stage.world.named("Bimo")->mid;
            stage.game.linkOf(stage.world.named("Sari"))->send(fromGame::InvitedToFight{bimo, room, 0, 1, "Bimo", ""});
        });
        people.seconds(1);
        people.as(1, [](Player& sari) { sari.tap("btnYes"); });
    };
    const auto isInLobby = [](Player& sari) { return sari.see("createRoomBtn") && !LoadData::isUp(); };
    people.as(1, [](Player& sari) { sari.tap("yxdt"); });
    people.wait("the lobby of the second", 1, isInLobby);
    // There is no such room. She is told and has to get back to a lobby that works, which opening
    // and closing a dialog shows.
    accept(777);
    people.wait("a word on it", 1, [](Player& sari) { return sari.reads(LangManager::t("net_notroom")); });
    people.wait("the lobby", 1, isInLobby);
    people.as(1, [](Player& sari) {
        sari.tap("createRoomBtn");  // it can be used
        sari.tap("btnS_close");
    });
    // Bimo's room. She is connected to the second server and has to change to the one where it is.
    accept(1);
    people.wait("the room", 1, [](Player& sari) { return sari.see("readyButton") && sari.reads("Bimo"); });
    // The host works with the servers' own engine and world, so it is taken down in their run,
    // where it was made, before they end.
    people.servers().run([&](standin::Stage&) { second.reset(); });
}

}  // namespace
}  // namespace solvane
