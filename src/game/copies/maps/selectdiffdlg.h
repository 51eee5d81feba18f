// The two roads through a city, with the stars won on each and what its stages drop. Lies in the middle of the stage.
#pragma once
#include "game/copies/maps/cities.h"
#include "game/ui/hooks.h"
#include "game/ui/parts.h"

namespace solvane {

class SelectDiffDlg : public Group, public IGuideProcess, private Parts {
  public:
    static constexpr int OPEN_HORE_STAR_NUM = 20;  // on the normal road, to open the hero road

    SelectDiffDlg();                // with the atlas "copygame"
    void update(const City& city);  // by the grades that CopyList holds now
    Signal<bool> startSignal;       // true: the hero road

    Node* btnNormal() const { return part("btnStart"); }
    void guideProcess(std::string_view step = {}) override;

  private:
    Group* addPanel(std::string_view layout);
    void fill(const Group& panel, std::string_view name, const std::string& text);
    void addGoodsImg(const City& city, bool hero);

    const City* city_ = nullptr;
    Group *hero_, *closed_, *drops_;
};

}  // namespace solvane
