/*
 * Builds the tips that describe an item and runs them from opening to disposal. ItemTip::of picks
 * the detailed tip for equipment and the small one for the rest; the base constructor lays out the
 * common parts at named places, and the subclass adds its own rows and price. Opening puts the tip
 * on the stage and starts listening for touches and for the opener's removal. A touch on the tip
 * shrinks it, one elsewhere disposes of it at once, and one on its buttons is left to them.
 */
#include "game/items/tips/itemtip.h"

#include <algorithm>

#include "game/data/currency.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

constexpr Colour heading = 0xDCB10A, synthesisBonus = 0x8FE36A, strengthBonus = 0xFFB72E;
constexpr double moveSeconds = 0.5;

TipButton named(std::string name, std::string_view up, std::string_view down, Callback<> action) {
    return {std::move(name), Assets::sAsset().texture(up), Assets::sAsset().texture(down), std::move(action)};
}

bool inShop() { return Navigator::instance().activeId() == "SHOP"; }

// Gold before paid coins; 0 when neither buys it.
int firstCurrencyOf(const ShopData& item) {
    for (int currency : {Currency::gold, Currency::paidCoin}) {
        if (item.canBuyType(currency)) return currency;
    }
    return 0;
}

// A value of 0 gives a blank even if `most` is set. Otherwise 5 and 0 give "5", and 5 and 9 give
// "5-9".
std::string range(int value, int most) {
    if (value == 0) return "";
    return std::to_string(value) + (most != 0 ? "-" + std::to_string(most) : "");
}

}  // namespace

// ---- TipButton

TipButton TipButton::takeOff(Callback<> action) { return named("tipTakeOff", "bb_takeoff_0", "bb_takeoff_1", action); }
TipButton TipButton::sell(Callback<> action) { return named("tipSell", "bb-10", "bb-11", action); }
TipButton TipButton::wear(Callback<> action) { return named("tipWear", "bb-15", "bb-16", action); }
TipButton TipButton::renew(Callback<> action) { return named("tipRenew", "bb26", "bb27", action); }
TipButton TipButton::use(Callback<> action) { return named("tipUse", "bb-13", "bb-14", action); }
TipButton TipButton::like(const Button& model, Callback<> action) {
    return {model.name, model.up(), model.down(), std::move(action)};
}

// ---- showing

Ref<ItemTip> ItemTip::of(const ShopData& item) {
    if (!item.isEquipment) return make<SmallTip>(item);
    return make<ShopItemDetailTip>(item, ShopManager::instance().buyType);
}

void showItemTip(Node& opener, const ShopData& item, const std::vector<TipButton>& buttons, TipEntry entry) {
    const Ref<ItemTip> tip = ItemTip::of(item);
    tip->addButtons(buttons);
    tip->open(opener, {807, item.isEquipment ? 440.0 : 390.0}, entry);
}

void showComparison(Node& opener, const ShopData& item, const GoodsData& worn) {
    constexpr double gap = 20;
    const Ref<ItemTip> tip = ItemTip::of(item);
    auto other = make<ShopItemDetailTip>(worn, firstCurrencyOf(worn));
    other->name = "wornTip";
    tip->open(opener, {440, 440});
    // Placed from the first tip, which must be open by now for its x and y to be set. If that one
    // is 300 wide, this one goes to 440 + 300 + 20 = 760, at the same height.
    other->open(opener, {tip->x() + tip->width() + gap, tip->y()});
}

// ---- ItemTip

ItemTip::ItemTip(std::string_view places, std::string_view picturePlace, const ShopData& item, Point pivot)
    : places_(places) {
    name = "itemTip";
    setPivot(pivot.x, pivot.y);
    auto* ground = add(make<NineSlice>(Assets::sAsset().texture("tips_scale9"), Rect{26, 26, 20, 20}));
    Assets::positionDisplay(*ground, places_, "bg");
    add(make<GoodsSlot>(placeOf(picturePlace)))->show(&item);
    addText("goodsName", item.name, 25, heading)->setAlign(HAlign::center);
    addText("type", LangManager::t("goodType") + ShopData::getType(item.typeID), 18);
    TextBox* description = addText("desc", item.dec, 18);
    description->setBold(false);
    description->setAlign(HAlign::left, VAlign::top);
}

Rect ItemTip::placeOf(std::string_view place) const { return Assets::getPosition(places_, place).value_or(Rect{}); }

TextBox* ItemTip::addText(std::string_view place, const std::string& text, double size, Colour colour) {
    auto* box = add(make<TextBox>(0, 0, text, size, colour));
    box->name = place;
    box->setBold(true);
    box->setAlign(HAlign::left);
    box->setOutline(0x381C0A, 2.5);
    Assets::positionDisplay(*box, places_, place);
    return box;
}

Picture* ItemTip::addPicture(const Ref<Texture>& texture, std::string_view place) {
    auto* picture = add(make<Picture>(texture));
    Assets::positionDisplay(*picture, places_, place);
    return picture;
}

void ItemTip::addPrice(const ShopData& item, int currency, std::string_view valuePlace) {
    const auto* owned = dynamic_cast<const GoodsData*>(&item);
    const bool isForRent = owned && owned->rental_period > 0;
    // Outside the shop the caller's currency is overridden, so that the icon fits the figure:
    // contribution for owned goods with a rental period, gold otherwise.
    if (!inShop()) currency = isForRent ? Currency::contribution : Currency::gold;
    const std::string price = inShop()    ? priceText(item, currency)
                              : isForRent ? std::to_string(owned->rental_price)
                                          : std::to_string(ShopData::getSellPrice(item.quality));
    addText(valuePlace, price, 22)->setAlign(HAlign::right);
    // An empty price leaves a blank text box and no icon.
    if (!price.empty()) addPicture(currencyIcon(currency), "img_buyType");
}

void ItemTip::addButtons(const std::vector<TipButton>& buttons) {
    if (buttons.empty()) return;
    add(containerBtns_);
    for (const TipButton& wanted : buttons) {
        // A single button takes "bntBuy"; several take "btn0", "btn1" and so on, by the count
        // before the new one is added. The choice rests on the size of this list, so all buttons
        // belong in one call.
        const Rect place = placeOf(buttons.size() == 1 ? "bntBuy" : "btn" + std::to_string(containerBtns_->count()));
        auto* button = containerBtns_->add(make<Button>(wanted.up, wanted.down));
        button->name = wanted.name;
        button->setPosition(place.x + (place.width - button->width()) / 2, place.y);
        // With no tap handler and a pressed look equal to the normal one, a grey button doesn't
        // react.
        if (!wanted.action) {
            button->setSaturation(-1);
            button->setDown(wanted.up);
            continue;
        }
        // The action is copied, as the caller's list may be gone by the time of the tap. It runs
        // before the tip is disposed of.
        button->on(Event::tap).add(this, [this, action = wanted.action] {
            action();
            dispose();
        });
    }
}

void ItemTip::open(Node& opener, Point middle, TipEntry entry) {
    Display& display = Display::game();
    display.stage().add(this);
    // The pivot lands on `middle`, not the top left corner: with a pivot of 151, 305 and a middle
    // of 440, 440 that corner lies at 289, 135.
    setPosition(middle.x, middle.y);
    display.touchBegan.add(this, &ItemTip::touched);
    // The tip is a child of the stage, so it wouldn't go with its opener by itself.
    opener.on(Event::removed).add(this, [this] { dispose(); });
    if (entry == TipEntry::atOnce) return;
    setScale(0);
    tween(this, moveSeconds, ease::out).to(Prop::scale, 1);
}

void ItemTip::touched(const Touch& touch) {
    // Shrinking at the first contact would switch the buttons off before their tap arrives.
    if (touch.isOn(*containerBtns_)) return;
    touch.isOn(*this) ? remove() : dispose();
}

void ItemTip::remove() {
    // Switched off at once, so that no action starts during the half second of shrinking.
    containerBtns_->setTouchable(false);
    tween(this, moveSeconds, ease::inBack).to(Prop::scale, 0).onComplete(this, [this] { dispose(); });
}

// ---- ShopItemDetailTip

ShopItemDetailTip::ShopItemDetailTip(const ShopData& item, int currency)
    : ItemTip("checkDetail", "goodsImg", item, {151, 305}) {
    addText("level", LangManager::t("level") + ":" + std::to_string(item.lowerlevel), 18);
    addStars(item.quality);
    addText("property", "----- " + LangManager::t("attr") + " ------", 18, heading)->setAlign(HAlign::center);
    addAttributes(item);
    addPower(item);
    addText("line", std::string(29, '-'), 18, heading)->setAlign(HAlign::center);
    addText("priceKey", LangManager::t(inShop() ? "bprice" : "sprice"), 20);
    addPrice(item, currency, "priceValue");
}

void ShopItemDetailTip::addStars(int quality) {
    constexpr double stars = 5;
    addText("grade", LangManager::t("goodsStars"), 18);
    addPicture(Assets::sAsset().texture("star2"), "star");
    // Laid over "star2" at the same place and limited to its share: quality 3 gives 3 / 5 = 0.6.
    // The divisor is a double because integer division would give 0 for anything below 5.
    addPicture(Assets::sAsset().texture("star"), "star")->setShare(quality / stars);
}

void ShopItemDetailTip::addAttributes(const ShopData& item) {
    const GoodsData unforged;
    const auto* owned = dynamic_cast<const GoodsData*>(&item);
    // Catalogue entries have no levels of their own and read those of a default item.
    const GoodsData& levels = owned ? *owned : unforged;
    const struct {
        int value, most, level;
    } rows[] = {{item.attack, item.attack_high, levels.attackLevel},
                {item.defense, item.defense_high, levels.defenseLevel},
                {item.nimble, item.nimble_high, levels.nimbleLevel},
                {item.lucky, item.lucky_high, levels.luckyLevel}};
    std::vector<std::string> names = LangManager::ta("detailsNameArr");
    // A shorter name list is padded with blanks, so the loop can't read past its end. The rows
    // must keep the order of that list and of the numbered places.
    names.resize(std::size(rows));
    for (std::size_t i = 0; i < std::size(rows); ++i) {
        const std::string number = std::to_string(i);
        addText("key" + number, names[i] + ":", 19)->setBold(false);
        addText("value" + number, range(rows[i].value, rows[i].most), 19);
        // Each level counts as 10 points: level 3 shows "+30".
        if (rows[i].level > 0)
            addText("synValue" + number, "+" + std::to_string(10 * rows[i].level), 19, synthesisBonus);
    }
}

// Damage or armour, and what strengthening adds to it.
void ShopItemDetailTip::addPower(const ShopData& item) {
    constexpr double gap = 6;
    std::string line;
    if (item.typeID == 11 || item.typeID == 12)
        line = LangManager::t("reduceBlood") + ":" + std::to_string(item.damage);
    if (item.typeID == 1 || item.typeID == 6) line = LangManager::t("defense") + std::to_string(item.armor);
    // Added even when the line is empty, because its x anchors the bonus.
    const TextBox* row = addText("value4", line, 19);
    const auto* owned = dynamic_cast<const GoodsData*>(&item);
    if (!owned || owned->strengthenNum == 0) return;
    const int bonus = item.isWeapon ? owned->annexDamage() : owned->annexArmor();
    // The bonus follows the end of the text: a row at x 20 whose text ends at 90 puts it at 20 +
    // 90 + 6 = 116. Without text it starts where the row does.
    addText("strengthAddValue", "+" + std::to_string(bonus), 19, strengthBonus)
        ->setX(row->x() + (line.empty() ? 0 : row->textBounds().right() + gap));
}

// ---- SmallTip

SmallTip::SmallTip(const ShopData& item) : ItemTip("shopSmallTip", "goodsBox", item, {151, 180}) {
    addText("price", LangManager::t(inShop() ? "sprice" : "bprice") + ":", 20);
    addPrice(item, firstCurrencyOf(item), "value");
}

void SmallTip::openNear(Node& opener, Point point) {
    constexpr double narrowest = 1024;
    const Rect ground = placeOf("bg");
    // A ground 300 wide keeps the pivot's x between 300 and 724; the limits for y let the ground's
    // top reach 0 and its bottom reach stageHeight. std::clamp needs its lower limit not to exceed
    // the upper, so the ground may be at most 512 wide and stageHeight high.
    open(opener, {std::clamp(point.x, ground.width, narrowest - ground.width),
                  std::clamp(point.y, pivotY(), stageHeight - ground.height + pivotY())});
}

}  // namespace solvane
