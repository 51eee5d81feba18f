// A picture that changes: one texture after the other.
#pragma once
#include <vector>

#include "platform/display/node.h"
#include "platform/tween/clocked.h"

namespace solvane {

// Moves only while it is on a clock (joinClock) and plays. Raises Event::complete when the last frame's time is over,
// at the end of every loop. Not looping it stays on the last frame, and play() starts again.
class PictureAnimation : public Picture, public Clocked {
  public:
    // It has the size of the first frame. Without frames it is the empty texture and never completes.
    explicit PictureAnimation(std::vector<Ref<Texture>> frames, double rate = 12);

    void play();
    void pause();                                // freezes where it is
    void stop();                                 // back to the first frame
    bool isPlaying() const { return playing_; }  // true at first
    bool loop = true;

    int frameCount() const { return static_cast<int>(frames_.size()); }
    int frame() const { return frame_; }
    void setFrame(int frame);  // its time begins anew; numbers outside are cut to the ends
    void setDuration(int frame, double seconds);
    void setRate(double framesPerSecond);  // of all frames

    void advance(double seconds) override;
    void dispose() override;

  private:
    struct Frame {
        Ref<Texture> texture;
        double seconds;
    };
    void show(int frame);

    std::vector<Frame> frames_;
    int frame_ = 0;
    double time_ = 0;  // spent in the frame
    bool playing_ = true;
    bool ended_ = false;  // the last frame's time is over
};

}  // namespace solvane
