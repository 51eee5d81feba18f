// Turns paid coins into own contribution, or gives own contribution to the union's fund; one for one. Outside the union
// it is opened by the door "donate".
#pragma once
#include "game/union/office/littlebasedlg.h"

namespace solvane {

class UnionManagerDonateDlg : public UnionManagerLittleBaseDlg {
  public:
    static constexpr GameTable::Gift KESTU_TO_SELF = GameTable::paidCoin, SELF_TO_UNION = GameTable::contribution;
    UnionManagerDonateDlg() : UnionManagerLittleBaseDlg("unionManagerDonateLayout") {}

  private:
    void fill() override;
    void choose(GameTable::Gift kind);
    std::int64_t balance() const;  // from which the amount is taken
    void showBalances();
    void showFigures();
    void clear(const std::string& amount);
    void preview(std::int64_t amount);
    void amountTyped();
    void submit();

    GameTable::Gift kind_ = KESTU_TO_SELF;
    UnionManagerCheckBox *exchangeBox_ = nullptr, *donateBox_ = nullptr;
    TextInput* amount_ = nullptr;
};

}  // namespace solvane
