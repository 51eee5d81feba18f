/*
 * Leads the player through a queue of steps with one arrow. Lists end up in showNext, which takes
 * the next step whose control is visible, starts the arrow and soon after listens for touches.
 * onTouch or the loss of the control moves on, and an empty queue ends in stopGuide. The prompt in
 * the hall borrows the same arrow without the queue, and so leaves isRunning_ false.
 */
#include "game/progress/guide/guidetipmanager.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/application.h"
#include "game/shell/staticstring.h"
#include "game/shell/timepiece.h"
#include "game/ui/guidehooks.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"

namespace solvane {

// The stage holds a shown arrow too, so letting go of arrow_ alone would leave it there.
GuideTipManager::~GuideTipManager() {
    if (arrow_) arrow_->dispose();
}

// Made when it is first shown: its pictures come later than the manager.
Pointer& GuideTipManager::arrow() {
    if (!arrow_) {
        arrow_ = make<Pointer>();
        arrow_->name = "guideArrow";
        arrow_->lost.add(this, &GuideTipManager::showNext);
    }
    return *arrow_;
}

// ---- steps

void GuideTipManager::announce(const std::vector<GuideStep>& steps) {
    Timepiece::instance().addDelayCall(100, this, [this, steps] {
        // Looked at after the delay, as the mission may have been finished or taken away
        // meanwhile.
        if (!currentMissionData || currentMissionData->isFinished()) return;
        const MissionGuideValue& file = MissionGuideValue::instance();
        showGuideByList(file.getMissionGuideDataWithDisplayObjects(*currentMissionData, steps));
    });
}

void GuideTipManager::showGuideByList(const std::vector<CreateGuideObject>& list) {
    stopGuide();
    steps_.assign(list.begin(), list.end());
    showNext();
}

void GuideTipManager::showByDisplayObject(Node& control) {
    showGuideByList({{.helpMsg = {}, .isCompulsory = true, .guideTarget = Ref<Node>(&control)}});
    // Set last, because showGuideByList begins with stopGuide, which clears it. It stays false
    // when the control wasn't there and nothing runs.
    isNoHide_ = isRunning_;
}

void GuideTipManager::showNext() {
    constexpr unsigned deafMilliseconds = 200;  // the touch that led here doesn't count again
    while (!steps_.empty() && !(steps_.front().guideTarget && isSeen(*steps_.front().guideTarget))) {
        Application::log("GuideTip", "a step's control isn't there");
        steps_.pop_front();
    }
    if (steps_.empty()) return stopGuide();
    current_ = steps_.front();
    steps_.pop_front();
    isRunning_ = true;
    arrow().start(current_.guideTarget.get(), current_.helpMsg, current_.isCompulsory);
    // Takes away the previous step's listener and a delay still pending, or an old one would
    // answer touches for the new step.
    listening_.dropCallbacks();
    Timepiece::instance().addDelayCall(deafMilliseconds, &listening_, [this] { listen(); });
}

// The arrow's stop doesn't dispatch lost, so this doesn't lead back into showNext.
void GuideTipManager::stopGuide() {
    if (arrow_) arrow_->stop();
    listening_.dropCallbacks();
    steps_.clear();
    current_ = {};
    isRunning_ = isNoHide_ = false;
}

void GuideTipManager::listen() {
    Display::game().stage().onTouch().add(&listening_, "touch", [this](TouchEvent& event) { onTouch(event); });
}

void GuideTipManager::onTouch(TouchEvent& event) {
    const Touch* touch = event.find(Display::game().stage(), TouchPhase::ended);
    if (!touch || touch->cancelled || isNoHide_) return;
    if (current_.guideTarget && touch->isOn(*current_.guideTarget)) {
        showNext();
    } else if (!current_.isCompulsory) {
        stopGuide();
    }
}

// ---- the hall

void GuideTipManager::showGuideInPlace(Node& missionButton, Node& battleHallBuilding) {
    missionButton_ = Ref<Node>(&missionButton);
    battleHall_ = Ref<Node>(&battleHallBuilding);
    // A later call replaces the two controls but lets the timer run on.
    if (!prompts_.running()) prompts_.start(15000, 0, this, &GuideTipManager::prompt);
}

void GuideTipManager::prompt() {
    if (!Display::game().running() || Navigator::instance().activeId() != "HALL" || windowTopOnHall()) return;
    if (isRunning_ || Guide::instance().isRunning() || _guideOptionsData().inGuide) return;
    if (selfData().level() < StaticString::GUIDE_LEVEL) return;
    Node& target = MissionDataList::getInstance().mainMissionArr.empty() ? *battleHall_ : *missionButton_;
    if (target.alpha() == 0) return;  // folded away
    // Outside a list current_ is empty and not compulsory, so the next touch that ends anywhere
    // runs stopGuide. No touch led here, hence no deaf time.
    arrow().start(&target, "", false);
    listen();
}

bool GuideTipManager::windowTopOnHall() const {
    return std::ranges::any_of(windows_, [](const Ref<Group>& window) {
        // The middle of the stage is tried, in the window's own coordinates.
        return window->hit(window->pointFrom(nullptr, {stageWidth / 2, stageHeight / 2}), true) != nullptr;
    });
}

}  // namespace solvane
