// The sheet on which a message of the board is read, and the one on which it is written.
#pragma once
#include "game/union/common/unioncoredlg.h"

namespace solvane {

struct UnionMessageItemModel {
    std::string mName, mTitle, mDate, mContent;
};

class UnionMessageReadDlg : public UnionCoreDlg {
  public:
    explicit UnionMessageReadDlg(UnionMessageItemModel message);

  private:
    void loadAssetDone() override;
    UnionMessageItemModel message_;
};

class UnionMessageSendDlg : public UnionCoreDlg {
  public:
    explicit UnionMessageSendDlg(Callback<> closed);  // whether something was posted or not

  private:
    void loadAssetDone() override;
    void onclose() override;
    void send();
    void closeIfPosted(const std::string& title, const std::string& text);

    Callback<> closed_;
    TextInput *title_ = nullptr, *text_ = nullptr;
};

}  // namespace solvane
