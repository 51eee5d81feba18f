/*
 * Turns the guide file into steps by action code and joins them to the controls that a screen
 * announces. loadXML reads in the background and passes the root to read, which fills steps_;
 * lookups before that find nothing. getMissionFlag works from a fixed table of codes and needs no
 * file.
 */
#include "game/progress/guide/missionguidevalue.h"

#include <algorithm>

#include "game/shell/missionreport.h"
#include "game/shell/resmanager.h"
#include "platform/base/numbers.h"
#include "platform/base/xml.h"
#include "platform/files/files.h"

namespace solvane {

namespace {

struct Kind {
    MissionKind kind;
    std::vector<int> codes;
};

const std::vector<Kind>& kinds() {
    using enum MissionKind;
    using enum MissionReport::Action;
    // The order matters: getMissionFlag returns the first row that fits, so a mission with open
    // goals for stageCleared and duelWon counts as fight1v1Mission, whichever goal comes first.
    static const std::vector<Kind> all = {
        {fight1v1Mission, {neverCounted, duelPlayed, levelReached, ofFights, duelFought, duelWon}},
        {fight2v2Mission, {teamFightPlayed, teamFightFought, teamFightWon}},
        {copyMission, {ofCopies, stageCleared, starsEarned, ofCopiesToo}},
        {endlessMission, {towerFloorWon}},
        {forgeMission, {strengthened}},
        {payMission, {coinsBought}},
        {unionMission, {unionJoined, ofUnions, unionStoreUpgraded, unionCreated}},
        {usePropMission, {itemUsed, itemWorn, anyItemWorn}},
        {marryMission, {married, engaged}},
        {friendMission, {friendsHad}},
        {useFightSkill, {skillUsed, guidedCopyStarted}}};
    return all;
}

}  // namespace

void MissionGuideValue::loadXML() {
    auto arrived = [this](const std::optional<std::string>& text) {
        const Ref<XmlDocument> file = text ? XmlDocument::parse(*text) : nullptr;
        // A file that can't be read or parsed is discarded and the read starts again. Once discard
        // returns false, an empty node goes to read and steps_ ends up empty.
        if (!file && ResManager::instance().discard("guideData.xml")) return loadXML();  // now the package's
        read(file ? file->root() : XmlNode());
    };
    Files::instance().readLater(ResManager::instance().getResFile("guideData.xml"), {this, arrived});
}

void MissionGuideValue::read(const XmlNode& guide) {
    steps_.clear();
    for (const XmlNode& mission : guide.descendants("mission")) {
        // A code that comes twice keeps just the steps of its last mission.
        auto& steps = steps_[toInt(mission.child("code").text())] = {};
        for (const XmlNode& row : mission.descendants("guide")) {
            const int step = row.intOf("step");
            // Steps are whole numbers from 0 on; a row with 2.5 equals no integer and is left out.
            if (step < 0 || step != row.realOf("step")) continue;
            steps[step] = {row.textOf("lang"), row.textOf("compulsory") != "0", nullptr};
        }
    }
}

MissionKind MissionGuideValue::getMissionFlag(const MissionData* mission) {
    if (!mission) return MissionKind::none;
    for (const auto& [kind, codes] : kinds()) {
        for (const SubMissionData& goal : mission->submissions) {
            if (!goal.isFinished && std::ranges::count(codes, goal.actioncode) > 0) return kind;
        }
    }
    return MissionKind::none;
}

const SubMissionData* MissionGuideValue::getUnCompleteSubMissions(const MissionData* mission) {
    if (!mission) return nullptr;
    // The result points into the mission's own list, so it lasts no longer than that list stays
    // unchanged.
    const auto found = std::ranges::find(mission->submissions, false, &SubMissionData::isFinished);
    return found == mission->submissions.end() ? nullptr : &*found;
}

std::vector<CreateGuideObject> MissionGuideValue::getMissionGuideDataWithDisplayObjects(
    const MissionData& mission, const std::vector<GuideStep>& pairs) const {
    const SubMissionData* goal = getUnCompleteSubMissions(&mission);
    const auto known = goal ? steps_.find(goal->actioncode) : steps_.end();
    std::vector<CreateGuideObject> list;
    if (known == steps_.end()) return list;
    // The order is the screen's, not the file's: 3, 1, 2 announced, with 2 lacking in the file,
    // gives 3, 1.
    for (const auto& [control, step] : pairs) {
        const auto found = known->second.find(step);
        if (found == known->second.end()) continue;
        list.push_back(found->second);
        // The control goes into the copy; steps_ itself holds none.
        list.back().guideTarget = control;
    }
    return list;
}

}  // namespace solvane
