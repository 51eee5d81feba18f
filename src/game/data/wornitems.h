// The JSON text in which servers tell what somebody wears.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/records.h"

namespace solvane {

struct WornItems {
    std::map<std::string, int> slots;  // "weapon": its onlyID
    std::vector<GoodsRecord> records;

    // "" = nothing is worn. None, logged, when the text can't be read.
    static std::optional<WornItems> parse(std::string_view text);
};

}  // namespace solvane
