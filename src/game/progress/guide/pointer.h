// What both guides point with: a dotted frame around a control, a bobbing finger, and a few words in a box. It follows
// its control, hides while that can't be seen or something lies over it, and stops when the control leaves the stage.
#pragma once
#include <string>
#include <vector>

#include "platform/display/node.h"
#include "platform/text/textbox.h"

namespace solvane {

bool isSeen(const Node& node);  // on the stage, and neither it nor a parent is hidden

class Pointer : public Group {
  public:
    Pointer();
    // `alone`: all but the control is dim, and takes no touches. Without a control it points at `place`.
    void start(Node* control, const std::string& text, bool alone, const Rect& place = {});
    bool isRunning() const { return parent() != nullptr; }
    Node* target() const { return target_.get(); }  // none when it has stopped, or points at a mere place
    const Rect& place() const { return place_; }    // of the control, on the stage
    Signal<> lost;                                  // its control has gone
    void stop();
    void lightToo(Node& other) { alsoLit_ = Ref<Node>(&other); }  // until it stops or points elsewhere
    void putWordsBeside();                                        // likewise

    Node* hit(Point own, bool forTouch) override;

  private:
    void follow();
    bool isCovered();
    Rect withBadge() const;
    void placeShade(const Rect& frame);
    std::vector<Rect> gapsIn(const Rect& frame) const;
    void placeFinger(const Rect& frame);
    void placeWords(const Rect& finger, bool beside);
    void lose();

    Ref<Node> target_, alsoLit_;
    Rect place_;
    Group *shade_, *words_;
    NineSlice *circle_, *wordsBack_;
    Picture* finger_;
    TextBox* text_;
    int frames_ = 0;
    bool wordsBeside_ = false;
};

// The finger that leads newcomers. While it does, screens switch off what leads elsewhere: a press on that is answered
// with the finger's last words.
class Guide : public Pointer {
  public:
    static Guide& instance();
    Guide() { name = "guideFinger"; }
    void guide(Node& control, const std::string& text = {}) { point(&control, text, {}); }
    void show(const Rect& place, const std::string& text = {}) { point(nullptr, text, place); }
    void stop();  // it has nothing more to say, unlike one whose control has gone

  private:
    void point(Node* control, const std::string& text, const Rect& place);
    void pressed(TouchEvent& event);
    std::string words_;
};

}  // namespace solvane
