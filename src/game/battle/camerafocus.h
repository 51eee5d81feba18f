// Keeps the action in view: moves and scales the game layer so that what it follows stands at a chosen point of the
// screen. Everything counts frames.
#pragma once
#include <functional>

#include "platform/display/node.h"

namespace solvane {

class CameraFocus {
  public:
    // `container` is the layer that it moves and scales. It holds the container, not what it follows: a target that
    // has left the display freezes the view until there is another.
    explicit CameraFocus(Group& container);

    // A point of the container, or a node in it. Writing a target puts the focus back to the middle of the screen,
    // where the view glides.
    void setTarget(Point point);
    void setTarget(Node* node);
    Point targetPosition() const;

    // Holds the target there on the stage, within a second. `place` is asked again when the window changes, until
    // there is another target or a finger has moved the view.
    void glideTo(std::function<Point()> place);
    void setDefaultFocusPosition();  // the middle of what is visible; the view stays for now
    static Point middle();
    void dragFocus(Point way);  // past the map's edge it doesn't go on: the way back is felt at once
    Point focusPosition() const { return focus_; }
    void setBoundary(Node* layer) { boundary_ = Ref<Node>(layer); }  // the view doesn't leave it

    // Steps: the larger, the softer. 1 gets there with the next frame.
    void jumpToFocus(Point point);
    void swapFocus(Node* node, int steps = 10);
    void zoomFocus(double factor, int steps = 10);
    double zoomFactor() const { return zoom_; }  // to which it is on the way
    void shake(double intensity, int frames);    // share of the visible size

    bool isShaking() const { return shakeFrames_ > 0; }

    void update();  // once a frame, by the world

  private:
    void placeTarget();
    void ease(Point target);
    void zoomStep();
    void keepInside();
    void shakeStep();

    Ref<Group> container_;
    Ref<Node> node_, boundary_;
    Point point_, tracker_, focus_;
    std::function<Point()> place_;  // of the focus
    Point behind_;                  // what the view has still to glide, points of the stage
    Point heldBack_;                // by the map's edges, likewise
    int steps_ = 10, zoomSteps_ = 10, shakeFrames_ = 0;
    double zoom_ = 1, intensity_ = 0, decay_ = 0;
    bool zooming_ = false;
};

}  // namespace solvane
