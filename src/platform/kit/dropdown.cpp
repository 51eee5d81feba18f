#include "platform/kit/dropdown.h"

#include <algorithm>

#include "platform/display/display.h"
#include "platform/kit/theme.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {
class EntryRow : public ListRow {
  public:
    EntryRow(double width, double height) : width_(width), height_(height) {}

  protected:
    void initialize() override {
        const SolvaneTheme& theme = SolvaneTheme::instance();
        back_ = make<Quad>(width_, height_, theme.chosen);
        text_ = make<TextBox>(width_, height_, "", theme.textSize, theme.text);
        text_->setFont(theme.font);
        text_->setFit(TextBox::Fit::shrink);
        add(back_);
        add(text_);
        selectDraw();
    }
    void commitData() override { text_->setText(data().as<std::string>()); }
    void selectDraw() override { back_->setVisible(isSelected() || touchId() >= 0); }
    void pressChanged() override { mark(selectionChanged); }
    Point naturalSize() const override { return {width_, height_}; }

  private:
    double width_, height_;
    Ref<Quad> back_;
    Ref<TextBox> text_;
};
}  // namespace

DropDown::DropDown(Ref<Texture> up, Ref<Texture> down, std::string prompt)
    : Button(std::move(up), std::move(down), prompt), prompt_(std::move(prompt)) {}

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
    Rect button = bounds(top);
    double row = rowHeight > 0 ? rowHeight : button.height;
    double height = row * std::min(rowsShown, static_cast<int>(entries_.size()));

    list_ = make<List>(button.width, height);
    if (rowMaker) {
        list_->setRowMaker(rowMaker);
    } else {
        list_->setRowMaker([width = button.width, row] { return make<EntryRow>(width, row); });
        list_->insert(make<Quad>(button.width, height, SolvaneTheme::instance().panel).get(), 0);
    }
    list_->setData(entries_);
    list_->setSelectedIndex(selected_);
    list_->on(Event::change).add(this, &DropDown::picked);
    // Below the button, or above it where there is no room.
    bool fits = button.bottom() + height <= top->stageHeight;
    list_->setPosition(button.x, fits ? button.bottom() : button.y - height);
    top->add(list_);
    if (top->display) top->display->touchBegan.add(this, &DropDown::touchedAnywhere);
}

void DropDown::close() {
    Ref<List> list = std::exchange(list_, nullptr);
    if (!list) return;
    if (Stage* top = list->stage(); top && top->display) {
        top->display->touchBegan.remove(this, &DropDown::touchedAnywhere);
    }
    list->dispose();
}

void DropDown::picked() {
    int index = list_ ? list_->selectedIndex() : -1;
    close();
    if (index >= 0) setSelectedIndex(index);
}

void DropDown::touchedAnywhere(const Touch& touch) {
    if (list_ && !touch.isOn(*list_) && !touch.isOn(*this)) close();
}

void DropDown::onStageChanged(bool on) {
    Button::onStageChanged(on);
    if (!on) close();
}

void DropDown::dispose() {
    close();
    Button::dispose();
}

}  // namespace solvane
