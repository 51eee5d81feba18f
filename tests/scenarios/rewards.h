// The ways from the hall to VIP, sign-in, exchange center and activity page. Each ends with the dialog at rest.
#pragma once
#include "harness/player.h"
#include "platform/native/browser.h"

namespace solvane {

inline void openVip(Player& player) {
    player.tap("vipBtn");
    player.waitFor("vipView/rewardBtn");
    player.seconds(0.6);
}

inline void openSignIn(Player& player) {
    player.tap("signInBtn");
    player.waitFor("signIn/day1");
    player.seconds(0.6);
}

inline void openExchange(Player& player) {
    player.tap("exchangeBtn");
    player.waitFor("exchange/offer1");
}

// Of the three above.
inline void closeRewardDialog(Player& player) {
    player.tap("btnS_close");
    player.waitFor("the dialog to go",
                   [&] { return !player.see("vipView") && !player.see("signIn") && !player.see("exchange"); });
}

// From level 7 on. Player::pressBack closes it.
inline void openActivity(Player& player) {
    player.tap("activityBtn");
    player.waitFor("webView");
    player.frames();
}

// The one that every Player has.
inline ScriptedBrowser& browserOf(Player& player) {
    return dynamic_cast<ScriptedBrowser&>(player.client.get<Browser>());
}

}  // namespace solvane
