/*
 * Keeps each named store in memory and mirrors it in a JSON file of storage. The constructor loads
 * the file once, reads are then answered from the map, and each set() or remove() goes through
 * put(), which writes the whole store again.
 */
#include "platform/files/store.h"

#include <memory>
#include <nlohmann/json.hpp>

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/files/files.h"

namespace solvane {

namespace {
struct Stores {
    std::map<std::string, std::unique_ptr<KeyValueStore>, std::less<>> all;
};
}  // namespace

KeyValueStore& KeyValueStore::open(std::string_view name) {
    // A new name makes an empty slot, which is filled here. Later calls find the same store, so
    // two users of a name never hold diverging copies.
    auto& store = Client::of<Stores>().all[std::string(name)];
    if (!store) store = std::make_unique<KeyValueStore>(name);
    return *store;
}

KeyValueStore::KeyValueStore(std::string_view name) : place_(Files::storage("store/" + std::string(name) + ".json")) {
    if (!Files::instance().exists(place_)) return;
    auto content = parseJson(Files::instance().read(place_).value_or(""));
    if (!content || !content->is_object()) {
        // The damaged file stays as it is until the next put() replaces it.
        logLine(LogLevel::error, "KeyValueStore", place_ + " is damaged: starting with an empty store");
        return;
    }
    for (const auto& item : content->items()) {
        // Entries of another type, such as true or a list, are skipped, and so are missing from
        // the file after the next put().
        if (item.value().is_string()) values_[item.key()] = item.value().get<std::string>();
        if (item.value().is_number()) values_[item.key()] = item.value().get<double>();
    }
}

std::optional<std::string> KeyValueStore::text(std::string_view key) const {
    auto at = values_.find(key);
    if (at == values_.end()) return std::nullopt;
    auto* number = std::get_if<double>(&at->second);
    return number ? numberText(*number) : std::get<std::string>(at->second);
}

std::optional<double> KeyValueStore::number(std::string_view key) const {
    auto at = values_.find(key);
    if (at == values_.end()) return std::nullopt;
    auto* number = std::get_if<double>(&at->second);
    double value = number ? *number : toReal(std::get<std::string>(at->second));
    // Not a number means none, whether toReal() gave it for a text or it was stored so.
    return std::isnan(value) ? std::nullopt : std::optional(value);
}

bool KeyValueStore::set(std::string_view key, std::string_view text) { return put(key, std::string(text)); }
bool KeyValueStore::set(std::string_view key, double number) { return put(key, number); }
void KeyValueStore::remove(std::string_view key) { put(key, std::nullopt); }

bool KeyValueStore::put(std::string_view key, std::optional<Stored> value) {
    if (value) {
        values_[std::string(key)] = std::move(*value);
    } else {
        values_.erase(std::string(key));
    }
    Value content = Value::object();
    for (const auto& [name, stored] : values_) {
        // Writes the string or the double itself, not its text, so that the constructor finds the
        // same type again.
        std::visit([&, at = &name](const auto& plain) { content[*at] = plain; }, stored);
    }
    return Files::instance().write(place_, writeJson(content));
}

}  // namespace solvane
