/*
 * Shows the gate at its place on the map and blinks it by a sine that advances 0.2 a frame; the
 * negative half is cut to 0, so it is hidden for about half of each 31 frames.
 */
#include "game/copies/single/stonegate.h"

#include "game/shell/assets.h"

namespace solvane {

StoneGate::StoneGate() : Picture(Assets::sAsset().texture("stone")) {
    centrePivot();
    Assets::positionDisplay(*this, "map204", "stonedoor");
    onFrame().add(this, "blink", [this] {
        setAlpha(std::max(0.0, std::sin(count_)));
        count_ += 0.2;
    });
}

}  // namespace solvane
