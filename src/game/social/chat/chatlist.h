// What has been said, by channel.
#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <string>

#include "platform/client.h"

namespace solvane {

// In the order of the tabs; `total` is what is said near the player.
enum class ChatChannel { total, world, guild, single, system };
constexpr int channelCount = 5;

struct ChatData {
    ChatChannel kind = ChatChannel::total;  // gives the line its tag
    std::string name;                       // of the speaker; of an own private line, the addressee
    std::string msg;
    std::uint32_t mid = 0;  // whose name it is; 0 of the system
    bool own = false;       // the player has said it
    friend bool operator==(const ChatData&, const ChatData&) = default;
};

class ChatList {
  public:
    static ChatList& instance() { return Client::of<ChatList>(); }
    static constexpr std::size_t maxNum = 20;  // lines of a history: the newest
    using History = std::deque<ChatData>;      // oldest first

    const History& getListData(ChatChannel channel) const { return histories_[static_cast<std::size_t>(channel)]; }
    void addData(ChatChannel channel, ChatData line);  // its name and text become one line each
    void clear() { histories_ = {}; }

  private:
    std::array<History, channelCount> histories_;
};

}  // namespace solvane
