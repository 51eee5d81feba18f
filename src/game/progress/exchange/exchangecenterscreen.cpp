/*
 * Lists the offers, shows what the chosen one asks for and hands the swap to Trade. Once the atlas
 * is loaded, build makes the list; a selection goes through onChosen, which copies the offer into
 * chosen_ and builds the icons, to showChosen, which writes the texts. A change of the bag runs
 * showChosen alone. onExchange picks the records that pay, asks first when treasures are among
 * them, and keeps the button disabled until Trade reports the end.
 */
#include "game/progress/exchange/exchangecenterscreen.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/progress/exchange/trade.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {

constexpr std::size_t lines = 5;  // for what an offer asks

Ref<ShopData> kindOf(int typeID, int frameID) { return ShopDataList::instance().getSingleData(typeID, frameID); }

// The row of an ExchangePropItem.
class ExchangePropButton : public LayoutListItemRender {
  protected:
    void initialize() override {
        buildLayoutByName("exchange", "propLayout");
        slot_ = content().add(make<GoodsSlot>(boxOf(part("propPos"))));
        slot_->setTouchable(false);
        // selectDraw puts the down picture into the button's up state, so the picture of an
        // unselected row has to be kept before that.
        if (auto* button = part<Button>("propItem")) atRest_ = button->up();
    }

    void commitData() override {
        const auto* prop = data().get<ExchangePropItem>();
        if (!prop) return;
        name = "offer" + std::to_string(prop->propid);
        const Ref<ShopData> kind = kindOf(prop->pcate, prop->pframe);
        slot_->show(kind.get());
        setText("propName", kind->name);
        setText("propCount", LangManager::t("excg_count") + std::to_string(prop->quantity));
        setText("propValidDate", prop->validperiod == 0
                                     ? LangManager::t("excg_forever")
                                     : LangManager::t("excg_expire") + std::to_string(prop->validperiod));
    }

    void selectDraw() override {
        if (auto* button = part<Button>("propItem")) button->setUp(isSelected() ? button->down() : atRest_);
    }

  private:
    GoodsSlot* slot_ = nullptr;
    Ref<Texture> atRest_;
};

}  // namespace

ExchangeCenterScreen::ExchangeCenterScreen() {
    name = "exchange";
    addAt(make<DlgMark>(), 0);
    files_.loadForDialog({.atlases = {"OTHER/exchange"}}, *this, {this, &ExchangeCenterScreen::build});
}

void ExchangeCenterScreen::build() {
    buildLayout("exchange", "exchangeCenterLayout");
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    content().add(icons_);
    offers_ = PlacedList::at<ExchangePropButton>("props_pos", content(), ListLayout::tiledRows(5, 5, 5));
    offers_->setData(ExchangeList::instance().getPropItems());
    offers_->on(Event::change).add(this, &ExchangeCenterScreen::onChosen);
    setText("descTxt", LangManager::t("excg_label_tip"));
    onTap("exchangeBtn", this, &ExchangeCenterScreen::onExchange);
    addCloseButtonEvent();
    // Goods may come or go while the screen is open, so the colours of the needs are worked out
    // again at each change.
    GoodsList::instance().changed.add(this, &ExchangeCenterScreen::showChosen);
    showChosen();
}

void ExchangeCenterScreen::onChosen() {
    // Without a selection there is no item to read. While a trade runs, chosen_ stays the offer
    // that it was.
    if (offers_->selectedIndex() < 0 || Trade::running()) return;
    chosen_ = offers_->selectedItem().as<ExchangePropItem>();
    icons_->disposeChildren();
    addIcon("chosenPos", chosen_->pcate, chosen_->pframe);
    const std::vector<ExchangeNeedItem> needs = ExchangeList::instance().getNeedItemsByPropid(chosen_->propid);
    // Needs beyond the fifth get no icon: of seven, the first five go to itemPos0 to itemPos4.
    for (std::size_t i = 0; i < std::min(lines, needs.size()); ++i)
        addIcon("itemPos" + std::to_string(i), needs[i].pcate, needs[i].pframe);
    showChosen();
}

// The icons stay: a tip may be open.
void ExchangeCenterScreen::showChosen() {
    constexpr Colour enough = 0x0E7B00, tooFew = 0xB71B01;
    showPart("nothingChosen", !chosen_);
    std::vector<ExchangeNeedItem> needs;
    std::string missing;
    if (chosen_) {
        missing = missingLevel(*kindOf(chosen_->pcate, chosen_->pframe));
        needs = ExchangeList::instance().getNeedItemsByPropid(chosen_->propid);
    }
    // Needs fill the lines from the top and the next line takes the missing level: with two needs,
    // itemTxt0 and itemTxt1 name goods, itemTxt2 holds `missing` and the rest are blanked. Without
    // a chosen offer both are empty, which blanks every line.
    for (std::size_t i = 0; i < lines; ++i) {
        auto* line = part<TextBox>("itemTxt" + std::to_string(i));
        if (!line) continue;
        line->setText(i == needs.size() ? missing : "");
        line->setColour(tooFew);
        if (i >= needs.size()) continue;
        const ExchangeNeedItem& need = needs[i];
        line->setText(kindOf(need.pcate, need.pframe)->name + " X" + std::to_string(need.quantity));
        // Each need is tested alone, by the rule that also pays for the swap, so rented goods
        // don't turn a line green.
        line->setColour(Trade::choose({need}) ? enough : tooFew);
    }
}

void ExchangeCenterScreen::addIcon(std::string_view place, int typeID, int frameID) {
    icons_->add(make<GoodsDetailView>(boxOf(part(place)), kindOf(typeID, frameID)))->addEvent();
}

void ExchangeCenterScreen::onExchange() {
    // The request is asked, not the button: a screen opened anew during a trade hasn't disabled
    // its own.
    if (Trade::running()) return;
    if (!chosen_) return TextTip::instance().showByLang("excg_please_select");
    std::optional<Trade::Given> given = Trade::choose(ExchangeList::instance().getNeedItemsByPropid(chosen_->propid));
    if (!given) return TextTip::instance().showByLang("excg_not_enough");
    // Just these go after a yes, whatever has come into the bag meanwhile.
    const Callback<> send(this, [this, propid = chosen_->propid, given = *given] {
        enableButton(false);
        Trade::send(propid, given, {this, [this] { enableButton(true); }});
    });
    const std::string treasures = Trade::treasuresIn(*given);
    // Nothing worn or forged is at stake, so no question is needed.
    if (treasures.empty()) return send();
    Notifier::instance().question(LangManager::replace("excg_treasure", treasures), send);
}

void ExchangeCenterScreen::enableButton(bool enabled) {
    if (auto* button = part<Button>("exchangeBtn")) button->setEnabled(enabled);
}

}  // namespace solvane
