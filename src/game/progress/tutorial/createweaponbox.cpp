/*
 * Plays a sparkle, replaces it with the weapon's picture when it ends, and on request shrinks the
 * whole box into a hand. Touches pass it by.
 */
#include "game/progress/tutorial/createweaponbox.h"

#include "game/shell/assets.h"
#include "platform/tween/pictureanimation.h"
#include "platform/tween/tween.h"

namespace solvane {

CreateWeaponBox::CreateWeaponBox(int typeID, int frameID) {
    name = "weaponBox";
    setTouchable(false);
    auto* sparkle = add(make<PictureAnimation>(Assets::sAsset().textures("star00", "monsterskill"), 15));
    sparkle->setBlend(Blend::screen);
    sparkle->on(Event::complete).add(this, [=, this] {
        sparkle->dispose();
        if (const Ref<Picture> weapon = Assets::sAsset().getGoodsImage(typeID, frameID))
            add(weapon)->setPosition(20, 30);
    });
    sparkle->joinClock();
}

void CreateWeaponBox::flyTo(Point hand) {
    constexpr double seconds = 0.25, small = 0.5;
    const Rect box = ownBounds();
    // Half of the shrunken size is taken off so that the centre meets the hand: a box 60 wide from
    // 0 ends 0.5 × 30 = 15 to the left of hand.x.
    tween(this, seconds, ease::in)
        .to(Prop::x, hand.x - small * (box.x + box.width / 2))
        .to(Prop::y, hand.y - small * (box.y + box.height / 2))
        .to(Prop::scale, small)
        .onComplete(this, &Node::dispose);
}

}  // namespace solvane
