/*
 * Counts the passes of the frame loop that drew something and, from the renderer's running total
 * of calls, writes the averages to a small plate.
 */
#include "sample/statistics.h"

#include "platform/client.h"
#include "platform/display/renderer.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"

namespace solvane {

FrameStatistics::FrameStatistics() {
    setTouchable(false);
    auto plate = make<Quad>(96, 44, 0);
    plate->setAlpha(0.6);
    add(plate);
    text_ = make<TextBox>(96, 44, "", 14);
    add(text_);
    FrameLoop::instance().draw.add(this, &FrameStatistics::drawn);
}

void FrameStatistics::drawn() {
    const double now = Client::of<TimeSource>().seconds();
    const int calls = Renderer::instance().drawCalls;
    // seen_ is renewed in either case, so the next pass compares with this one.
    if (calls == std::exchange(seen_, calls)) return;  // a pass in which nothing was drawn
    ++pictures_;
    if (now - since_ < 0.5) return;
    const long rate = std::lround(pictures_ / (now - since_));
    // The first time there is no start to measure from, so only the counters are set. Later, 30
    // pictures in 0.5 s with 3600 calls show 60 fps and 120 calls.
    if (since_ > 0)
        text_->setText(std::to_string(rate) + " fps\n" + std::to_string((calls - calls_) / pictures_) + " calls");
    since_ = now;
    pictures_ = 0;
    calls_ = calls;
}

}  // namespace solvane
