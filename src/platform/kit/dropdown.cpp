/*
 * Opens a List on the stage, beside the button, and takes the choice back from it. A tap opens or
 * closes; picked() and touchedAnywhere() close it too, as does leaving the stage. The list exists
 * only while open, so entries and choice are kept here and handed to a new list each time.
 */
#include "platform/kit/dropdown.h"

#include <algorithm>

#include "platform/display/display.h"
#include "platform/text/textbox.h"

namespace solvane {

DropDown::DropDown(Ref<Texture> up, Ref<Texture> down, std::string prompt, List::RowMaker makeRow)
    : Button(std::move(up), std::move(down), prompt), prompt_(std::move(prompt)), makeRow_(std::move(makeRow)) {}

void DropDown::setEntries(std::vector<std::string> entries) {
    close();
    entries_ = std::move(entries);
    selected_ = -1;
    setText(prompt_);
}

const std::string& DropDown::selectedText() const {
    static const std::string none;
    return selected_ < 0 ? none : entries_[static_cast<std::size_t>(selected_)];
}

void DropDown::setSelectedIndex(int index) {
    // Any index outside the entries means no choice, which brings the prompt back.
    if (index < 0 || index >= static_cast<int>(entries_.size())) index = -1;
    if (index == selected_) return;
    selected_ = index;
    setText(index < 0 ? prompt_ : selectedText());
    raise(Event::change, index);
}

void DropDown::tapped() {
    Button::tapped();
    if (isOpen()) {
        close();
    } else {
        open();
    }
}

void DropDown::open() {
    Stage* top = stage();
    if (!top || isOpen() || entries_.empty()) return;
    constexpr int mostRows = 6;
    Rect button = bounds(top);
    // Ten entries under a button 30 high make a list 180 high, and the rest is reached by
    // scrolling.
    double height = button.height * std::min(mostRows, static_cast<int>(entries_.size()));

    list_ = make<List>(button.width, height);
    list_->setRowMaker(makeRow_);
    list_->setData(entries_);
    list_->setSelectedIndex(selected_);
    // Only after the present choice is set, which would otherwise count as a pick and close the
    // list at once.
    list_->on(Event::change).add(this, &DropDown::picked);
    // Below the button, or above it where there is no room.
    bool fits = button.bottom() + height <= top->stageHeight;
    list_->setPosition(button.x, fits ? button.bottom() : button.y - height);
    top->add(list_);
    if (top->display) top->display->touchBegan.add(this, &DropDown::touchedAnywhere);
}

void DropDown::close() {
    // list_ is emptied first, so a nested call finds nothing to close.
    Ref<List> list = std::exchange(list_, nullptr);
    if (!list) return;
    if (Stage* top = list->stage(); top && top->display) {
        top->display->touchBegan.remove(this, &DropDown::touchedAnywhere);
    }
    list->dispose();
}

void DropDown::picked() {
    // Read before close() gives up the list.
    int index = list_ ? list_->selectedIndex() : -1;
    close();
    if (index >= 0) setSelectedIndex(index);
}

void DropDown::touchedAnywhere(const Touch& touch) {
    // Touches on the button are left to tapped(): closing here would make that tap open the list
    // again.
    if (list_ && !touch.isOn(*list_) && !touch.isOn(*this)) close();
}

void DropDown::onStageChanged(bool on) {
    Button::onStageChanged(on);
    if (!on) close();
}

void DropDown::dispose() {
    // The list is a child of the stage, not of the button, so it has to be ended separately.
    close();
    Button::dispose();
}

}  // namespace solvane
