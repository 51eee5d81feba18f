/*
 * Parses and writes JSON and reads loosely typed values without throwing. Lookups that find
 * nothing return one shared null, so they can be chained without tests in between. asReal() is the
 * one place where numbers, booleans and texts become numbers; asInt(), truthy() and sameValue()
 * build on it. Both kinds of Value are written by the same template.
 */
#include "platform/base/value.h"

#include <limits>
#include <nlohmann/json.hpp>

#include "platform/base/numbers.h"

namespace solvane {

namespace {

constexpr int deepestJson = 200;

// Walking and writing values recurses, so a text may not decide how deep.
bool tooDeep(std::string_view text) {
    // Counts brackets outside of quoted texts. Whether they match is left to the parser; 200 open
    // ones pass, the 201st doesn't.
    int depth = 0;
    bool quoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        if (quoted) {
            // Skips the escaped character, so that \" doesn't end the text.
            if (c == '\\') ++i;
            if (c == '"') quoted = false;
        } else if (c == '"') {
            quoted = true;
        } else if (c == '[' || c == '{') {
            if (++depth > deepestJson) return true;
        } else if (c == ']' || c == '}') {
            --depth;
        }
    }
    return false;
}

template <class V>
std::string quoted(const V& text) {
    // With its default handler dump() would throw on damaged UTF-8.
    return text.dump(-1, ' ', false, V::error_handler_t::replace);
}

// Walks lists and objects itself, since dump() would write doubles in its own format and binary
// values as objects.
template <class V>
void write(std::string& out, const V& value, std::size_t enough = std::string::npos) {
    if (value.is_object()) {
        char before = '{';
        for (const auto& item : value.items()) {
            // Returns without the closing bracket, while outer levels may still add theirs: [[1,
            // 2]] with enough = 3 gives "[[1]". A shortened result is therefore not for parsing.
            if (out.size() >= enough) return;
            out += before;
            out += quoted(V(item.key())) + ':';
            write(out, item.value(), enough);
            before = ',';
        }
        out += value.empty() ? "{}" : "}";
    } else if (value.is_array()) {
        char before = '[';
        for (const V& item : value) {
            if (out.size() >= enough) return;
            out += before;
            write(out, item, enough);
            before = ',';
        }
        out += value.empty() ? "[]" : "]";
    } else if (value.is_number_float()) {
        double number = value.template get<double>();
        out += std::isfinite(number) ? numberText(number) : "null";
    } else if (value.is_binary() || value.is_discarded()) {
        out += "null";
    } else {
        // Texts, whole numbers, booleans and null.
        out += quoted(value);
    }
}

const Value& nothing() {
    // Lives until the program ends, so references to it stay good.
    static const Value null;
    return null;
}

}  // namespace

std::optional<Value> parseJson(std::string_view text) {
    // Has to come before parsing, which would already build the deep value.
    if (tooDeep(text)) return std::nullopt;
    // The last argument turns exceptions off; a failure comes back as a discarded value.
    Value value = Value::parse(text, nullptr, false);
    if (value.is_discarded()) return std::nullopt;
    return value;
}

std::string writeJson(const Value& value, std::size_t enough) {
    std::string out;
    write(out, value, enough);
    return out;
}

std::string writeJson(const OrderedValue& value) {
    std::string out;
    write(out, value);
    return out;
}

const Value& member(const Value& value, std::string_view name) {
    if (!value.is_object()) return nothing();
    auto at = value.find(name);
    // The reference points into `value`, which must outlive it.
    return at == value.end() ? nothing() : *at;
}

const Value& entry(const Value& value, std::size_t index) {
    return value.is_array() && index < value.size() ? value[index] : nothing();
}

std::vector<std::reference_wrapper<const Value>> rowsIn(const Value& list) {
    std::vector<std::reference_wrapper<const Value>> rows;
    // A loop over a single value such as `false` yields that value itself, which the test leaves
    // out; null yields nothing. Rows of an object come in order of their names as texts, so "10"
    // stands before "2".
    for (const Value& row : list) {
        if (row.is_structured()) rows.emplace_back(row);
    }
    return rows;
}

double asReal(const Value& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>() ? 1 : 0;
    if (value.is_string()) return toReal(value.get_ref<const std::string&>());
    return std::numeric_limits<double>::quiet_NaN();
}

std::int32_t asInt(const Value& value) { return cutToInt(asReal(value)); }

std::string asText(const Value& value) {
    if (value.is_string()) return value.get<std::string>();
    if (value.is_null()) return "";
    // Doubles are handled here, and texts above without quotes; whole numbers, booleans, lists and
    // objects go through the JSON writer.
    if (value.is_number_float()) return numberText(value.get<double>());
    return writeJson(value);
}

bool truthy(const Value& value) {
    if (value.is_null() || value.is_discarded()) return false;
    // Every text but the empty one counts as true, "0" and "false" too.
    if (value.is_string()) return !value.get_ref<const std::string&>().empty();
    if (value.is_number() || value.is_boolean()) {
        double number = asReal(value);
        return number != 0 && !std::isnan(number);
    }
    return true;
}

bool sameValue(const Value& a, const Value& b) {
    // Whole numbers and doubles are different types as well, so 1 and 1.0 are compared as numbers.
    // Two texts are not mixed: "1" and "1.0" differ. A text that isn't a number becomes
    // not-a-number and equals no number.
    bool mixed = a.type() != b.type() && a.is_primitive() && b.is_primitive() && !a.is_null() && !b.is_null();
    return mixed ? asReal(a) == asReal(b) : a == b;
}

}  // namespace solvane
