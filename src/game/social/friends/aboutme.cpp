/*
 * Shows one player's card in stages. The constructor loads the atlas, then `build` puts up the
 * labels and starts the growth, and the texts are filled when the player's record arrives. The VIP
 * level takes a second request, to the game server, which starts after the record has been shown.
 * Both requests use the id in `player_`, which also decides which friend button is visible.
 */
#include "game/social/friends/aboutme.h"

#include "game/battle/figures.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/friends.h"
#include "game/hall/personnalinfodlg.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/social/friends/playeractions.h"
#include "game/ui/tools.h"
#include "platform/kit/navigator.h"

namespace solvane {

AboutMe::AboutMe(FriendData player) : GrowingDlg({0.5, ease::linear}, {0.5, ease::inBack}), player_(std::move(player)) {
    name = "playerCard";
    Navigator::instance().changed.add(this, &AboutMe::dispose);
    files_.loadForDialog({.atlases = {"OTHER/playerCard"}}, *this, {this, &AboutMe::build});
}

void AboutMe::build() {
    buildLayout("playerCard", "playerCard");
    addCloseButtonEvent("btnClose");
    setText("txtName0", LangManager::t("nickName") + ":");
    setText("txtLevel0", LangManager::t("level") + ":");
    setText("txtId0", LangManager::t("mid") + ":");
    setText("txtExp0", LangManager::t("exp"));

    // Exactly one of the two parts is shown. A stranger gets the button; a friend, or the player's
    // own card, gets `noAddFriend` in its place.
    const bool isSelf = player_.antId == selfData().uid;
    const bool isStranger = !isSelf && !FriendsList::instance().isFriend(player_.antId);
    showPart("btnAddFriend", isStranger);
    showPart("noAddFriend", !isStranger);
    onTap("btnAddFriend", this, &AboutMe::addFriend);
    if (Node* badge = part("acountType")) {
        // The badge becomes the skin of a button that takes over its place. Its position is read
        // first and then zeroed, or the offset would count twice: a badge at (40, 30) would end at
        // (80, 60). The Ref holds it while it changes parents.
        const Point at{badge->x(), badge->y()};
        const Ref<Node> skin(badge);
        skin->setPosition(0, 0);
        content().add(make<ButtonNormal>(skin))->setPosition(at.x, at.y);
    }
    grow();
    // If the request fails, a toast says so and the card stays open with its labels.
    needAboutMe(player_.antId, {{this, &AboutMe::showPlayerInfo}, {this, [] { toastByLang("netSafetyError"); }}});
}

void AboutMe::showPlayerInfo(const Value& reply) {
    // `checkStatus` has already told the player about a bad reply, so the card just stays
    // unfilled.
    if (!checkStatus(reply)) return;
    auto player = make<PlayerData>();
    const auto card = readValue<PlayerCard>(reply);
    player->addOtherInfo(card.role);
    player->addOtherPropInfo(card.worn);
    showPlayerInfoByPlayerData(*player);
}

void AboutMe::showPlayerInfoByPlayerData(PlayerData& player) {
    // The negative horizontal scale mirrors the figure, at 0.6 of its size.
    if (const Node* place = part("headImg")) content().add(getCharcterByData(player, *place))->setScale(-0.6, 0.6);
    setText("txtName", oneLine(player.babyName));
    setText("txtId", std::to_string(player.uid));
    setText("txtLevel", "LV" + std::to_string(player.level()));
    setText("txtExp", experienceOf(player, "/"));
    showNumbers(player);
    showVipLevel();
}

void AboutMe::showNumbers(PlayerData& player) {
    const Ability ability = player.ability();
    // Widened before the addition, so that the sum is made in 64 bits.
    const std::int64_t fights = std::int64_t{player.win} + player.fail;
    const auto number = [](std::int64_t value) { return std::to_string(value); };
    // The order is the layout's: the counter starts at 2, so "strength" goes to `txt2` and the
    // eleventh entry, "fight", to `txt12`. Inserting a line shifts all that follow. Values that
    // need a colon after the label bring it along.
    const std::pair<const char*, std::string> lines[] = {{"strength", number(ability.attack)},
                                                         {"reduceBlood", ": " + number(ability.damage)},
                                                         {"constitution", number(ability.defence)},
                                                         {"defense", number(ability.armour)},
                                                         {"agile", number(ability.agility)},
                                                         {"lucky", number(ability.luck)},
                                                         {"life", number(ability.HP)},
                                                         {"physical", number(ability.actionPoints)},
                                                         {"winPercent", ": " + winRate(player.win, player.fail)},
                                                         {"fightNum", ": " + number(fights)},
                                                         {"fight", ": " + number(player.totalAblility())}};
    int line = 2;
    for (const auto& [key, value] : lines) setText("txt" + number(line++), LangManager::t(key) + value);
}

void AboutMe::showVipLevel() {
    auto* icon = content().add(make<VipLevelIcon>());
    if (const Node* place = part("vipLevelIcon")) SmallCodeTools::setDisplayObjectInSamePos(*place, *icon);
    auto told = [icon](const fromGame::VipLevel& reply) { icon->setLevel(reply.level); };
    // The icon is already in place when the level arrives. The answer is bound to the icon, which
    // is what it changes.
    GameServer::instance().getSomeOneVipLevel(player_.antId, {icon, told});
}

void AboutMe::addFriend() {
    // The card closes without waiting for the answer.
    befriend(player_);
    dispose();
}

}  // namespace solvane
