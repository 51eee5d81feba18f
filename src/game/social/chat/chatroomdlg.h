// The chat window. There is one, which outlives its screens and hears the servers while it is closed too.
//
// The chosen tab is the channel on which a typed line leaves, and what was meant for one must never go to another. So
// the window opens
// - where somebody waits for an answer, a mate in his room or else a friend;
// - or where the player was last in this room, or in the one that he has changed for it;
// - or, when he is new there, on the tab of his mates;
// - or else where he was before, apart from talk with mates.
// A look at the world, where a line costs gold, or at the system, which takes none, doesn't count.
//
// Lines that come in choose their tab until he has chosen one, by a tap, by speaking or in a private talk. Beside mates
// only theirs do, and none does while he types or reads older lines.
//
// Each channel, and on the private one each friend, has a half-written line of its own. Lines that haven't been seen
// are counted on their tab.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "game/social/chat/chatlist.h"
#include "game/social/chat/chatsender.h"
#include "game/social/growingdlg.h"
#include "game/ui/buttons.h"
#include "platform/kit/list.h"
#include "platform/kit/textinput.h"

namespace solvane {

namespace fromGame {
struct LoudSpeaker;
struct ChatToFriend;
struct ChatToUnion;
}  // namespace fromGame
namespace fromBattle {
struct Chat;
}

class ChatRoomDlg : public GrowingDlg {
  public:
    static ChatRoomDlg& getInstance();  // not before the start-up pictures are loaded
    ChatRoomDlg();

    void addEvent();                                                 // hears the game server; again after each login
    void show(Group& over);                                          // until it is closed or the screen changes
    void gotoSingle(const std::string& nickName, std::uint32_t id);  // the private tab, addressed to this player
    void showSystemMessage(const std::string& text);
    void forget();  // histories, addressee, limits: another account has logged in

    ChatChannel currentState() const { return channel_; }
    Signal<int> msgSignal;  // how many lines to the player or to his room he hasn't seen

    void dispose() override;  // only leaves its screen, and can be shown again

  private:
    // ---- building (chatroomview.cpp)
    void buildFrame();
    void buildTabs();
    void buildInputs();
    Ref<TextInput> buildInput(Group& row, std::string_view back, std::string_view backPlace, std::string_view place);
    void showChannel();
    void showHistory();

    // ---- what comes
    void showWorldMessage(const fromGame::LoudSpeaker& push);
    void showSingleMessage(const fromGame::ChatToFriend& push);
    void showUnionMessage(const fromGame::ChatToUnion& push);
    void showBattleChat(const fromBattle::Chat& push);
    void take(const ChatData& line);
    void read();
    void tellCalls();
    bool isReading() const;  // older lines, or about to tap or to scroll

    // ---- what the player does
    using Addressee = std::pair<ChatChannel, std::uint32_t>;  // with a friend's id on the private channel, and else 0
    Addressee addressee() const { return {channel_, channel_ == ChatChannel::single ? friendId_ : 0}; }
    ChatChannel firstChannel();  // on which the window opens
    void setCurrentFace(ChatChannel channel);
    void talkWithFriend(const std::string& nickName, std::uint32_t id);
    void chooseFriend();
    void sendMessageToServer();
    void closed() override;

    ChatChannel channel_ = ChatChannel::total;
    bool isChosen_ = false;                  // a tab: then no line does
    ChatChannel talk_ = ChatChannel::total;  // where he was last, apart from talk with mates
    std::optional<ChatChannel> here_;        // where he was last in this room; none: he is new there
    Timer press_;                            // runs while a finger on the list may mean a row
    bool stale_ = true;                      // the list is filled once a frame, however many lines come
    std::optional<ChatChannel> shown_;       // whose lines the list holds; none when it is to begin at its end
    std::map<ChatChannel, int> unseen_;      // lines
    std::vector<std::uint32_t> calls_;       // the mates who have said some of them; 0: he has left
    std::string friendName_;
    std::uint32_t friendId_ = 0;
    std::map<Addressee, std::string> drafts_;  // half-written lines
    std::unique_ptr<ChatSender> sender_ = std::make_unique<ChatSender>();

    Ref<Group> window_, commonRow_, privateRow_, chooser_;
    std::array<Ref<FashionButton>, channelCount> tabs_;
    Ref<List> list_;
    TextBox* nothing_ = nullptr;  // said when no line is there
    Ref<TextInput> commonInput_, friendInput_;
    Button *send_ = nullptr, *friendButton_ = nullptr;
};

}  // namespace solvane
