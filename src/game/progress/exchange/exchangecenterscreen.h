// The exchange center: all offers, what the chosen one asks for, and the button that swaps. Opened by adding it.
#pragma once
#include <optional>

#include "game/data/statictables.h"
#include "game/ui/rows.h"
#include "game/ui/screenfiles.h"
#include "game/ui/views.h"

namespace solvane {

class ExchangeCenterScreen : public UIExportSprite {
  public:
    ExchangeCenterScreen();

  private:
    void build();
    void onChosen();
    void showChosen();
    void addIcon(std::string_view place, int typeID, int frameID);
    void onExchange();
    void enableButton(bool enabled);

    ScreenFiles files_;
    PlacedList* offers_ = nullptr;
    Ref<Group> icons_ = make<Group>();
    std::optional<ExchangePropItem> chosen_;
};

}  // namespace solvane
