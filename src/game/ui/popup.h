// The base of dialogs that are made of pictures at the places of a screen-position group: they grow out of their middle
// and shrink back into it, with a dim mask below them.
#pragma once
#include <string>
#include <string_view>

#include "game/ui/dlgmark.h"
#include "platform/kit/button.h"
#include "platform/text/textbox.h"
#include "platform/tween/easing.h"

namespace solvane {

class PopUp : public Group {
  public:
    // How it comes and goes.
    struct Moves {
        double inSeconds = 0.5;
        Easing in = ease::outBack;
        double outSeconds = 0.5;
        Easing out = ease::inBack;
        bool mask = true;
        Point pivot{};                // of the dialog, which lies in the middle of the stage; (0, 0): its own middle
        bool outlastsScreen = false;  // or it ends with the one over which it is opened
    };

    // Puts the dialog on top of the game's stage, in its middle, and lets it grow.
    void open();
    void close();       // shrinks, then ends
    void putOnStage();  // the same as both without the moves: dialogs that are shown again
    void takeOffStage();
    void dispose() override;  // at once, with the mask
    bool closing() const { return closing_; }

  protected:
    // `places` is the group of the screen-position file.
    PopUp(std::string_view places, const Moves& moves) : places_(places), moves_(moves) {}

    // Parts at a place of the group; without a place, at the dialog's own origin.
    Picture* addPicture(std::string_view picture, std::string_view place = {});
    template <class... X>
    Button* addButton(std::string_view up, std::string_view down, std::string_view place, X&&... tapped) {
        Button* button = makeButton(up, down, place);
        button->on(Event::tap).add(std::forward<X>(tapped)...);
        return button;
    }
    TextBox* addText(std::string_view place, double width, double height, const std::string& text, double size,
                     Colour colour = 0x442405);
    Rect placeOf(std::string_view place) const;

    virtual void opened() {}   // has grown
    virtual void leaving() {}  // begins to shrink

  private:
    Button* makeButton(std::string_view up, std::string_view down, std::string_view place);

    std::string places_;
    Moves moves_;
    Ref<DlgMark> mark_;
    bool closing_ = false;
};

}  // namespace solvane
