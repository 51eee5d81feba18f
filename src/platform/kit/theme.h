// What controls look like where nobody says otherwise. One for each client; set it before the first control is made.
#pragma once
#include <string>

#include "platform/client.h"
#include "platform/display/geometry.h"

namespace solvane {

struct SolvaneTheme {
    static SolvaneTheme& instance() { return Client::of<SolvaneTheme>(); }

    std::string font = "Verdana";
    double textSize = 24;
    Colour text = 0x381C0A;
    Colour label = 0xFFFFFF;         // on buttons
    double promptAlpha = 0.6;        // of what an empty input asks for, in the colour of its text
    double disabledSaturation = -1;  // grey
    double pressedScale = 0.9;       // of a button without a picture for "down"
};

}  // namespace solvane
