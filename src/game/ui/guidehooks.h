// How screens and dialogs take part in the guide. It has two pointers:
// - the finger leads a newcomer through the first missions. A screen puts it on a control when the guide's position,
//   _guideOptionsData().pos, names that screen;
// - the arrow leads to where the mission can be done whose "go" button was pressed. A screen announces which of its
//   controls stands for which step of the guide file:
//
//       void Tower::guideProcess(std::string_view) {
//           HallGuide& guide = HallGuide::instance();
//           if (guide.getMissionFlag() == MissionKind::endlessMission) guide.announce({{fightButton, 20}});
//       }
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/ui/hooks.h"
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

struct GuideOptionsData {
    std::string pos =
        "mission";         // where the finger leads: "mission", "shop", "forge", "backpack", "btRoom", "copyGame"
    bool inGuide = false;  // the player has asked for the way: the hall shows it once, at any level
};
inline GuideOptionsData& _guideOptionsData() { return Client::of<GuideOptionsData>(); }

// The missions, by the screens that serve them.
enum class MissionKind {
    none,
    fight1v1Mission,
    fight2v2Mission,
    copyMission,
    endlessMission,
    forgeMission,
    payMission,
    unionMission,
    usePropMission,
    marryMission,
    friendMission,
    useFightSkill,
};

// What the guided mission wants next: a code of MissionReport, and the item, stage or skill that it is about (0: any).
struct GuideGoal {
    int actioncode = 0, pcate = 0, pframe = 0;
};

struct GuideStep {
    GuideStep(Node* on, int number) : control(on), step(number) {}
    Ref<Node> control;  // none, or one that is out of sight when its turn comes, is passed over
    int step;           // of the guide file: 10 … 60
};

// Does nothing, and knows no mission, until src/app puts the guide in its place (Client::use).
class HallGuide {
  public:
    static HallGuide& instance() { return Client::of<HallGuide>(); }
    virtual ~HallGuide() = default;

    // ---- the finger. It takes no touches, follows its control wherever that lies, hides while a dialog lies over
    // that, and goes when the control does.
    virtual void guide(Node& /*control*/, const std::string& /*text*/ = {}) {}
    virtual void show(const Rect& /*onStage*/, const std::string& /*text*/ = {}) {}  // stays until stop()
    virtual void putWordsBeside() {}  // level with the finger, not over it, until it points elsewhere
    virtual void stop() {}
    virtual void posGuide() {}    // if the hall is shown, it points by the guide's position again
    virtual void onBackHall() {}  // the same, after the position has gone back to "mission"

    // ---- the arrow
    virtual MissionKind getMissionFlag() { return MissionKind::none; }
    virtual std::optional<GuideGoal> getUnCompleteSubMissions() { return {}; }
    // 100 ms later the arrow shows these steps in turn, in place of those before, if a mission is being guided.
    virtual void announce(const std::vector<GuideStep>& /*steps*/) {}
    // For as long as it lives, this IGuideProcess is asked to announce when a "go" button is pressed.
    template <class Process>
    void setCurrentProcess(Process& process) {
        setStart({&process, [&process] { process.guideProcess(); }});
    }
    // The hall's: what to suggest to a player who stands about.
    virtual void showGuideInPlace(Node& /*missionButton*/, Node& /*battleHall*/) {}

  protected:
    virtual void setStart(Callback<> /*announce*/) {}
};

}  // namespace solvane
