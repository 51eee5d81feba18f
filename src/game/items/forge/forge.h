// The forge: a choice of its four pages, the page that is open, and the balances. Leaves by "complete".
#pragma once
#include <array>

#include "game/ui/hooks.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

class ForgePage;
class StrengthPage;

class Forge : public UIExportScreen, public IGuideProcess {
  public:
    void guideProcess(std::string_view step = {}) override;

  private:
    enum Page { SELECT, STRENTH, TRANSFOR, SYNTHESIS, ADDITION };
    void initialize() override;
    void build();
    void addPages();
    void showPage(Page page);
    void beginGuide();
    void leave() { raise(Event::complete); }

    Page page_ = SELECT;
    std::array<ForgePage*, 4> pages_{};  // from STRENTH on
    StrengthPage* strength_ = nullptr;
    Ref<Node> account_;
};

}  // namespace solvane
