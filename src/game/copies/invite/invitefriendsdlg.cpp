/*
 * Shows the players who are online in a pop-up, lets them be invited into the current battle room,
 * and opens a small menu to talk to, look at or befriend one. show puts the dialog on the stage
 * and loads its pictures; build then lays it out, wires the events and asks GameServer for the
 * list. The reply goes through showPlayers into the rows and starts the cooldown of the refresh
 * button. A row sends its own invitation and raises "invited", which the dialog counts. chosen_
 * and offersMenu_ carry what a touch decided over to the menu.
 */
#include "game/copies/invite/invitefriendsdlg.h"

#include "game/copies/copymodeoptions.h"
#include "game/data/allroomdata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/friends.h"
#include "game/hall/friendbook.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/net/servermanager.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
constexpr int coolDown = 60, mostInvitations = 10;
enum MenuEntry { talk, look, addFriend, entries = 4 };  // the buttons of the menu

// Of the battle room that the player is in; none anywhere else.
const ServerData* serverOfRoom() {
    // A null result makes commitData grey the invite button and makes invite return without
    // sending.
    if (!BattleServer::instance().isConnect()) return nullptr;
    const AllRoomData& directory = AllRoomData::instance();
    return directory.getSerByRoomID(directory.roomID, ServerManager::BATTLE);
}
}  // namespace

// ---- InviteFriendsDlg

void InviteFriendsDlg::show(Node& room) {
    const auto dialog = make<InviteFriendsDlg>();
    // Touches stay off until build has finished, because list_ and menu_ are null before that.
    dialog->setTouchable(false);
    Display::game().stage().add(dialog);  // held there, unseen, while its pictures come
    room.on(Event::removed).add(dialog.get(), [ending = dialog.get()] { ending->dispose(); });
    dialog->files_.loadForDialog({.atlases = {"OTHER/inviteFriends"}}, *dialog,
                                 {dialog.get(), &InviteFriendsDlg::build});
}

InviteFriendsDlg::InviteFriendsDlg()
    : PopUp("inviteFriends", {.inSeconds = 0.7, .pivot = {682, 384}}), Parts(make<Group>()) {
    add(&content());
}

void InviteFriendsDlg::build() {
    LayoutUitl("inviteFriends").buildLayout("inviteFriends", content());
    // The list and the menu must exist before the handlers below are wired, since touched,
    // countInvitation and askForPlayers use them without a null check.
    addList();
    addMenu();
    onTap("btn_close", this, &PopUp::close);
    onTap("btnRefresh", this, &InviteFriendsDlg::askForPlayers);
    on("invited").add(this, &InviteFriendsDlg::countInvitation);
    Display::game().touchBegan.add(this, &InviteFriendsDlg::touched);
    showCount();
    askForPlayers();
    setTouchable(true);
    open();
}

void InviteFriendsDlg::addList() {
    list_ = PlacedList::at<InviteFriendItemRender>("item", content(), ListLayout::column(8));
    list_->name = "players";
    // Hidden until opened() shows it; leaving() hides it again before the pop-up goes.
    list_->setVisible(false);
    list_->onPick(this, &InviteFriendsDlg::picked);
}

void InviteFriendsDlg::addMenu() {
    menu_ = make<PickerButtonsInUIExport>("FriendDlg", "FriendButtonsLayout", entries);
    menu_->setVisible(false);
    add(menu_);
    // The action reads chosen_ when the button is pressed, not when it is wired, so one set of
    // buttons serves whichever player was picked last.
    auto offer = [this](MenuEntry entry, void (*act)(const FriendData&)) {
        if (FashionButton* button = menu_->getButtonById(entry))
            button->setTriggerFunction(this, [this, act] { act(chosen_); });
    };
    offer(talk, [](const FriendData& player) { FriendBook::instance().talkTo(player.nickName, player.antId); });
    offer(look, [](const FriendData& player) { FriendBook::instance().showCard(player); });
    offer(addFriend, [](const FriendData& player) { befriend(player); });
}

void InviteFriendsDlg::leaving() {
    list_->setVisible(false);
    menu_->setVisible(false);
}

// ---- the list

void InviteFriendsDlg::askForPlayers() {
    // Only tick turns the button on again, at the end of the cooldown that showPlayers starts once
    // the reply is in.
    if (auto* refresh = part<Button>("btnRefresh")) refresh->setEnabled(false);
    list_->clearData();
    showPart("noPlayer", false);
    showPart("loadText");
    GameServer::instance().getOnlineUser({this, [this](const fromGame::OnlinePlayersEnd& reply) {
                                              players_ = FriendsList::instance().aryToList(reply.friendsArr);
                                              showPlayers();
                                          }});
}

void InviteFriendsDlg::showPlayers() {
    list_->setData(players_);
    showPart("loadText", false);
    showPart("noPlayer", players_.empty());
    invited_ = 0;
    showCount();
    // One more than the cooldown, because tick counts down before it shows. The direct call shows
    // 60, and the 60 timer calls then go from 59 to 0, where the text empties and the button is
    // enabled. Starting from 60 would end at -1 and leave the button off.
    seconds_ = coolDown + 1;
    tick();
    timer_.start(1000, coolDown, this, &InviteFriendsDlg::tick);
}

void InviteFriendsDlg::tick() {
    --seconds_;
    setText("txtSecond", seconds_ > 0 ? "[CD: " + std::to_string(seconds_) + LangManager::t("second") + "]" : "");
    if (auto* refresh = part<Button>("btnRefresh")) refresh->setEnabled(seconds_ == 0);
}

void InviteFriendsDlg::countInvitation() {
    ++invited_;
    showCount();
    // The first nine invitations only change the count. The tenth clears enbale in the dialog's
    // own players and hands them to the list again, so that commitData greys the buttons.
    if (invited_ < mostInvitations) return;
    TextTip::instance().showByLang("invite3");
    for (FriendData& player : players_) player.enbale = false;
    list_->refill(players_);
}

void InviteFriendsDlg::showCount() {
    auto* count = part<TextBox>("txtNum");
    if (!count) return;
    count->setText(LangManager::t("invite0") + std::to_string(invited_) + "/" + std::to_string(mostInvitations) +
                   LangManager::t("invite1"));
    // White while invitations are left, reddish from the tenth on.
    count->setColour(invited_ < mostInvitations ? 0xFFFFFF : 0xFF9FA0);
}

// ---- the menu of a player

void InviteFriendsDlg::touched(const Touch& touch) {
    constexpr double buttonsFrom = 560, lowest = 320;  // in the list
    // A touch on the menu must leave it open, or its buttons would vanish before they could be
    // used.
    if (touch.isOn(*menu_)) return;
    menu_->setVisible(false);
    if (!touch.isOn(*list_)) return;
    const Point at = touch.in(*list_);
    // Decided when the touch begins and read later by picked. A touch at x = 600 lies beyond 560,
    // in the part of the row kept for its own buttons, and so opens no menu.
    offersMenu_ = at.x <= buttonsFrom;
    // The menu is placed here while still hidden, and picked only shows it. A touch at y = 500 in
    // the list counts as 320, which keeps the menu from hanging too low.
    menu_->setPosition(list_->x() + at.x, list_->y() + std::min(at.y, lowest));
}

void InviteFriendsDlg::picked(const FriendData& player) {
    if (!offersMenu_) return;
    // A copy, so the menu still acts on this player after a refresh has replaced players_.
    chosen_ = player;
    std::vector<int> offered{talk, look};
    if (!FriendsList::instance().isFriend(player.antId)) offered.push_back(addFriend);
    menu_->showButtonById(offered);
    menu_->setVisible(true);
    menu_->setAlpha(0);
    tween(menu_.get(), 0.6, ease::outBack).to(Prop::alpha, 1);
}

// ---- InviteFriendItemRender

void InviteFriendItemRender::initialize() {
    buildLayoutByName("inviteFriends", "InviteFriendItem");
    bg = Ref<Picture>(part<Picture>("bg"));
    bgNormalTexture = Assets::sAsset().texture("fb105");
    bgFocusTexture = Assets::sAsset().texture("fb106");
    if (auto* button = part<Button>("btn_invite")) button_ = make<FashionButton>(*button);
    onTap("btn_invite", this, &InviteFriendItemRender::invite);
    // The button is grey for one of two reasons, and the text is chosen when it is asked for:
    // inside a battle room the invitations are used up, outside one the friend needs the room's
    // number.
    tellWhenGray(part("btn_invite"), [] {
        return serverOfRoom() ? LangManager::t("invite3")
                              : LangManager::t("inviteByNumber", {_copyModeOptionsData().teamRoomId});
    });
}

void InviteFriendItemRender::commitData() {
    const auto player = data().as<FriendData>();
    name = player.nickName;
    setText("txt_name", oneLine(player.nickName));
    setText("txt_level", std::to_string(player.level));
    const FriendData* known = FriendsList::instance().getFriendByUID(player.antId);  // with the sex
    showPart("stranger", !known);
    showPart("boy", known && known->sex == 0);
    showPart("girl", known && known->sex != 0);
    // Both parts are set back each time, because invite swaps them and the same row may then be
    // given other data.
    showPart("img_invited", false);
    showPart("btn_invite");
    if (button_) button_->setGray(!player.enbale || !serverOfRoom());
}

void InviteFriendItemRender::invite() {
    // Looked up again at the tap, as the connection may have ended since commitData drew the
    // button.
    const ServerData* server = serverOfRoom();
    if (!server) return;
    GameServer::instance().inviteFriend(data().as<FriendData>().antId, AllRoomData::instance().roomID,
                                        PlayerDataList::instance().pk_type, server->serverID,
                                        BattleServer::instance()._btRoomOptionsData.password);
    // With its button gone, the row can't send a second invitation until it is filled again.
    showPart("btn_invite", false);
    showPart("img_invited");
    TextTip::instance().showByLang("invite2");
    raise("invited", {}, true);
}

}  // namespace solvane
