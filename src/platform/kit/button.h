// Buttons made of one picture for "up" and one for "down".
#pragma once
#include <string>

#include "platform/kit/control.h"

namespace solvane {

class TextBox;

// Raises a bubbling tap when a press that began on it (or on its children) ends on it. Shows the pressed look while the
// finger is inside; dragging a list around it ends the press.
class Button : public Control {
  public:
    explicit Button(Ref<Texture> up, Ref<Texture> down = nullptr, const std::string& label = "");

    // May be replaced while shown: a selected button wears its down picture as its up picture. The box stays.
    const Ref<Texture>& up() const { return up_; }
    const Ref<Texture>& down() const { return down_; }
    void setUp(Ref<Texture> texture);
    void setDown(Ref<Texture> texture);

    // The label fills the box, centred, and takes no touches.
    std::string text() const;
    void setText(const std::string& text);
    TextBox& label();

    // A disabled button is dim and takes no touches.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);
    bool pressed() const { return pressed_; }
    Node* hit(Point own, bool forTouch) override;

  protected:
    void update() override;
    void onStageChanged(bool on) override;
    virtual void tapped();  // raises the tap
    virtual Ref<Texture> look() const;

  private:
    void touched(TouchEvent& event);
    void setPressed(bool pressed);

    Ref<Texture> up_, down_;
    Ref<Group> face_;
    Ref<Picture> picture_;
    Ref<TextBox> label_;
    int finger_ = -1;
    bool pressed_ = false, enabled_ = true;
};

// A button that stays down. A tap turns it over and raises "change"; setting it by code raises "change", but no tap.
class Toggle : public Button {
  public:
    using Button::Button;
    bool selected() const { return selected_; }
    void setSelected(bool selected);

  protected:
    void tapped() override;
    Ref<Texture> look() const override;

  private:
    bool selected_ = false;
};

}  // namespace solvane
