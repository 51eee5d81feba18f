// Several pictures of one thing, shown one at a time by number: buttons of the native screens (1 up, 2 over, 3 down,
// 4 disabled), the sex choice of the role form (2 chosen, 3 not).
#pragma once
#include "platform/display/node.h"

namespace solvane {

class FrameClip : public Group {
  public:
    FrameClip();

    // Adds a frame at the end; the first one is shown. findDeep() finds what lies in them.
    void addFrame(const Ref<Node>& frame);
    int frames() const { return static_cast<int>(frames_.size()); }
    int frame() const { return frame_; }  // 1, 2, …; 0 when there is none
    void show(int frame);                 // a number outside is cut to the nearest

    // The pointer: a mouse, or a finger, which is over the clip only while it is down on it.
    Signal<> over, out, down, up, click;
    bool pressed() const { return finger_ >= 0; }
    bool handCursor = false;  // a mouse shows a hand here

  private:
    void touched(TouchEvent& event);
    void pointerMoved(bool inside);

    std::vector<Ref<Node>> frames_;
    int frame_ = 0;
    int finger_ = -1;
    bool inside_ = false;
};

}  // namespace solvane
