/*
 * Reads a JSON list, slots by name and then the records of goods, into WornItems; a text that
 * isn't such a list at all gives none.
 */
#include "game/data/wornitems.h"

#include <nlohmann/json.hpp>

#include "game/shell/textfilters.h"
#include "platform/base/log.h"

namespace solvane {

std::optional<WornItems> WornItems::parse(std::string_view text) {
    WornItems worn;
    if (text.empty()) return worn;
    const auto json = parseJson(text);
    if (!json || !json->is_array()) {
        logLine(LogLevel::error, "WornItems", "can't be read: " + oneLine(text));
        return std::nullopt;
    }
    // A first entry that isn't an object leaves the slots empty, and the records are still read.
    if (const Value& slots = entry(*json, 0); slots.is_object()) {
        for (const auto& [name, onlyID] : slots.items()) worn.slots[name] = asInt(onlyID);
    }
    worn.records = goodsRecords(entry(*json, 1));
    return worn;
}

}  // namespace solvane
