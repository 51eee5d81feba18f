// Several buttons on one spot, of which one is shown at a time.
#pragma once
#include <vector>

#include "game/ui/buttons.h"

namespace solvane {

class MultiStateButton : public Owner {
  public:
    explicit MultiStateButton(const std::vector<Button*>& buttons);  // shows the first
    Signal<int> touched;                                             // with the number of the one that was pressed
    void showButtonById(int id);
    FashionButton* getButtonById(int id) const;  // or none
    void setGray(bool gray);                     // all of them

  private:
    std::vector<Ref<FashionButton>> buttons_;
};

}  // namespace solvane
