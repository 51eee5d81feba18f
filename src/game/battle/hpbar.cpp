#include "game/battle/hpbar.h"

#include "game/shell/assets.h"

namespace solvane {

HpBar::HpBar(std::string_view background, Colour colour, int allhp)
    : fill_(Assets::picture(colour == actionPoints ? "dz52" : "dz51")), allhp_(allhp) {
    add(Assets::picture(background));
    const double height = this->height() * 0.8;  // a tenth is the rim, above and below
    if (height > 0) fill_->setHeight(height);
    add(fill_);
    setTouchable(false);
    setHp(allhp);
}

void HpBar::setHp(int hp) {
    hp_ = hp;
    fill_->setShare(allhp_ == 0 ? (hp > 0 ? 1 : 0) : double(hp) / allhp_);
}

}  // namespace solvane
