/*
 * Keeps the ticks of a player list apart from its rows: selection_ holds the uids, and a row
 * merely draws what it says about its player. A tapped box reports to tick() or tickAll(), which
 * change selection_ and have the rows redrawn. New entries go through show(), which drops ticks of
 * players no longer listed. build() must come first, as the other steps use the list it places.
 */
#include "game/union/office/ticklist.h"

#include <algorithm>

#include "game/shell/textfilters.h"
#include "game/union/office/littlebasedlg.h"

namespace solvane {

namespace {
bool holds(const std::vector<std::uint32_t>& uids, std::uint32_t uid) {
    return std::ranges::find(uids, uid) != uids.end();
}
}  // namespace

// Rows are reused while the list scrolls, so the ticks are the list's to know.
class TickList::Row : public UnionRow<Entry> {
  public:
    explicit Row(TickList* ticks)
        : UnionRow("UnionOffice",
                   ticks->choice_ == Choice::one ? "unionManagerFireItemLayout" : "unionManagerApplyListItemLayout"),
          ticks_(ticks),
          box_(UnionManagerCheckBox::at(*this, "tickPos")) {
        // item() is read at the tap, because the same row may show another player by then.
        box_->on(UnionManagerCheckBox::SELECT).add(this, [this] { ticks_->tick(item().uid, box_->select()); });
    }

  private:
    void show(const Entry& player) override {
        box_->setSelect(holds(ticks_->selection_, player.uid));
        setText("nameTF", oneLine(player.name));
        setText("levelTF", std::to_string(player.level));
        setText("fightTF", std::to_string(player.power));
    }

    TickList* ticks_;
    UnionManagerCheckBox* box_;
};

void TickList::build(const Parts& view, Choice choice) {
    choice_ = choice;
    list_ = PlacedList::at<Row>("listPos", view.content(), ListLayout::column(4), "txt_nothing", this);
    if (choice == Choice::one) return;
    all_ = UnionManagerCheckBox::at(view, "allPos");
    all_->on(UnionManagerCheckBox::SELECT).add(this, &TickList::tickAll);
}

void TickList::show(std::vector<Entry> entries) {
    entries_ = std::move(entries);
    std::erase_if(selection_, [this](std::uint32_t uid) {
        return std::ranges::find(entries_, uid, &Entry::uid) == entries_.end();
    });
    // The box for all is only ever cleared here. With 3 of 3 ticked and 5 entries arriving, 3 is
    // less than 5 and it goes off; an emptied list clears it through the first test.
    if (all_ && (selection_.empty() || selection_.size() < entries_.size())) all_->setSelect(false);
    list_->refresh(entries_);
}

void TickList::remove(const std::vector<std::uint32_t>& uids) {
    std::erase_if(entries_, [&](const Entry& player) { return holds(uids, player.uid); });
    // show() takes its entries by value, so it moves a copy back into entries_ and not the vector
    // into itself.
    show(entries_);
}

std::string TickList::nameOf(std::uint32_t uid) const {
    const auto player = std::ranges::find(entries_, uid, &Entry::uid);
    return player == entries_.end() ? "" : shortName(player->name);
}

void TickList::tick(std::uint32_t uid, bool on) {
    if (choice_ == Choice::one) {
        // `on` is ignored: tapping the ticked player again has switched its box off, and the
        // redraw below switches it back on while clearing the former choice.
        selection_ = {uid};
    } else if (!on) {
        std::erase(selection_, uid);
        all_->setSelect(false);
    } else if (!holds(selection_, uid)) {
        selection_.push_back(uid);
    }
    list_->redrawRows();
}

void TickList::tickAll() {
    if (all_->select()) {
        // Players already ticked keep their place and the rest follow in list order: with C ticked
        // among A, B, C the selection becomes C, A, B.
        for (const Entry& player : entries_) tick(player.uid, true);
    } else {
        selection_.clear();
        list_->redrawRows();
    }
}

}  // namespace solvane
