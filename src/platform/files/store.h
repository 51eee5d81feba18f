// Small settings that survive a restart, in named stores: KeyValueStore::open("Solvane/LocalData").set("skill", "1|3").
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace solvane {

class KeyValueStore {
  public:
    // The store of this name; each client has one of each.
    static KeyValueStore& open(std::string_view name);

    // None when the key was never set or has been removed. A number reads as its text.
    std::optional<std::string> text(std::string_view key) const;
    std::optional<double> number(std::string_view key) const;

    // On disk when the call returns. When the system refuses, that is logged, the value holds for this run, and the
    // call returns false.
    bool set(std::string_view key, std::string_view text);
    bool set(std::string_view key, const char* text) { return set(key, std::string_view(text)); }
    bool set(std::string_view key, double number);
    void remove(std::string_view key);

    explicit KeyValueStore(std::string_view name);

  private:
    using Stored = std::variant<std::string, double>;
    bool put(std::string_view key, std::optional<Stored> value);

    std::string place_;
    std::map<std::string, Stored, std::less<>> values_;
};

}  // namespace solvane
