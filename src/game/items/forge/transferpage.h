// Moving the strengthening of one item to another of its type: for paid coins, or with stones and some luck.
#pragma once
#include "game/items/forge/forgepage.h"

namespace solvane {

class TransferPage : public ForgePage {
  public:
    TransferPage();

  private:
    bool lists(const GoodsData& equipment) const override;
    void pick(const GoodsList::Item& item) override;
    void refresh() override;
    void addWays();
    void describe(const std::string& side, const GoodsList::Item& item);

    void transfer();
    bool canPay(const GoodsData& source);  // if not, offers the way to more
    void answered(const fromGame::Transfer& reply);

    ForgeSlot *source_, *target_;
    Radio *zyok_, *zyok1_;  // by stones, by paid coins: always one of the two
};

}  // namespace solvane
