#include "game/data/records.h"

#include <nlohmann/json.hpp>

namespace solvane {
namespace {

GoodsRecord ofObject(const Value& item) {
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

// Reads a list as the wire is read.
struct Entries {
    const Value& list;
    std::size_t at = 0;
    void i32(auto&... numbers) { ((numbers = asInt(entry(list, at++))), ...); }
    void str(auto&... texts) { ((texts = asText(entry(list, at++))), ...); }
};

}  // namespace

GoodsRecord GoodsRecord::of(const Value& value) {
    if (value.is_object()) return ofObject(value);
    GoodsRecord record;
    Entries entries{value};
    record.fields(entries);
    return record;
}

std::vector<GoodsRecord> goodsRecords(const Value& list) {
    std::vector<GoodsRecord> records;
    if (!list.is_array()) return records;
    for (const Value& item : list) {
        if (item.is_structured() && !item.empty()) records.push_back(GoodsRecord::of(item));
    }
    return records;
}

}  // namespace solvane
