#include "game/hall/sidemenu.h"

#include "game/data/modelopencontrl.h"
#include "game/data/playerdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"

namespace solvane {

VerticalMenu::VerticalMenu() {
    buildLayout("publicComponent", "scrollMenu");
    stepAsideForDialogs(*this);
    for (const char* name : {ACTIVITY_BUTTON, SIGNIN_BUTTON, PAYMENT_BUTTON, VIP_BUTTON}) {
        auto* laidOut = part<Button>(name);
        if (!laidOut) continue;
        auto button = make<MenuButton>(*laidOut);
        button->setTriggerFunction(this, [this, name] { pressed(name); });
        buttons_.push_back(button);
    }
    PlayerData& self = selfData();
    MenuButton* signIn = button(SIGNIN_BUTTON);
    if (!signIn) return;
    const auto remind = [signIn, &self] { signIn->setTipNum(self.isSigned ? 0 : 1); };
    remind();
    self.signedSiganal.add(this, "signed", remind);
    self.unsignedSignal.add(this, "signed", remind);
}

MenuButton* VerticalMenu::button(std::string_view name) const {
    for (const Ref<MenuButton>& button : buttons_) {
        if (button->name() == name) return button.get();
    }
    return nullptr;
}

void VerticalMenu::pressed(std::string_view name) {
    Group& over = Display::game().stage();
    if (name == ACTIVITY_BUTTON) openActivity();
    if (name == PAYMENT_BUTTON) MainMenu::instance().onRechargeBtn();
    if (name == VIP_BUTTON) openDialog("vip", over);
    if (name != SIGNIN_BUTTON) return;
    HallGuide::instance().stop();
    openDialog("signIn", over);
}

void VerticalMenu::openActivity() {
    constexpr std::string_view activity = ModelConstants::OPEN_ACTIVITY;
    if (ModelOpenContrl::checkIsOpen(activity)) {
        openDialog("activity", Display::game().stage());
    } else {
        TextTip::instance().show(LangManager::t("openActityLevel", {ModelOpenContrl::getModelValue(activity)}));
    }
}

ScrollMenu::ScrollMenu() : menu_(make<VerticalMenu>()) {
    constexpr double height = 420;
    auto* box = add(make<ScrollBox>(menu_->width(), height));
    box->content().add(menu_);
}

}  // namespace solvane
