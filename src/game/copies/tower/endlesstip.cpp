/*
 * Offers the choice after a won floor and lets a clock answer in the player's place. Both buttons
 * and the clock end in the same method, which removes the panel before it passes the answer on.
 */
#include "game/copies/tower/endlesstip.h"

#include "game/copies/tower/towervisit.h"
#include "game/items/items.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

EndlessTip::EndlessTip(int level, const fromCopy::TowerFloor& won, Callback<> yes, Callback<> no) : no_(std::move(no)) {
    // With the gift at floor 30, level 27 gives 3 floors to go, level 30 gives 0 and its own text,
    // and level 31 gives -1 and an empty line.
    const int floorsToGo = difference(won.gift_level, level);  // to the gift; below 0: none is left
    name = "endlessTip";
    buildLayout("endlessTip", "tipLayout");
    onTap("okBtn", this, [this, yes] { answer(yes); });
    onTap("cancelBtn", this, [this] { answer(no_); });
    if (auto gift = Assets::sAsset().getGoodsImageByRect(won.gift_pcate, won.gift_pframe, boxOf(part("giftBox"))))
        content().add(gift)->name = "gift";
    setText("currentLevelTxt", LangManager::t("endless_txt0", {level}));
    setText("giftLevelTxt", floorsToGo < 0    ? ""
                            : floorsToGo == 0 ? LangManager::t("endless_txt7")
                                              : LangManager::t("endless_txt1", {floorsToGo}));
    setText("timeTip", std::to_string(seconds_));
    after(1, this, &EndlessTip::tick);

    centrePivot();
    setPosition(stageWidth / 2, stageHeight / 2);
    setScale(0);
    tween(this, 0.5, ease::out).to(Prop::scale, 1);
}

void EndlessTip::tick() {
    // Set again before the check, or the clock would stop for good at the first open dialog
    // instead of pausing.
    after(1, this, &EndlessTip::tick);
    if (Dimming::instance().isDialogUp()) return;
    // The first tick goes from 10 to 9, so one leading zero is enough: "09".
    setText("timeTip", "0" + std::to_string(--seconds_));
    if (seconds_ <= 0) answer(no_);
}

// Taken by value, because no_ belongs to the panel that is disposed of before the call.
void EndlessTip::answer(Callback<> given) {
    dispose();
    given();
}

}  // namespace solvane
