/*
 * Keeps a wait with a time limit: begin() takes up the timer, the sign and the loop's isAsked
 * flag, end() gives them back, and giveUp() serves both the timer and the owner.
 */
#include "game/ui/waiting.h"

#include "game/data/logindata.h"
#include "game/shell/reply.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"

namespace solvane {

void Waiting::begin(Callback<> givenUp) {
    end();
    running_ = true;
    isAsked_ = FrameLoop::instance().isAsked;
    session_ = LoginData::instance().session;
    givenUp_ = std::move(givenUp);
    if (hasSign_) shown_ = LoadData::show();
    timer_.start(patienceMilliseconds, 1, this, &Waiting::giveUp);
}

void Waiting::end() {
    timer_.stop();
    if (!std::exchange(running_, false)) return;
    // Given back before begin() reads it anew, so that a restart doesn't lose the flag.
    FrameLoop::instance().isAsked |= isAsked_;
    if (hasSign_) LoadData::hide(shown_);
}

bool Waiting::running() const { return running_ && session_ == LoginData::instance().session; }

void Waiting::giveUp() {
    // Read before end(), which clears running_. After a change of session it is false, and neither
    // the text nor the callback follows.
    const bool isWanted = running();
    end();
    if (!isWanted) return;
    TextTip::instance().showByLang(failure_);
    givenUp_();
}

}  // namespace solvane
