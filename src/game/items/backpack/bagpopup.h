// The three buttons that open beside a tile of the bag: look, sell, and wear, renew or use.
#pragma once
#include "game/data/goodslist.h"
#include "game/ui/parts.h"

namespace solvane {

class BagPopup : public Group, public Parts {
  public:
    BagPopup();  // hidden

    void show(const GoodsList::Item& goods, Point at);
    // Leaves only the wear button to be pressed, and stays until that has happened.
    void insistOnWearing(bool insists);
    Signal<> wearPressed;

  private:
    GoodsList::Item item() const;  // as it is now; none when it has been sold or worn
    void onAction(std::string_view button, void (BagPopup::*action)());
    void followItem();
    void check();
    void sell();
    void wear();
    void renew();
    void use();

    int onlyID_ = 0;
    bool insists_ = false;
};

}  // namespace solvane
