/*
 * Puts dialogs on the stage, scales them in and out, and builds their parts from the shared assets
 * at named places. open() is putOnStage() with a growing move; close() shrinks the dialog and then
 * disposes of it, while takeOffStage() leaves it fit to be shown again. The mask is a separate
 * node on the stage, so each way out has to deal with it as well.
 */
#include "game/ui/popup.h"

#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/ui/views.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

void PopUp::open() {
    putOnStage();
    if (!moves_.outlastsScreen) endWithScreen(*this);
    setScale(0);
    tween(this, moves_.inSeconds, moves_.in).to(Prop::scale, 1).onComplete(this, [this] { opened(); });
}

void PopUp::putOnStage() {
    Stage& stage = Display::game().stage();
    // Added before the dialog joins the stage, so that the observer hears of this opening too.
    on(Event::added).add(this, "window", [this] { WindowObserver::instance().opened(*this); });
    on(Event::removed).add(this, "window", [this] { WindowObserver::instance().closed(*this); });
    stage.add(this);
    if (moves_.mask) {
        // Made at the first showing and kept for later ones. It goes in after the dialog, whose
        // depth it needs.
        if (!mark_) mark_ = make<DlgMark>();
        stage.insertBelow(mark_.get(), this);
    }
    if (moves_.pivot == Point{}) {
        centrePivot();
    } else {
        setPivot(moves_.pivot.x, moves_.pivot.y);
    }
    setPosition(682, 384);
}

void PopUp::takeOffStage() {
    if (mark_) mark_->removeFromParent();
    removeFromParent();
}

// A second call does nothing. The growing tween is removed first, or it would work against the
// shrinking one and might still call opened().
void PopUp::close() {
    if (closing_) return;
    closing_ = true;
    setTouchable(false);
    leaving();
    tweens().removeAll(this);
    tween(this, moves_.outSeconds, moves_.out).to(Prop::scale, 0).onComplete(this, [this] { dispose(); });
}

void PopUp::dispose() {
    // The mask is no child of the dialog, so Group::dispose() wouldn't reach it.
    if (mark_) mark_->dispose();
    Group::dispose();
}

// An unknown place gives an empty rectangle at (0, 0).
Rect PopUp::placeOf(std::string_view place) const { return Assets::getPosition(places_, place).value_or(Rect{}); }

Picture* PopUp::addPicture(std::string_view picture, std::string_view place) {
    auto* added = add(Assets::picture(picture));
    if (!place.empty()) Assets::positionDisplay(*added, places_, place);
    return added;
}

Button* PopUp::makeButton(std::string_view up, std::string_view down, std::string_view place) {
    AssetManager& assets = Assets::sAsset();
    auto* button = add(make<Button>(assets.texture(up), down.empty() ? nullptr : assets.texture(down)));
    Assets::positionDisplay(*button, places_, place);
    button->name = place;
    return button;
}

TextBox* PopUp::addText(std::string_view place, double width, double height, const std::string& text, double size,
                        Colour colour) {
    auto* box = add(make<TextBox>(width, height, text, size, colour));
    box->setFit(TextBox::Fit::shrink);
    Rect at = placeOf(place);
    box->setPosition(at.x, at.y);
    return box;
}

}  // namespace solvane
