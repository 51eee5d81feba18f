/*
 * Shows a countdown on a plate in mid-stage and calls back once when it has run out. show()
 * creates, attaches and starts it; advance() holds it while a dialog is up.
 */
#include "game/copies/countdowntimer.h"

#include "game/shell/assets.h"
#include "game/ui/dimming.h"
#include "platform/display/display.h"

namespace solvane {

CountDownTimer::CountDownTimer() {
    setTouchable(false);
    // so that it can be read whoever stands there
    auto* plate = add(make<NineSlice>(Assets::sAsset().texture("toast"), Rect{40, 40, 112, 16}));
    plate->setWidth(164);
    plate->setHeight(112);
    plate->centrePivot();
    number_ = add(make<NumberView>(400, 400));
    number_->centrePivot();
    number_->setScale(1.5);
    setPosition(stageWidth / 2, stageHeight / 2);
}

Ref<CountDownTimer> CountDownTimer::show(Group& parent, int seconds, Callback<> onEnd) {
    auto timer = make<CountDownTimer>();
    timer->name = "countDown";
    parent.add(timer);
    timer->timeoverSignal.addOnce(timer.get(), [own = timer.get(), onEnd] {
        // The delay belongs to the timer, so disposing it in this last moment also drops the call.
        after(0.1, own, [own, onEnd] {
            own->setVisible(false);
            onEnd();
        });
    });
    timer->start(seconds - 1);
    return timer;
}

void CountDownTimer::advance(double seconds) {
    // The base isn't advanced, so time spent behind a dialog doesn't count.
    if (Dimming::instance().isDialogUp()) return play();  // from here on
    Countdown::advance(seconds);
}

}  // namespace solvane
