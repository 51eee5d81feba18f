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
    ServerManager& servers = ServerManager::instance();
    const char* map = cityScreen(stage->cpid);
    if (servers.copyType() == ServerManager::DUPLICATE) {  // a run's, or that for which the last yes came too early
        CopyServer::instance().wayBack = map;
    } else {
        servers.connectCopy(ServerManager::DUPLICATE, {}, map);
    }
    auto yes = [stage] {
        if (!CopyServer::instance().isConnect()) return TextTip::instance().showByLang("copyGameConnetFaile");
        play(stage, "TEAMLIST");
    };
    auto no = [map] {
        ServerManager::instance().giveUpCopy();
        Navigator::instance().show(map);
    };
    SystemTip::instance().showSystemAlert(LangManager::t("copyBoss"), {this, yes}, {this, no});
}

}  // namespace solvane
