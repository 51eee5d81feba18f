/*
 * Fills the hall with its buttons and keeps its title up to date. Each room button adds a new
 * dialog beside the hall, the way back only dispatches goneToTown, and the level button hands over
 * to levelUp_. A raised level comes back through the refreshed signal, which calls showTitle().
 */
#include "game/union/hall/unionmaindlg.h"

#include "game/ui/dimming.h"
#include "game/union/board/unionmessagedlg.h"
#include "game/union/boss/unionbossfightdlg.h"
#include "game/union/office/donatedlg.h"
#include "game/union/office/unionofficedlg.h"
#include "game/union/store/unionstoredlg.h"
#include "game/union/warehouse/mywarehousedlg.h"
#include "game/union/worship/unionworshipdlg.h"

namespace solvane {

// The dialog is made at the tap, not before, and goes to the hall's parent, so it is no child of
// the hall.
template <class Dialog>
void UnionMainDlg::addRoom(std::string_view button) {
    onTap(button, this, [this] { parent()->add(make<Dialog>()); });  // above the menu bar
}

void UnionMainDlg::loadAssetDone() {
    setMarkBgVisible(false);  // the nest behind it is the screen's
    stepAsideForDialogs(content(), {"unionMainTitle", "btnS_unionBack"});
    addRoom<UnionWorshipDlg>("btnS_unionWorship");
    addRoom<UnionMessageDlg>("btnS_unionBook");
    addRoom<UnionOfficeDlg>("btnS_unionOffice");
    addRoom<WarehouseClassifyDlg>("btnS_unionStorage");
    addRoom<UnionStoreDlg>("btnS_unionStore");
    addRoom<UnionBossFightDlg>("btnS_unionCopy");
    onTap("btnS_unionBack", this, [] { UnionManager::getInstance().goneToTown.dispatch(); });
    if (Node* button = content().findDeep("btnS_unionLevelBtn")) {
        button->on(Event::tap).add(this, [this] {
            // Runs only when the fund is below the price, and leads the player to where it can be
            // filled.
            levelUp_.offer({this, [this] { parent()->add(make<UnionManagerDonateDlg>()); }});
        });
    }
    // The signal tells of later changes only, hence the direct call after it for the first
    // figures.
    UnionManager::getInstance().refreshed.add(this, &UnionMainDlg::showTitle);
    showTitle();
}

void UnionMainDlg::showTitle() {
    const auto* title = part<Group>("unionMainTitle");
    if (auto* text = part<TextBox>("unionNameTF", title)) text->setText(myUnion().cname);
    if (auto* text = part<TextBox>("LevelTF", title)) text->setText(std::to_string(myUnion().clevel));
}

}  // namespace solvane
