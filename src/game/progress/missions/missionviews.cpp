/*
 * Draws a mission as a row of the list and its prizes as a strip of slots. In a row, commitData
 * fills in the title and the badge and then calls selectDraw, which alone chooses the background.
 * The strip is rebuilt on each show: amounts and goods both get their slot from addPlace, which
 * uses the number of children as the index of the next free position in the layout.
 */
#include "game/progress/missions/missionviews.h"

#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "platform/base/numbers.h"

namespace solvane {

namespace {
constexpr Colour ink = 0x442405, faded = 0x8D7350;
constexpr Rect iconInPlace{18, 9, 77, 77};
constexpr double widestIcon = 98;

Ref<Texture> texture(std::string_view name) { return Assets::sAsset().texture(name); }
}  // namespace

// ---- SingleMissionRender

void SingleMissionRender::initialize() {
    bg = make<Picture>(texture("rw16"));
    add(bg);
    title_ = make<TextBox>(0, 0, "", 20);
    Assets::positionDisplay(*title_, "missionDlg", "textPos");
    title_->setBold(true);
    title_->setTouchable(false);
    add(title_);
    badge_ = make<Picture>(texture("rw7"));
    badge_->setPosition(10, 15);
    add(badge_);
}

void SingleMissionRender::commitData() {
    const auto mission = data().as<Ref<MissionData>>();
    if (!mission) return;
    name = "mission" + std::to_string(mission->msid);
    title_->setText(mission->msname);
    title_->setColour(mission->isRewarded ? faded : ink);
    // One picture serves two marks. A mission that is both claimable and new shows the claimable
    // one, rw19.
    badge_->setVisible(mission->isClaimable() || mission->isNew);
    badge_->setTexture(texture(mission->isClaimable() ? "rw19" : "rw7"));
    selectDraw();
}

void SingleMissionRender::selectDraw() {
    const auto mission = data().as<Ref<MissionData>>();
    const bool isRewarded = mission && mission->isRewarded;
    // A claim greys the chosen row at once; choosing it again lights it.
    const bool isLit = isSelected() && !(isRewarded && marked(dataChanged));
    bg->setTexture(texture(isLit ? "rw17" : isRewarded ? "rw18" : "rw16"));
}

// ---- RewardStrip

void RewardStrip::show(const MissionData* mission) {
    // Has to come first, since addPlace counts the children and old ones would push the prizes
    // into later slots.
    disposeChildren();
    if (!mission) {
        addAmount("rwCoin", "0");
        addAmount("rwExp", "0");
        return;
    }
    // A zero amount takes no slot and the next prize moves up: 500 coins, no experience and one
    // kind of goods fill item0 and item1.
    if (toInt(mission->coin) != 0) addAmount("rwCoin", mission->coin);
    if (toInt(mission->experience) != 0) addAmount("rwExp", mission->experience);
    for (const RewardData& prize : mission->rewards) {
        if (prize.isFor(selfData().babySex)) addGoods(prize);
    }
}

Group* RewardStrip::addPlace(const std::string& label) {
    const std::string item = "item" + std::to_string(count());
    const std::optional<Rect> box = Assets::findPosition("missionDlg", item);
    // Nothing has been added yet, so the count stays the same and prizes that follow fail in the
    // same way. Callers must expect null.
    if (!box) return nullptr;
    auto* place = add(make<Group>());
    place->name = item;
    place->setPosition(box->x, box->y);
    place->add(make<Picture>(texture("rwSlot")));
    auto* text = place->add(make<TextBox>(box->width - 16, 30, label, 21));
    text->setPosition(8, box->height - 33);
    text->setBold(true);
    text->setAlign(HAlign::right);
    text->setFit(TextBox::Fit::shrink);
    text->setOutline(0x381C0A, 2.5);
    text->setTouchable(false);
    return place;
}

void RewardStrip::addAmount(std::string_view picture, const std::string& amount) {
    Group* place = addPlace("X" + amount);
    if (!place) return;
    // Index 1 lies between the slot picture at 0 and the label, which keeps the number in front of
    // the icon.
    Picture* icon = place->addAt(make<Picture>(texture(picture)), 1);
    // The smaller ratio wins, so the icon stays within both limits. One of 196 by 77 gets min(98 /
    // 196, 77 / 77) = 0.5.
    icon->setScale(std::min(widestIcon / icon->width(), iconInPlace.height / icon->height()));
    icon->centrePivot();
    icon->setPosition(iconInPlace.x + iconInPlace.width / 2, iconInPlace.y + iconInPlace.height / 2);
}

void RewardStrip::addGoods(const RewardData& prize) {
    Group* place = addPlace("+" + std::to_string(prize.quantity));
    if (!place) return;
    const Ref<ShopData> goods = ShopDataList::instance().getSingleData(prize.pcate, prize.pframe);
    place->addAt(make<GoodsDetailView>(iconInPlace, goods), 1)->addEvent();
}

}  // namespace solvane
