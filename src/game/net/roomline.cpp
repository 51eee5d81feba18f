/*
 * Tags outgoing room chat for everybody, and splits incoming chat into tag and text, dropping
 * lines whose tag isn't one of two in the language table.
 */
#include "game/net/roomline.h"

#include "game/shell/lang.h"
#include "game/shell/textfilters.h"

namespace solvane {

std::string RoomLine::write(std::string_view text) { return LangManager::t("current") + "|" + std::string(text); }

std::optional<RoomLine> RoomLine::read(std::string_view chat) {
    // Only the first bar separates, so a tag followed by "|a|b" gives the text "a|b".
    const std::size_t bar = chat.find('|');
    if (bar == std::string_view::npos) return {};
    const std::string_view tag = chat.substr(0, bar);
    const bool isPrivate = tag == LangManager::t("privateChat1");
    if (!isPrivate && tag != LangManager::t("current")) return {};
    return RoomLine{oneLine(chat.substr(bar + 1)), isPrivate};
}

}  // namespace solvane
