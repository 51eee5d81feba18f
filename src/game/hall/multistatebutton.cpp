#include "game/hall/multistatebutton.h"

namespace solvane {

MultiStateButton::MultiStateButton(const std::vector<Button*>& buttons) {
    for (Button* button : buttons) {
        if (!button) continue;
        const int id = static_cast<int>(buttons_.size());
        buttons_.push_back(make<FashionButton>(*button));
        buttons_.back()->setTriggerFunction(this, [this, id] { touched.dispatch(id); });
    }
    showButtonById(0);
}

void MultiStateButton::showButtonById(int id) {
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        if (Button* button = buttons_[i]->imageBtn()) button->setVisible(static_cast<int>(i) == id);
    }
}

FashionButton* MultiStateButton::getButtonById(int id) const {
    return id >= 0 && id < static_cast<int>(buttons_.size()) ? buttons_[static_cast<std::size_t>(id)].get() : nullptr;
}

void MultiStateButton::setGray(bool gray) {
    for (const Ref<FashionButton>& button : buttons_) button->setGray(gray);
}

}  // namespace solvane
