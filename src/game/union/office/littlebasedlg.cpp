/*
 * Completes the office's pop-ups once their assets are in: the close button is placed first, then
 * the derived dialog's fill() adds the rest. The tick box keeps no flag of its own; the visibility
 * of its tick part is the state.
 */
#include "game/union/office/littlebasedlg.h"

#include "game/shell/assets.h"
#include "game/ui/tools.h"

namespace solvane {

void UnionManagerLittleBaseDlg::loadAssetDone() {
    auto close = make<Button>(Assets::sAsset().texture("close"), Assets::sAsset().texture("close1"));
    close->name = "btnS_close";
    close->setScale(0.9);
    close->setPosition(content().width() - 80, 10);
    close->on(Event::tap).add(this, [this] { onclose(); });
    content().add(close);
    fill();
}

UnionManagerCheckBox* UnionManagerCheckBox::at(const Parts& view, std::string_view place) {
    UnionManagerCheckBox* box = view.content().add(make<UnionManagerCheckBox>());
    if (const Node* marker = view.part(place)) SmallCodeTools::setDisplayObjectInSamePos(*marker, *box);
    box->name = place;
    return box;
}

UnionManagerCheckBox::UnionManagerCheckBox() {
    LayoutUitl("UnionOffice").buildLayout("unionManagerCheckBoxSelectAll", *this);
    tick_ = find("unionManagerCheckBoxSelectAllselectIcon");
    if (tick_) tick_->setTouchable(false);
    setSelect(false);
    onTouch().add(this, &UnionManagerCheckBox::touched);
}

void UnionManagerCheckBox::setSelect(bool select) {
    // Without a tick part nothing is kept, and select() stays false whatever is set here.
    if (tick_) tick_->setVisible(select);
}

void UnionManagerCheckBox::touched(TouchEvent& event) {
    event.stop();
    if (!event.find(*this, TouchPhase::began)) return;
    // Flipped before SELECT is raised, so a listener that asks select() reads the new state.
    setSelect(!select());
    raise(SELECT);
}

}  // namespace solvane
