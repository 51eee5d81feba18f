/*
 * Builds the panel for a finished stage in one go: the constructor settles the final state, and
 * from it follow the text and the choice of buttons. The buttons take numbered places from the
 * layout in the order in which they are added, and are then shifted together to the middle.
 * Tapping one enters a stage through entry_, opens another screen, or signals the owner that the
 * player wants to relive.
 */
#include "game/copies/copygametips.h"

#include "game/copies/copymodeoptions.h"
#include "game/copies/maps/cities.h"
#include "game/copies/relivecontrol.h"
#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/ui/doors.h"
#include "platform/kit/button.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

constexpr std::string_view places = "copyGameTip";

Rect placeOf(std::string_view item) { return Assets::getPosition(places, item).value_or(Rect{}); }

Ref<CopyDetailData> following(const CopyDetailData& stage) {
    return CopyList::instance().getCopyData(stage.cpid, stage.difficulty, stage.stage + 1);
}

}  // namespace

// ---- what it shows

CopyGameTips::State CopyGameTips::adjusted(State state) const {
    // Only a win with no stage after it is changed; every other state passes through as it came.
    if (state != WIN || following(*stage_)) return state;
    return stage_->cpid == skyCity.cpid && stage_->difficulty == 1 ? NORMALDONE : HERODONE;
}

std::string CopyGameTips::textOf(State state) const {
    // Difficulty 1 and stage 3 give "1-3", and the stage that a win opens is then "1-4".
    auto label = [this](int stage) { return std::to_string(stage_->difficulty) + "-" + std::to_string(stage); };
    const std::string title =
        LangManager::t(stage_->difficulty == 1 ? "copyGameNormal" : "copyGameHero") + " " + label(stage_->stage);
    const std::string city = LangManager::t(cityOf(stage_->cpid).name);
    if (state == WIN) return LangManager::t("copyGameTip1", {title, label(stage_->stage + 1), city});
    if (state == NORMALDONE) return LangManager::t("copyGameTip3");
    if (state == HERODONE) return LangManager::t("copyGameTip4", {city});
    // LOST and RELIVEMODE share this text.
    return LangManager::t("copyGameTip2", {title, city});
}

CopyGameTips::CopyGameTips(State state) : stage_(CopyList::instance().currentCopyData) {
    name = "copyGameTip";
    entry_.goesOnRefilled = true;
    followWindow(*this, [this] { setPosition(210.5, Assets::leftTop().y + 610); });
    // Without a current stage the panel stays empty, since the texts and buttons below read from
    // stage_.
    if (!stage_) return;
    // This replaces the parameter before anything is built, so the text and the buttons can't
    // disagree. From here on WIN means that a next stage exists, which the "next" button relies
    // on.
    state = adjusted(state);
    auto* ground = add(make<NineSlice>(Assets::sAsset().texture("zd9"), Rect{26, 26, 37, 37}));
    ground->setWidth(944);
    ground->setHeight(placeOf("tipBg").height);
    auto* text = add(make<TextBox>(925, state == NORMALDONE ? 50 : 40, textOf(state), 25));
    text->setBold(true);
    text->setFit(TextBox::Fit::shrink);
    text->setOutline(0x381C0A, 3);
    text->setPosition(placeOf("txt").x, placeOf("txt").y);

    // This state gets no buttons, so the text may take the middle of the plate.
    if (state == HERODONE) text->setY((ground->height() - text->height()) / 2);
    if (state == NORMALDONE) addButton("tryHero", "zd7", "zd8", {this, &CopyGameTips::tryHero});
    if (state == WIN) addButton("next", "zd3", "zd4", {this, [this] { entry_.enter(following(*stage_)); }});
    if (state == LOST || state == RELIVEMODE) {
        if (!stage_->isBoss()) addButton("replay", "zd10", "zd11", {this, [this] { entry_.enter(stage_); }});
        addButton("shop", "copyGameTip_buyBtn1", "copyGameTip_buyBtn2", {this, [] { openScreen("SHOP"); }});
        addButton("forge", "zd5", "zd6", {this, [] { openScreen("FORGE"); }});
    }
    if (state == RELIVEMODE && ReliveControl::isOffered())
        addButton("relive", "zd1", "zd2", {this, [this] { reliveSignal.dispatch(); }});
    centreButtons(ground->width());
}

void CopyGameTips::addButton(std::string_view button, std::string_view up, std::string_view down, Callback<> tapped) {
    auto* added = add(make<Button>(Assets::sAsset().texture(up), Assets::sAsset().texture(down)));
    added->name = button;
    // The count goes up first, so the first button takes the place "button1". The order of the
    // calls in the constructor therefore decides who stands where.
    Assets::positionDisplay(*added, places, "button" + std::to_string(++buttons_));
    added->on(Event::tap).add(this, [tapped] { tapped(); });
}

// The places stand for four, from right to left.
void CopyGameTips::centreButtons(double width) {
    if (buttons_ == 0) return;
    // The buttons are found as the last children, so nothing else may be added to the panel after
    // the first of them. The first added stands furthest right.
    const Node &first = *at(count() - buttons_), &last = *at(count() - 1);
    // Half the difference between the right and the left margin. On a width of 944, with the last
    // button at 500 and the first at 700 and 200 wide, the margins are 500 and 44; aside is (944 -
    // 500 - 700 - 200) / 2 = -228, and both become 272.
    const double aside = (width - last.x() - first.x() - first.width()) / 2;
    for (int i = count() - buttons_; i < count(); ++i) at(i)->setX(at(i)->x() + aside);
}

// ---- where it leads

void CopyGameTips::dispose() {
    entry_.dispose();
    Group::dispose();
}

void CopyGameTips::tryHero() {
    // Both flags are set before the map opens, because they are how it learns which road to show.
    _copyModeOptionsData().isHero = true;
    _copyModeOptionsData().isShowFingerFocus = true;
    openScreen(cityScreen(stage_->cpid));
}

}  // namespace solvane
