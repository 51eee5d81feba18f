/*
 * Lays out the hall's side buttons and ties them to dialogs, to the main menu's recharge action
 * and, for the activity, to a check of whether that feature is open. The sign-in badge follows the
 * player's signed state through two signals. ScrollMenu puts the same buttons into a scrolling
 * box.
 */
#include "game/hall/sidemenu.h"

#include "game/data/modelopencontrl.h"
#include "game/data/playerdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "game/ui/doors.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

VerticalMenu::VerticalMenu() {
    buildLayout("publicComponent", "scrollMenu");
    stepAsideForDialogs(*this);
    onTap("activityBtn", this, &VerticalMenu::openActivity);
    onTap("paymentBtn", this, [] { MainMenu::instance().onRechargeBtn(); });
    onTap("vipBtn", this, [] { openDialog("vip", Display::game().stage()); });
    onTap("signInBtn", this, [] { openDialog("signIn", Display::game().stage()); });
    auto* button = part<Button>("signInBtn");
    if (!button) return;
    signIn_ = make<FashionButton>(*button);
    PlayerData& self = selfData();
    // Shows 1 until the player has signed in for the day, then 0. It is called once by hand, as
    // the signals only tell of later changes.
    const auto remind = [this, &self] { signIn_->setTipNum(self.isSigned ? 0 : 1); };
    remind();
    self.signedSiganal.add(this, "signed", remind);
    self.unsignedSignal.add(this, "signed", remind);
}

void VerticalMenu::openActivity() {
    constexpr std::string_view activity = ModelConstants::OPEN_ACTIVITY;
    if (ModelOpenContrl::checkIsOpen(activity)) {
        openDialog("activity", Display::game().stage());
    } else {
        TextTip::instance().show(LangManager::t("openActityLevel", {ModelOpenContrl::getModelValue(activity)}));
    }
}

ScrollMenu::ScrollMenu() {
    // The box is as wide as the menu, so just its height limits what is seen.
    constexpr double height = 420;
    auto menu = make<VerticalMenu>();
    add(make<ScrollBox>(menu->width(), height))->content().add(menu);
}

}  // namespace solvane
