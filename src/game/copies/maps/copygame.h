// "COPYGAME": the hub of the copies, where the player picks a city and a road through it. Leads back by "complete", and
// on to the city's map.
#pragma once
#include "game/copies/maps/selectdiffdlg.h"
#include "game/hall/mainmenu.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

class CopyGame : public UIExportScreen, public IMainMenu, public IGuideProcess {
  public:
    void exit() override;
    void guideProcess(std::string_view step = {}) override;

  protected:
    void initialize() override;

  private:
    void build();
    void leadToFirstCity();
    void choose(const City& city);
    void touched(TouchEvent& event);
    void hideDialog();
    void start(bool hero);

    const City* whichBtnClick_ = &skyCity;
    Quad* dim_ = nullptr;
    SelectDiffDlg* dialog_ = nullptr;
    bool dialogStays_ = false;  // while the finger is on it
};

}  // namespace solvane
