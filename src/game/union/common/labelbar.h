// The bar in which a list offers actions for the row that was tapped. Its buttons' grounds lie in the atlas of the
// union's hall.
#pragma once
#include <string>
#include <vector>

#include "platform/kit/button.h"

namespace solvane {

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
