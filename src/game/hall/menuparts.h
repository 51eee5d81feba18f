// The buttons of the menu bar, in two groups. A press is told as "menuButtonTouch" with the button
// (Ref<MenuButton>).
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/ui/buttons.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class MenuButton : public FashionButton {
  public:
    explicit MenuButton(Button& button);
    void showTipAni(bool on);  // a light that runs round the button: there is news

  private:
    Ref<PictureAnimation> light_;
};

// A group of laid-out buttons, by their names.
class MenuGroup : public EasyFunctions {
  public:
    MenuGroup(Ref<Group> view, const std::vector<std::string_view>& names);
    MenuButton* button(std::string_view name) const;  // or none
    // Shows these and hides all others.
    void showMenuItems(const std::vector<std::string_view>& names);
    void showAll();

  protected:
    struct Entry {
        std::string name;
        Ref<MenuButton> button;
        double homeX;
    };
    std::vector<Entry> buttons_;
};

class LeftMenu : public MenuGroup {
  public:
    static constexpr const char* MESSAGEBUTTON = "chatBtn";
    static constexpr const char* EMOTIONBUTTON = "emotionBtn";

    explicit LeftMenu(Ref<Group> view);
};

// Its last button, menuBtn, folds the others away and back.
class RightMenu : public MenuGroup {
  public:
    static constexpr const char* EXCHANGEBUTTON = "exchangeBtn";
    static constexpr const char* BACKPACKBUTTON = "backPackBtn";
    static constexpr const char* MISSIONBUTTON = "missionBtn";
    static constexpr const char* EMAILBUTTON = "emailBtn";
    static constexpr const char* FRIENDBUTTON = "friendBtn";
    static constexpr const char* SETBUTTON = "setBtn";
    static constexpr const char* MENUBUTTON = "menuBtn";

    explicit RightMenu(Ref<Group> view);
    bool folded() const;
    void showButtons(bool unfold, Callback<> done = {});  // in half a second

  private:
    Button* arrow() const;
};

}  // namespace solvane
