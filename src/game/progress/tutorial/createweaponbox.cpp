#include "game/progress/tutorial/createweaponbox.h"

#include "game/shell/assets.h"
#include "platform/tween/pictureanimation.h"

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

}  // namespace solvane
