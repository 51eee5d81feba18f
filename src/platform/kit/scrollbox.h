// A window onto something larger, moved by a finger.
#pragma once
#include <string>

#include "platform/kit/control.h"
#include "platform/tween/clocked.h"

namespace solvane {

class TextBox;

// Clips its content to its box. The first finger that has moved 18 points drags the content, which follows it, flies on
// when it is let go and springs back from its ends. Each movement raises "scroll"; from the first one on, presses on
// what lies inside are over.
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
    // A finger is dragging the content.
    bool dragging() const { return dragging_; }
    // A finger is dragging something that `node` lies in.
    static bool around(const Node& node);

    void dispose() override;

  protected:
    void update() override;
    void onStageChanged(bool on) override;
    virtual Rect contentBounds() const;
    virtual void moved() {}  // before "scroll" is raised

  private:
    void touched(TouchEvent& event);
    void takeOver(const TouchEvent& event);
    bool isDrag(Point way) const;
    void drag(Point finger);
    void letGo();
    void place(Point at);
    void keepInside();
    void advance(double seconds) override;

    Ref<Group> content_;
    Point at_;
    Point start_, from_;         // finger and position when the drag began
    Point speed_, beforeFrame_;  // points a frame; position at the last frame
    int finger_ = -1;
    bool horizontal_, vertical_, dragging_ = false;
    bool contested_ = false;  // a finger has come, and none has moved since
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
