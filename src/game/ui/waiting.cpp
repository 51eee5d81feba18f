#include "game/ui/waiting.h"

#include "game/ui/blockers.h"
#include "game/ui/texttip.h"

namespace solvane {

void Waiting::begin(Callback<> givenUp) {
    constexpr int patience = 15000;  // ms
    end();
    running_ = true;
    givenUp_ = std::move(givenUp);
    shown_ = LoadData::show();
    timer_.start(patience, 1, this, &Waiting::giveUp);
}

void Waiting::end() {
    timer_.stop();
    if (std::exchange(running_, false)) LoadData::hide(shown_);
}

void Waiting::giveUp() {
    end();
    TextTip::instance().showByLang(failure_);
    givenUp_();
}

}  // namespace solvane
