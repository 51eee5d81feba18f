#include "game/social/chat/chatroomdlg.h"

#include <algorithm>

#include "game/battle/gameworld.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/net/roomline.h"
#include "game/shell/textfilters.h"
#include "game/social/chat/chatlistitemrender.h"
#include "game/social/friends/choosers.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "platform/base/text.h"
#include "platform/kit/kept.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

bool isSelf(std::uint32_t id) { return id == selfData().uid; }

// The people with whom he is in a room, of a battle or of a team.
std::vector<std::uint32_t> mates() {
    std::vector<std::uint32_t> found;
    for (const auto& player : PlayerDataList::instance().list()) {
        if (!isSelf(player->uid) && !player->isrobot) found.push_back(player->uid);
    }
    return found;
}
bool hasCompany() { return !mates().empty(); }

bool anyIsHere(const std::vector<std::uint32_t>& players) {
    return std::ranges::any_of(
        players, [](std::uint32_t uid) { return PlayerDataList::instance().getDataByUID(uid) != nullptr; });
}

// Said to the player himself, or by one of the few in his room.
bool isCall(const ChatData& line) {
    return line.kind == ChatChannel::single || (line.kind == ChatChannel::total && anyIsHere({line.mid}));
}

}  // namespace

ChatRoomDlg& ChatRoomDlg::getInstance() { return theOnly<ChatRoomDlg>(); }

ChatRoomDlg::ChatRoomDlg() {
    name = "chatRoom";
    mark()->setAlpha(0.1);
    buildFrame();
    buildTabs();
    buildInputs();
    showChannel();
    list_->on(ChatListItemRender::singleSignal).add(this, [this](Event& event) {
        const auto line = std::any_cast<ChatData>(event.data);
        gotoSingle(line.name, line.mid);
    });
    onFrame().add(this, &ChatRoomDlg::turnToMates);
    onFrame().add(this, &ChatRoomDlg::showHistory);
    Navigator::instance().changed.add(this, [this](const std::string& id) {
        // A fight leads back to its room. On any other way he leaves his mates, also those whom he will meet again.
        if (id != screen_ && !dynamic_cast<GameWorld*>(Navigator::instance().activeScreen())) {
            screen_ = id;
            room_.reset();
            std::ranges::fill(calls_[ChatChannel::total], 0u);
            if (chosenBeside_) chosenBeside_->clear();
        }
        dispose();
    });
    // His lines are still news, but he waits for nothing. If he comes back, he is as new as others.
    PlayerDataList::instance().leftSignal.add(this, [this](std::uint32_t uid) {
        std::ranges::replace(calls_[ChatChannel::total], uid, 0u);
        if (chosenBeside_) std::erase(*chosenBeside_, uid);
    });
    BattleServer::instance().socketSignal.add(this, [this](const std::string& news) {
        if (news == BattleServer::CONNECT) BattleServer::instance().onChatMsg({this, &ChatRoomDlg::showBattleChat});
    });
}

void ChatRoomDlg::addEvent() {
    GameServer& server = GameServer::instance();
    server.onLoudSpeaker({this, &ChatRoomDlg::showWorldMessage});
    server.onChatToFriend({this, &ChatRoomDlg::showSingleMessage});
    server.onUnionSpeaker({this, &ChatRoomDlg::showUnionMessage});
}

// Never on the world's tab, where a line costs gold, or the system's, which takes none.
void ChatRoomDlg::show(Group& over) {
    over.add(this);
    const bool isStray = channel_ == ChatChannel::world || channel_ == ChatChannel::system;
    const int room = BattleServer::instance()._btRoomOptionsData.roomid;
    const bool isAmongOthers = std::exchange(room_, room) != room && hasCompany() && !hasChosen();
    if (anyIsHere(calls_[ChatChannel::total])) {
        setCurrentFace(ChatChannel::total);
    } else if (!calls_[ChatChannel::single].empty()) {
        setCurrentFace(ChatChannel::single);
    } else {
        setCurrentFace(isStray || isAmongOthers ? ChatChannel::total : channel_);
    }
    shown_.reset();
    grow();
}

void ChatRoomDlg::closed() {
    if (!parent()) return;
    dispose();
    HallGuide::instance().onBackHall();
}

void ChatRoomDlg::dispose() {
    if (chooser_) chooser_->dispose();
    chooser_ = nullptr;
    removeFromParent();
}

void ChatRoomDlg::forget() {
    dispose();
    ChatList::instance().clear();
    sender_ = std::make_unique<ChatSender>();
    unseen_.clear();
    calls_.clear();
    tellCalls();
    friendName_.clear();
    friendId_ = 0;
    drafts_.clear();
    chosenBeside_.reset();
    setCurrentFace(ChatChannel::total);
}

// ---- what comes

void ChatRoomDlg::showWorldMessage(const fromGame::LoudSpeaker& push) {
    const ChatChannel kind = push.type == toGame::LoudSpeaker::room ? ChatChannel::total : ChatChannel::world;
    take({kind, push.name, push.text, push.userId, isSelf(push.userId)});
}

void ChatRoomDlg::showSingleMessage(const fromGame::ChatToFriend& push) {
    take({ChatChannel::single, push.name, push.text, push.userId});
}

void ChatRoomDlg::showUnionMessage(const fromGame::ChatToUnion& push) {
    if (isSelf(push.userId)) sender_->unionHeard();
    take({ChatChannel::guild, push.name, push.text, push.userId, isSelf(push.userId)});
}

void ChatRoomDlg::showSystemMessage(const std::string& text) { take({ChatChannel::system, "", text}); }

void ChatRoomDlg::showBattleChat(const fromBattle::Chat& push) {
    const auto said = RoomLine::read(push.chat);
    const Ref<PlayerData> speaker = PlayerDataList::instance().getDataByUID(push.uid);
    if (!said || !speaker) return;
    const ChatData line{ChatChannel::total, speaker->babyName, said->text, push.uid, isSelf(push.uid)};
    take(line);
    if (said->isPrivate) keep(ChatChannel::single, line);
}

void ChatRoomDlg::take(const ChatData& line) {
    if (!hasCompany() && !hasChosen() && !isBusy()) setCurrentFace(line.kind);
    keep(line.kind, line);
}

// As soon as one of them waits and he isn't busy any more.
void ChatRoomDlg::turnToMates() {
    if (anyIsHere(calls_[ChatChannel::total]) && !hasChosen() && !isBusy()) setCurrentFace(ChatChannel::total);
}

void ChatRoomDlg::keep(ChatChannel history, const ChatData& line) {
    ChatList::instance().addData(history, line);
    if (history == channel_) stale_ = true;
    if (line.own) return;
    ++unseen_[history];
    if (history != line.kind || !isCall(line)) return;
    calls_[history].push_back(line.mid);
    tellCalls();
}

void ChatRoomDlg::read(ChatChannel history) {
    unseen_[history] = 0;
    if (!std::exchange(calls_[history], {}).empty()) tellCalls();
}

void ChatRoomDlg::tellCalls() {
    msgSignal.dispatch(static_cast<int>(calls_[ChatChannel::single].size() + calls_[ChatChannel::total].size()));
}

bool ChatRoomDlg::isBusy() const {
    return channel_ == ChatChannel::single || commonInput_->focused() || !commonInput_->text().empty() || isReading();
}

bool ChatRoomDlg::isReading() const {
    return stage() && shown_ == channel_ && (press_.running() || list_->position().y < list_->end().y);
}

// ---- what the player does

bool ChatRoomDlg::hasChosen() const { return chosenBeside_ && (!hasCompany() || anyIsHere(*chosenBeside_)); }
void ChatRoomDlg::choose() { chosenBeside_ = mates(); }

void ChatRoomDlg::setCurrentFace(ChatChannel channel) {
    for (TextInput* input : {commonInput_.get(), friendInput_.get()}) input->blur();  // its last word isn't for others
    channel_ = channel;
    if (channel == ChatChannel::single) choose();  // whoever has led him there: he is in a talk
    stale_ = true;
    showChannel();
}

void ChatRoomDlg::gotoSingle(const std::string& nickName, std::uint32_t id) {
    setCurrentFace(ChatChannel::single);
    talkWithFriend(nickName, id);
}

void ChatRoomDlg::talkWithFriend(const std::string& nickName, std::uint32_t id) {
    // What was typed before there was an addressee is meant for this one.
    std::string& awaiting = drafts_[{ChatChannel::single, 0}];
    if (!awaiting.empty()) drafts_[{ChatChannel::single, id}] = std::exchange(awaiting, "");
    friendName_ = nickName;
    friendId_ = id;
    showChannel();
}

void ChatRoomDlg::chooseFriend() {
    if (chooser_) chooser_->dispose();
    auto chooser = make<ChatFriendDlg>();
    chooser->friendSignal.add(this, &ChatRoomDlg::talkWithFriend);
    chooser_ = chooser;
    if (!chooser->disposed()) add(chooser);
}

void ChatRoomDlg::sendMessageToServer() {
    if (channel_ == ChatChannel::single && friendId_ == 0) return TextTip::instance().showByLang("selectFriend");
    if (!GameServer::instance().isConnect()) return TextTip::instance().showByLang("netSafetyError");
    TextInput& input = channel_ == ChatChannel::single ? *friendInput_ : *commonInput_;
    const std::string message = DirtyWordFilter::getInstance().runFilter(input.text());
    stale_ = true;
    shown_.reset();
    if (trim(message).empty()) return input.setText("");
    // What is refused stays to be sent again.
    const Callback<> left(this, [this, to = addressee()] {
        drafts_.erase(to);
        if (!chosenBeside_) chosenBeside_.emplace();
        showChannel();
    });
    if (channel_ == ChatChannel::total) sender_->sendCurrent(message, left);
    // Among mates it may be meant for them.
    if (channel_ == ChatChannel::world) sender_->sendWorld(message, hasChosen() && !hasCompany(), left);
    if (channel_ == ChatChannel::guild) sender_->sendUnion(message, left);
    if (channel_ == ChatChannel::single) {
        // Also from a room: its battle server would tell everybody there.
        GameServer::instance().sendChatToFriend(friendId_, message);
        keep(ChatChannel::single, {ChatChannel::single, friendName_, message, friendId_, true});
        left();
    }
}

}  // namespace solvane
