// Counts what the player does, fetches the server's counts, claims rewards, and counts the minutes online. Reports go
// to no server: between two fetches the counts are the client's own forecast.
#pragma once
#include "game/data/missiondata.h"
#include "game/ui/request.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

class AntiAddictionTip;

class MissionManager : public Owner {
  public:
    static MissionManager& instance() { return Client::of<MissionManager>(); }
    MissionManager();  // from now on it follows the session and the player's level
    ~MissionManager() override;

    // The folders below call these two through MissionReport.
    void updateMissionData(int actionCode, int pcate = 0, int pframe = 0, int currentCompleteNum = 0);
    // Calls one of the two. Of several fetches under way the newest counts. When it is lost, the missions stay as they
    // are.
    void getMissionState(const Callback<>& known = {}, const Callback<>& lost = {});

    // Claims the reward, one at a time; until the gateway refuses, the mission counts as rewarded.
    void beRewarded(const Ref<MissionData>& mission);

    int onLineTime = 0;  // minutes today
    void beginDay();     // without them, and without the reminder of them
    void countOnlineTimeStart();
    void countOnlineTimeStop() { minutes_.stop(); }
    void countFriends();

  private:
    void onEntered();
    void countGoods();
    void showBadge();
    void onMissionReward(MissionData& mission, const Value& reply);
    void onMinute();

    bool hasMenu_ = false;  // its pictures have been loaded
    int fetches_ = 0;
    Request claim_;
    Timer minutes_;
    Ref<AntiAddictionTip> reminder_;
};

// Puts the missions behind MissionReport and OnlineTime.
void useMissions();

}  // namespace solvane
