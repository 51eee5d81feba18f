// The three cities of the copies.
#pragma once
#include <algorithm>
#include <array>
#include <string_view>

namespace solvane {

struct City {
    int cpid;
    std::string_view button;  // on the hub
    std::string_view name;    // key of its text; also its map's layout and atlas
    int minLevel;
    int levels;     // on each of its two roads
    int dropFrame;  // the suit that the normal road drops; that of the hero road is the next frame
    int dropKinds;  // so many of dropCategories
};

inline constexpr std::array<int, 5> dropCategories = {1, 2, 6, 7, 8};  // clothes, shoes, hat, gloves, wings

inline constexpr std::array<City, 3> cities = {{
    {1, "tkzc", "skycity", 0, 9, 1201, 5},
    {2, "lszc", "spidercity", 10, 10, 1211, 5},
    {3, "jlxg", "spritecity", 20, 10, 1221, 4},
}};
inline constexpr const City &skyCity = cities[0], &spiderCity = cities[1], &spriteCity = cities[2];
inline const City& cityOf(int cpid) { return cities[std::clamp<std::size_t>(cpid, 1, cities.size()) - 1]; }

}  // namespace solvane
