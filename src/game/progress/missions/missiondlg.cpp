/*
 * Shows the missions of two tabs, claims finished ones and leads the player to the others. Data
 * comes from MissionDataList: its getMissionStatus event runs refresh(), which remakes the list if
 * needed and then shows the selected mission; showButtons() picks the button and the finger for
 * it. Leaving goes through shrink(), which notes a page for the finger, fades the words and
 * closes; dispose() then acts on that page. After a claim the list is held still until
 * GET_MISSION_STATE arrives.
 */
#include "game/progress/missions/missiondlg.h"

#include <algorithm>
#include <tuple>

#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/gateway/phpevent.h"
#include "game/hall/mainmenu.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/progress/guide/jumpsceneinguide.h"
#include "game/progress/guide/missionguidevalue.h"
#include "game/progress/missions/missionmanager.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/ui/guidehooks.h"
#include "game/ui/scrollmark.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

using Missions = MissionDataList::Missions;

// Works on its own copy, so the shared lists keep the order of the definitions. As false sorts
// before true, both flags are negated: a finished mission gives (false, …) and stands above an
// unfinished one with (true, …), whatever their levels.
Missions sorted(Missions list, const std::set<int>& looked) {
    std::ranges::sort(list, {}, [&looked](const Ref<MissionData>& mission) {
        const bool isNew = mission->isNew || looked.contains(mission->msid);
        return std::tuple(!mission->isFinished(), !isNew, mission->level, mission->msid);
    });
    return list;
}

// Where the finger leads for one of a newcomer's missions; "" for all others.
std::string_view pageOf(const MissionData& mission) {
    static const std::map<int, std::string_view> pages = {
        {1023, "shop"},   {1024, "forge"},    {1034, "backpack"}, {1041, "btRoom"},   {1044, "btRoom"},
        {1045, "btRoom"}, {1012, "copyGame"}, {1054, "copyGame"}, {1055, "copyGame"}, {1056, "copyGame"}};
    const auto found = pages.find(mission.msid);
    return found == pages.end() ? "" : found->second;
}

bool isShownByFinger(const MissionData& mission) {
    constexpr int lesson = 1011, firstLevelMission = 1013, lastLevelMission = 1015, noNewcomer = 6;
    // What can't be claimed yet is pointed at only if the finger has a page to lead to.
    if (!mission.isClaimable()) return !mission.isRewarded && !pageOf(mission).empty();
    // The reward of these three is pointed at up to level 5 only; that of the lesson, and of
    // missions with a page, at any level.
    if (mission.msid >= firstLevelMission && mission.msid <= lastLevelMission) return selfData().level() < noNewcomer;
    return mission.msid == lesson || !pageOf(mission).empty();
}

// For a goal to which no arrow leads. What is to be brought says itself where it comes from.
void tellGoal(const MissionData& mission) {
    const SubMissionData* goal = MissionGuideValue::getUnCompleteSubMissions(&mission);
    if (!goal) return;
    const Ref<ShopData> item = ShopDataList::instance().getSingleData(goal->pcate, goal->pframe);
    // A goal whose item has no name shows its progress instead.
    TextTip::instance().show(item->name.empty() ? goal->progress() : item->name + ": " + item->dec);
}

// Differs whenever a player would see a difference in a list.
std::vector<int> standing() {
    // Takes three numbers for each current mission of either tab, such as 1023, 1, 0 for one that
    // is finished but not rewarded. Both tabs count, since the badges on the tab buttons depend on
    // both.
    std::vector<int> numbers;
    for (const Ref<MissionData>& mission : MissionDataList::getInstance().missionStore) {
        if (!mission->isCurMission) continue;
        numbers.insert(numbers.end(), {mission->msid, mission->isFinished(), mission->isRewarded});
    }
    return numbers;
}

}  // namespace

// ---- the lists

Missions MissionDlg::mainList(const std::set<int>& looked) {
    Missions list = sorted(MissionDataList::getInstance().mainMissionArr, looked);
    // Each is taken out and put at the end in turn, so 2071 ends up below 2070.
    for (int topUp : {2070, 2071}) {  // what costs money stands last
        const Ref<MissionData> mission = MissionDataList::getInstance().getMissionByID(topUp);
        if (!mission || !mission->isCurMission) break;
        std::erase(list, mission);
        list.push_back(mission);
    }
    return list;
}

Missions MissionDlg::dailyList(const std::set<int>& looked) {
    Missions list = MissionDataList::getInstance().dailyMissionArr;
    // Claimed daily missions vanish from their tab, while mainList() doesn't filter out claimed
    // ones.
    std::erase_if(list, [](const Ref<MissionData>& mission) { return mission->isRewarded; });
    return sorted(list, looked);
}

// ---- the view

MissionDlg::MissionDlg()
    : PopUp("missionDlg",
            {.in = ease::inOut, .outSeconds = 0.3, .out = ease::in, .pivot = {497, 384}, .outlastsScreen = true}) {
    name = "MissionDlg";
    addViews();
    addList();
    showTab(false);
    chooseFirst();
    MissionManager::instance().countFriends();
    EventCenter::PHPEvent().add(PHPEvent::getMissionStatus, this, &MissionDlg::refresh);
    EventCenter::PHPEvent().add(PHPEvent::GET_MISSION_STATE, this, [this] { isClaiming_ = false; });
    // Raises getMissionStatus, so it stands after the callbacks have been added and runs refresh()
    // once.
    MissionDataList::getInstance().injectData();
    MissionManager::instance().getMissionState();  // some may have opened since
    Navigator::instance().changed.add(this, [this] {
        // dispose() would otherwise lead the finger to the noted page although the player has just
        // gone to another screen.
        page_.clear();
        dispose();
    });
}

void MissionDlg::addViews() {
    addPicture("bb_bg", "bg1");
    addPicture("rw2", "bg2");
    addPicture("mission", "mission");
    addButton("close", "close1", "closeBtn", this, &MissionDlg::onClose);
    auto addWords = [this](std::string_view place, double size) {
        const Rect box = placeOf(place);
        TextBox* text = addText(place, box.width, box.height, "", size);
        text->setAlign(HAlign::left);
        text->setFit(TextBox::Fit::shrink);  // no goal is left out
        // opened() shows them, once the popup has come in; the list waits likewise with alpha 0.
        text->setVisible(false);
        return text;
    };
    goals_ = addWords("text1", 21);
    goals_->setBold(true);
    story_ = addWords("text2", 20);
    rewards_ = add(make<RewardStrip>());
    claim_ = addButton("rw12", "rw13", "submitBtn", this, &MissionDlg::claim);
    // shown_ can be followed without a check: showButtons() makes this button visible only for a
    // mission that is shown and still to be done.
    go_ = addButton("rw20", "rw21", "submitBtn", this, [this] { pageOf(*shown_).empty() ? go() : goByFinger(); });
    go_->name = "goBtn";
}

void MissionDlg::addList() {
    addPicture("rwList", "listBack");
    mainTab_ = addButton("rw24", "rw25", "dailyMissionBtn", this, [this] { showTab(false); });
    dailyTab_ = addButton("rw8", "rw9", "activeMissionBtn", this, [this] { showTab(true); });
    mainNews_->setParent(*mainTab_);
    dailyNews_->setParent(*dailyTab_);
    list_ = make<List>();
    list_->name = "missions";
    Assets::positionDisplay(*list_, "missionDlg", "list");
    list_->setRows<SingleMissionRender>();
    list_->setLayout(ListLayout::tiledRows(6, 0, 5));
    list_->setAlpha(0);
    list_->on(Event::change).add(this, &MissionDlg::showSelected);
    add(list_);
    addScrollMark(*list_);
}

void MissionDlg::opened() {
    // Must be set before showButtons(), which keeps the finger away while the dialog is still
    // coming in.
    isOpen_ = true;
    tween(list_.get(), 0.5, ease::out).to(Prop::alpha, 1);
    goals_->setVisible(true);
    story_->setVisible(true);
    showButtons();
}

void MissionDlg::showTab(bool daily) {
    isDaily_ = daily;
    mainTab_->setUp(Assets::sAsset().texture(daily ? "rw24" : "rw25"));
    // The chosen tab takes no touches, so a second tap can't empty and refill the list.
    mainTab_->setTouchable(daily);
    dailyTab_->setUp(Assets::sAsset().texture(daily ? "rw9" : "rw8"));
    dailyTab_->setTouchable(!daily);
    // Cleared before the list is filled: what was looked at under the other tab, or before, now
    // sorts as seen.
    looked_.clear();
    list_->clearData();
    fillList();
    list_->scrollToIndex(first_);
    showSelected();
}

void MissionDlg::fillList() {
    auto claimable = [](const Missions& list) {
        return static_cast<int>(
            std::ranges::count_if(list, [](const auto& mission) { return mission->isClaimable(); }));
    };
    mainNews_->setNum(claimable(mainList()));
    dailyNews_->setNum(claimable(dailyList()));
    const Missions missions = isDaily_ ? dailyList(looked_) : mainList(looked_);
    list_->refill(missions);
    // refresh() compares against this to tell whether the list has to be made again.
    listed_ = standing();
    // Finds the first mission whose isRewarded is false. If all are claimed, or the list is empty,
    // the index is 0.
    const auto open = std::ranges::find(missions, false, &MissionData::isRewarded);
    first_ = open == missions.end() ? 0 : static_cast<int>(open - missions.begin());
}

void MissionDlg::chooseFirst() {
    if (list_->selectedIndex() >= 0) return;
    list_->setSelectedIndex(first_);
    list_->scrollToIndex(first_);
}

// The player keeps his place in the list and the chosen mission, unless he has claimed it. After a claim the list
// stands still until the gateway has told the missions.
void MissionDlg::refresh() {
    if (!touchable()) return;  // it is closing
    // An event that changes nothing visible leaves the rows alone. During a claim they stay too,
    // and only the texts and buttons are renewed.
    if (!isClaiming_ && (claimed_ || listed_ != standing())) {
        // The exchange ends the claim in any case. Only if the claimed mission is still the one
        // shown is the selection dropped, so that chooseFirst() moves on; a player who has picked
        // another one meanwhile keeps it.
        if (shown_ == std::exchange(claimed_, nullptr)) {
            looked_.clear();  // or what has just opened would stand among it
            list_->setSelectedIndex(-1);
        }
        fillList();
        chooseFirst();
    }
    showSelected();
}

void MissionDlg::showSelected() {
    const Ref<MissionData> before = std::exchange(shown_, list_->selectedItem().as<Ref<MissionData>>());
    std::string goals;
    if (shown_) {
        for (const SubMissionData& goal : shown_->submissions) goals += (goals.empty() ? "" : "\n") + goal.progress();
        // Must come before markSeen(), which clears isNew. Without the note in looked_ the mission
        // would drop to the seen ones at the next refill, under the player's finger.
        if (shown_->isNew) looked_.insert(shown_->msid);
        MissionDataList::markSeen(*shown_);
        list_->redrawRow(list_->selectedIndex());
    }
    goals_->setText(goals);
    // listed_ covers both tabs, so an empty daily list counts as done only if some mission is
    // current at all. Before the gateway has told the missions the text stays empty.
    const bool isDayDone = isDaily_ && list_->size() == 0 && !listed_.empty();
    story_->setText(shown_ ? shown_->mdesc : isDayDone ? LangManager::t("dailyMissionsDone") : "");
    if (!shown_ || shown_ != before) rewards_->show(shown_.get());  // else a tip may be open
    showButtons();
}

// The two share one place.
void MissionDlg::showButtons() {
    const bool isClaimable = shown_ && shown_->isClaimable();
    const bool isToDo = shown_ && !shown_->isFinished() && !shown_->isRewarded;
    // A claimable mission shows the claim button, one still to do shows the go button, and a
    // claimed one neither. With nothing selected the claim button stands there greyed out and
    // takes no touches.
    claim_->setVisible(isClaimable || !shown_);
    go_->setVisible(isToDo);
    claim_->setTouchable(isClaimable);
    claim_->setUp(Assets::sAsset().texture(isClaimable ? "rw12" : "rw12-2"));

    HallGuide& finger = HallGuide::instance();
    if (!isOpen_ || !shown_ || !isShownByFinger(*shown_)) return finger.stop();
    finger.guide(isToDo ? *go_ : *claim_);
}

// ---- the buttons

void MissionDlg::claim() {
    if (!shown_ || !shown_->isClaimable()) return;
    Display::forgetTap();  // another mission may stand beside the button for the next one
    MissionManager::instance().beRewarded(shown_);
    claimed_ = shown_;
    // From here refresh() leaves the list as it is until GET_MISSION_STATE clears the flag;
    // claimed_ then makes it rebuild even if the standing hasn't changed.
    isClaiming_ = true;
    showSelected();
}

void MissionDlg::go() {
    const Ref<MissionDlg> keep(this);  // a jump ends it
    GuideTipManager& arrow = GuideTipManager::instance();
    _guideOptionsData() = {};
    // With an empty page dispose() leaves the finger alone, as the arrow takes over here.
    shrink("");
    // Must be set before getMissionFlag() is asked below, which judges the manager's current
    // mission.
    arrow.currentMissionData = shown_;
    JumpSceneInGuide::jump();
    HallGuide::instance().stop();  // the arrow leads, not the finger of a hall that has just been built
    switch (HallGuide::instance().getMissionFlag()) {
        case MissionKind::payMission:
            return MainMenu::instance().onRechargeBtn();
        case MissionKind::friendMission:
        case MissionKind::usePropMission:
            return MainMenu::instance().guideProcess();
        case MissionKind::none:
            // No arrow may fit this goal, so it is put into words as well; the arrow is still
            // started.
            tellGoal(*shown_);
            [[fallthrough]];
        default:
            return arrow.start();
    }
}

void MissionDlg::goByFinger() {
    _guideOptionsData().inGuide = true;
    // For mission 1023 this notes "shop". When the dialog has gone, dispose() makes that the
    // finger's position and points from the hall, going there first if another screen is active.
    shrink(std::string(pageOf(*shown_)));
}

void MissionDlg::onClose() {
    _guideOptionsData().inGuide = false;
    GuideTipManager::instance().currentMissionData = nullptr;
    shrink("mission");
}

// ---- closing

void MissionDlg::shrink(std::string page) {
    constexpr double fading = 0.1;
    page_ = std::move(page);
    // Also the sign by which refresh() knows that the dialog is closing.
    setTouchable(false);
    HallGuide::instance().stop();
    tweens().removeAll(this);
    for (Node* words : std::initializer_list<Node*>{list_.get(), goals_, story_}) {
        // The fade-in that opened() gave the list may still be running and would pull its alpha
        // back up.
        tweens().removeAll(words);
        tween(words, fading).to(Prop::alpha, 0);
    }
    // close() adds its own 0.3 seconds to this 0.1. Until then page_ keeps the destination for
    // dispose().
    after(fading, this, &PopUp::close);
}

void MissionDlg::dispose() {
    // Taken out at once, so that a second dispose(), such as the one a change of screen brings,
    // finds it empty and doesn't lead anywhere again.
    const std::string page = std::exchange(page_, {});
    PopUp::dispose();
    if (page.empty()) return;
    _guideOptionsData().pos = page;
    // In the hall the finger can point right away. From elsewhere "mission", which onClose()
    // passes, only stores the position, so closing the dialog there doesn't throw the player back
    // into the hall.
    if (Navigator::instance().activeId() == "HALL") {
        HallGuide::instance().posGuide();
    } else if (page != "mission") {
        Navigator::instance().show("HALL");  // which points by itself
    }
}

}  // namespace solvane
