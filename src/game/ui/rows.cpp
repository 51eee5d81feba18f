/*
 * Gives rows their background or layout, and puts lists where a layout has left a place for them.
 * A placed list takes over the position, name and depth of the part it replaces, then gets its
 * scroll mark and its text for "no rows".
 */
#include "game/ui/rows.h"

#include "game/shell/assets.h"
#include "game/ui/buttons.h"
#include "game/ui/scrollmark.h"
#include "game/ui/tools.h"

namespace solvane {

void ListItemRenderer::setBackground(std::string_view normal, std::string_view touched) {
    bgNormalTexture = Assets::sAsset().texture(normal);
    bgFocusTexture = Assets::sAsset().texture(touched);
    bg = make<Picture>(bgNormalTexture);
    addAt(bg, 0);
}

LayoutListItemRender::LayoutListItemRender() : Parts(make<Group>()) { add(&content()); }

void LayoutListItemRender::buildLayoutByName(std::string_view data, std::string_view layout) {
    // The size is read after building, as the content is empty before.
    LayoutUitl(data).buildLayout(layout, content());
    size_ = {content().width(), content().height()};
}

void LayoutListItemRender::setGray(bool gray) {
    gray_ = gray;
    setGrey(this, gray);
}

void placeList(List& list, Node* place, const ListLayout& layout) {
    list.setLayout(layout);
    // Without a place the list keeps its layout and stays where it was added.
    if (!place) return;
    SmallCodeTools::setDisplayObjectInSame(*place, list);
    list.name = place->name;
    place->parent()->replace(place, &list);
}

void PlacedList::settle(const Group& view, std::string_view place, const ListLayout& layout, std::string_view nothing) {
    placeList(*this, view.find(place), layout);
    addScrollMark(*this);
    if (!nothing.empty()) nothing_ = Ref<Node>(view.find(nothing));
    // Hidden until show() or refresh() knows whether there are rows.
    if (nothing_) nothing_->setVisible(false);
}

// Takes the list's present size, so the list must have been placed before.
void PlacedList::setNothing(std::string_view words) {
    auto* text = add(make<TextBox>(width(), height(), words, 24, 0x442405));
    text->setTouchable(false);
    nothing_ = Ref<Node>(text);
}

}  // namespace solvane
