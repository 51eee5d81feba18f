/*
 * Moves single values between fields and the JSON tree for Archive, whose header picks the
 * overload. An Archive points at one place in the tree, and at() makes another for a child. When
 * saving, plain() first writes and then passes the same check of kind as when loading.
 */
#include "archive.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "answers.h"

namespace solvane::standin {

void Archive::expect(bool fits, const char* kind) const {
    if (!fits) throw UnreadableWorld(std::string("a ") + place_->type_name() + " stands in the place of a " + kind);
}

void Archive::plain(std::int64_t& number) {
    if (!loads_) *place_ = number;
    expect(place_->is_number_integer(), "whole number");
    number = place_->get<std::int64_t>();
}

void Archive::plain(double& number) {
    if (!loads_) *place_ = number;
    expect(place_->is_number(), "number");
    number = place_->get<double>();
}

void Archive::plain(std::string& text) {
    if (!loads_) *place_ = text;
    expect(place_->is_string(), "text");
    if (loads_) text = place_->get<std::string>();
}

void Archive::plain(GoodsRecord& goods) {
    if (!loads_) *place_ = goods;
    expect(place_->is_array(), "list");
    if (loads_) goods = GoodsRecord::of(*place_);
}

Archive Archive::at(const std::string& name) {
    expect(place_->is_object() || place_->is_null(), "group");  // null: it had no fields yet
    Archive inner = *this;
    // Asks contains() first because [] would add the missing name to the world being loaded. The
    // null place makes operator() skip the field.
    inner.place_ = loads_ && !place_->contains(name) ? nullptr : &(*place_)[name];
    return inner;
}

Archive Archive::at(std::size_t index) { return {(*place_)[index], loads_ ? loading : saving}; }

std::size_t Archive::length(std::size_t own) {
    if (!loads_) *place_ = Value::array();
    expect(place_->is_array(), "list");
    return loads_ ? place_->size() : own;
}

std::vector<std::string> Archive::names() {
    // An empty object when saving, so carryMap() adds no keys of its own.
    if (!loads_) *place_ = Value::object();
    expect(place_->is_object(), "group");
    std::vector<std::string> found;
    for (const auto& item : place_->items()) found.push_back(item.key());
    return found;
}

std::int64_t Archive::numberIn(const std::string& name) {
    std::int64_t number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    // Writing the number back catches what from_chars lets pass: "12x" yields 12 and "007" yields
    // 7, and neither matches its name.
    if (std::to_string(number) != name) throw UnreadableWorld('"' + name + "\" stands in the place of a number");
    return number;
}

}  // namespace solvane::standin
