/*
 * Wraps the named buttons so that a tap reports a place and select() marks one of them.
 */
#include "game/union/common/choicebuttons.h"

namespace solvane {

void ChoiceButtons::take(const Group& parent, const std::vector<std::string>& names, Callback<std::size_t> tapped) {
    for (std::size_t place = 0; place < names.size(); ++place) {
        auto* button = parent.find<Button>(names[place]);
        // A name without a button is skipped, but the later ones keep their places.
        if (!button) continue;
        buttons_[place] = make<FashionButton>(*button);
        buttons_[place]->setTriggerFunction(this, [tapped, place] { tapped(place); });
    }
}

void ChoiceButtons::select(std::size_t chosen) {
    for (const auto& [place, button] : buttons_) button->setSelect(place == chosen);
}

}  // namespace solvane
