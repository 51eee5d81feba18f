// One level on a city's map: its button with the number, the stars won on it, and a lock. A tap bubbles up from the
// button.
#pragma once
#include <string>
#include <string_view>

#include "platform/display/node.h"

namespace solvane {

struct LevelLook {
    std::string_view up, down;
    double textY;  // below the plate of the stars
    Colour glow;
};
struct LevelKind {
    LevelLook normal, hero;
};
inline constexpr LevelKind Level1{{"fb8", "fb9", 13, 0x7A3B08}, {"fb49", "fb50", 33, 0x6E1236}};
inline constexpr LevelKind spiderCityLevel{{"fb110", "fb111", 50, 0x2B1638}, {"fb47", "fb48", 50, 0x6E1236}};
inline constexpr LevelKind SpriteCityLevel = Level1;

class CityWorldLevel : public Group {
  public:
    static constexpr double ownWidth = 128;

    CityWorldLevel(const LevelLook& look, const std::string& text);  // locked, without stars
    void showLock(bool locked = true);                               // a locked level takes no touches
    bool isLocked() const { return lock_->parent() != nullptr; }
    void updateStarNum(int stars);

  private:
    Ref<Picture> lock_;
    Group* grade_;
};

}  // namespace solvane
