// What players say in a battle room, as it travels: a tag of the language table, "|" and the text.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace solvane {

struct RoomLine {
    std::string text;        // one line, ready to be shown; may hold "|"
    bool isPrivate = false;  // older clients send their private lines to the whole room

    static std::string write(std::string_view text);             // to everybody in the room
    static std::optional<RoomLine> read(std::string_view chat);  // none with any other tag
};

}  // namespace solvane
