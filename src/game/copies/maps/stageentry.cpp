#include "game/copies/maps/stageentry.h"

#include "game/copies/maps/lesspowerdlg.h"
#include "game/copies/maps/stagefee.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/lang.h"
#include "game/ui/doors.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

// Ends the active screen, and with it the entry that calls.
void play(Ref<CopyDetailData> stage, std::string_view screen) {
    Navigator& navigator = Navigator::instance();
    if (navigator.activeId() == screen) navigator.clear();
    CopyList::instance().currentCopyData = std::move(stage);
    openScreen(screen);
}

}  // namespace

void StageEntry::enter(const Ref<CopyDetailData>& stage) {
    if (stage) stage->isBoss() ? bossFight(stage) : payEnergy(stage);
}

void StageEntry::payEnergy(const Ref<CopyDetailData>& stage) {
    StageFee::instance().pay({this, [stage] { play(stage, "COPYGAMEWORLD"); }},
                             {this, [this, stage] { refused(stage); }});
}

void StageEntry::refused(const Ref<CopyDetailData>& stage) {
    LessPowerDlg::show({this, [this, stage] {
                            if (goesOnRefilled) enter(stage);
                        }});
}

void StageEntry::bossFight(const Ref<CopyDetailData>& stage) {
    ServerManager::instance().connectCopy(ServerManager::DUPLICATE, {}, stage->cityScreen());
    isAsking_ = true;
    auto yes = [this, stage] {
        if (!CopyServer::instance().isConnect()) return TextTip::instance().showByLang("copyGameConnetFaile");
        isAsking_ = false;
        play(stage, "TEAMLIST");
    };
    auto no = [this, map = stage->cityScreen()] {
        isAsking_ = false;
        ServerManager::instance().giveUpCopy();
        Navigator::instance().show(map);
    };
    SystemTip::instance().showSystemAlert(LangManager::t("copyBoss"), {this, yes}, {this, no});
}

void StageEntry::dispose() {
    // At the client's end the question may have gone before.
    if (std::exchange(isAsking_, false) && Client::current().has<SystemTip>()) SystemTip::instance().reset();
    Owner::dispose();
}

}  // namespace solvane
