/*
 * Carries lines between the servers, the histories and the window. A line that arrives becomes a
 * ChatData and goes through take, which may change the tab, stores the line, marks the list as
 * stale and counts it as unseen. showHistory, which runs on frames, fills the list later and drops
 * the count through read. A typed line goes the other way: sendMessageToServer filters it and
 * hands it on with a callback that deletes the draft once the line has left. Game server lines are
 * heard after addEvent, those of a battle after its server has connected.
 */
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

// Somebody with whom he is in a room, of a battle or of a team; an opponent, too.
bool isMate(std::uint32_t uid) {
    const Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(uid);
    return player && !isSelf(uid) && !player->isrobot;
}
bool hasMates() { return std::ranges::any_of(PlayerDataList::instance().list(), isMate, &PlayerData::uid); }

// Also in a fight, which may lead back to it.
bool hasRoom() {
    const Navigator& screens = Navigator::instance();
    return screens.activeId().ends_with("ROOM") ||  // "BTROOM", "TEAMROOM"
           dynamic_cast<GameWorld*>(screens.activeScreen());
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
    onFrame().add(this, &ChatRoomDlg::showHistory);
    // hasRoom holds in a room and in a fight, so going from one to the other keeps here_.
    Navigator::instance().changed.add(this, [this] {
        dispose();
        if (!hasRoom()) here_.reset();  // whatever room comes next, he is new there
    });
    // His lines are still news, but if he comes back he waits for no answer to them.
    PlayerDataList::instance().leftSignal.add(this,
                                              [this](std::uint32_t uid) { std::ranges::replace(calls_, uid, 0u); });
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

// calls_ is tidied before firstChannel reads it. Without the reset of shown_, a list that was left
// scrolled up would still count as being read and would not be refilled at its end.
void ChatRoomDlg::show(Group& over) {
    over.add(this);
    if (std::ranges::none_of(calls_, isMate)) calls_.clear();  // who has left waits for nothing
    tellCalls();
    setCurrentFace(firstChannel());
    shown_.reset();
    grow();
}

// The order is the priority. here_ counts only together with isChosen_, because a line that opened
// its tab by itself has set here_ too.
ChatChannel ChatRoomDlg::firstChannel() {
    if (!calls_.empty()) return ChatChannel::total;
    if (unseen_[ChatChannel::single] > 0) return ChatChannel::single;
    if (isChosen_ && here_) return *here_;
    return hasMates() ? ChatChannel::total : talk_;
}

// Without a parent the window has left its screen already, and the guide isn't told of a return.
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

// The new sender starts without the old one's pause and paid flag. Drafts and addressee are
// cleared before setCurrentFace, which fills the input from drafts_; the other way round the
// former account's text would be put back into it.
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
    isChosen_ = false;
    talk_ = ChatChannel::total;
    setCurrentFace(ChatChannel::total);
}

// ---- what comes

void ChatRoomDlg::showWorldMessage(const fromGame::LoudSpeaker& push) {
    const ChatChannel kind = push.type == toGame::LoudSpeaker::room ? ChatChannel::total : ChatChannel::world;
    take({kind, push.name, push.text, push.userId, isSelf(push.userId)});
}

// own stays false here: the player's own private lines are entered by sendMessageToServer.
void ChatRoomDlg::showSingleMessage(const fromGame::ChatToFriend& push) {
    take({ChatChannel::single, push.name, push.text, push.userId});
}

void ChatRoomDlg::showUnionMessage(const fromGame::ChatToUnion& push) {
    // His own line has come back, which ends the sender's wait; otherwise the membership would be
    // marked stale.
    if (isSelf(push.userId)) sender_->unionHeard();
    take({ChatChannel::guild, push.name, push.text, push.userId, isSelf(push.userId)});
}

void ChatRoomDlg::showSystemMessage(const std::string& text) { take({ChatChannel::system, "", text}); }

// A line is dropped when its text can't be read or its speaker isn't in the player list.
void ChatRoomDlg::showBattleChat(const fromBattle::Chat& push) {
    const auto said = RoomLine::read(push.chat);
    const Ref<PlayerData> speaker = PlayerDataList::instance().getDataByUID(push.uid);
    if (!said || !speaker) return;
    const ChatData line{ChatChannel::total, speaker->babyName, said->text, push.uid, isSelf(push.uid)};
    take(line);
    // The copy goes straight into the private history and not through take, so the line is counted
    // once, on the tab of the room. take has marked the list for that tab only, hence stale_ is
    // set here for the private one.
    if (!said->isPrivate) return;
    ChatList::instance().addData(ChatChannel::single, line);
    stale_ = true;
}

void ChatRoomDlg::take(const ChatData& line) {
    const bool isCall = line.kind == ChatChannel::total && isMate(line.mid);
    // The private input needn't be asked: opening its tab sets isChosen_, and then no line changes
    // the tab.
    const bool isBusy = commonInput_->focused() || !commonInput_->text().empty() || isReading();
    if (!isChosen_ && !isBusy && (isCall || !hasMates())) setCurrentFace(line.kind);
    ChatList::instance().addData(line.kind, line);
    if (line.kind == channel_) stale_ = true;
    if (line.own) return;
    ++unseen_[line.kind];
    // One entry a line, not a mate: who speaks three times adds three to the number in msgSignal.
    if (isCall) calls_.push_back(line.mid);
    tellCalls();
}

// Runs again and again from showHistory; the early return keeps msgSignal silent while nothing new
// has been seen. calls_ holds lines of the total channel, so it is emptied with that tab alone.
void ChatRoomDlg::read() {
    if (std::exchange(unseen_[channel_], 0) == 0) return;
    if (channel_ == ChatChannel::total) calls_.clear();
    tellCalls();
}

// Two unseen private lines and three calls of mates give 5. World, guild and system lines have
// their numbers on the tabs but don't count here.
void ChatRoomDlg::tellCalls() { msgSignal.dispatch(unseen_[ChatChannel::single] + static_cast<int>(calls_.size())); }

// After a change of tab shown_ still names the former channel, so the position of the old list
// can't hold back the new one.
bool ChatRoomDlg::isReading() const {
    return stage() && shown_ == channel_ && (press_.running() || list_->position().y < list_->end().y);
}

// ---- what the player does

void ChatRoomDlg::setCurrentFace(ChatChannel channel) {
    // This must come before channel_ changes: text that changes now is filed under addressee(),
    // which has to name the old channel still.
    for (TextInput* input : {commonInput_.get(), friendInput_.get()}) input->blur();  // its last word isn't for others
    channel_ = channel;
    if (channel == ChatChannel::single) isChosen_ = true;  // whoever has led him there: he is in a talk
    // In a room a change to guild sets both here_ and talk_, one to total sets just here_. Outside
    // of rooms either sets just talk_.
    if (channel != ChatChannel::world && channel != ChatChannel::system) {
        if (hasRoom()) here_ = channel;
        if (!hasRoom() || channel != ChatChannel::total) talk_ = channel;
    }
    stale_ = true;
    showChannel();
}

// The tab comes first, so that the inputs lose their focus while friendId_ is still the former
// friend's.
void ChatRoomDlg::gotoSingle(const std::string& nickName, std::uint32_t id) {
    setCurrentFace(ChatChannel::single);
    talkWithFriend(nickName, id);
}

void ChatRoomDlg::talkWithFriend(const std::string& nickName, std::uint32_t id) {
    // What was typed before there was an addressee is meant for this one.
    std::string& awaiting = drafts_[{ChatChannel::single, 0}];
    // This replaces a draft which that friend may have had. The reference stays good although the
    // index may add an entry, because a std::map doesn't move its elements.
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
    // A chooser may be disposed as soon as it is made, and is then not shown.
    if (!chooser->disposed()) add(chooser);
}

void ChatRoomDlg::sendMessageToServer() {
    if (channel_ == ChatChannel::single && friendId_ == 0) return TextTip::instance().showByLang("selectFriend");
    if (!GameServer::instance().isConnect()) return TextTip::instance().showByLang("netSafetyError");
    TextInput& input = channel_ == ChatChannel::single ? *friendInput_ : *commonInput_;
    const std::string message = DirtyWordFilter::getInstance().runFilter(input.text());
    // The list goes to its end on the next filling, even if the line is refused further down.
    stale_ = true;
    shown_.reset();
    if (trim(message).empty()) return input.setText("");
    // What is refused stays to be sent again.
    const Callback<> left(this, [this, to = addressee()] {
        // The addressee was noted when the line was sent. A question about gold may be answered
        // after the tab has changed, and the draft of the new tab must stay. showChannel then
        // empties the input, as it finds no draft.
        drafts_.erase(to);
        isChosen_ = true;
        showChannel();
    });
    if (channel_ == ChatChannel::total) sender_->sendCurrent(message, left);
    // While a mate waits for an answer it may be meant for him.
    const bool isMeant = isChosen_ && std::ranges::none_of(calls_, isMate);
    if (channel_ == ChatChannel::world) sender_->sendWorld(message, isMeant, left);
    if (channel_ == ChatChannel::guild) sender_->sendUnion(message, left);
    if (channel_ == ChatChannel::single) {
        // Also from a room: its battle server would tell everybody there.
        GameServer::instance().sendChatToFriend(friendId_, message);
        // Being his own, the line is stored without being counted as unseen.
        take({ChatChannel::single, friendName_, message, friendId_, true});
        left();
    }
}

}  // namespace solvane
