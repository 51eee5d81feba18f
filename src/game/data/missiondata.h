// A mission with its goals and prizes, and the rules by which goals are counted.
#pragma once
#include <string>
#include <vector>

#include "platform/base/ref.h"

namespace solvane {

class XmlNode;

// Something that the player has done: see MissionReport.
struct ReportedAction {
    int actionCode = 0, pcate = 0, pframe = 0, currentCompleteNum = 0;
};

// A goal.
struct SubMissionData {
    int smsid = 0;
    int actioncode = 0;
    std::string target;         // in words
    int pcate = 0, pframe = 0;  // the item, stage or skill that it is about; 0 = any
    int times = 0, completed = 0;
    bool isFinished = false;
    int isdel = 0;  // 1: the claim takes `times` of the item out of the bag

    void setCompleted(int count);  // finished from `times` on
    // Returns whether the action concerns this goal. A report of an item held carries all that the bag has of it as its
    // count.
    bool count(const ReportedAction& action);
    std::string progress() const;  // "Win a duel(2/3)"
};

struct RewardData {
    int pcate = 0, pframe = 0, validperiod = 0, quantity = 0;
    int mgender = 0;  // 0 = for everybody, else the sex + 1
    bool isFor(int sex) const { return mgender == 0 || mgender == sex + 1; }
};

struct MissionData : RefCounted {
    static Ref<MissionData> read(const XmlNode& mission);

    // ---- as it is defined
    int mtype = 0;  // 1 and 3 main, 2 daily, 4 union, 5 … 8 activities
    int msid = 0;
    int level = 0;
    std::string msname, mdesc;
    std::string experience, coin, exCertificate, gxz, hot;  // numbers; gxz is the union's contribution
    std::vector<SubMissionData> submissions;
    std::vector<RewardData> rewards;
    bool isMain() const { return mtype == 1 || mtype == 3; }
    bool isDaily() const { return mtype == 2; }

    // ---- as it stands for the player
    int dataBaseID = 0;  // of the server's record
    bool isCurMission = false, isRewarded = false;
    bool isNew = true;        // not looked at yet
    bool isFinished() const;  // all goals are; so is a mission without any
    void setFinished(bool finished);
    bool isClaimable() const { return isFinished() && !isRewarded; }
};

}  // namespace solvane
