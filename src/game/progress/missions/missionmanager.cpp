/*
 * Keeps the goals of the player's missions in step with the bag, the friends list, the minutes
 * online and the gateway. Reports, fetched states and the minute timer all pass through
 * updateMissionData, which offers the action to the goals of current missions, calls injectData
 * and then redraws the menu badge. Goals for held goods are also recounted from the bag, because
 * their number can fall. A claim marks its mission as rewarded first and takes the mark back when
 * the reply lacks its records. No badge is drawn until onEntered has run.
 */
#include "game/progress/missions/missionmanager.h"

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/friendslist.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"
#include "game/hall/mainmenu.h"
#include "game/net/gameserver.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/playtime.h"
#include "game/ui/texttip.h"
#include "platform/base/numbers.h"

namespace solvane {

namespace {

// The ids sent along with a claim. Goals of other kinds add nothing, so a mission without goods to
// hold sends an empty list.
std::vector<int> goodsToHandIn(const MissionData& mission) {
    std::vector<int> ids;
    for (const SubMissionData& goal : mission.submissions) {
        if (goal.actioncode != MissionReport::itemHeld) continue;
        for (int id : GoodsList::instance().getOnlyIDArr(goal.pcate, goal.pframe)) ids.push_back(id);
    }
    return ids;
}

}  // namespace

MissionManager::MissionManager() {
    SessionControl::instance().entered.add(this, &MissionManager::onEntered);
    selfData().levelUp.add(this, [this] { getMissionState(); });  // missions open by level
    GameServer& server = GameServer::instance();
    server.online.add(this, [this](int minutes) {
        // A negative count keeps the minutes counted so far, but the clock starts all the same.
        if (minutes >= 0) onLineTime = minutes;
        countOnlineTimeStart();
    });
    server.offline.add(this, &MissionManager::countOnlineTimeStop);
}

MissionManager::~MissionManager() = default;

void MissionManager::onEntered() {
    // Set before the counting below, because showBadge returns at once while this is false.
    hasMenu_ = true;
    reminder_ = nullptr;  // it may be locked for whoever played before
    GoodsList::instance().changed.add(this, &MissionManager::countGoods);
    FriendsList::instance().changed.add(this, &MissionManager::countFriends);
    countGoods();
    // countGoods redraws the badge only when a number has changed, so the first drawing is asked
    // for here.
    showBadge();
}

// ---- counting

void MissionManager::updateMissionData(int actionCode, int pcate, int pframe, int currentCompleteNum) {
    ReportedAction action{actionCode, pcate, pframe, currentCompleteNum};
    // For goods the caller's number is dropped and the bag is asked instead, so a report may leave
    // it at 0.
    if (actionCode == MissionReport::itemHeld)
        action.currentCompleteNum = GoodsList::instance().getGoodsNumInMission(pcate, pframe);
    for (const Ref<MissionData>& mission : MissionDataList::getInstance().missionStore) {
        if (!mission->isCurMission) continue;
        for (SubMissionData& goal : mission->submissions) {
            // The loop doesn't compare action codes; count gets the report for every goal and
            // tells whether it made a difference worth logging.
            if (goal.count(action)) Application::log("missionComplete", goal.progress());
        }
    }
    // Comes before showBadge, which takes its number from the size of doneMissionArr.
    MissionDataList::getInstance().injectData();
    showBadge();
}

void MissionManager::showBadge() {
    if (!hasMenu_) return;
    const auto waiting = static_cast<int>(MissionDataList::getInstance().doneMissionArr.size());
    MainMenu::instance().showMissionFinishNum(waiting);
    MainMenu::instance().missionBtnHightLight(waiting > 0);
}

void MissionManager::countFriends() {
    const FriendsList& list = FriendsList::instance();
    const auto friends = static_cast<int>(list.getFriendListData().size());
    // An empty list is reported only when it needs no loading. Otherwise a list that has yet to
    // arrive would count as no friends.
    if (friends > 0 || !list.needLoad()) updateMissionData(MissionReport::friendsHad, 0, 0, friends);
}

// Goods also go, and a fetch may have counted them before the bag was there.
void MissionManager::countGoods() {
    bool isOther = false;
    for (const Ref<MissionData>& mission : MissionDataList::getInstance().missionStore) {
        if (!mission->isCurMission || mission->isRewarded) continue;
        for (SubMissionData& goal : mission->submissions) {
            if (goal.actioncode != MissionReport::itemHeld) continue;
            const int held = GoodsList::instance().getGoodsNumInMission(goal.pcate, goal.pframe);
            // Compared before setCompleted overwrites the old number. The |= keeps a difference
            // found earlier: 3 held against 2 sets the flag, and an unchanged goal after it leaves
            // it set.
            isOther |= held != goal.completed;
            goal.setCompleted(held);
        }
    }
    if (!isOther) return;
    MissionDataList::getInstance().injectData();
    showBadge();
}

void MissionManager::getMissionState(const Callback<>& known, const Callback<>& lost) {
    // The number is taken when the fetch is sent. With fetches 4 and 5 under way, answer 4 finds
    // fetches_ at 5 and ends in lost, whichever of them arrives first.
    auto answered = [this, known, lost, fetch = ++fetches_](const Value& rows) {
        if (fetch != fetches_) return lost();
        // What is done may look undone from now on, as on the next day, but nobody has asked for the way.
        Ref<MissionData>& guided = GuideTipManager::instance().currentMissionData;
        if (guided && (guided->isFinished() || guided->isRewarded)) guided = nullptr;
        MissionDataList::getInstance().reviseData(rows);
        // Counts the client's own minutes into the revised goals. The same call runs injectData
        // and redraws the badge, so the new rows need no further step.
        updateMissionData(MissionReport::minutesOnline, onLineTime);
        known();
    };
    Remoting::instance().getMissionState({{this, answered}, lost});
}

// ---- rewards

// Without an answer it stays as it is until the missions are known again (data/pendingchanges.h).
void MissionManager::beRewarded(const Ref<MissionData>& mission) {
    if (!mission) return TextTip::instance().showByLang("noMissionData");
    // A further claim while one is under way is dropped without a message, before its mission is
    // marked.
    if (claim_.running()) return;
    mission->isRewarded = true;
    // The lambda holds its own reference, so the mission outlives a list that is replaced before
    // the answer comes.
    auto answered = [this, mission](const Value& reply) { onMissionReward(*mission, reply); };
    Remoting::instance().gainReward(mission->dataBaseID, goodsToHandIn(*mission),
                                    claim_.begin<Value>({this, answered}));
}

void MissionManager::onMissionReward(MissionData& mission, const Value& reply) {
    Application::log("onMissionReward", writeJson(reply));
    const auto gains = readValue<Gains>(reply);
    // Success needs both the role and the account. If either is absent, nothing is booked: the
    // mark is taken back, the lists are rebuilt and the server's state is fetched.
    if (!gains.role || !gains.account) {
        TextTip::instance().showByLang("missionerror");
        mission.isRewarded = false;
        MissionDataList::getInstance().injectData();
        return getMissionState();
    }
    mission.isRewarded = true;  // a fetch may have come between
    selfData().addOtherInfo(*gains.role);
    AccountData::instance().updateAccount(*gains.account);
    // The goods handed in go before the prizes come, so the removal can't touch what was just won.
    MissionDataList::removeMissionGoods(mission);
    GoodsList::instance().addGoodsByAry(gains.goods);
    // The reply doesn't tell the union's contribution.
    if (toInt(mission.gxz) > 0) PendingChanges::instance().markStale(Holding::membership);
    TextTip::instance().show(LangManager::t("gain") + LangManager::t("gold") + ":" + mission.coin + "," +
                             LangManager::t("exp") + mission.experience);
    // Both outcomes end in a fetch, which replaces the client's forecast with the server's counts.
    getMissionState();
}

// ---- minutes online

void MissionManager::countOnlineTimeStart() {
    // Reported at once, so the goals needn't wait a minute for the first tick. A timer that
    // already runs is left alone, and the minute it has begun isn't lost.
    updateMissionData(MissionReport::minutesOnline, onLineTime);
    if (!minutes_.running()) minutes_.start(60000, 0, this, &MissionManager::onMinute);
}

void MissionManager::beginDay() {
    onLineTime = 0;
    if (reminder_) reminder_->onClose();
}

void MissionManager::onMinute() {
    constexpr int firstReminder = 285;
    // The minute counts for the missions whoever plays. The reminder also needs the menu, a player
    // not marked as adult and 285 minutes (4 h 45 min): at 284 the method returns below, and from
    // 285 on each tick passes the new total to remind.
    updateMissionData(MissionReport::minutesOnline, ++onLineTime);
    if (!hasMenu_ || selfData().isAdult || onLineTime < firstReminder) return;
    if (!reminder_) reminder_ = make<AntiAddictionTip>();
    reminder_->remind(onLineTime);
}

// ---- the hooks

void useMissions() {
    struct Reports : MissionReport {
        void report(int action, int pcate, int pframe, int count) override {
            MissionManager::instance().updateMissionData(action, pcate, pframe, count);
        }
        void getMissionState() override { MissionManager::instance().getMissionState(); }
    };
    struct Minutes : OnlineTime {
        int minutes() override { return MissionManager::instance().onLineTime; }
    };
    // Called only for its effect: the constructor subscribes to the session, level and server
    // signals, so they are followed before the first report comes.
    MissionManager::instance();
    Client::current().use<MissionReport>(std::make_unique<Reports>());
    Client::current().use<OnlineTime>(std::make_unique<Minutes>());
}

}  // namespace solvane
