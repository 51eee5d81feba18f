#include "game/copies/maps/stageentry.h"

#include "game/copies/maps/lesspowerdlg.h"
#include "game/copies/maps/stagefee.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/lang.h"
#include "game/shell/reply.h"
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
    // The line that came too late for the last yes is there by now. An older one may have died without a word.
    if (!tooEarly_.running() || servers.copyType() != ServerManager::DUPLICATE)
        servers.connectCopy(ServerManager::DUPLICATE, {}, map);
    auto yes = [this, stage] {
        if (CopyServer::instance().isConnect()) return play(stage, "TEAMLIST");
        // Longer each time, or whoever waits long between two tries would never get there.
        tooEarly_.start(++timesTooEarly_ * patienceMilliseconds, 1);
        TextTip::instance().showByLang("copyGameConnetFaile");
    };
    auto no = [map] {
        ServerManager::instance().giveUpCopy();
        Navigator::instance().show(map);
    };
    SystemTip::instance().showSystemAlert(LangManager::t("copyBoss"), {this, yes}, {this, no});
}

}  // namespace solvane
