/*
 * Shortens a line's name and text and files it under the given channel, which may differ from the
 * line's own kind.
 */
#include "game/social/chat/chatlist.h"

#include "game/shell/textfilters.h"

namespace solvane {

void ChatList::addData(ChatChannel channel, ChatData line) {
    constexpr int longestName = 24, longestLine = 300, longestNotice = 3000;
    line.name = oneLine(line.name, longestName);
    line.msg = oneLine(line.msg, line.kind == ChatChannel::system ? longestNotice : longestLine);
    History& history = histories_[static_cast<std::size_t>(channel)];
    history.push_back(std::move(line));
    // With 20 lines held, the 21st pushes out the oldest.
    if (history.size() > maxNum) history.pop_front();
}

}  // namespace solvane
