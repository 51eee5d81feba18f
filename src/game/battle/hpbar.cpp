#include "game/battle/hpbar.h"

#include "game/shell/assets.h"

namespace solvane {

HpBar::HpBar(std::string_view filling, int allhp) : fill_(Assets::picture(filling)), allhp_(allhp) {
    add(Assets::picture("dz50"));
    const double height = this->height() * 0.8;  // a tenth is the rim, above and below
    if (height > 0) fill_->setHeight(height);
    add(fill_);
    setTouchable(false);
    setHp(allhp);
}

void HpBar::setHp(int hp) { fill_->setShare(allhp_ == 0 ? (hp > 0 ? 1 : 0) : double(hp) / allhp_); }

}  // namespace solvane
