/*
 * Fills the profile dialog with a player's figure, numbers and VIP badge. showPlayerInfo() turns a
 * gateway reply into a new PlayerData and hands it to showPlayerInfoByPlayerData(), which the
 * constructor also uses. That method sets player_ first, because the helpers it then calls read it
 * without a check. The VIP level is asked from the game server and arrives later, when another
 * player may be on show. The buttons lead on to befriending, another account or the shop.
 */
#include "game/hall/personnalinfodlg.h"

#include <nlohmann/json.hpp>

#include "game/battle/figures.h"
#include "game/data/basevalues.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/friends.h"
#include "game/hall/mainmenu.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/doors.h"
#include "game/ui/tools.h"

namespace solvane {

// No next level is known when the score isn't above 0, and then the experience stands alone. With
// 120 of 300 and " / " it reads "120 / 300".
std::string experienceOf(const PlayerData& player, const std::string& slash) {
    const int next = BaseValues::getScoreByLevel(player.level());
    return std::to_string(player.exp()) + (next > 0 ? slash + std::to_string(next) : "");
}

// The division is done first, in floating point: 29 / 50 * 100 comes to just under 58, and the
// cast cuts it to 57. Multiplying first would give 58. Without any fights the text is "0", with no
// percent sign.
std::string winRate(std::int64_t won, std::int64_t lost) {
    const std::int64_t games = won + lost;
    if (games <= 0) return "0";
    // In this order: 29 of 50 are 57 %.
    return std::to_string(static_cast<int>(static_cast<double>(won) / games * 100)) + "%";
}

PersonnalInfoDlg::PersonnalInfoDlg(const Ref<PlayerData>& player, bool isOwn) : BaseDlg(false), isOwn_(isOwn) {
    LayoutUitl("aboutMe").buildLayout("AboutMe", content());
    setDisplayObjectInMiddle();
    addCloseButton();
    onTap("btn_account", this, &PersonnalInfoDlg::changeAccount);
    onTap("btn_shop", this, &PersonnalInfoDlg::openShop);
    onTap("btn_addFriend", this, &PersonnalInfoDlg::befriend);
    showPart("btn_account", isOwn);
    showPart("btn_shop", isOwn);
    showPart("btn_addFriend", !isOwn);
    // Without a player the dialog stays unfilled until one of the show methods is called.
    if (player) showPlayerInfoByPlayerData(player);
}

void PersonnalInfoDlg::addCloseButton() {
    AssetManager& assets = Assets::sAsset();
    auto* close = content().add(make<Button>(assets.texture("close"), assets.texture("close1")));
    close->name = "btnS_close";
    if (Node* place = part("btnClose")) SmallCodeTools::setDisplayObjectInSame(*place, *close);
    initCommandButton();
}

void PersonnalInfoDlg::showPlayerInfo(const Value& reply) {
    if (!reply.is_array()) return;
    auto player = make<PlayerData>();
    const auto card = readValue<PlayerCard>(reply);
    player->addOtherInfo(card.role);
    player->addOtherPropInfo(card.worn);
    showPlayerInfoByPlayerData(player);
}

void PersonnalInfoDlg::showPlayerInfoByPlayerData(const Ref<PlayerData>& player) {
    player_ = player;
    showFigure();
    showNumbers();
    // Players count as their own friends, so the button is hidden for them even in a dialog made
    // without `isOwn`.
    setIsFriend(player->uid == selfData().uid || FriendsList::instance().isFriend(player->uid));
    askVipLevel();
}

// In an own profile the button stays hidden, whatever is passed.
void PersonnalInfoDlg::setIsFriend(bool isFriend) { showPart("btn_addFriend", !isFriend && !isOwn_); }

void PersonnalInfoDlg::showFigure() {
    if (figure_) figure_->dispose();
    figure_ = nullptr;
    Node* place = part("pos");
    if (!place) return;
    figure_ = getCharcterByData(*player_, *place);
    // The negative x scale mirrors the figure. Its position is reckoned from the place's size: x
    // 100 and width 50 give 100 + 1.8 * 50 = 190.
    figure_->setScale(-0.7, 0.7);
    figure_->setPosition(place->x() + 1.8 * place->width(), place->y() + 1.4 * place->height());
    content().add(figure_);
}

void PersonnalInfoDlg::showNumbers() {
    const Ability ability = player_->ability();
    const int level = player_->level(), next = BaseValues::getScoreByLevel(level);
    setText("txtName", oneLine(player_->babyName));
    setText("txtId", std::to_string(player_->uid));
    setText("txtLevel", "LV" + std::to_string(level));
    setText("txtExp", experienceOf(*player_, " / "));
    // At 120 of 300 the bar is filled to 0.4; without a next level it is full, which also avoids
    // dividing by 0.
    if (auto* bar = part<Picture>("bar")) bar->setShare(next > 0 ? static_cast<double>(player_->exp()) / next : 1);

    setText("txt2", LangManager::t("strength") + std::to_string(ability.attack));
    setText("txt3", LangManager::t("reduceBlood") + ": " + std::to_string(ability.damage));
    setText("txt4", LangManager::t("constitution") + std::to_string(ability.defence));
    setText("txt5", LangManager::t("defense") + std::to_string(ability.armour));
    setText("txt6", LangManager::t("agile") + std::to_string(ability.agility));
    setText("txt7", LangManager::t("lucky") + std::to_string(ability.luck));
    setText("txt10", winRate(player_->win, player_->fail));
    // Widened before adding, so that the sum is formed in 64 bits.
    setText("txt11", std::to_string(std::int64_t{player_->win} + player_->fail));
    setText("txt12", std::to_string(player_->totalAblility()));
}

void PersonnalInfoDlg::askVipLevel() {
    Node* place = part("pos");
    // The badge is made once and serves all players shown later.
    if (!vip_ && place) {
        vip_ = make<VipLevelIcon>();
        vip_->setPosition(place->x(), place->y() - vip_->height());
    }
    if (!vip_) return;
    vip_->setLevel(player_->vipLevel);  // as far as it is known
    // Added anew each time, as showFigure() has just put a new figure on top.
    content().add(vip_);
    auto told = [this, player = player_](const fromGame::VipLevel& reply) {
        // An answer for a player no longer on show is dropped. The captured Ref keeps that player
        // alive, so no new one can have the same address.
        if (player == player_) vip_->setLevel(reply.level);
    };
    GameServer::instance().getSomeOneVipLevel(player_->uid, {this, told});
}

// ---- buttons

void PersonnalInfoDlg::befriend() {
    // The button can be tapped before a reply has brought a player.
    if (!player_) return;
    // Hides the button at once, without waiting for an answer.
    setIsFriend(true);
    const std::uint32_t uid = player_->uid;
    const FriendData* online = FriendsList::instance().getOnlinePlayerByUID(uid);  // tells the marriage too
    // The prefix is needed because the method of the same name hides the free function. For a
    // player not found online, a record is put together from the profile.
    solvane::befriend(online ? *online : FriendData{uid, player_->babyName, player_->level(), FriendData::unknown});
    deActiveDone();
}

void PersonnalInfoDlg::changeAccount() {
    // The dialog closes first, while the bar still has its screen; onReturnBtn() then makes that
    // screen exit.
    deActiveDone();
    MainMenu::instance().onReturnBtn();
}

void PersonnalInfoDlg::openShop() {
    // If the shop doesn't open, the dialog stays as it is.
    if (openScreen("SHOP")) dispose();
}

void PersonnalInfoDlg::deActiveDone() {
    removeFromParent();
    IMainMenu* screen = MainMenu::instance().parentWin();
    // Only the own profile tells the screen to place the guide's finger anew, and only while a
    // screen has the bar.
    if (isOwn_ && screen) screen->posGuide();
    BaseDlg::deActiveDone();
}

}  // namespace solvane
