/*
 * Sells goods by union level, one tab for each of five levels, beside a figure that tries them on.
 * Rows keep only type and frame ids and look the goods up in ShopDataList when drawn or tapped.
 * Buying is handed to ShopManager, and buying_ holds back the item pop-up until its closeSignal.
 * Refreshed records and account updates redraw balances and locks; shopType is set for as long as
 * the dialog is loaded and put back in dispose().
 */
#include "game/union/store/unionstoredlg.h"

#include "game/battle/character.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/items.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/common/labelbar.h"
#include "game/union/common/unionrow.h"

namespace solvane {

namespace {

Ref<ShopData> entryOf(const UnionShopData& row) {
    return ShopDataList::instance().getSingleData(row.typeID, row.frameID);
}
// The row's own level is open already: at shop level 3, goods of level 3 can be bought and those
// of level 4 are locked.
bool isLocked(const UnionShopData& row) { return row.placelevel > myUnion().shoplevel; }

// The first in which it is sold; 0 when there is none.
int shownCurrency(const ShopData& entry) {
    // The order decides: goods sold for both gold and contribution show their gold price.
    for (const int currency : {Currency::gold, Currency::paidCoin, Currency::contribution}) {
        if (entry.canBuyType(currency)) return currency;
    }
    return 0;
}

class UnionStoreItemRender : public UnionRow<UnionShopData> {
  public:
    using Use = Callback<const Ref<ShopData>&>;
    UnionStoreItemRender(const Use& tryOn, const Use& buy)
        : UnionRow("UnionStore", "UnionStoreItemLayout"), slot_(add(make<GoodsSlot>(boxOf(part("btnS_storeItemBg"))))) {
        // The slot lies over the button's place and would otherwise take the taps meant for trying
        // on.
        slot_->setTouchable(false);
        // The goods are looked up at the tap, since a reused row may show others than when it was
        // built.
        onTap("btnS_storeItemBg", this, [this, tryOn] { tryOn(entryOf(item())); });
        onTap("btnS_UnionStoreBuyBtn", this, [this, buy] { buy(entryOf(item())); });
    }

  private:
    void show(const UnionShopData& row) override {
        const Ref<ShopData> entry = entryOf(row);
        const int currency = shownCurrency(*entry);
        setText("titleTF", entry->name);
        setText("priceTF", currency == 0 ? "" : priceText(*entry, currency));
        if (auto* icon = part<Picture>("buyTypeIcon")) icon->setTexture(currencyIcon(currency));
        slot_->show(entry.get());
        setSaturation(isLocked(row) ? -1 : 0);
        for (const char* button : {"btnS_storeItemBg", "btnS_UnionStoreBuyBtn"}) {
            // With its buttons off, a tap on a locked row is left to choose(), which names the
            // level needed.
            if (Node* node = part(button)) node->setTouchable(!isLocked(row));
        }
    }

    GoodsSlot* slot_;
};

}  // namespace

void UnionStoreDlg::loadAssetDone() {
    ShopDataList::instance().shopType = 1;
    using Use = UnionStoreItemRender::Use;
    list_ = PlacedList::at<UnionStoreItemRender>("list", content(), ListLayout::column(6), "",
                                                 Use(this, &UnionStoreDlg::tryOn), Use(this, &UnionStoreDlg::buy));
    list_->onPick(this, &UnionStoreDlg::choose);
    popUp_ = add(make<LabelBar>());
    std::vector<std::string> tabs;
    for (const char letter : std::string_view("abcde")) tabs.push_back(std::string("btnS_UnionStoreItemBtn") + letter);
    const auto turn = [this](bool moves) {
        // The callback reloads the goods only if the tab really moves.
        if (moves) showTab();
    };
    tabs_.wrap(content(), tabs, {this, turn});
    addAvatar();
    onTap("btnS_unionLevelBtn", this, [this] { levelUp_.offer(); });

    UnionManager::getInstance().refreshed.add(this, &UnionStoreDlg::onRefresh);
    AccountData::instance().updateSignal.add(this, &UnionStoreDlg::showBalances);
    // The only place where buying_ is cleared; without it the item pop-up would stay blocked after
    // the first purchase dialog.
    ShopManager::instance().closeSignal.add(this, [this] { buying_ = false; });

    setNumber("LevelTF", myUnion().shoplevel);
    showBalances();
    showTab();
}

void UnionStoreDlg::dispose() {
    // list_ doubles as the mark that loading was finished. A dialog disposed of earlier leaves
    // shopType alone, and a second dispose() doesn't reset it again.
    if (std::exchange(list_, nullptr)) ShopDataList::instance().shopType = 0;
    UnionCoreDlg::dispose();
}

// The abilities are those of what the player really wears.
void UnionStoreDlg::addAvatar() {
    constexpr int shown = 6;
    PlayerData& self = selfData();
    const Rect place = boxOf(part("character"));
    avatar_ = content().add(CharacterFactory::checkOutCharacter(self.babySex));
    avatar_->name = "avatar";
    avatar_->initData(self.getPropData());
    avatar_->setScale(0.5);
    // Puts the figure's origin at the bottom middle of the place: for x 100, y 50, width 80 and
    // height 200 that is 140, 250.
    avatar_->setPosition(place.x + place.width / 2, place.y + place.height);
    avatar_->setTouchable(false);
    std::vector<std::string> names = LangManager::ta("detailsNameArr");
    // Fewer translated names than abilities are padded with empty ones, so the index below stays
    // in range.
    names.resize(shown);
    const Ability ability = self.ability();
    for (int i = 0; i < shown; ++i) {
        setText("textInfo" + std::to_string(i), names[static_cast<std::size_t>(i)] + ": ");
        setNumber("txt" + std::to_string(i), ability[i]);
    }
}

// Levels start at 1: chosen() of 0 asks for level 1, and 4 for level 5.
void UnionStoreDlg::showTab() { list_->show(ShopDataList::instance().getUnionGoodsByLevel(tabs_.chosen() + 1)); }

void UnionStoreDlg::showBalances() {
    setNumber("kestuCoin", AccountData::instance().kestuCoin());
    setNumber("coinTF", AccountData::instance().gameGold());
    setNumber("unionCoinTF", myContribution());
}

void UnionStoreDlg::onRefresh() {
    showBalances();
    setNumber("LevelTF", myUnion().shoplevel);
    // The goods of the tab stay the same; only their locks hang on the shop level, so redrawing is
    // enough.
    list_->redrawRows();
}

void UnionStoreDlg::choose(const UnionShopData& row) {
    constexpr double rightmost = 700;
    // Comes before the buying_ test, so the level needed is told even during a purchase.
    if (isLocked(row)) return TextTip::instance().show(LangManager::t("unionStoreLocked", {row.placelevel}));
    if (buying_) return;
    popUp_->show({{"unionStoreTip0", {this, [this, row] { showItemTip(*this, *entryOf(row)); }}}}, 0, rightmost);
}

void UnionStoreDlg::buy(const Ref<ShopData>& entry) {
    // Set before the purchase dialog opens, so a pick that follows can't bring back the pop-up
    // hidden here.
    buying_ = true;
    popUp_->setVisible(false);
    ShopManager::instance().showBuyDlgByData(entry, {this, &UnionStoreDlg::showBalances});
}

void UnionStoreDlg::tryOn(const Ref<ShopData>& entry) { avatar_->wearById(entry->typeID, entry->frameID); }

}  // namespace solvane
