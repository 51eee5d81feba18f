// Laid-out buttons of which one is chosen: it looks pressed and takes no touches.
#pragma once
#include <string>
#include <vector>

#include "game/ui/buttons.h"

namespace solvane {

class ChoiceButtons : public Owner {
  public:
    // `tapped` gets a button's place among the names. None is chosen until select() says so.
    void take(const Group& parent, const std::vector<std::string>& names, Callback<std::size_t> tapped);
    void select(std::size_t chosen);

  private:
    std::map<std::size_t, Ref<FashionButton>> buttons_;
};

}  // namespace solvane
