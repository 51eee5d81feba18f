/*
 * Turns the servers' JSON for goods into GoodsRecords. wornRecords() parses a text and passes its
 * goods on to goodsRecords(), which builds each record through GoodsRecord::of(), from an object
 * by name or otherwise by field order.
 */
#include "game/data/records.h"

#include "game/data/valuewire.h"
#include "game/shell/textfilters.h"
#include "platform/base/log.h"

namespace solvane {
namespace {

GoodsRecord ofObject(const Value& item) {
    // Reads each number through asInt(), so the record's own field names never have to match the
    // gateway's.
    auto number = [&](const char* name) { return asInt(member(item, name)); };
    GoodsRecord record;
    record.onlyID = number("mppid");
    record.typeID = number("pcate");
    record.frameID = number("pframe");
    record.stutas = number("mppstatus");
    record.attribute = asText(member(item, "mpaddvalue"));
    record.synthesisLevel = asText(member(item, "mpbasevalue"));
    record.expiration = number("mpplaytime");
    record.position = number("position");
    record.termofvalidity = number("validperiod");
    record.amount = number("quantity");
    record.isbind = number("isbind");
    record.color = asText(member(item, "color"));
    return record;
}

}  // namespace

GoodsRecord GoodsRecord::of(const Value& value) {
    if (value.is_object()) return ofObject(value);
    return readValue<GoodsRecord>(value);
}

std::vector<GoodsRecord> goodsRecords(const Value& list) {
    std::vector<GoodsRecord> records;
    for (const Value& item : rowsIn(list)) {
        if (!item.empty()) records.push_back(GoodsRecord::of(item));
    }
    return records;
}

// The first entry names the slots, which follow from the goods.
std::optional<std::vector<GoodsRecord>> wornRecords(std::string_view text) {
    // Nothing worn is a valid result, unlike the nullopt below, on which PlayerData::addPropInfo()
    // keeps what it has.
    if (text.empty()) return std::vector<GoodsRecord>();
    const auto json = parseJson(text);
    // Entry 0 is skipped; a text that parses but isn't a list counts as unreadable.
    if (json && json->is_array()) return goodsRecords(entry(*json, 1));
    logLine(LogLevel::error, "WornItems", "can't be read: " + oneLine(text));
    return std::nullopt;
}

}  // namespace solvane
