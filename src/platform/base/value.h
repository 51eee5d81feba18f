// Data without a fixed shape: JSON texts, typed objects of the wire, parameters of events.
//
// This header only names the type. To build or walk a Value, include <nlohmann/json.hpp> in the source file; the
// functions here never throw, whatever the value holds.
#pragma once
#include <cstdint>
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

using Value = nlohmann::json;                 // members sorted by name; has a binary kind
using OrderedValue = nlohmann::ordered_json;  // members in order of writing

// Any value at the top. None when the text isn't JSON in UTF-8, or nests deeper than 200 levels.
std::optional<Value> parseJson(std::string_view text);
// Without blanks; numbers as numberText() writes them; damaged UTF-8 replaced; not-a-number and binary as null. For a
// log its beginning may do: nothing starts behind `enough` bytes, and no text is cut.
std::string writeJson(const Value& value, std::size_t enough = std::string::npos);
std::string writeJson(const OrderedValue& value);

// The member of an object, the entry of an array; a null value when it is missing or `value` is of another kind.
const Value& member(const Value& value, std::string_view name);
const Value& entry(const Value& value, std::size_t index);
// The rows of a list from the gateway, which tells one without rows as `false`, and as {"1": …} where the first has
// been taken out. They stand in `list`.
std::vector<std::reference_wrapper<const Value>> rowsIn(const Value& list);

// The gateway sends numbers as numbers or as texts; these take both alike.
std::int32_t asInt(const Value& value);  // 0 for what isn't a number; true is 1
double asReal(const Value& value);       // not-a-number for what isn't one
std::string asText(const Value& value);  // numbers by numberText, "true", "false", "" for null, JSON for the rest
bool truthy(const Value& value);         // false for null, false, 0, not-a-number and ""
bool sameValue(const Value& a, const Value& b);  // 1 equals "1"; null equals only null

}  // namespace solvane
