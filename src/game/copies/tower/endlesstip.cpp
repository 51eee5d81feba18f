#include "game/copies/tower/endlesstip.h"

#include "game/items/items.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/timepiece.h"
#include "game/ui/dimming.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

EndlessTip::EndlessTip(Callback<> yes, Callback<> no) : no_(std::move(no)) {
    name = "endlessTip";
    buildLayout("endlessTip", "tipLayout");
    onTap("okBtn", this, [this, yes] { answer(yes); });
    onTap("cancelBtn", this, [this] { answer(no_); });
    setText("timeTip", std::to_string(seconds_));
    Timepiece::instance().addTimerFun(1000, this, &EndlessTip::tick);

    centrePivot();
    setPosition(stageWidth / 2, stageHeight / 2);
    setScale(0);
    tween(this, 0.5, ease::out).to(Prop::scale, 1);
}

void EndlessTip::showShopData(const ShopData& gift) {
    if (auto picture = Assets::sAsset().getGoodsImageByRect(gift.typeID, gift.frameID, boxOf(part("giftBox"))))
        content().add(picture)->name = "gift";
}

void EndlessTip::setCurrentLevel(int floor) { setText("currentLevelTxt", LangManager::t("endless_txt0", {floor})); }

void EndlessTip::setGiftLevel(int floorsToGo) {
    setText("giftLevelTxt",
            floorsToGo <= 0 ? LangManager::t("endless_txt7") : LangManager::t("endless_txt1", {floorsToGo}));
}

void EndlessTip::tick() {
    if (Dimming::instance().isDialogUp()) return;
    setText("timeTip", "0" + std::to_string(--seconds_));
    if (seconds_ <= 0) answer(no_);
}

void EndlessTip::answer(Callback<> given) {
    dispose();
    given();
}

}  // namespace solvane
