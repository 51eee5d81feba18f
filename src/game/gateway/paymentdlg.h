// The recharge dialogs of edition 1: eight tiers, paid through the device's kit or on a web page. Settings: "payHost"
// of the kit, "payPage" under which the page lies.
#pragma once
#include <string>

#include "game/ui/webdlg.h"

namespace solvane {

class Button;
class DlgMark;

// A window above a dim mask of its own, which comes and goes with it.
class MarkedWindow : public Group {
  public:
    void dispose() override;

  protected:
    void onStageChanged(bool on) override;

  private:
    Ref<DlgMark> mark_;
};

class PaymentDlg : public MarkedWindow {
  public:
    PaymentDlg();  // grows in the middle of the stage
    // Asks for the balances; what has come since is reported to the missions.
    static void updateAccount();

  private:
    void addTier(int number);
    void buy(int number, Button& button);
    void close();
    Ref<Button> close_;
};

// While the player pays on the maker's page: in the game's web view, or else in the system's browser. Leaving it asks
// for the balances.
class PaymentWebDlg : public WebDlg {
  public:
    PaymentWebDlg(int yuan, int coins);
    void open();

  private:
    void pageLost() override;
    void close() override;
    std::string address_;
};

}  // namespace solvane
