/*
 * Shows a long list of data with just the rows that are in view. update() measures a row,
 * placeAll() works out a place for each item, and showRows() moves rows that left the view to
 * spare_ and has showRow() fill new places from there or from the row maker. In columns, where
 * rows may differ in height, this repeats until the heights agree. Selection runs both ways: the
 * list tells its rows, and a row's "change" comes back through rowChanged(), with selecting_
 * telling the list's own writes from a user's.
 */
#include "platform/kit/list.h"

#include <algorithm>
#include <cmath>

namespace solvane {

// ---- ListRow

ListRow::ListRow() { onTouch().add(this, &ListRow::touched); }

void ListRow::setIndex(int index) {
    if (index == index_) return;
    index_ = index;
    mark(dataChanged);
}

void ListRow::setOwner(List* owner) {
    if (owner == owner_) return;
    // The scroll handler moves along with the owner, so scrolled() can rely on owner_ being set.
    // The pointer is a bare one: a list has to clear it before it ends.
    if (owner_) owner_->on(Event::scroll).remove(this, &ListRow::scrolled);
    owner_ = owner;
    if (owner_) owner_->on(Event::scroll).add(this, &ListRow::scrolled);
    mark(dataChanged);
}

void ListRow::setData(const RowData& data) {
    if (data == data_) return;
    data_ = data;
    mark(dataChanged);
}

void ListRow::setSelected(bool selected) {
    if (selected == selected_) return;
    selected_ = selected;
    mark(selectionChanged);
    raise(Event::change);
}

void ListRow::update() {
    bool data = marked(dataChanged);
    // Before naturalSize(), so that the size is asked for when the new data are in.
    if (data) commitData();
    if (marked(selectionChanged)) selectDraw();
    Point natural = naturalSize();
    bool size = takeNaturalSize(natural.x, natural.y) || marked(sizeChanged);
    // A change of selection alone is drawn without a new layout.
    if (data || size) layout();
}

void ListRow::onStageChanged(bool on) {
    Control::onStageChanged(on);
    if (!on) setTouchId(-1);
}

void ListRow::setTouchId(int id) {
    if (id == touchId_) return;
    touchId_ = id;
    pressChanged();
}

void ListRow::scrolled() {
    // The press ends when the list moves without being dragged, or when the drag has taken over
    // this row's finger.
    if (!owner_->dragging() || ScrollBox::takes(touchId_, *this)) endTouch();
}

void ListRow::touched(TouchEvent& event) {
    const Touch* ours = event.finger(touchId_);
    if (!ours) {
        const Touch* fresh = event.find(*this, TouchPhase::began);
        setTouchId(fresh ? fresh->id : -1);
        return;
    }
    if (ours->phase != TouchPhase::ended) return;
    const bool inside = ours->reaches(*this);
    // After `inside` is read and before the selection, so that handlers find the row released.
    setTouchId(-1);
    // A tap selects but doesn't turn a selected row off: on such a row setSelected() returns at
    // once.
    if (inside) setSelected(true);
}

// ---- List

List::List(double width, double height) : ScrollBox(width, height, true, true) {}

List::~List() {
    // Others may still hold a row, and it must not keep a pointer to a list that is gone.
    for (auto& [index, row] : rows_) row->setOwner(nullptr);
    for (Ref<ListRow>& row : spare_) row->setOwner(nullptr);
}

void List::dispose() {
    for (auto& [index, row] : rows_) row->setOwner(nullptr);
    // Spare rows hang in no parent, so disposing of the tree below wouldn't reach them.
    for (Ref<ListRow>& row : spare_) {
        row->setOwner(nullptr);
        row->dispose();
    }
    spare_.clear();
    ScrollBox::dispose();
    rows_.clear();
}

void List::setData(Data data) {
    data_ = std::move(data);
    heights_.clear();
    // A zero tile means "not measured": the next update() measures row 0 again.
    tile_ = {};
    scrollTo(0, 0);
    mark(dataChanged);
    setSelectedIndex(-1);
}

void List::refill(Data data) {
    const RowData chosen = selectedItem();
    data_ = std::move(data);
    // Known heights stay for the indexes that still exist, as a first guess; showRows() corrects
    // them.
    heights_.erase(heights_.lower_bound(size()), heights_.end());
    mark(dataChanged);
    // The choice follows its data, not its index: if "B" moves from 1 to 2, selected_ becomes 2
    // without a "change", as the same item is still chosen. If it is gone, the choice is cleared
    // with one. Where the old index still holds equal data nothing is searched, so duplicates
    // don't make the choice jump.
    if (item(selected_) != chosen) {
        const auto at = std::ranges::find(data_, chosen);
        at == data_.end() ? setSelectedIndex(-1) : void(selected_ = static_cast<int>(at - data_.begin()));
    }
    redrawRows();
}

RowData List::item(int index) const {
    return index >= 0 && index < size() ? data_[static_cast<std::size_t>(index)] : RowData();
}

void List::setRowMaker(RowMaker make) {
    make_ = std::move(make);
    removeRows();
}

void List::setLayout(const ListLayout& layout) {
    layout_ = layout;
    removeRows();
}

void List::removeRows() {
    // Shown rows join the spare ones and all are disposed of, because the old maker or layout
    // shaped them. Both containers are emptied before that, so code called meanwhile doesn't meet
    // dying rows.
    for (auto& [index, row] : std::exchange(rows_, {})) spare_.push_back(row);
    for (Ref<ListRow>& row : std::exchange(spare_, {})) {
        row->setOwner(nullptr);
        row->dispose();
    }
    heights_.clear();
    tile_ = {};
    mark(dataChanged);
}

void List::setSelectedIndex(int index) {
    if (index < 0 || index >= size()) index = -1;
    if (index == selected_) return;
    selected_ = index;
    // The rows raise "change" as they are switched; the flag keeps rowChanged() from answering, so
    // the list raises a single one at the end.
    selecting_ = true;
    for (auto& [at, row] : std::map(rows_)) row->setSelected(at == index);  // their handlers may end the list
    selecting_ = false;
    raise(Event::change, index);
}

void List::rowChanged(Event& event) {
    if (selecting_) return;
    auto* row = static_cast<ListRow*>(event.target);
    if (row->isSelected()) {
        setSelectedIndex(row->index());
    } else if (selected_ == row->index()) {
        // Only the chosen row can clear the choice; another row that is switched off changes
        // nothing.
        setSelectedIndex(-1);
    }
}

ListRow* List::rowAt(int index) const {
    auto found = rows_.find(index);
    return found == rows_.end() ? nullptr : found->second.get();
}

void List::redrawRow(int index) {
    if (ListRow* row = rowAt(index)) row->redraw();
}

void List::redrawRows() {
    for (auto& [index, row] : rows_) row->redraw();
}

void List::scrollToIndex(int index) {
    if (index < 0 || index >= size()) return;
    for (int round = 0; round <= size(); ++round) {  // rows that come into view may be of another height than thought
        // Places are current only after an update, and the scrolling at the end of each round may
        // call for another.
        validate();
        if (index >= static_cast<int>(places_.size())) return;
        Point at = places_[static_cast<std::size_t>(index)], now = position();
        Rect box = ownBounds();
        double height = heights_.count(index) ? heights_[index] : tile_.y;
        double x = std::clamp(now.x, at.x + tile_.x - box.width, std::max(at.x, at.x + tile_.x - box.width));
        // Moves as little as needed. With a box 100 high, a row of 30 at 200 and the list at 0,
        // the limits are 130 and 200, so it scrolls to 130 and the row ends at the lower edge. For
        // a row higher than the box both limits meet and its lower end is shown.
        double y = std::clamp(now.y, at.y + height - box.height, std::max(at.y, at.y + height - box.height));
        scrollTo(x, y);
        // Standing still means the row is in view, or the list can't scroll further.
        if (position() == now) return;
    }
}

void List::update() {
    if (make_ && size() > 0 && tile_ == Point{}) measureRow();
    // The first pass may rest on guessed heights. Each pass learns those of the rows it shows, and
    // the bound ends the loop even if rows never settle.
    for (int round = 0; round <= size(); ++round) {
        placeAll();
        ScrollBox::update();
        if (!showRows()) break;
    }
}

void List::measureRow() {
    // Row 0 is really shown for this; its box stands for the rows not yet measured.
    Rect row = showRow(0).ownBounds();
    tile_ = {row.width, row.height};
}

void List::placeAll() {
    int n = make_ ? size() : 0;
    places_.assign(static_cast<std::size_t>(n), {});
    extent_ = {};
    if (n == 0) return;

    Rect box = ownBounds();
    // At least 1, so that empty tiles or negative gaps can't lead to a division by zero.
    double stepX = std::max(1.0, tile_.x + layout_.horizontalGap), stepY = std::max(1.0, tile_.y + layout_.verticalGap);
    auto fitting = [&](double room, double gap, double step) {
        // The last tile needs no gap after it, so one gap is added to the room: 290 holds three
        // tiles of 90 with gaps of 10, as (290 + 10) / 100 = 3. The small addition keeps rounding
        // errors from losing a tile that just fits.
        return std::clamp(static_cast<int>(std::floor((room + gap) / step + 1e-6)), 1, n);
    };
    int columns = 1, lines = 1;  // tiles beside and below each other
    double top = layout_.top;
    switch (layout_.kind) {
        case ListLayout::Kind::column:
            for (int i = 0; i < n; ++i) {
                places_[static_cast<std::size_t>(i)] = {0, top};
                auto height = heights_.find(i);
                top += (height == heights_.end() ? tile_.y : height->second) + layout_.verticalGap;
            }
            // The loop added a gap after the last row too, which isn't part of the extent.
            extent_ = {tile_.x, top - layout_.verticalGap};
            return;
        case ListLayout::Kind::row:
            columns = n;
            break;
        case ListLayout::Kind::tiledRows:
            columns = fitting(box.width, layout_.horizontalGap, stepX);
            // Rounded up: 7 items in 3 columns need 3 lines.
            lines = (n + columns - 1) / columns;
            break;
        case ListLayout::Kind::tiledColumns:
            lines = fitting(box.height - top, layout_.verticalGap, stepY);
            columns = (n + lines - 1) / lines;
            break;
    }
    double width = columns * stepX - layout_.horizontalGap, height = top + lines * stepY - layout_.verticalGap;
    auto shift = [](ListLayout::Align align, double room) {
        // Content larger than the box isn't shifted; it begins at the start, where scrolling can
        // reach it.
        double free = std::max(0.0, room);
        return align == ListLayout::Align::start ? 0 : align == ListLayout::Align::centre ? free / 2 : free;
    };
    double left = shift(layout_.across, box.width - width);
    top += shift(layout_.down, box.height - height);
    for (int i = 0; i < n; ++i) {
        bool down = layout_.kind == ListLayout::Kind::tiledColumns;
        int column = down ? i / lines : i % columns, line = down ? i % lines : i / columns;
        places_[static_cast<std::size_t>(i)] = {left + column * stepX, top + line * stepY};
    }
    extent_ = {width, height};
}

// Returns whether a row turned out to be of another height than it was taken for.
bool List::showRows() {
    Rect box = ownBounds();
    Point at = position();
    std::vector<int> wanted;
    for (int i = 0; i < static_cast<int>(places_.size()); ++i) {
        Point place = places_[static_cast<std::size_t>(i)] - at;
        auto height = heights_.find(i);
        double rowHeight = height == heights_.end() ? tile_.y : height->second;
        if (place.x < box.width && place.x + tile_.x > 0 && place.y < box.height && place.y + rowHeight > 0)
            wanted.push_back(i);
    }
    for (auto row = rows_.begin(); row != rows_.end();) {
        // `wanted` was filled in rising order, which the binary search needs.
        if (std::binary_search(wanted.begin(), wanted.end(), row->first)) {
            ++row;
            continue;
        }
        // Holds the row while it leaves the map and its parent. Rows are freed before new ones are
        // shown, so the loop below can use them at once.
        Ref<ListRow> idle = row->second;
        row = rows_.erase(row);
        idle->removeFromParent();
        idle->setIndex(-1);
        idle->setData({});
        spare_.push_back(idle);
    }
    bool changed = false;
    for (int i : wanted) {
        ListRow& row = showRow(i);
        Point place = places_[static_cast<std::size_t>(i)];
        row.setPosition(place.x, place.y);
        if (layout_.kind != ListLayout::Kind::column) continue;
        double height = row.ownBounds().height;
        auto known = heights_.find(i);
        // With rows taken for 40, one of 60 pushes those below it down by 20, so the places have
        // to be worked out again.
        if ((known == heights_.end() ? tile_.y : known->second) != height) changed = true;
        heights_[i] = height;
    }
    return changed;
}

ListRow& List::showRow(int index) {
    Ref<ListRow> row(rowAt(index));
    if (!row) {
        if (spare_.empty()) {
            row = make_();
            // Once, when the row is made; it stays connected while it is spare and when it is used
            // again.
            row->on(Event::change).add(this, &List::rowChanged);
        } else {
            row = spare_.back();
            spare_.pop_back();
        }
        rows_[index] = row;
        row->setOwner(this);
        content().add(row);
        row->jump();
    }
    row->setIndex(index);
    row->setData(item(index));
    // A reused row may still carry its old selection, and setting it right must not look like a
    // user's choice.
    selecting_ = true;
    row->setSelected(index == selected_);
    selecting_ = false;
    if (layout_.kind == ListLayout::Kind::row) row->setHeight(ownBounds().height - layout_.top);
    // At once instead of before the next drawing, because the callers read the row's box right
    // after this.
    row->validate();
    return *row;
}

}  // namespace solvane
