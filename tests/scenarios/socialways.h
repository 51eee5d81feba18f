// The ways to chat, friends, mail and weddings, and two players who are friends.
#pragma once
#include "game/data/playerdatalist.h"
#include "game/gateway/friends.h"
#include "game/hall/friendbook.h"
#include "game/hall/personnalinfodlg.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "scenarios/company.h"

namespace solvane {

inline std::uint32_t ownUid() { return PlayerDataList::instance().selfData().uid; }
inline std::string rowOf(std::uint32_t uid) { return "player" + std::to_string(uid); }  // in any list of players

// From a screen with the menu bar; each ends with its window open and at rest.
inline void openByMenu(Player& player, const char* button, const char* sign) {
    player.tap(button);
    player.waitFor(sign);
    player.seconds(0.6);
}
inline void openChat(Player& player) { openByMenu(player, "chatBtn", "chatRoom"); }
inline void openFriends(Player& player) { openByMenu(player, "friendBtn", "friends/players"); }
inline void openMail(Player& player) { openByMenu(player, "emailBtn", "mailListView"); }
inline void openCard(Player& player, std::uint32_t uid) {  // closed by "playerCard/btnClose"
    FrameLoop::instance().run([uid] { FriendBook::instance().showCard({.antId = uid}); });
    player.waitFor("playerCard/txt12");
    player.seconds(0.6);
}
// An open profile, and what it should hold: name, number, level, share of fights won, and fights.
inline std::string shownProfile(Player& player) {
    std::string all;
    for (const char* line : {"txtName", "txtId", "txtLevel", "txt10", "txt11"})
        all += dynamic_cast<TextBox&>(player.waitFor(line)).text() + " ";
    return all;
}
inline std::string profileOf(standin::Servers& servers, const std::string& ant) {
    std::string all;
    servers.run([&](standin::Stage& stage) {
        const standin::Account& a = *stage.world.named(ant);
        all = ant + " " + std::to_string(a.mid) + " LV" + std::to_string(a.level()) + " " + winRate(a.win, a.fail) +
              " " + std::to_string(a.win + a.fail) + " ";
    });
    return all;
}
// "chatRoom", "friends" or "mailBox".
inline void closeWindow(Player& player, const std::string& window) {
    player.tap(window + (window == "chatRoom" ? "/btnClose" : "/btnS_close"));
    player.waitFor("the end of " + window, [&] { return !player.see(window); });
}

// From the hall. Its tabs: "popBtn", "weddingBtn", "divorceBtn", "exchangeBtn".
inline void openWeddingHall(Player& player, const std::string& tab = "popBtn") {
    player.tap("jh");
    player.waitFor("weddingHall/popInfo");
    if (tab != "popBtn") player.tap("bgSprite/" + tab);
    player.frames(3);
}
inline void closeWeddingHall(Player& player) { player.tap("weddingHall/closeBtn"); }
// With the wedding hall on its first tab, and the prop in the bag.
inline void writeProposal(Player& player, std::uint32_t uid, const std::string& words) {
    player.tap("popInfo/popBtn");
    player.tap("chooseBtn");
    player.tap(rowOf(uid));
    player.type("wordInput", words);
}

// With the chat open, on its chosen tab.
inline void sayInChat(Player& player, const std::string& line) {
    player.type(player.see("txtFriend") ? "txtFriend" : "chatRoom/txt", line);
    player.tap("btnSend");
}

inline void waitForToast(Player& player, const char* key) {
    player.waitFor(key,
                   [&] { return TextTip::instance().isUp() && TextTip::instance().text() == LangManager::t(key); });
    TextTip::instance().reset();
}

// Bimo, a boy, and Sari, a girl, in the hall; each has the other as a friend.
struct TwoFriends : Company {
    enum : std::size_t { bimo, sari };
    explicit TwoFriends(const std::string& name, int level = 10) : Company(name, {"Bimo", "Sari"}) {
        for (std::size_t who : {bimo, sari}) {
            as(who, [&](Player&) {
                (*this)[who].start();
                (*this)[who].enter(who == bimo ? "Bimo" : "Sari", level, 0, who == sari);
                uid[who] = ownUid();
            });
        }
        servers().run([](standin::Stage& stage) {
            standin::Account &boy = *stage.world.named("Bimo"), &girl = *stage.world.named("Sari");
            boy.friends.push_back(girl.mid);
            girl.friends.push_back(boy.mid);
        });
        for (std::size_t who : {bimo, sari}) as(who, [](Player&) { resetMyFriendsList(); });
        frames(5);
    }
    std::uint32_t uid[2] = {};
};

}  // namespace solvane
