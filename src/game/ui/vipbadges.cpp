#include "game/ui/vipbadges.h"

#include "game/shell/assets.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {
Ref<Texture> picture(const std::string& name) { return Assets::sAsset().texture(name); }
}  // namespace

// ---- VipButton

VipButton::VipButton(int level)
    : Button(picture("VipButtonInHall0001"), picture("VipButtonInHall0002")),
      word_(make<Picture>(picture("VIPText"))),
      number_(make<Picture>(nullptr)) {
    setTouchable(false);
    for (const Ref<Picture>& part : {word_, number_}) {
        part->setTouchable(false);
        add(part);
    }
    setLevel(level);
}

void VipButton::setLevel(int level) {
    level_ = level;
    number_->setVisible(level > 0);
    if (level > 0) {
        number_->setTexture(picture("vipLevelNum000" + std::to_string(level)));
        number_->fitTexture();
    }
    const double plateWidth = up()->width(), plateHeight = up()->height();
    const double wide = level > 0 ? word_->width() + number_->width() : word_->width();
    word_->setPosition((plateWidth - wide) / 2, (plateHeight - word_->height()) / 2);
    number_->setPosition(word_->x() + word_->width(), (plateHeight - number_->height()) / 2);
}

// ---- VipLevelIcon

VipLevelIcon::VipLevelIcon(int level) : Picture(picture("vipLevelTitle1")) { setLevel(level); }

void VipLevelIcon::setLevel(int level) {
    setVisible(level > 0);
    if (level > 0) setTexture(picture("vipLevelTitle" + std::to_string(level)));
}

// ---- VipLevelText

VipLevelText::VipLevelText(int level) : number_(make<Group>()) {
    auto* icon = add(make<Picture>(picture("img_public_vipIcon")));
    number_->setPosition(icon->width() + 2, 4);
    add(number_);
    setLevel(level);
}

void VipLevelText::setLevel(int level) {
    setVisible(level > 0);
    number_->disposeChildren();
    double x = 0;
    for (char digit : std::to_string(std::max(level, 0))) {
        auto* drawn = number_->add(make<Picture>(picture(std::string("img_publicNum") + digit)));
        drawn->setX(x);
        x += drawn->width();
    }
}

}  // namespace solvane
