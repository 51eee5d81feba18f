/*
 * Shows the friends or the players online in one shared list, and offers actions for the row
 * picked. The friends tab is filled from `FriendsList`, at once and again on each `changed`; the
 * online tab waits for the game server. Replies can arrive after the tab was switched, so the
 * methods that fill the list check `isOnline` first. `chosen_` carries the picked player from
 * `offer` to `act`.
 */
#include "game/social/friends/friendsdlg.h"

#include "game/gateway/friends.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/ui/guidehooks.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

// Beside the row that was touched; for the last one higher up, to stay within the frame.
Point placeOfActions(double touchY) {
    // The first band whose bottom lies below the touch decides. A touch at 350 is past 325 but
    // above 410, so the buttons go to 12 + 300 = 312. From 580 on they go to 412, higher than the
    // 477 of the band before.
    constexpr double left = 722, top = 12;
    constexpr std::pair<double, double> bands[] = {{325, 220}, {410, 300}, {495, 385}, {580, 465}};
    for (const auto& [bottom, y] : bands) {
        if (touchY < bottom) return {left, top + y};
    }
    return {left, top + 400};
}

}  // namespace

FriendsDlg::FriendsDlg() {
    name = "friends";
    buildLayout("FriendDlg", "FriendDlg");
    addCloseButtonEvent();
    tabs_.wrap(content(), {"friendBtn", "onlineBtn"}, {this, [this](bool moves) {
                                                           if (!moves) return;
                                                           isOnline() ? showOnlineTab() : showFriendsTab();
                                                       }});
    setText("loadText", LangManager::t("upLoad"));
    showPart("loadText", false);

    const Node* place = part("pos_list");
    players_ = PlayerList::of<FriendListItemRender>(place ? place->bounds(&content()) : Rect{});
    players_->picked.add(this, &FriendsDlg::offer);
    content().add(players_);
    actions_->chosen.add(this, &FriendsDlg::act);
    content().add(actions_);
    Display::game().touchBegan.add(this, [this](const Touch& touch) {
        if (!touch.isOn(*actions_)) actions_->setVisible(false);
    });
    // A change to the friends redraws their tab; on the online tab `showFriends` does nothing.
    FriendsList::instance().changed.add(this, &FriendsDlg::showFriends);
    resetFriendData();
    grow();
}

void FriendsDlg::resetFriendData() {
    // `showFriends` is given to the wait as well as called by the reply, so both ways end with
    // what `FriendsList` holds.
    waiting_.begin({this, &FriendsDlg::showFriends});
    resetMyFriendsList({this, [this] {
                            waiting_.end();
                            showFriends();
                        }});
}

void FriendsDlg::showFriends() {
    if (!isOnline()) players_->show(FriendsList::instance().getFriendListData());
}

void FriendsDlg::showFriendsTab() {
    players_->clear();
    showPart("loadText", false);
    // Shows the friends already known, then asks anew. No callback is passed, so newer data reach
    // the list through `changed`.
    showFriends();
    resetMyFriendsList();
}

void FriendsDlg::showOnlineTab() {
    players_->clear();
    showPart("loadText");
    GameServer::instance().getOnlineUser(asking_.begin<fromGame::OnlinePlayersEnd>(
        {this, &FriendsDlg::showOnline}, {this, &FriendsDlg::leaveOnlineTab}));
}

void FriendsDlg::showOnline(const fromGame::OnlinePlayersEnd& reply) {
    // The player may have gone back to the friends in the meantime; the late reply must not
    // overwrite them.
    if (!isOnline()) return;
    showPart("loadText", false);
    players_->show(FriendsList::instance().aryToList(reply.friendsArr));
}

// Nobody knows who is online. From the other tab it can be asked again.
void FriendsDlg::leaveOnlineTab() {
    // The tab is switched first, because `showFriends` fills nothing while the online tab is
    // chosen.
    tabs_.choose(0);
    showFriendsTab();
}

void FriendsDlg::offer(const FriendData& player) {
    // A copy, because the action is tapped later, when the row may hold somebody else.
    chosen_ = player;
    const Point at = placeOfActions(Display::game().lastTouch().y);
    actions_->offer(player.antId, !isOnline());
    actions_->setPosition(at.x, at.y);
    actions_->jump();
    // Ends a fade still running from an earlier pick before the new one starts from 0.
    tweens().removeAll(actions_.get());
    actions_->setAlpha(0);
    tween(actions_.get(), 0.6, ease::outBack).to(Prop::alpha, 1);
}

void FriendsDlg::act(PlayerActions::Action action) {
    if (action == PlayerActions::CHAT) {
        // The chat opens on this window's parent, so that must happen before `dispose`.
        ChatRoomDlg::getInstance().show(*parent());
        ChatRoomDlg::getInstance().gotoSingle(chosen_.nickName, chosen_.antId);
        return dispose();
    }
    if (action == PlayerActions::PLAYERDATA) {
        // The profile opens over this window, which stays.
        const auto answered = [this](const Value& status) { showProfile(status, *parent()); };
        return needAboutMe(chosen_.antId, asking_.begin<Value>({this, answered}));
    }
    waiting_.begin();
    // Ends the wait whatever the outcome; the bool is ignored.
    const Callback<bool> done(this, [this] { waiting_.end(); });
    action == PlayerActions::ADD_FRIEND ? befriend(chosen_, done) : unfriend(chosen_.antId, done);
}

void FriendsDlg::guideProcess(std::string_view) {
    HallGuide& guide = HallGuide::instance();
    if (guide.getMissionFlag() != MissionKind::friendMission) return;
    guide.announce({{part("onlineBtn"), 20}, {&players_->list(), 30}, {part("friendBtn"), 40}});
}

void FriendsDlg::onCloseHandle() {
    // The guide hears of the return before the window begins to shrink.
    HallGuide::instance().onBackHall();
    GrowingDlg::onCloseHandle();
}

}  // namespace solvane
