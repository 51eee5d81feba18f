// A costly part of a view that others may change at any rate: it is built at once, but once a frame at most.
#pragma once
#include <utility>

#include "platform/loop.h"

namespace solvane {

template <class View>
class Paced {
  public:
    Paced(View* view, void (View::*build)()) : view_(view), build_(build) {}
    void operator()() {
        if (isDue_) return;
        const std::int64_t frame = FrameLoop::instance().frames();
        if (std::exchange(builtIn_, frame) != frame) return (view_->*build_)();
        isDue_ = true;
        after(0, view_, [this] {
            isDue_ = false;
            builtIn_ = FrameLoop::instance().frames();
            (view_->*build_)();
        });
    }

  private:
    View* view_;
    void (View::*build_)();
    std::int64_t builtIn_ = -1;  // frame
    bool isDue_ = false;
};

}  // namespace solvane
