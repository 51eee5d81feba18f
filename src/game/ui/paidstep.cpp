/*
 * Follows one payment at a time. pay() notes the purse and the session and starts the wait;
 * answered(), or look() once the wait is over, settles it through decide().
 */
#include "game/ui/paidstep.h"

#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/shell/hooks.h"

namespace solvane {

PaidStep::PaidStep(Callback<bool> decided, Callback<> unsure)
    : decided_(std::move(decided)), unsure_(std::move(unsure)) {
    PendingChanges::instance().known.add(this, &PaidStep::look);
}

bool PaidStep::isOpen() const { return isOpen_ && session_ == LoginData::instance().session; }

void PaidStep::keep() { payer_ = LoginData::instance().mid; }
bool PaidStep::isKept() const { return payer_ != 0 && payer_ == LoginData::instance().mid; }

void PaidStep::pay(Purse purse, const std::function<void()>& request) {
    if (isAwaited()) return;
    if (isKept()) {
        // Cleared before decided_ runs, so that its handler can call keep() again.
        spend();
        return decided_(true);
    }
    if (isOpen()) return toastByLang("goodsNoAnswer");
    purse_ = std::move(purse);
    before_ = purse_();
    session_ = LoginData::instance().session;
    // Set before request(), so that an answer arriving during that call is accepted.
    isOpen_ = isOwed_ = true;
    isGranted_ = false;
    waiting_.begin({this, [this] {
                        PendingChanges::instance().markStale(Holding::belongings);  // also where nothing could be sent
                        unsure_();
                    }});
    request();
}

void PaidStep::answered(bool isGranted) {
    if (!std::exchange(isOwed_, false)) return;
    // A late yes still overrules a no that the purse gave; a repeated yes is dropped.
    if (isOpen() || (isGranted && !isGranted_)) decide(isGranted);
}

void PaidStep::look() {
    // With 100 before, 90 now means granted; 100 or more means not.
    if (isOpen() && !isAwaited()) decide(purse_() < before_);
}

void PaidStep::decide(bool isGranted) {
    isOpen_ = false;
    isGranted_ = isGranted;
    waiting_.end();
    decided_(isGranted);
}

}  // namespace solvane
