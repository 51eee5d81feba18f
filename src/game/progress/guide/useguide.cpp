/*
 * Connects the game's HallGuide and WindowObserver hooks to the Guide finger and the
 * GuideTipManager. useGuide() registers both adapters with the current client; what is asked of
 * the hall guide then goes through Pointers to the finger, the manager or the active main menu,
 * and windows that open or close are passed to the manager. Entering a session stops finger and
 * manager and empties the current mission and the guide options, which would otherwise carry over
 * to the next login.
 */
#include "game/hall/mainmenu.h"
#include "game/progress/guide/guidetipmanager.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

GuideTipManager& runner() { return GuideTipManager::instance(); }

class Pointers : public HallGuide, public Owner {
  public:
    Pointers() { SessionControl::instance().entered.add(this, &Pointers::forget); }

    void guide(Node& control, const std::string& text) override { finger().guide(control, text); }
    void show(const Rect& place, const std::string& text) override { finger().show(place, text); }
    void putWordsBeside() override { finger().putWordsBeside(); }
    void stop() override {
        // finger() would build the Guide just to stop it. As forget() comes here at each login,
        // perhaps before a picture exists, nothing is done until something has been pointed at.
        if (hasPointed_) finger().stop();
    }
    void posGuide() override {
        if (auto* screen = dynamic_cast<IMainMenu*>(Navigator::instance().activeScreen())) screen->posGuide();
    }
    void onBackHall() override {
        _guideOptionsData().pos = "mission";
        posGuide();
    }

    MissionKind getMissionFlag() override {
        return MissionGuideValue::getMissionFlag(runner().currentMissionData.get());
    }
    std::optional<GuideGoal> getUnCompleteSubMissions() override {
        const SubMissionData* goal = MissionGuideValue::getUnCompleteSubMissions(runner().currentMissionData.get());
        // No mission goal left open gives an empty optional; else three fields are copied, so the
        // caller keeps no pointer into the mission.
        if (!goal) return {};
        return GuideGoal{goal->actioncode, goal->pcate, goal->pframe};
    }
    void announce(const std::vector<GuideStep>& steps) override { runner().announce(steps); }
    void showGuideInPlace(Node& missionButton, Node& battleHall) override {
        runner().showGuideInPlace(missionButton, battleHall);
    }

  private:
    void setStart(Callback<> announce) override { runner().currentProcess = std::move(announce); }

    // It is made with its pictures, which aren't there before the first screen.
    Guide& finger() {
        hasPointed_ = true;
        return Guide::instance();
    }

    // Each login begins without a way.
    void forget() {
        stop();
        runner().stopGuide();
        runner().currentMissionData = nullptr;
        _guideOptionsData() = {};
    }

    bool hasPointed_ = false;
};

struct Windows : WindowObserver {
    void opened(Group& window) override { runner().addWindow(window); }
    void closed(Group& window) override { runner().removeWindow(window); }
};

}  // namespace

void useGuide() {
    runner();  // outlives what reports to it
    Client::current().use<HallGuide>(std::make_unique<Pointers>());
    Client::current().use<WindowObserver>(std::make_unique<Windows>());
}

}  // namespace solvane
