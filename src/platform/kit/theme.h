// What controls look like where nobody says otherwise.
#pragma once
#include "platform/display/geometry.h"

namespace solvane {

inline constexpr struct SolvaneTheme {
    const char* font = "Verdana";
    double textSize = 24;
    Colour text = 0x381C0A;
    Colour label = 0xFFFFFF;         // on buttons
    double promptAlpha = 0.6;        // of what an empty input asks for, in the colour of its text
    double disabledSaturation = -1;  // grey
    double pressedScale = 0.9;       // of a button without a picture for "down"
} theme;

}  // namespace solvane
