// A display tree with its window, touches and frames. Two exist: the game's, fitted into the viewport, and above it the
// native one in window pixels (splash, login, toasts, alerts).
#pragma once
#include <map>
#include <optional>

#include "platform/base/owner.h"
#include "platform/base/signal.h"
#include "platform/display/node.h"

namespace solvane {

constexpr double stageWidth = 1365, stageHeight = 768;

// Where the stage lies in the window: scale = height / 768, x = (width − 1365 × scale) / 2 (negative: the sides are cut
// off), y = 0. A window narrower than 4:3 shows as much as one of 4:3, with bars above and below.
struct Viewport {
    double x = 0, y = 0, scale = 1;
    static Viewport fit(double areaWidth, double areaHeight);
};

class Display : public Owner {
  public:
    enum class Kind { game, native };
    explicit Display(Kind kind);
    ~Display() override;
    static Display& game();
    static Display& native();

    Stage& stage() { return *stage_; }
    const Viewport& viewport() const { return viewport_; }
    void resize(double areaWidth, double areaHeight);  // window pixels

    // A stopped display gets no frames and no touches; its last picture stays. Nothing is destroyed. Starting a running
    // one does no harm.
    void start();
    void stop();
    bool running() const { return running_; }

    // Fingers, in window pixels. Returns whether a touchable node took it; what the native display takes never reaches
    // the game. When a finger's target leaves the stage, the nearest of its parents that has stayed hears the rest, as
    // a cancelled touch: a list goes on scrolling, a button lets go, nothing taps. Of two quick taps side by side the
    // second is heard only by what lay there before the first, and not by what has appeared. A finger that stays is.
    bool touch(int id, TouchPhase phase, double windowX, double windowY);
    void cancelTouches();     // ends all of them outside of everything
    static void forgetTap();  // what lies there means something else now: a second one isn't for it
    static void endTap();     // what appears now hears every tap
    // A dialog covers all that this display shows. One that the player hasn't asked for (FrameLoop::isAsked) hears no
    // touch of its first 0.6 s in sight, nor does what opens over it before he has touched it: they were meant for what
    // lay there before.
    void covered(Node& cover);
    // A mouse without pressed button, in window pixels. Tells the nodes that it enters and leaves; returns the
    // touchable one under it, or none.
    Node* hover(double windowX, double windowY);
    Point lastTouch() const { return lastTouch_; }  // stage points
    int touchCount() const { return static_cast<int>(touches_.size()); }
    // A touch went down anywhere, before its target hears of it (takes the focus from inputs).
    Signal<const Touch&> touchBegan;

    void frame(double seconds);  // raises the frame events of all nodes that listen
    void draw(double share);     // between the last two frames

  private:
    Touch* touchOf(int id);
    void tell(Touch& touch);
    void followTarget(Touch& touch);
    void cancel(int id);
    static Node* nodeAt(Point window);  // the touchable one there, on either display; or none
    static Node* earOf(Node* node);     // who hears a touch on it besides the stage, or none
    // Whether a touch that begins is the second tap on what has appeared. If not, it is remembered as a first one.
    bool isSecondTap(int id, Point window);
    bool isTooEarly() const;  // for a touch, since what lies there has just come by itself
    Point onStage(double windowX, double windowY) const;
    void collectFrameListeners(Node& node);

    Ref<Stage> stage_;
    Kind kind_;
    Viewport viewport_;
    Point area_{stageWidth, stageHeight};
    bool running_;
    std::vector<Touch> touches_;
    // By finger: those of its target when it was last told, upwards. It keeps none of them.
    struct Parent {
        Node* node;
        Ref<Life> life;
    };
    std::map<int, std::vector<Parent>> parents_;
    struct SecondTap {
        int id;
        Point window;
        double since;
    };
    std::optional<SecondTap> unheard_;
    double shown_ = 0;     // seconds, without those for which it stood still
    double touched_ = -1;  // at which of them a touch was last heard
    struct Cover : Parent {
        double since;  // of them
        bool isUp() const { return life->on && node->stage() && node->visible(); }
    };
    std::vector<Cover> covers_;  // that have come by themselves, the last on top
    Point lastTouch_;
    std::vector<Ref<Node>> hovered_;  // those that listen
    std::vector<Ref<Node>> frameListeners_;
};

}  // namespace solvane
