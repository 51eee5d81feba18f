/*
 * Two windows that list friends and signal the one picked, and a helper that passes taps on. The
 * chat's window loads its files, builds itself, asks for the friends and removes itself after a
 * pick. The proposal's builds everything in its constructor, and each `show` asks for fresh data.
 */
#include "game/social/friends/choosers.h"

#include "game/gateway/friends.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/tipframe.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

class ChatFriendsItem : public PlayerRow {
    void initialize() override { buildLayoutByName("chatFriends", "ChatFriendListItem"); }
};

}  // namespace

// ---- ChatFriendDlg

ChatFriendDlg::ChatFriendDlg() {
    name = "chatFriends";
    files_.loadForDialog({.atlases = {"OTHER/chatFriends"}}, *this, {this, &ChatFriendDlg::build});
}

void ChatFriendDlg::build() {
    // At index 0, to lie beneath the layout that is added next.
    addAt(make<DlgMark>(), 0);
    buildLayout("chatFriends", "ChatFriendDlg");
    addCloseButtonEvent();
    const Node* place = part("pos_list");
    if (!place) return;
    // The bounds are taken in the coordinates of `content()`, because the list becomes its child.
    PlayerList* players = content().add(PlayerList::of<ChatFriendsItem>(place->bounds(&content())));
    players->picked.add(this, [this](const FriendData& player) {
        // Listeners get the pick while the window is still in place; it goes afterwards.
        friendSignal.dispatch(player.nickName, player.antId);
        removeSelf();
    });
    needFriends({players, [players] { players->show(FriendsList::instance().getFriendListData()); }});
}

void ChatFriendDlg::dispose() {
    files_.release();
    UIExportSprite::dispose();
}

// ---- SelectFriendView

SelectFriendView::SelectFriendView() {
    constexpr std::string_view places = "SelectFriendView";
    name = places;
    add(make<DlgMark>())->setTouchHandle(this, &SelectFriendView::hide);
    auto* frame = add(make<NineSlice>(Assets::sAsset().texture("tip_dlg_image"), Rect{25, 25, 123, 113}));
    Assets::positionDisplay(*frame, places, "frame");
    pinCorners(*this, Assets::getPosition(places, "frame").value_or(Rect{}));
    Assets::positionDisplay(*add(Assets::picture("img_chooseFriend")), places, "title");
    auto* back = add(make<NineSlice>(Assets::sAsset().texture("tips_scale9"), Rect{26, 26, 20, 20}));
    Assets::positionDisplay(*back, places, "bg");
    // The column number picks the place, from "title0" to "title3"; column 1 is the nickname.
    int column = 0;
    for (const char* key : {"mid", "nickName", "level", "marryState"}) {
        auto* title = add(make<TextBox>(0, 0, LangManager::t(key), 16));
        title->setBold(true);
        if (column == 1) title->setAlign(HAlign::left);  // as the names below
        Assets::positionDisplay(*title, places, "title" + std::to_string(column++));
    }
    players_ = PlayerList::of<FriendListItemRender>(Assets::getPosition(places, "list").value_or(Rect{}));
    players_->picked.add(this, [this](const FriendData& player) {
        // `hide` takes this view off the stage and tells the listeners of `closed`, who may let go
        // of it. The extra reference keeps it alive until `signal` has gone out.
        const Ref<Node> self(this);
        hide();
        signal.dispatch(player);
    });
    add(players_);
    Navigator::instance().changed.add(this, &SelectFriendView::hide);
}

void SelectFriendView::show() {
    Display::game().stage().add(this);
    // The rows of the last showing stay until the reply replaces them.
    resetMyFriendsList({this, [this] { players_->show(FriendsList::instance().getNoMarryFriendListData()); }});
}

void SelectFriendView::hide() {
    // Several events lead here, also while the view is off the stage. The check keeps `closed` to
    // one dispatch for each showing.
    if (!parent()) return;
    removeFromParent();
    closed.dispatch();
}

void tapAs(Node* button, Node* name) {
    if (!button || !name) return;
    name->setTouchable(true);
    // The listener is bound to the button, which it uses. Just a touch that ends while still
    // reaching the name counts as a tap.
    name->onTouch().add(button, [button, name](TouchEvent& event) {
        const Touch* touch = event.find(*name, TouchPhase::ended);
        if (touch && touch->reaches(*name)) button->raise(Event::tap, {}, true);
    });
}

}  // namespace solvane
