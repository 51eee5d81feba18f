/*
 * Opens the way to buy coins that belongs to the edition given by Constants::lanVersion(): one of
 * two dialogs, or a payment screen outside the game.
 */
#include "game/gateway/recharge.h"

#include "game/data/playerdatalist.h"
#include "game/gateway/nativebridges.h"
#include "game/gateway/paymentdlg.h"
#include "game/gateway/paymentinfoiddlg.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/ui/blockers.h"
#include "platform/display/display.h"

namespace solvane {

void openRecharge() {
    Stage& stage = Display::game().stage();
    switch (Constants::lanVersion()) {
        case 1:
            make<PaymentDlg>()->open();
            break;
        case 2:
            if (!SystemProperties::isSupported()) return Notifier::instance().toast("no support for PC!");
            LoadData::showForKit();
            SystemProperties::pellamPayment(selfData().uid);
            break;
        default:
            // The default serves the one edition besides 1 and 2. Should Constants::editions grow,
            // the build stops here instead of giving the new one this dialog.
            static_assert(Constants::editions == 3, "another edition needs a way to buy coins");
            stage.add(make<PaymentInfoIdDlg>());
    }
}

}  // namespace solvane
