/*
 * Leads from the opened dialog into the fight with the boss. Being added makes it connect; the
 * login then asks for the event's data and loads the pictures side by side, and either may be
 * ready first. A tap on the boss leads through a weapon check and a question to the start request.
 * If the server agrees, the connection is held for the fight world and the dialog goes; if it
 * refuses, onState tells why and the dialog stays.
 */
#include "game/union/boss/unionbossfightdlg.h"

#include "game/data/pendingchanges.h"
#include "game/monsters/imonsterctrl.h"
#include "game/monsters/monsterfactory.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "game/ui/doors.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/union/boss/unionbossevent.h"
#include "game/union/boss/unionbossrank.h"

namespace solvane {

namespace {

// "2014-03-05 20:00-21:30"
std::string hoursOfEvent() {
    const fromCopy::UnionFightInfo& event = UnionBossEvent::instance().data;
    if (event.flag == 0) return "";
    // The end loses its date: in "2014-03-05 21:30" the space is at 10, so substr(11) leaves
    // "21:30". Without a space, find gives npos, npos + 1 wraps to 0, and the whole text stays.
    const std::string end = AnalysisPHPTimeData::getDataString("-", event.endTime);
    return AnalysisPHPTimeData::getDataString("-", event.startTime) + "-" + end.substr(end.find(' ') + 1);
}

}  // namespace

UnionBossFightDlg::UnionBossFightDlg() { on(Event::added).addOnce(this, &UnionBossFightDlg::connect); }

// A failed connection and a started fight both come through here. Only as long as `isStarted_` is
// false does the connection still belong to the dialog and have to be given up.
void UnionBossFightDlg::dispose() {
    if (disposed()) return;
    if (!isStarted_) ServerManager::instance().giveUpCopy();
    BaseDlg::dispose();
}

// ---- the server

void UnionBossFightDlg::connect() {
    // Forgets the event of an earlier visit, so that hoursOfEvent gives an empty text until onInfo
    // has stored the new one.
    UnionBossEvent::instance() = {};
    connecting_.begin({this, &UnionBossFightDlg::dispose});
    auto none = [this] {  // there may be one only while the boss can be fought
        TextTip::instance().showByLang("unionFightTip1");
        dispose();
    };
    ServerManager::instance().connectCopy(ServerManager::UNION_BOSS,
                                          {{this, [this](const fromCopy::Login&) { onLogin(); }}, {this, none}});
}

void UnionBossFightDlg::onLogin() {
    connecting_.end();
    CopyServer& server = CopyServer::instance();
    // Both receivers are in place before the request goes out, so its answer can't come too early
    // for them.
    server.onUnionFightInfo({this, &UnionBossFightDlg::onInfo});
    server.onUnionFightState({this, &UnionBossFightDlg::onState});
    askingInfo_.begin();
    server.sendUnionFightInfo();
    files_.loadForDialog({.atlases = {"OTHER/unionBossFight"}, .skeletons = {UnionBossEvent::skeleton}}, *this,
                         {this, &UnionBossFightDlg::build});
}

void UnionBossFightDlg::onInfo(const fromCopy::UnionFightInfo& info) {
    askingInfo_.end();
    UnionBossEvent::instance().data = info;
    setText("time1", hoursOfEvent());
}

void UnionBossFightDlg::onState(const fromCopy::UnionFightState& state) {
    constexpr int notYet = 1, over = 2;
    // A state that comes while the start is awaited is the answer to it. This has to be asked
    // before end(), after which nothing is running any more.
    if (starting_.running()) PendingChanges::instance().markStale(Holding::membership);  // a refusal
    starting_.end();
    if (state.reason == notYet) TextTip::instance().showByLang("unionFightTip1");
    if (state.reason == over) TextTip::instance().showByLang("unionFightTip7");
}

// ---- the view

void UnionBossFightDlg::build() {
    name = "unionBossLayout";
    LayoutUitl("unionBossFight").buildLayout(name, content());
    setDisplayObjectInMiddle();
    placeBoss();
    // If the info came before the layout was built, its hours are filled in here; otherwise this
    // is empty and onInfo writes them later.
    setText("time1", hoursOfEvent());
    setText("time2", "");
    onTap("btnS_close", this, &UnionBossFightDlg::close);
    onTap("rankBtn", this, &UnionBossFightDlg::showRank);

    // The ranking is a child of the dialog and not of content(), so it stays visible while
    // showRank hides the content.
    rank_ = add(make<UnionBossRank>());
    rank_->closeSignal.add(this, [this] { content().setVisible(true); });
    active();
}

// A clear cover takes the taps, also those between its legs.
void UnionBossFightDlg::placeBoss() {
    const Node* place = part("boss0");
    if (!place) return;
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(Species::scorpion);
    if (role) {
        MonsterData data(*role);
        data.monster_height = static_cast<int>(place->height());
        if (const Ref<BossMonster> boss = MonsterFactory::createBoss(data)) {
            boss->setStatus(IMonsterCtrl::STAND);
            boss->face(false);
            // The boss stands on the lower edge of its place, at 60% of the width: a place at
            // (100, 50) of 200 by 300 gives (220, 350).
            boss->moveTo({place->x() + place->width() * 0.6, place->y() + place->height()});
            content().add(boss);
        }
    }
    auto* cover = content().add(make<ClickSprite>());
    cover->name = "boss";
    cover->setPosition(place->x(), place->y());
    cover->add(make<Quad>(place->width(), place->height(), 0))->setAlpha(0);
    onTap("boss", this, &UnionBossFightDlg::askToFight);
}

void UnionBossFightDlg::showRank() {
    content().setVisible(false);
    rank_->show();
}

void UnionBossFightDlg::close() {
    CopyServer::instance().disposeRecvFun(this);  // no fight starts while it fades
    content().setTouchable(false);
    deactive();
}

// ---- into the fight

void UnionBossFightDlg::askToFight() {
    if (!SmallCodeTools::checkEquipWeapon()) return;  // that of the last fight may have been rented
    auto start = [this] {
        starting_.begin();
        CopyServer::instance().sendUnionFightStart({this, &UnionBossFightDlg::onStart});
    };
    SystemTip::instance().showSystemAlert(LangManager::t("unionFightTip0"), {this, start});
}

void UnionBossFightDlg::onStart(const fromCopy::UnionFightStart&) {
    // Keeps the dialog alive to the end of this method, even if opening the screen or dispose()
    // lets go of the other references.
    const Ref<UnionBossFightDlg> stays(this);
    starting_.end();
    // Has to be set before dispose() runs, which would otherwise give up the connection that the
    // fight is about to use.
    isStarted_ = true;
    CopyServer::instance().hold();  // what comes now is for the fight
    openScreen("UNIONBOSSWORLD");
    dispose();
}

}  // namespace solvane
