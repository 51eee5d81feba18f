// Founding a union: its name, and gold or paid coin.
#pragma once
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class UnionCreateDlg : public UnionCoreDlg {
  public:
    UnionCreateDlg() : UnionCoreDlg("unionApply", "createUnionLayOut") {}

  private:
    void loadAssetDone() override;
    void found(bool withPaidCoin);
    std::string objection(const std::string& unionName, bool withPaidCoin) const;  // "" when there is none

    TextInput* input_ = nullptr;
    std::string hint_;
};

}  // namespace solvane
