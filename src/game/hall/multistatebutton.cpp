/*
 * Wraps each given button in a FashionButton and numbers it by its place in buttons_. The number
 * selects the one to show and goes out through `touched` at a press.
 */
#include "game/hall/multistatebutton.h"

#include "game/ui/blockers.h"

namespace solvane {

MultiStateButton::MultiStateButton(const std::vector<Button*>& buttons) {
    for (Button* button : buttons) {
        // A missing button takes no number: of {a, null, b}, a is 0 and b is 1.
        if (!button) continue;
        const int id = static_cast<int>(buttons_.size());
        buttons_.push_back(make<FashionButton>(*button));
        buttons_.back()->setTriggerFunction(this, [this, id] { touched.dispatch(id); });
    }
    showButtonById(0);
}

void MultiStateButton::showButtonById(int id) {
    std::vector<Node*> buttons;
    for (const Ref<FashionButton>& button : buttons_) buttons.push_back(button->imageBtn());
    const FashionButton* shown = getButtonById(id);
    showOneOf(buttons, shown ? shown->imageBtn() : nullptr);
}

FashionButton* MultiStateButton::getButtonById(int id) const {
    // The sign is checked before the cast, which would turn -1 into a huge index.
    return id >= 0 && id < static_cast<int>(buttons_.size()) ? buttons_[static_cast<std::size_t>(id)].get() : nullptr;
}

void MultiStateButton::setGray(bool gray) {
    for (const Ref<FashionButton>& button : buttons_) button->setGray(gray);
}

}  // namespace solvane
