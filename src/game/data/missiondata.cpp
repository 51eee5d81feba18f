/*
 * Reads missions from XML and counts the player's actions towards their goals. Each reported
 * action is offered to a goal's count, which picks a rule by action code and updates completed and
 * isFinished together. A mission has no finished flag of its own but derives it from its goals.
 */
#include "game/data/missiondata.h"

#include <algorithm>

#include "game/shell/missionreport.h"
#include "platform/base/xml.h"

namespace solvane {

// ---- goals

void SubMissionData::setCompleted(int count) {
    completed = count;
    // Worked out anew each time, so a goal can also become unfinished when the count falls below
    // times.
    isFinished = completed >= times;
}

bool SubMissionData::count(const ReportedAction& action) {
    if (action.actionCode != actioncode) return false;
    switch (actioncode) {
        case MissionReport::neverCounted:
            return false;
        case MissionReport::itemHeld:
            if (pcate != action.pcate || pframe != action.pframe) return false;
            // Replaces the count instead of adding to it: after using up some of the item, the
            // goal may be open again.
            setCompleted(action.currentCompleteNum);
            return true;
        case MissionReport::boughtWithCoins:
        case MissionReport::anyItemWorn:
            completed = action.pcate;
            // One report is enough, whatever times says; completed just takes the number in pcate.
            isFinished = true;
            return true;
        case MissionReport::coinsBought:  // the largest top-up counts
            setCompleted(std::max(completed, action.pcate));
            return true;
        case MissionReport::ofUnions:
        case MissionReport::ofAmounts:
        case MissionReport::minutesOnline:
            // For these codes pcate carries the number reached, not a kind of item.
            setCompleted(action.pcate);
            return true;
        case MissionReport::friendsHad:  // friends also go
            setCompleted(action.currentCompleteNum);
            return true;
        default:
            const bool fits = (pcate == 0 || pcate == action.pcate) && (pframe == 0 || pframe == action.pframe);
            // Unlike the rules above, a finished goal stays as it is here. A pcate or pframe of 0
            // in the goal accepts any value.
            if (isFinished || !fits) return false;
            const bool isBest = actioncode == MissionReport::strengthened || actioncode == MissionReport::starsEarned;
            // These two keep the best result: with 7 reached, a report of 5 leaves 7. Other codes
            // take the reported count as it is.
            const int told = std::max(action.currentCompleteNum, isBest ? completed : 0);
            // A report without a count stands for one more: 1 of 3 becomes 2 of 3.
            setCompleted(action.currentCompleteNum > 0 ? told : completed + 1);
            return true;
    }
}

std::string SubMissionData::progress() const {
    // Capped for display, so 5 of 3 reads "(3/3)".
    return target + "(" + std::to_string(std::min(completed, times)) + "/" + std::to_string(times) + ")";
}

// ---- missions

Ref<MissionData> MissionData::read(const XmlNode& row) {
    // Fills in the definition; what stands for the player keeps its defaults.
    auto mission = make<MissionData>();
    mission->mtype = row.intOf("mtype");
    mission->msid = row.intOf("msid");
    mission->level = row.intOf("missionlevel");
    mission->msname = row.textOf("msname");
    mission->mdesc = row.textOf("msdesc");
    mission->experience = row.textOf("experience");
    mission->coin = row.textOf("currency");
    mission->exCertificate = row.textOf("excertificate");
    mission->gxz = row.textOf("cdevote");
    mission->hot = row.textOf("hot");
    for (const XmlNode& goal : row.child("submissionids").children("submissionid")) {
        mission->submissions.push_back({.smsid = goal.intOf("smsid"),
                                        .actioncode = goal.intOf("actioncode"),
                                        .target = goal.textOf("target"),
                                        .pcate = goal.intOf("pcate"),
                                        .pframe = goal.intOf("pframe"),
                                        .times = goal.intOf("times"),
                                        .isdel = goal.intOf("isdel")});
    }
    for (const XmlNode& prize : row.child("missionprizes").children("missionprize")) {
        mission->rewards.push_back({prize.intOf("pcate"), prize.intOf("pframe"), prize.intOf("validperiod"),
                                    prize.intOf("quantity"), prize.intOf("mgender")});
    }
    return mission;
}

bool MissionData::isFinished() const { return std::ranges::all_of(submissions, &SubMissionData::isFinished); }

void MissionData::setFinished(bool finished) {
    // Sets the flags alone: completed keeps its value, and a mission without goals stays finished
    // even after false.
    for (SubMissionData& goal : submissions) goal.isFinished = finished;
}

}  // namespace solvane
