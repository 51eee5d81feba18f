#include "game/copies/maps/stageentry.h"

#include "game/copies/maps/lesspowerdlg.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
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
    if (!stage || waiting_.running()) return;
    stage->isBoss() ? bossFight(stage) : payEnergy(stage);
}

void StageEntry::payEnergy(const Ref<CopyDetailData>& stage) {
    constexpr int tooLittle = -1;
    GameServer& server = GameServer::instance();
    waiting_.begin({this, [this] { GameServer::instance().disposeRecvFun(this); }});
    server.sentConsumeEnergy();
    server.getConsumeEnergy({this, [this, stage](const fromGame::ConsumeEnergy& reply) {
                                 waiting_.end();
                                 if (reply.type == tooLittle) return refused(stage);
                                 PlayerData& self = selfData();
                                 self.setEnergy(self.energy - decreaseEnergy);
                                 play(stage, "COPYGAMEWORLD");
                             }});
}

void StageEntry::refused(const Ref<CopyDetailData>& stage) {
    LessPowerDlg::show({this, [this, stage] {
                            if (goesOnRefilled) enter(stage);
                        }});
}

void StageEntry::bossFight(const Ref<CopyDetailData>& stage) {
    constexpr int forTeams = 0;
    ServerManager& servers = ServerManager::instance();
    servers.giveUpCopy();  // the line of a stage for one would pass for the new one
    servers.connectCopy(ServerManager::DUPLICATE, forTeams, {}, stage->cityScreen());
    connecting_ = true;
    auto yes = [this, stage] {
        if (!CopyServer::instance().isConnect()) return TextTip::instance().showByLang("copyGameConnetFaile");
        connecting_ = false;
        play(stage, "TEAMLIST");
    };
    auto no = [this, map = stage->cityScreen()] {
        connecting_ = false;
        ServerManager::instance().giveUpCopy();
        Navigator::instance().show(map);
    };
    SystemTip::instance().showSystemAlert(LangManager::t("copyBoss"), {this, yes}, {this, no});
}

void StageEntry::dispose() {
    // At the client's end the managers may have gone before.
    if (std::exchange(connecting_, false) && Client::current().has<ServerManager>()) {
        ServerManager::instance().giveUpCopy();
        SystemTip::instance().reset();
    }
    waiting_.end();
    Owner::dispose();
}

}  // namespace solvane
