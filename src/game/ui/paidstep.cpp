#include "game/ui/paidstep.h"

#include "game/data/deeds.h"
#include "game/data/logindata.h"

namespace solvane {

PaidStep::PaidStep(Callback<bool> decided, Callback<> unsure)
    : decided_(std::move(decided)), unsure_(std::move(unsure)) {
    Deeds::instance().settled.add(this, &PaidStep::look);
}

void PaidStep::dispose() {
    waiting_.end();
    Owner::dispose();
}

bool PaidStep::isOpen() const { return isOpen_ && session_ == LoginData::instance().session; }

void PaidStep::begin(Purse purse) {
    purse_ = std::move(purse);
    before_ = purse_();
    session_ = LoginData::instance().session;
    isOpen_ = isOwed_ = true;
    isGranted_ = false;
    waiting_.begin({this, [this] {
                        Deeds::instance().raiseDoubt();  // also where nothing could be sent
                        unsure_();
                    }});
}

void PaidStep::answered(bool isGranted) {
    if (!std::exchange(isOwed_, false)) return;
    if (isOpen() || (isGranted && !isGranted_)) decide(isGranted);
}

void PaidStep::look() {
    if (isOpen() && !isAwaited()) decide(purse_() < before_);
}

void PaidStep::decide(bool isGranted) {
    isOpen_ = false;
    isGranted_ = isGranted;
    waiting_.end();
    decided_(isGranted);
}

}  // namespace solvane
