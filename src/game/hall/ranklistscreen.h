// "RANK": the arena, where players climb by fighting each other's ants. Leads back by "complete", into a challenge by
// "showRankFight".
#pragma once
#include "game/data/playerdata.h"
#include "game/hall/entrance.h"
#include "game/hall/rankrows.h"
#include "game/net/messages/robots.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"
#include "game/ui/uiexportscreen.h"
#include "game/ui/waiting.h"

namespace solvane {

class Character;

class RankListScreen : public UIExportScreen {
  public:
    enum Tab { ALLRANK, SELFRANK, REWARDRANK };  // the best fifty, who can be challenged, past fights

  protected:
    void initialize() override;

  private:
    // ---- the view
    void build();
    void addTabs();
    void addPage(Tab tab);
    void showTab(bool moves);
    void fill(Tab tab, std::vector<SingleRankData> rows);
    void explainNoRows();
    void showOwn(const fromBattle::Top50& reply);
    void showPlayer();
    void showFigure(PlayerData& player);

    // ---- lists
    void bindServer();
    void onTop(const fromBattle::Top50& reply);
    void onAround(const fromBattle::RankAroundMe& reply);
    void onHistory(const fromBattle::RankHistory& reply);
    void onReward(const fromBattle::RankReward& reply);
    void onEquip(const fromBattle::RankEquip& reply);
    void showOpponents(bool looksAtFirst);
    void picked(const SingleRankData& row);
    void lookAt(std::uint32_t uid);

    // ---- a challenge
    void challenge();
    void onMayFight(const fromBattle::RankFightCount& reply);
    void loadFight();
    void callOff();

    struct Page {
        Ref<Group> panel;
        PlacedList* list = nullptr;
        bool hasCome = false;  // the server has told its rows
    };
    Page pages_[3];
    Choice tabs_;
    std::vector<SingleRankData> around_;  // as the server told them
    std::vector<std::uint32_t> fought_;   // opponents of past fights
    Ref<PlayerData> current_, rival_;     // on the left; who is being challenged
    std::uint32_t awaited_ = 0;           // who comes to the left, as the player has asked; a challenge waits for him
    Ref<Character> figure_;
    Ref<Picture> weapon_;
    Ref<TextBox> noRows_;
    std::unique_ptr<FacebookHeadPicture> ownHead_;
    BattleEntrance entrance_;
    Waiting waiting_;
};

}  // namespace solvane
