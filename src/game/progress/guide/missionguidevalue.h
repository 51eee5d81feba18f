// The guide file, guideData.xml, which has the steps for each action code; and the kinds of missions.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/data/missiondata.h"
#include "game/ui/guidehooks.h"

namespace solvane {

// A step of the arrow.
struct CreateGuideObject {
    std::string helpMsg;
    bool isCompulsory = false;  // nothing but the control takes touches
    Ref<Node> guideTarget;
};

class MissionGuideValue : public Owner {
  public:
    static MissionGuideValue& instance() { return Client::of<MissionGuideValue>(); }

    void loadXML();                   // in the background; without a readable file there are no steps
    void read(const XmlNode& guide);  // replaces all steps

    // The first kind, in their own order, that serves an unfinished goal. Both take none for a mission.
    static MissionKind getMissionFlag(const MissionData* mission);
    static const SubMissionData* getUnCompleteSubMissions(const MissionData* mission);  // the first, or none

    // The file's steps for that goal, with their controls; one that the file lacks is left out.
    std::vector<CreateGuideObject> getMissionGuideDataWithDisplayObjects(const MissionData& mission,
                                                                         const std::vector<GuideStep>& pairs) const;

  private:
    std::map<int, std::map<int, CreateGuideObject>> steps_;  // by code, then by number
};

}  // namespace solvane
