// Main and daily missions with their goals and rewards; claims what is finished and shows the way to what isn't.
//
//     make<MissionDlg>()->open();
#pragma once
#include <set>

#include "game/progress/missions/missiondatalist.h"
#include "game/progress/missions/missionviews.h"
#include "game/ui/popup.h"
#include "game/ui/widgets.h"

namespace solvane {

class MissionDlg : public PopUp {
  public:
    MissionDlg();
    void dispose() override;

    // What a tab lists, in its order: finished before unfinished, new before seen, then by level and id. What has been
    // looked at since the list was opened, or something in it claimed, keeps its place among the new ones.
    static MissionDataList::Missions mainList(const std::set<int>& looked = {});
    static MissionDataList::Missions dailyList(const std::set<int>& looked = {});

  protected:
    void opened() override;

  private:
    void addViews();
    void addList();
    void showTab(bool daily);
    void fillList();
    void chooseFirst();  // that isn't claimed, unless there is a choice
    void refresh();
    void showSelected();
    void showButtons();
    void claim();
    void go();
    void goByFinger();
    void onClose();
    void shrink(std::string page);

    Ref<List> list_;
    RewardStrip* rewards_ = nullptr;
    TextBox *goals_ = nullptr, *story_ = nullptr;
    Button *claim_ = nullptr, *go_ = nullptr;
    Button *mainTab_ = nullptr, *dailyTab_ = nullptr;
    Ref<TipNumCircle> mainNews_ = make<TipNumCircle>(), dailyNews_ = make<TipNumCircle>();  // rewards that wait there
    Ref<MissionData> shown_, claimed_;  // claimed_: until the list has been made anew
    std::vector<int> listed_;           // how the listed missions stood when the list was made
    std::set<int> looked_;
    int first_ = 0;     // in the list, that isn't claimed
    std::string page_;  // where the finger leads once the dialog has gone; "": it stays away
    bool isDaily_ = false, isOpen_ = false;
    bool isClaiming_ = false;  // until the gateway has told the missions after a claim
};

}  // namespace solvane
