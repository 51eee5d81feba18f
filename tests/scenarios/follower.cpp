#include "scenarios/follower.h"

#include <algorithm>
#include <stdexcept>

#include "game/progress/guide/missionguidevalue.h"
#include "game/progress/missions/missiondlg.h"
#include "scenarios/marksman.h"
#include "scenarios/missionways.h"

namespace solvane {

// ---- the dialog

void Follower::claimAll() {
    const MissionDataList::Missions& finished = MissionDataList::getInstance().doneMissionArr;
    while (!finished.empty()) {
        const int id = finished.front()->msid;
        chooseMission(player, id);
        player.tap("submitBtn");
        player.seconds(0.5);
        if (mission(id).isCurMission && !mission(id).isRewarded)
            throw std::runtime_error("the claim of mission " + std::to_string(id) + " was refused");
    }
    goHome();
}

int Follower::tryNextMission() {
    constexpr int firstPurchase = 1023;
    MissionDataList::Missions open = MissionDlg::mainList();
    for (const Ref<MissionData>& daily : MissionDlg::dailyList()) open.push_back(daily);
    std::erase_if(open, [](const Ref<MissionData>& one) {
        using enum MissionKind;
        constexpr MissionKind alone[] = {fight1v1Mission, copyMission, forgeMission, usePropMission, useFightSkill};
        return one->msid != firstPurchase &&
               std::ranges::count(alone, MissionGuideValue::getMissionFlag(one.get())) == 0;
    });
    if (open.empty()) throw std::runtime_error("no mission is left that can be done alone");
    const int id = std::ranges::min(open, {}, [this](const Ref<MissionData>& one) { return tries_[one->msid]; })->msid;
    tryMission(id);
    return id;
}

void Follower::tryMission(int id) {
    ++tries_[id];
    chooseMission(player, id);
    player.tap("goBtn");
    followGuide();
    goHome();
}

// ---- the way

void Follower::followGuide() {
    constexpr int mostTouches = 20, patience = 5;  // half seconds
    for (int touches = 0, idle = 0; idle < patience; ++idle) {
        player.seconds(0.5);
        if (isOn("COPYGAMEWORLD")) return fightStage();
        if (pointedAt() == "missionBtn") return;
        if (pointedAt() == "startButton") return fightDuel();
        if (pointer()) {
            touchPointed();
        } else if (idle < 2 || !doWhatIsObvious()) {
            continue;
        }
        idle = 0;
        if (++touches > mostTouches) throw std::runtime_error("the guide leads round in circles, at " + pointedAt());
    }
    if (isOn("BTROOM")) fightDuel();
}

// Of a list he takes something that he doesn't wear, if there is such; for a locked stage the last that is open.
void Follower::touchPointed() {
    if (auto* list = dynamic_cast<List*>(pointed()); list && list->rowAt(0)) {
        const Node* row = list->rowAt(0);
        for (int i = 0; list->rowAt(i) && player.see("backpack"); ++i) {
            if (list->item(i).as<Ref<GoodsData>>()->place == 0) row = list->rowAt(i);
        }
        return player.tapAt(row->pointTo(nullptr, {row->width() / 2, row->height() / 2}));
    }
    std::string stage = pointedAt();
    if (!stage.starts_with("level")) return tapPointed();
    while (player.see(stage + "/lock")) --stage.back();
    player.tap(stage);
}

// Where nothing points.
bool Follower::doWhatIsObvious() {
    for (const char* button : {"BtSkillDlg/btnS_close", "fightButton", "btnYes", "btnS_Buy", "btnWear"}) {
        if (!player.see(button)) continue;
        player.tap(button);
        return true;
    }
    return false;
}

void Follower::fightDuel() {
    player.tap("startButton");
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    for (;;) {
        player.waitFor(
            "the own turn or the room", [this] { return isOn("BTROOM") || player.see("shootBtn"); }, 90);
        if (isOn("BTROOM")) break;
        FrameLoop::instance().run(
            [] { Marksman(dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen())).playTurn(); });
        player.frames();
    }
    player.waitFor("startButton");
}

void Follower::fightStage() {
    awaitFight();
    fight();
    if (self().hp() > 0 && world().monsters().allDead()) turnCards();
    player.waitFor(
        "the map", [] { return !isOn("COPYGAMEWORLD"); }, 60);
}

void Follower::goHome() {
    constexpr const char* waysOut[] = {"MissionDlg/closeBtn", "btnNo",    "lessPowerDlg/cancel",
                                       "btnS_close",          "exitBtn",  "backBtn",
                                       "backButton",          "returnBtn"};
    for (int looks = 0; looks < 60; ++looks) {
        player.seconds(0.7);
        const auto* wayOut = std::ranges::find_if(waysOut, [this](const char* name) { return player.see(name); });
        if (wayOut != std::end(waysOut)) {
            player.tap(*wayOut);
        } else if (isOn("HALL")) {
            return;
        }
    }
    player.waitFor(
        "a way home", [] { return false; }, 0);
}

}  // namespace solvane
