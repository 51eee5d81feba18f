/*
 * Shows levels with pictures from the shared assets, whose names are put together from the level
 * or its digits. The constructors of the three level views end in setLevel(), so a first level and
 * a later one take the same path.
 */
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
        // Pictures of numbers may differ in size, so the new one is fitted before the centring
        // below reads its width and height.
        number_->fitTexture();
    }
    const double plateWidth = up()->width(), plateHeight = up()->height();
    // Word and number are centred as one: on a plate 100 wide, a word of 40 and a number of 20
    // start at 20 and 60.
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

// ---- PictureNumber

void PictureNumber::setNumber(int number) {
    disposeChildren();
    if (number <= 0) return;
    for (char digit : std::to_string(number)) {
        // The picture for 0 is numbered 10: 205 is drawn with img_publicNum2, img_publicNum10 and
        // img_publicNum5.
        auto drawn = make<Picture>(picture("img_publicNum" + (digit == '0' ? "10" : std::string(1, digit))));
        // Read before the digit is added: the first lies at 0, the second one width further.
        drawn->setX(count() * drawn->width());
        add(drawn);
    }
}

// ---- VipLevelText

VipLevelText::VipLevelText(int level) : number_(make<PictureNumber>()) {
    auto* icon = add(make<Picture>(picture("img_public_vipIcon")));
    number_->setPosition(icon->width() + 2, 4);
    add(number_);
    setLevel(level);
}

void VipLevelText::setLevel(int level) {
    setVisible(level > 0);
    number_->setNumber(level);
}

}  // namespace solvane
