// Strengthening: stones give an item experience, and experience gives it levels.
#pragma once
#include "game/items/forge/forgepage.h"

namespace solvane {

class StrengthPage : public ForgePage {
  public:
    StrengthPage();
    void open() override;

    bool inGuide = false;   // the finger leads a newcomer through a first strengthening
    Signal<> strengthened;  // its outcome has been shown

  private:
    bool lists(const GoodsData& equipment) const override;
    void pick(const GoodsList::Item& item) override;
    void refresh() override;
    void setGauge(double share);

    void strengthen();
    void buyStones();
    void answered(const fromGame::Strengthen& reply, int levelBefore, int expBefore);
    void celebrate(int level);
    void guideToNextStep();

    ForgeSlot* slot_;
    Radio* yjqhok_;  // as many stones at once as the next level takes
    Node* stonePicture_;
};

}  // namespace solvane
