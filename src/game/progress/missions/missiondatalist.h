// All missions of the game, and how they stand for the player.
#pragma once
#include <vector>

#include "game/data/missiondata.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

class MissionDataList {
  public:
    using Missions = std::vector<Ref<MissionData>>;
    static MissionDataList& getInstance() { return Client::of<MissionDataList>(); }

    void loadData(const XmlNode& missiondefine);  // replaces all; none is current then
    // The gateway's rows, in place of all that was counted: [record, msid, state, -, [[-, smsid, completed] …]].
    // Anything but a list means that there are none.
    void reviseData(const Value& rows);
    void injectData();  // makes the three lists anew and raises "getMissionStatus"

    // All in the order of the definitions.
    Missions missionStore;
    Missions mainMissionArr, dailyMissionArr;  // the current ones
    Missions doneMissionArr;                   // current, of any type, and waiting to be claimed

    Ref<MissionData> getMissionByID(int msid) const;                                          // or none
    static SubMissionData* getSubMissionByID(int smsid, std::vector<SubMissionData>& among);  // or none

    static void markSeen(MissionData& mission);                  // for this player on this device
    static void removeMissionGoods(const MissionData& claimed);  // takes what it asks for out of the bag
};

}  // namespace solvane
