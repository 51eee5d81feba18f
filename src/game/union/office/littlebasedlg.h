// The base of the office's pop-ups, and their tick box.
#pragma once
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class UnionManagerLittleBaseDlg : public UnionCoreDlg {
  protected:
    explicit UnionManagerLittleBaseDlg(std::string layout) : UnionCoreDlg("UnionOffice", std::move(layout)) {}
    virtual void fill() = 0;  // the layout and the close button stand

  private:
    void loadAssetDone() final;
};

// A touch that begins on it flips its tick and raises SELECT; no touch goes on to what it lies in. Whoever wants
// another result writes it afterwards.
class UnionManagerCheckBox : public Group {
  public:
    static constexpr std::string_view SELECT = "UnionCheckBoxEvent::SELECT";
    // In the place of a part of `view`, under its name.
    static UnionManagerCheckBox* at(const Parts& view, std::string_view place);
    UnionManagerCheckBox();

    bool select() const { return tick_ && tick_->visible(); }
    void setSelect(bool select);

  private:
    void touched(TouchEvent& event);
    Node* tick_;
};

}  // namespace solvane
