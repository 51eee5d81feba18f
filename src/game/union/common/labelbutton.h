// Text buttons, and the bar in which a list offers them for the row that was tapped. Their grounds lie in the atlas of
// the union's hall.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/kit/button.h"

namespace solvane {

struct LabelButtonStyle {
    std::string_view commonImg, overImg;
    Colour glow;
    static const LabelButtonStyle YELLOW_STYLE, GREEN_STYLE;
};

class LabelButton : public Button {
  public:
    explicit LabelButton(const std::string& text, double width = 100, double height = 78,
                         const LabelButtonStyle& style = LabelButtonStyle::YELLOW_STYLE, double size = 30);

  protected:
    void update() override;

  private:
    Node* down_;  // seen while it is pressed
};

// Hidden until it is shown, and again by any touch beside it or by one of its buttons. Its parent covers the stage.
class LabelBar : public Group {
  public:
    struct Action {
        std::string key;  // of its label, and the name of its button
        Callback<> call;
    };
    LabelBar();
    // At the height where the last touch began, and there or further left: between these two x.
    void show(const std::vector<Action>& actions, double leftmost, double rightmost);

  private:
    void touchBegan(const Touch& touch);
    Point touch_;
};

}  // namespace solvane
