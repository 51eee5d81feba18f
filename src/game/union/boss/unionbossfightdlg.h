// The way to the union's boss: its hours, the boss to be tapped, and the ranking. Opened by adding it. It connects to
// the copy server, and closes that connection again unless the fight takes it over.
#pragma once
#include "game/net/messages/unionboss.h"
#include "game/ui/basedlg.h"
#include "game/ui/screenfiles.h"
#include "game/ui/waiting.h"

namespace solvane {

class UnionBossRank;

class UnionBossFightDlg : public BaseDlg {
  public:
    UnionBossFightDlg();
    void dispose() override;

  private:
    void connect();
    void onLogin();
    void onInfo(const fromCopy::UnionFightInfo& info);
    void onState(const fromCopy::UnionFightState& state);

    void build();
    void placeBoss();
    void showRank();
    void close();

    void askToFight();
    void onStart(const fromCopy::UnionFightStart&);

    Waiting connecting_{"copyGameConnetFaile"};
    Waiting askingInfo_{"noAnswer"}, starting_{"noAnswer"};
    ScreenFiles files_;
    UnionBossRank* rank_ = nullptr;  // none until the dialog is built
    bool isStarted_ = false;
};

}  // namespace solvane
