/*
 * Compares an item before and after forging in four rows, then runs its own entrance, stay and
 * exit. Call setBeforeForgeData first, since setAfterForgeData colours its numbers by comparing
 * with before_, and show last. sliding_ sets the order of movement, and exitCall_ tells a touch
 * whether the tip is still staying or already on its way out.
 */
#include "game/items/forge/forgedonetip.h"

#include "game/data/forging.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/layoututil.h"
#include "platform/display/display.h"
#include "platform/loop.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
// Later lines take longer, so they arrive one after another though all start together: 0.3 seconds
// for index 0, 1.5 for index 4.
double slideSeconds(std::size_t index) { return 0.3 * static_cast<double>(index + 1); }
}  // namespace

ForgeDoneTip::ForgeDoneTip(ForgeKind kind) : Parts(make<Group>()), kind_(kind) {
    name = "forgeDoneTip";
    // Covers the whole stage, so a touch beside the rows also reaches the tip. It is no part of
    // content() and stays put when show moves that.
    add(make<Quad>(stageWidth, stageHeight, 0))->setAlpha(0.2);
    LayoutUitl("synthesisView").buildLayout("hccgTipLayout", *add(&content()));
    AssetManager& assets = Assets::sAsset();
    if (auto* title = part<Picture>("title")) {
        title->setTexture(assets.texture(kind == SYNTHESIS ? "forgeHccgTitleImg" : "forgejccgTitleImg"));
        sliding_.push_back(title);
    }
    std::vector<std::string> labels = LangManager::ta("attr_tips");
    // Exactly four labels, whatever the language file holds; missing ones are left empty.
    labels.resize(before_.size());
    for (std::size_t row = 0; row < labels.size(); ++row) {
        Group& line = groupOf(*this, rowName(row));
        if (TextBox* label = textIn(row, "attrText")) label->setText(labels[row] + ":");
        if (auto* sign = line.find<Picture>("img")) {
            sign->setTexture(assets.texture(kind == SYNTHESIS ? "forgePlusIcon" : "forgebg14"));
        }
        sliding_.push_back(&line);
    }
    onTouch().add(this, [this](TouchEvent& event) {
        if (event.find(*this, TouchPhase::ended)) touched();
    });
}

TextBox* ForgeDoneTip::textIn(std::size_t row, std::string_view text) const {
    const auto* line = part<Group>(rowName(row));
    return line ? line->find<TextBox>(text) : nullptr;
}

int ForgeDoneTip::secondValue(const GoodsData& goods, std::size_t row) const {
    const Forging::Attribute& attribute = Forging::attributes[row];
    // A synthesis shows ten times the attribute's level, so level 3 reads 30. An addition shows
    // the value itself.
    return kind_ == SYNTHESIS ? 10 * goods.*attribute.level : goods.*attribute.value;
}

void ForgeDoneTip::setBeforeForgeData(const GoodsData& goods) {
    for (std::size_t row = 0; row < before_.size(); ++row) {
        before_[row] = secondValue(goods, row);
        // The first number is the plain value for both kinds, while before_ keeps the second one
        // for the comparison.
        if (TextBox* base = textIn(row, "base_bold"))
            base->setText(std::to_string(goods.*Forging::attributes[row].value));
    }
}

void ForgeDoneTip::setAfterForgeData(const GoodsData& goods) {
    for (std::size_t row = 0; row < before_.size(); ++row) {
        TextBox* added = textIn(row, "add_bold");
        if (!added) continue;
        const int now = secondValue(goods, row);
        added->setText(std::to_string(now));
        // An unchanged or lower number stays white.
        added->setColour(now > before_[row] ? 0xFF3B30 : 0xFFFFFF);
    }
}

void ForgeDoneTip::show(Group& screen, Point corner) {
    content().setPosition(corner.x, corner.y);
    for (std::size_t i = 0; i < sliding_.size(); ++i) {
        Node* item = sliding_[i];
        // The place from the layout is read before the line is moved out to -200, because it is
        // where the tween has to end.
        const double place = item->x();
        item->setX(-200);
        item->setAlpha(0);
        tween(item, slideSeconds(i), ease::inBack).to(Prop::x, place);
        tween(item, slideSeconds(i), ease::in).to(Prop::alpha, 1);
    }
    screen.add(this);
    // The slowest line needs 1.5 seconds at most, so all are at rest well before this call comes.
    exitCall_ = after(3, this, &ForgeDoneTip::slideOut);
}

void ForgeDoneTip::slideOut() {
    // Zero marks the exit as begun: from now on a touch ends the tip at once.
    exitCall_ = 0;
    for (std::size_t i = 0; i < sliding_.size(); ++i) {
        tween(sliding_[i], slideSeconds(i), ease::outBack).to(Prop::x, sliding_[i]->x() + 300);
        tween(sliding_[i], slideSeconds(i), ease::out).to(Prop::alpha, 0);
    }
    if (Node* ground = part("bg")) tween(ground, 1, ease::out).to(Prop::alpha, 0);
    // There are four rows, so this is slideSeconds(4) = 1.5, the time of the last row when the
    // title slides too.
    after(slideSeconds(before_.size()), this, [this] { dispose(); });
}

void ForgeDoneTip::touched() {
    if (exitCall_ == 0) return dispose();
    // Without the timed exit the tip now stays until the next touch. Finishing the tweens puts
    // each line at its final place and alpha.
    FrameClock::instance().cancel(std::exchange(exitCall_, 0));
    for (const Node* item : sliding_) tweens().finishAll(item);
}

}  // namespace solvane
