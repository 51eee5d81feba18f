/*
 * Holds the mission definitions and lays the player's progress over them. loadData() fills
 * missionStore from XML; reviseData() first resets each mission and then applies the gateway's
 * rows, reading some goals off the player instead. Both end in injectData(), which sorts the
 * current missions into the three lists and raises the event by which views learn of it. The lists
 * share their mission objects with the store, so a change to a mission is seen through all of
 * them.
 */
#include "game/progress/missions/missiondatalist.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/gatewayrecords.h"
#include "game/data/localdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/phpevent.h"
#include "game/shell/eventcenter.h"
#include "game/shell/missionreport.h"
#include "platform/base/xml.h"

namespace solvane {

namespace {

// A sum, which two players can share; devices have it stored so.
std::string seenKey(const MissionData& mission) { return std::to_string(std::int64_t{selfData().uid} + mission.msid); }

// Takes back what earlier rows have set, so that a mission the new rows don't name is no longer
// current.
void reset(MissionData& mission) {
    mission.isCurMission = mission.isRewarded = false;
    if (const auto stored = LocalData::getData(seenKey(mission))) mission.isNew = *stored == "true";
    for (SubMissionData& goal : mission.submissions) {
        goal.completed = 0;
        goal.isFinished = false;
    }
}

// Some goals are read off the player, whatever the server has counted.
int completedOf(const SubMissionData& goal, int told) {
    constexpr int wedded = 1;
    switch (goal.actioncode) {
        case MissionReport::married:
            return selfData().marryState() == wedded ? 1 : 0;
        case MissionReport::levelReached:
            return selfData().level();
        case MissionReport::itemHeld:
            return GoodsList::instance().getGoodsNumInMission(goal.pcate, goal.pframe);
        case MissionReport::alwaysZero:
            return 0;
        default:
            return told;
    }
}

void revise(MissionData& mission, const MissionRow& row) {
    mission.dataBaseID = row.dataBaseID;
    mission.isCurMission = true;
    // A row has one state, so a mission told as rewarded is passed on here as not finished. To
    // find what is still to be done, both flags must be asked.
    mission.setFinished(row.state == MissionRow::finished);
    mission.isRewarded = row.state == MissionRow::rewarded;
    for (const auto& [smsid, times] : row.counts) {
        SubMissionData* goal = MissionDataList::getSubMissionByID(smsid, mission.submissions);
        // A count for a goal that the definitions don't have is passed over.
        if (goal) goal->setCompleted(completedOf(*goal, times));
    }
}

}  // namespace

void MissionDataList::loadData(const XmlNode& missiondefine) {
    missionStore.clear();
    for (const XmlNode& row : missiondefine.children("mission")) missionStore.push_back(MissionData::read(row));
    injectData();
}

void MissionDataList::reviseData(const Value& rows) {
    for (const Ref<MissionData>& mission : missionStore) reset(*mission);
    for (const Value& told : rowsIn(rows)) {
        const auto row = readValue<MissionRow>(told);
        // Likewise a row whose msid is unknown; the other rows still count.
        if (const Ref<MissionData> mission = getMissionByID(row.msid)) revise(*mission, row);
    }
    injectData();
}

void MissionDataList::injectData() {
    mainMissionArr.clear();
    dailyMissionArr.clear();
    doneMissionArr.clear();
    for (const Ref<MissionData>& mission : missionStore) {
        if (!mission->isCurMission) continue;
        if (mission->isMain()) mainMissionArr.push_back(mission);
        if (mission->isDaily()) dailyMissionArr.push_back(mission);
        // A claimable mission stands here as well as in its main or daily list.
        if (mission->isClaimable()) doneMissionArr.push_back(mission);
    }
    // Comes last because listeners, such as the mission dialog, read the three lists when they
    // hear it.
    EventCenter::PHPEvent().dispatch(PHPEvent::getMissionStatus);
}

Ref<MissionData> MissionDataList::getMissionByID(int msid) const {
    const auto found = std::ranges::find(missionStore, msid, [](const auto& mission) { return mission->msid; });
    return found == missionStore.end() ? nullptr : *found;
}

SubMissionData* MissionDataList::getSubMissionByID(int smsid, std::vector<SubMissionData>& among) {
    const auto found = std::ranges::find(among, smsid, &SubMissionData::smsid);
    // Points into the vector that was passed in, so it holds only until that vector grows or goes.
    return found == among.end() ? nullptr : &*found;
}

void MissionDataList::markSeen(MissionData& mission) {
    // The exchange lets only the first call write to the device; later ones find isNew false
    // already.
    if (std::exchange(mission.isNew, false)) LocalData::setData(seenKey(mission), "false");
}

void MissionDataList::removeMissionGoods(const MissionData& claimed) {
    for (const SubMissionData& goal : claimed.submissions) {
        // Takes the amount the goal asks for, not the amount the player has collected.
        if (goal.isdel == 1) GoodsList::instance().reduceConsumeGoods(goal.pcate, goal.pframe, goal.times);
    }
}

}  // namespace solvane
