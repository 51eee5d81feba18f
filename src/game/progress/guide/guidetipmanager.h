// Runs the arrow: shows a list of steps one at a time, and suggests something to a player who stands about in the hall.
// A touch on a step's control leads to the next; one elsewhere ends the list, unless the step is compulsory.
#pragma once
#include <deque>
#include <vector>

#include "game/progress/guide/missionguidevalue.h"
#include "game/progress/guide/pointer.h"
#include "platform/loop.h"

namespace solvane {

class GuideTipManager : public Owner {
  public:
    static GuideTipManager& instance() { return Client::of<GuideTipManager>(); }
    ~GuideTipManager() override;

    Ref<MissionData> currentMissionData;  // whose way is being shown, or none
    Callback<> currentProcess;            // has the screen announce its controls
    void start() { currentProcess(); }

    // What a screen announces: 100 ms later its steps for the guided mission are shown, if that is still unfinished.
    void announce(const std::vector<GuideStep>& steps);
    // In place of what is being shown. A step whose control isn't there is passed over.
    void showGuideByList(const std::vector<CreateGuideObject>& list);
    // One compulsory step, which no touch ends, not even one on the control.
    void showByDisplayObject(Node& control);
    // Of what is dim beside the control, this is not.
    void lightToo(Node& other) { arrow().lightToo(other); }
    void stopGuide();
    bool isRunning() const { return isRunning_; }

    // From now on, every 15 s in the hall, from level 5 on and while nothing else is going on.
    void showGuideInPlace(Node& missionButton, Node& battleHallBuilding);

    void addWindow(Group& window) { windows_.emplace_back(&window); }
    void removeWindow(Group& window) { std::erase(windows_, Ref<Group>(&window)); }
    bool windowTopOnHall() const;  // one of them covers the screen, as menu bars don't

  private:
    Pointer& arrow();
    void showNext();
    void listen();
    void onTouch(TouchEvent& event);
    void prompt();

    std::deque<CreateGuideObject> steps_;
    CreateGuideObject current_;
    bool isRunning_ = false, isNoHide_ = false;
    Owner listening_;  // to the touches of the current step
    Ref<Pointer> arrow_;
    std::vector<Ref<Group>> windows_;
    Ref<Node> missionButton_, battleHall_;
    Timer prompts_;
};

// Puts finger and arrow behind HallGuide and WindowObserver.
void useGuide();

}  // namespace solvane
