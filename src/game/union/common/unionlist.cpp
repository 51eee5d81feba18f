/*
 * Puts a list in the place of a layout's marker, under the marker's name, and hides the text for
 * an empty list until show() decides.
 */
#include "game/union/common/unionlist.h"

#include "game/ui/scrollmark.h"
#include "game/ui/tools.h"

namespace solvane {

void UnionList::settle(const Parts& view, std::string_view place, const ListLayout& layout, std::string_view nothing) {
    if (Node* marker = view.part(place)) {
        // The place has to be taken over before the marker is disposed of.
        SmallCodeTools::setDisplayObjectInSame(*marker, *this);
        marker->dispose();
    }
    name = place;
    setLayout(layout);
    addScrollMark(*this);
    if (!nothing.empty()) nothing_ = Ref<Node>(view.part(nothing));
    if (nothing_) nothing_->setVisible(false);
}

}  // namespace solvane
