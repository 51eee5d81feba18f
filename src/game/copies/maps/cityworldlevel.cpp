/*
 * Draws one level of a city map and keeps its lock and stars. The constructor builds it locked;
 * showLock and updateStarNum change it afterwards.
 */
#include "game/copies/maps/cityworldlevel.h"

#include "game/shell/assets.h"
#include "platform/kit/button.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {
constexpr double plateHeight = 24;

Picture* addPicture(Group& to, std::string_view name, double x, double y) {
    auto* picture = to.add(Assets::picture(name));
    picture->setPosition(x, y);
    return picture;
}
}  // namespace

CityWorldLevel::CityWorldLevel(const LevelLook& look, const std::string& text) {
    AssetManager& assets = Assets::sAsset();
    name = "level" + text;
    // The button starts at y = 14, so the plate of the stars, 24 high, overlaps its top by 10.
    add(make<Button>(assets.texture(look.up), assets.texture(look.down)))->setY(plateHeight - 10);

    auto* number = add(make<TextBox>(100, 44, text, 35));
    number->setPosition(14, plateHeight + look.textY - 2);
    number->setBold(true);
    number->setFit(TextBox::Fit::shrink);
    number->setOutline(look.glow, 3);
    number->setTouchable(false);

    grade_ = add(make<Group>());
    grade_->name = "grade";
    grade_->setTouchable(false);
    lock_ = Ref<Picture>(addPicture(*this, "锁头", 35, -26));
    lock_->name = "lock";
    showLock();
}

// The lock's place in the tree is the state itself: isLocked asks whether it has a parent. lock_
// is a Ref, so the picture outlives its removal and can be put back.
void CityWorldLevel::showLock(bool locked) {
    // Hidden, it would still count for the frame that the guide draws.
    locked ? insert(lock_.get(), count()) : lock_->removeFromParent();
    setTouchable(!locked);
}

void CityWorldLevel::updateStarNum(int stars) {
    // The old stars go first, so a new grade replaces them. A grade of 2 draws stars at x = 26.5
    // and 50.5, and 0 leaves the bare plate.
    grade_->disposeChildren();
    addPicture(*grade_, "fb10", 19, 3);  // over the light on the button
    for (int i = 0; i < std::min(stars, 3); ++i)
        addPicture(*grade_, "fb11", 26.5 + 24 * i, 0)->name = "star" + std::to_string(i + 1);
}

}  // namespace solvane
