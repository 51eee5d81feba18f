// The wedding hall, with a page each for the proposal, the party, the divorce and the exchange of rings. Opened by
// adding it.
#pragma once
#include "game/net/messages/wedding.h"
#include "game/social/wedding/weddingexchangering.h"
#include "game/ui/buttons.h"
#include "game/ui/screenfiles.h"
#include "game/ui/views.h"

namespace solvane {

class WeddingDlg : public UIExportSprite, public IGuideProcess {
  public:
    WeddingDlg();
    void guideProcess(std::string_view step = {}) override;
    void dispose() override;

  private:
    void build();
    void buildFrame();
    void buildProposalAndDivorce();
    void buildParty();
    Group& panel(std::string_view panelName) { return groupOf(*this, panelName); }
    void showPanel(std::string_view panelName);
    // Calls back when this button of a panel is tapped.
    void onButton(std::string_view panelName, std::string_view button, Callback<> tapped);

    void forceDivorce();
    void setCurrentWeddingSceneIndex(int type);  // kept within 1 … 3
    void holdWedding();
    void sendWedding(int type);
    void writeOfParty(std::string_view field, const std::string& text);
    void showOfParty(std::initializer_list<std::string_view> buttons, bool visible);
    void onEnterWeddingMsgHandle(const fromGame::WeddingInfo& info);
    void onWeddingMarryBack(const fromGame::Marry& reply);

    Choice tabs_;
    ScreenFiles files_;
    std::vector<Ref<ExchangeLayout>> rings_;
    Picture* preview_ = nullptr;
    int currentWeddingSceneIndex_ = 1;  // the type of party on show
};

}  // namespace solvane
