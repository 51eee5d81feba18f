// Everything that is drawn is a Node; a Group has children; the Stage is the group at the top.
//
// Positions are points of the parent, y down; a node turns, scales and skews about its pivot, which lies at (x, y) in
// the parent. Parents own their children; whoever else wants a node holds a Ref.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/base/signal.h"
#include "platform/display/events.h"
#include "platform/display/geometry.h"
#include "platform/display/quads.h"

namespace solvane {

class Group;
class Painter;
class Stage;

class Node : public Owner, public RefCounted {
  public:
    Node();
    ~Node() override;

    // ---- place and shape
    double x() const { return place_.x; }
    double y() const { return place_.y; }
    void setX(double x) { setPosition(x, place_.y); }
    void setY(double y) { setPosition(place_.x, y); }
    void setPosition(double x, double y);
    double pivotX() const { return place_.pivotX; }  // own unscaled points
    double pivotY() const { return place_.pivotY; }
    void setPivot(double x, double y);
    void centrePivot();  // the middle of ownBounds()
    double scaleX() const { return place_.scaleX; }
    double scaleY() const { return place_.scaleY; }
    void setScale(double both) { setScale(both, both); }
    void setScale(double x, double y);
    void setScaleX(double x) { setScale(x, place_.scaleY); }
    void setScaleY(double y) { setScale(place_.scaleX, y); }
    double rotation() const { return place_.rotation; }  // radians, clockwise
    void setRotation(double radians);
    void setSkew(double x, double y);
    // Extent in the parent, never negative. Writing it scales that axis (to a positive scale); the other one stays. A
    // node without extent stays at scale 1. Boxes (texts, nine-slices, controls) resize themselves instead.
    virtual double width() const;
    virtual double height() const;
    virtual void setWidth(double width);
    virtual void setHeight(double height);
    // Draws the node at its new place at once, not on the way there.
    void jump();

    // ---- looks
    double alpha() const { return place_.alpha; }
    void setAlpha(double alpha);
    bool visible() const { return visible_; }
    void setVisible(bool visible);
    bool touchable() const { return touchable_; }
    void setTouchable(bool touchable) { touchable_ = touchable; }
    double saturation() const { return saturation_; }  // −1 = grey, 0 = as it is; counts for the whole subtree
    void setSaturation(double saturation);
    void setBlend(Blend blend);

    std::string name;

    // ---- the tree
    Group* parent() const { return parent_; }
    Stage* stage() const { return stage_; }  // none when the node isn't on one
    bool isIn(const Node& ancestor) const;   // or is it
    void removeFromParent();
    // Leaves the parent, drops listeners and callbacks, disposes the children. Twice does no harm; legal in the node's
    // own handlers.
    void dispose() override;

    // ---- points and bounds. A null space is the node's topmost parent. A degenerate transform gives not-a-number.
    const Matrix& matrix() const {  // own points → the parent's
        if (!matrixKnown_) updateMatrix();
        return matrix_;
    }
    Matrix matrixTo(const Node* space) const;  // own points → those of `space`
    Point pointTo(const Node* space, Point own) const { return matrixTo(space).apply(own); }
    Point pointFrom(const Node* space, Point theirs) const;
    Rect bounds(const Node* space) const;
    // The extent in own points, hidden children included.
    virtual Rect ownBounds() const = 0;
    // The topmost leaf under a point in own points. For touches only visible and touchable nodes count; else
    // touchability is ignored.
    virtual Node* hit(Point own, bool forTouch);

    // ---- events
    using EventSignal = Signal<Event&>;
    EventSignal& on(std::string_view type);
    bool listens(std::string_view type) const;
    Signal<TouchEvent&>& onTouch();
    // Called every frame (with its seconds) while the node is on a running stage: parents before children, children
    // bottom to top.
    Signal<double>& onFrame();
    void raise(Event& event);
    void raise(std::string_view type, std::any data = {}, bool bubbles = false);
    void raiseTouch(TouchEvent& event);

    // Called by the display for each visible node; transform, alpha and the rest are set already.
    virtual void draw(Painter& painter) = 0;

  protected:
    // The node has come onto a stage or left it (before the events are raised).
    virtual void onStageChanged(bool /*on*/) {}

  private:
    friend class Group;
    friend class Picture;
    friend class Stage;
    friend class Display;
    friend class Painter;

    // Nearly all nodes are groups and pictures: who walks the tree tells them apart without a call.
    enum class Kind : std::uint8_t { other, group, picture };
    bool isGroup() const { return kind_ == Kind::group; }

    // All that the display draws between two frames.
    struct Place {
        double x = 0, y = 0, pivotX = 0, pivotY = 0, scaleX = 1, scaleY = 1;
        double rotation = 0, skewX = 0, skewY = 0, alpha = 1;
        Matrix matrix() const;
        void writeTo(Matrix& matrix) const;
    };
    struct Before {
        Place place;
        std::int64_t frame;  // in which the node left that place
    };
    struct Listeners;  // made when somebody listens

    // To be called before a change of place: the first one in a frame keeps the old place, from which the display
    // draws the node's way.
    void moving();
    void keepPlace();
    void updateMatrix() const;
    bool onTheWay() const;  // has moved in the last frame
    Place placeAt(double share) const;
    Listeners& listeners();
    void hearFrames();
    void raiseAlong(Event& event, const std::vector<Ref<Node>>& way);
    Rect boundsUnder(const Matrix& place) const;
    Rect extentAt(Place place) const;
    void enterStage(Stage* stage);  // none: leaves it
    void setStage(Stage* stage, std::vector<Ref<Node>>& changed);
    void tellStage();

    Place place_;
    mutable Matrix matrix_;  // of place_, when matrixKnown_
    mutable bool matrixKnown_ = true;
    bool visible_ = true, touchable_ = true;
    const Kind kind_;
    bool hearsFrames_ = false;  // the node or something in it wants frame events
    bool toldOnStage_ = false;  // what its handlers have heard last
    Blend blend_ = Blend::inherit;
    float saturation_ = 0;
    Group* parent_ = nullptr;
    Stage* stage_ = nullptr;
    std::int64_t settled_ = -1;  // the frame whose old place is kept, or not wanted after a jump
    std::unique_ptr<Before> before_;
    std::unique_ptr<Listeners> listeners_;

    explicit Node(Kind kind);
};

class Group : public Node {
  public:
    Group();
    ~Group() override;

    // Adding a child that is here already, or somewhere else, moves it on top of this group; its listeners and running
    // touches stay. Returns the child.
    template <class T>
    T* add(const Ref<T>& child) {
        insert(child.get(), count());
        return child.get();
    }
    template <class T>
    T* add(T* child) {
        insert(child, count());
        return child;
    }
    template <class T>
    T* addAt(const Ref<T>& child, int index) {
        insert(child.get(), index);
        return child.get();
    }
    void insert(Node* child, int index);           // an index past the end means on top
    void insertBelow(Node* child, Node* sibling);  // directly below it
    void replace(Node* old, Node* fresh);          // at the same depth
    void remove(Node* child);                      // not ours: nothing happens
    void removeAll();
    void disposeChildren();

    int count() const { return static_cast<int>(children_.size()); }
    Node* at(int index) const;  // none outside; negative counts from the top: −1 is the topmost
    int indexOf(const Node* child) const;

    // The first direct child of this name; none when it is missing or of another kind.
    template <class T = Node>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(findNode(name));
    }
    // At any depth, nearest to the top of the tree first.
    Node* findDeep(std::string_view name) const;

    // Limits drawing and touches to a rectangle in own points.
    void setClip(const Rect& box);
    const Rect* clip() const { return clip_.get(); }
    // Shows the group only where the mask has pixels. The mask's place counts in own points; null lifts it.
    void setMask(Ref<Node> mask);
    // From now on touches on children are reported as the group's own: a tap event is raised on it when a touch that
    // began inside ends over one of its visible, touchable parts.
    void reportTaps();

    Rect ownBounds() const override;
    Node* hit(Point own, bool forTouch) override;
    void draw(Painter&) override {}

    void dispose() override;

  private:
    friend class Node;
    friend class Display;
    friend class Painter;
    Node* findNode(std::string_view name) const;
    Rect childrenUnder(const Matrix& place) const;

    std::vector<Ref<Node>> children_;
    bool childrenHearFrames_ = false;
    std::unique_ptr<Rect> clip_;
    Ref<Node> mask_;
};

// The top of a display tree, `width` × `height` points.
class Stage : public Group {
  public:
    Stage();
    const std::int64_t* frame;  // the number of the running frame
    double stageWidth = 1365, stageHeight = 768;
    class Display* display = nullptr;
};

// A rectangle of one colour, or with an alpha for each corner.
class Quad : public Node {
  public:
    Quad(double width, double height, Colour colour = 0xFFFFFF);
    void setColour(Colour colour);
    // Clockwise from the upper left; multiplied with the node's alpha.
    void setCornerAlpha(double upperLeft, double upperRight, double lowerRight, double lowerLeft);
    void setSize(double width, double height);  // at scale 1
    Rect ownBounds() const override { return {0, 0, width_, height_}; }
    void draw(Painter& painter) override;

  private:
    double width_, height_;
    Colour colour_;
    float corners_[4] = {1, 1, 1, 1};
};

// A texture. Changing it keeps the size that the node had.
class Picture : public Node {
  public:
    explicit Picture(Ref<Texture> texture);  // none: the empty one
    const Ref<Texture>& texture() const { return texture_; }
    void setTexture(Ref<Texture> texture);
    void fitTexture();  // takes the size of the texture
    // How much of the picture is shown, from the left: 0 … 1 (bars). The node keeps its extent.
    void setShare(double share) { share_ = std::clamp(share, 0.0, 1.0); }
    double share() const { return share_; }
    Colour tint = 0xFFFFFF;
    Rect ownBounds() const override { return {0, 0, width_, height_}; }
    void draw(Painter& painter) final;

  private:
    Ref<Texture> texture_;
    double width_, height_;
    double share_ = 1;
};

// A texture whose borders keep their size. `centre` is the part that stretches, in points of the texture.
class NineSlice : public Node {
  public:
    NineSlice(Ref<Texture> texture, Rect centre, double textureScale = 1);
    void setTexture(Ref<Texture> texture);
    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    Rect ownBounds() const override { return {0, 0, width_, height_}; }
    void draw(Painter& painter) override;

  private:
    Ref<Texture> texture_;
    Rect centre_;
    double textureScale_, width_, height_;
};

// Many pictures of one atlas, placed once and drawn together.
class PictureBatch : public Node {
  public:
    // Takes the picture's place, pivot, scale, skew, rotation, alpha and tint; the node itself isn't kept.
    void add(const Picture& picture);
    Rect ownBounds() const override;
    void draw(Painter& painter) override;

  private:
    struct Run {  // pictures of one page, one after the other
        Ref<Texture> texture;
        std::vector<Corner> corners;
    };
    std::vector<Run> runs_;
    Rect bounds_;
};

// ---- what moves thousands of nodes a frame

inline void Node::moving() {
    matrixKnown_ = false;
    if (stage_ && settled_ != *stage_->frame) keepPlace();
}

inline void Node::setPosition(double x, double y) {
    if (x == place_.x && y == place_.y) return;
    moving();
    place_.x = x;
    place_.y = y;
}

inline void Node::setRotation(double radians) {
    if (radians == place_.rotation) return;
    moving();
    place_.rotation = radians;
}

inline void Node::setAlpha(double alpha) {
    if (alpha == place_.alpha) return;
    const bool known = matrixKnown_;
    moving();
    matrixKnown_ = known;
    place_.alpha = alpha;
}

}  // namespace solvane
