// The game's buttons.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/ui/views.h"
#include "platform/kit/button.h"
#include "platform/kit/frameclip.h"

namespace solvane {

class TipNumCircle;

// A grey control takes no touches. Nothing for none.
void setGrey(Node* control, bool grey = true);

// A gray button takes no touches, but what lies below it in the view does (in its parent, unless another is named), and
// then the player is told why; "" tells nothing.
void tellWhenGray(Node* button, const std::function<std::string()>& why, Group* view = nullptr);

// Gives a laid-out image button its callback, gray and selected states and a number badge. Lives at least as long as
// the button, whoever holds it.
class FashionButton : public Owner, public RefCounted {
  public:
    explicit FashionButton(Button& button);
    ~FashionButton() override;

    Button* imageBtn() const;  // none once the button has ended
    const std::string& name() const { return name_; }

    template <class... X>
    void setTriggerFunction(X&&... callback) {
        trigger_ = Callback<>(std::forward<X>(callback)...);
    }
    // Gray buttons take no touches.
    bool isGray() const { return gray_; }
    void setGray(bool gray);
    // A selected button looks pressed and takes no touches. Of the two states the one written last decides on touches.
    void setSelect(bool selected);
    // The badge: at most 99 is shown, nothing at 0 and below.
    int tipNum() const { return tipNum_; }
    void setTipNum(int number);
    // Back to the pictures that the button had when it was wrapped.
    void resetTexturesState();

  private:
    void tapped();

    Button* button_;
    Ref<Life> buttonLife_;
    std::string name_;
    Ref<Texture> up_, down_;
    Ref<TipNumCircle> badge_;
    Callback<> trigger_;
    int tipNum_ = 0;
    bool gray_ = false;
};

// Buttons of a view, of which the chosen one looks pressed; at first the first.
class Choice : public Owner {
  public:
    // `tapped` follows every tap, after the choice has moved; with true when it has.
    void wrap(const Parts& view, const std::string& name, Callback<bool> tapped);  // NAME0, NAME1 …
    void wrap(const Group& view, const std::vector<std::string>& names, Callback<bool> tapped);
    int chosen() const { return chosen_; }
    void choose(int index);
    Button* button(int index) const;  // none when there is no such

  private:
    struct Member {
        Ref<Button> button;
        Ref<Texture> atRest;
    };
    std::vector<Member> members_;
    int chosen_ = 0;
};

// A button of any look: shrinks while it is pressed. Sliding off it ends the press.
class ButtonNormal : public Group {
  public:
    explicit ButtonNormal(Ref<Node> skin, const std::string& text = "", const std::string& font = "Verdana");

    bool enabled = true;
    std::string text() const { return label_ ? label_->text() : ""; }
    void setText(const std::string& text);
    TextBox* textField() const { return label_.get(); }  // none before a text was set
    Group& content() const { return *content_; }
    Node& skin() const { return *skin_; }
    Rect ownBounds() const override { return {0, 0, width_, height_}; }

  private:
    void touched(TouchEvent& event);
    void setDown(bool down);

    Ref<Group> content_;
    Ref<Node> skin_;
    Ref<TextBox> label_;
    std::string font_;
    double width_, height_;
    int finger_ = -1;
};

// A button of the native screens: a clip with the frames up, over, down and disabled.
class MCButton : public Owner, public RefCounted {
  public:
    explicit MCButton(Ref<FrameClip> clip);
    FrameClip& btnView() const { return *clip_; }
    // With a callback the button is live, without one it is dead.
    template <class... X>
    void setClick(X&&... callback) {
        click_ = Callback<>(std::forward<X>(callback)...);
        live(static_cast<bool>(click_));
    }

  private:
    void live(bool on);
    void show(int frame);

    Ref<FrameClip> clip_;
    Callback<> click_;
};

// A check box. `item` is whatever its owner wants to know it by.
class Radio : public ClickSprite {
  public:
    explicit Radio(std::any item = {});
    bool data() const { return on_; }
    void setData(bool on);
    const std::any& item() const { return item_; }

  private:
    Ref<Picture> picture_;
    std::any item_;
    bool on_ = false;
};

// A column of laid-out buttons, "btn0", "btn1", …, over a back; visible ones close up. A touch between them does
// nothing.
class PickerButtonsInUIExport : public UIExportSprite {
  public:
    PickerButtonsInUIExport(std::string_view data, std::string_view layout, int count);

    // Shows or hides the buttons of these numbers and does the opposite with all others. Without a list: all.
    void showButtonById(const std::optional<std::vector<int>>& ids, bool visible = true);
    FashionButton* getButtonById(int id) const;

  private:
    void update();

    std::vector<Ref<FashionButton>> buttons_;
    std::vector<Point> slots_;
    Point column_;  // extent of all buttons in their places
    Ref<NineSlice> back_;
};

}  // namespace solvane
