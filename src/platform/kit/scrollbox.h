// A window onto something larger, moved by a finger.
#pragma once
#include <map>
#include <string>

#include "platform/kit/control.h"
#include "platform/tween/clocked.h"

namespace solvane {

class TextBox;

// Clips its content to its box. A finger that has moved 18 points drags the content, which follows it, flies on when it
// is let go and springs back from its ends. Each movement raises "scroll". A press on what lies inside is over once its
// finger drags, or the content has gone as far under it.
class ScrollBox : public Control, private Clocked {
  public:
    explicit ScrollBox(double width = 0, double height = 0, bool horizontal = false, bool vertical = true);

    // What is scrolled: put children here. Its extent counts from (0, 0) and may change at any time.
    Group& content() const { return *content_; }
    // A direction that is off never moves; one that is on moves when the content is larger than the box.
    void setDirections(bool horizontal, bool vertical);

    Point position() const { return at_; }  // of the box's corner in the content
    Point end() const;                      // the furthest position
    void scrollTo(double x, double y);      // at once, within the ends
    void stop();                            // ends flying and springing where they are
    bool dragging() const;
    // Whether the finger's press on `node` is over, since something that the node lies in is dragged.
    static bool takes(int finger, const Node& node);

    void dispose() override;

  protected:
    void update() override;
    void onStageChanged(bool on) override;
    virtual Rect contentBounds() const;
    virtual void moved() {}  // before "scroll" is raised

  private:
    struct Finger {
        Point found;      // the position when it came, or code has scrolled since
        Point start, at;  // in the box: from where its way counts, and where it is
        bool drags = false;
        Point way() const { return start - at; }
    };
    void touched(TouchEvent& event);
    void press(const Touch& touch);
    void grip(Finger& finger);
    void anchor();
    void drag();
    void lift(int id);
    bool isDrag(Point way) const;
    void place(Point at);
    void keepInside();
    bool isBeyond() const;
    void advance(double seconds) override;

    Ref<Group> content_;
    Point at_;
    std::map<int, Finger> fingers_;  // that lie on it, by their ids
    Point from_;                     // the position from where their ways count
    Point speed_, beforeFrame_;      // points a frame; position at the last frame
    bool horizontal_, vertical_;
    bool byCode_ = false;  // scrolled by scrollTo() since the last touch
};

// A text that is scrolled when it is higher than its box.
class ScrollText : public ScrollBox {
  public:
    ScrollText(double width, double height);
    void setText(const std::string& text);
    TextBox& text() { return *text_; }  // 25 points, bold, white; the height follows the text

  private:
    Ref<TextBox> text_;
};

}  // namespace solvane
