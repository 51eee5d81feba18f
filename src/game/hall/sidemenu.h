// The hall's buttons below the player's panel: activity, sign-in, payment, VIP.
#pragma once
#include "game/hall/menuparts.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

class VerticalMenu : public UIExportSprite {
  public:
    static constexpr const char* ACTIVITY_BUTTON = "activityBtn";
    static constexpr const char* SIGNIN_BUTTON = "signInBtn";
    static constexpr const char* PAYMENT_BUTTON = "paymentBtn";
    static constexpr const char* VIP_BUTTON = "vipBtn";

    VerticalMenu();
    MenuButton* button(std::string_view name) const;  // or none

  private:
    void pressed(std::string_view name);
    void openActivity();
    std::vector<Ref<MenuButton>> buttons_;
};

// The same in a box that can be scrolled, should there be more buttons one day.
class ScrollMenu : public Group {
  public:
    ScrollMenu();
    VerticalMenu& menu() const { return *menu_; }

  private:
    Ref<VerticalMenu> menu_;
};

}  // namespace solvane
