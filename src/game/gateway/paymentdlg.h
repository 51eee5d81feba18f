// The recharge dialogs of edition 1: eight tiers, paid through the device's kit or on a web page. Settings: "payHost"
// of the kit, "payPage" under which the page lies.
#pragma once
#include <string>

#include "game/ui/popup.h"
#include "game/ui/webdlg.h"

namespace solvane {

class PaymentDlg : public PopUp {
  public:
    PaymentDlg();
    // Asks for the balances; what has come since is reported to the missions.
    static void updateAccount();

  private:
    void addTier(int number);
    void buy(int number, Node& button);
    void leaving() override { updateAccount(); }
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
