// What outlasts a run is described once, for saving and for loading:
//
//     struct Letter {
//         std::string text;
//         std::vector<GoodsRecord> goods;
//         void keep(Archive& a) { a("text", text)("goods", goods); }
//     };
//
// It takes numbers, enums, texts, GoodsRecord, structs with keep(), and vectors, arrays, sets and maps of these (keys:
// whole numbers or texts). For a struct of the client's, write `void keep(Archive&, Thing&)` in namespace standin.
// A field that the saved world lacks stays as it is; one of another kind throws UnreadableWorld.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "platform/base/value.h"

namespace solvane {
struct GoodsRecord;
}

namespace solvane::standin {

struct UnreadableWorld : std::runtime_error {
    using runtime_error::runtime_error;
};

class Archive {
  public:
    enum Direction { saving, loading };
    Archive(Value& place, Direction direction) : place_(&place), loads_(direction == loading) {}

    template <class T>
    Archive& operator()(const std::string& name, T& field) {
        if (Archive inner = at(name); inner.place_) inner.carry(field);
        return *this;
    }

  private:
    template <class T>
    void carry(T& field) {
        if constexpr (requires { plain(field); }) {
            plain(field);
        } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
            auto number = static_cast<std::int64_t>(field);
            plain(number);
            field = static_cast<T>(number);
        } else if constexpr (requires { field.keep(*this); }) {
            field.keep(*this);
        } else if constexpr (requires { typename T::mapped_type; }) {
            carryMap(field);
        } else if constexpr (requires { typename T::key_type; }) {
            std::vector<typename T::key_type> list(field.begin(), field.end());
            carry(list);
            if (loads_) field = T(list.begin(), list.end());
        } else if constexpr (requires { field.size(); }) {
            const std::size_t count = length(field.size());
            if constexpr (requires { field.resize(count); }) field.resize(count);
            for (std::size_t i = 0; i < count && i < field.size(); ++i) at(i).carry(field[i]);
        } else {
            keep(*this, field);
        }
    }

    template <class Map>
    void carryMap(Map& map) {
        using Key = typename Map::key_type;
        constexpr bool byText = std::is_same_v<Key, std::string>;
        if (loads_) map.clear();
        for (const std::string& name : names()) {
            if constexpr (byText) {
                map[name];
            } else {
                map[static_cast<Key>(numberIn(name))];
            }
        }
        for (auto& [key, field] : map) {
            if constexpr (byText) {
                (*this)(key, field);
            } else {
                (*this)(std::to_string(static_cast<std::int64_t>(key)), field);
            }
        }
    }

    void plain(std::int64_t& number);
    void plain(double& number);
    void plain(std::string& text);
    void plain(GoodsRecord& goods);

    Archive at(const std::string& name);  // has no place when a saved world lacks it
    Archive at(std::size_t index);
    std::size_t length(std::size_t own);  // of the saved list; `own` when saving
    std::vector<std::string> names();     // of the saved map; none when saving
    static std::int64_t numberIn(const std::string& name);
    void expect(bool fits, const char* kind) const;

    Value* place_;
    bool loads_;
};

}  // namespace solvane::standin
