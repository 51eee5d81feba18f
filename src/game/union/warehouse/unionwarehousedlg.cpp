/*
 * Shows two pages in one list: showPage() picks the page, showKind() or search() sets what
 * showOffers() filters by, and showEntries() fills the list. Actions go through UnionStorage, and
 * rentalSiganl brings the redraw, which keeps the filter in wanted_ and kind_. Renting runs from
 * choose() to askToRent(), which fetches the offers anew once the question is answered, and on to
 * rent(), which compares the fresh offer with the one agreed to.
 */
#include "game/union/warehouse/unionwarehousedlg.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/union/warehouse/iwantrentdlg.h"
#include "game/union/warehouse/unionstorage.h"

namespace solvane {

namespace {

// Weapons, clothes, shoes, hats, gloves, rings, necklaces, wings. Other goods are found by their names only.
constexpr int typeIDArr[] = {11, 1, 2, 6, 7, 4, 5, 8};

bool isRented(const GoodsData& entry) { return entry.stutas == 20; }

class RentGoodsListItemRender : public UnionRow<GoodsList::Item> {
  public:
    RentGoodsListItemRender()
        : UnionRow("warehouse", "RentGoodsListLayout"), slot_(addAt(make<GoodsSlot>(Rect{9, 7, 135, 134}), 0)) {
        setBackground("btnS_rentGoods_bg1", "btnS_rentGoods_bg2");
    }

  private:
    void show(const GoodsList::Item& entry) override {
        slot_->show(entry.get());
        showPart("renting", isRented(*entry));
        setText("txt_name", entry->name);
        setText("txt_level", LangManager::t("goods_0") + std::to_string(entry->rental_price));
        setText("txt_price", LangManager::t("goods_1") + std::to_string(entry->lowerlevel));
        // Dividing by 60.0 keeps part hours: 90 gives 1.5, where whole numbers would give 1.
        setText("txt_time",
                LangManager::t("goods_2") + LangValue(entry->rental_period / 60.0).text + LangManager::t("rentHours"));
    }

    GoodsSlot* slot_;
};

}  // namespace

void UnionWarehouseDlg::loadAssetDone() {
    list_ = PlacedList::at<RentGoodsListItemRender>("list", content(), ListLayout::tiledRows(5, 4, 2), "");
    list_->onPick(this, &UnionWarehouseDlg::choose);
    const auto turn = [this](bool moves) {
        if (moves) showPage(static_cast<Page>(pages_.chosen()));
    };
    pages_.wrap(content(), {"item0", "item1"}, {this, turn});
    addKinds();
    search_ = &inputFor("txt_search", LangManager::t("search"));
    onTap("btnS_search", this, &UnionWarehouseDlg::search);
    if (Node* putUp = part("btn2", part<Group>("list_btn0")))
        putUp->on(Event::tap).add(this, [this] { add(make<IwantRentDlg>()); });
    for (const char* forTheTip : {"btn_rent", "btn_cancell_rent"}) showPart(forTheTip, false);
    onTap("btnS_back", this, [this] { onclose(); });
    showHelpOn("btnS_helpbtn", LangManager::t("rent_goods_help"));
    GoodsList::instance().rentalSiganl.add(this, &UnionWarehouseDlg::onRentalSignal);
    UnionManager::getInstance().refreshed.add(this, &UnionWarehouseDlg::showContribution);

    showContribution();
    // Has to follow the setup above, since showPage() uses list_ and search_ without a null check.
    // It shows what GoodsList holds by now; the fetch below redraws through the signal.
    showPage(rentPage);
    UnionStorage::instance().fetchOffers();
}

void UnionWarehouseDlg::addKinds() {
    auto* box = content().add(make<ScrollBox>());
    // showPage() shows and hides the box by this name.
    box->name = "kinds";
    if (const Node* area = part("area")) SmallCodeTools::setDisplayObjectInSame(*area, *box);
    LayoutUitl("warehouse").buildLayout("list_btns_layout1", box->content());
    // Makes btn1 to btn8 in the order of typeIDArr, because the chosen index becomes kind_ and
    // picks the type there: btn1 is index 0, type 11.
    std::vector<std::string> names;
    while (names.size() < std::size(typeIDArr)) names.push_back("btn" + std::to_string(names.size() + 1));
    const auto turn = [this](bool moves) {
        if (!moves) return;
        // Scrolling back belongs to the change of kind; showKind() itself leaves the position
        // alone, as after renting.
        list_->scrollTo(0, 0);
        showKind(kinds_.chosen());
    };
    kinds_.wrap(box->content(), names, {this, turn});
}

// Entering the rent page starts with kind 0 and drops a search, for showKind() clears wanted_; the
// words in the search field stay.
void UnionWarehouseDlg::showPage(Page page) {
    page_ = page;
    pages_.choose(page);
    list_->scrollTo(0, 0);
    for (const char* ofRentPage : {"kinds", "textBg1", "btnS_search"}) showPart(ofRentPage, page == rentPage);
    search_->setVisible(page == rentPage);
    showPart("list_btn0", page == myRentals);
    page == rentPage ? showKind(0) : showEntries(GoodsList::instance().myRentalList);
}

void UnionWarehouseDlg::showKind(int kind) {
    kind_ = kind;
    wanted_.clear();
    kinds_.choose(kind);
    showOffers();
}

void UnionWarehouseDlg::showOffers() {
    const GoodsList& goods = GoodsList::instance();
    showEntries(wanted_.empty() ? goods.getGoodsByTypeIDFromUnionStorage(typeIDArr[kind_]) : goods.search(wanted_));
}

void UnionWarehouseDlg::showEntries(const GoodsList::Items& entries) {
    list_->refresh(entries);
    showPart("txt_none", entries.empty() && page_ == rentPage);
    showPart("txt_nothing", entries.empty() && page_ == myRentals);
}

// The contribution is refreshed on each signal, the list only when the page on show is concerned:
// ownOffers for myRentals, other values for rentPage.
void UnionWarehouseDlg::onRentalSignal(int change) {
    showContribution();
    if (change == UnionStorage::ownOffers && page_ == myRentals) showEntries(GoodsList::instance().myRentalList);
    if (change != UnionStorage::ownOffers && page_ == rentPage) showOffers();
}

// What is found is of any kind, so none stays chosen.
void UnionWarehouseDlg::search() {
    const std::string wanted = Trim::trim(search_->text());
    if (wanted.empty()) return TextTip::instance().showByLang("search");
    wanted_ = wanted;
    // The size of typeIDArr is one past the last button. kind_ keeps the earlier kind, so it stays
    // a valid index and showKind(kind_) can return to it.
    kinds_.choose(std::size(typeIDArr));
    list_->scrollTo(0, 0);
    showOffers();
}

// The player's own offer gets no rent button, and an offer that is rented gets none to withdraw
// it. The actions hold their own copy of the entry, as the list may be refreshed meanwhile.
void UnionWarehouseDlg::choose(const GoodsList::Item& entry) {
    const bool isOwn = entry->owner == selfData().uid;
    if (page_ == rentPage) {
        showWarehouseTip(*this, *entry, isOwn ? nullptr : part<Button>("btn_rent"),
                         {this, [this, entry] { askToRent(entry); }});
    } else {
        showWarehouseTip(*this, *entry, isRented(*entry) ? nullptr : part<Button>("btn_cancell_rent"),
                         {this, [entry] { UnionStorage::instance().withdraw(entry->onlyID); }});
    }
}

// A missing level is added as a second line but doesn't stop the question. Fetching again before
// rent() lets it judge by fresh data.
void UnionWarehouseDlg::askToRent(const GoodsList::Item& entry) {
    auto look = [this, entry] { UnionStorage::instance().fetchOffers({this, [this, entry] { rent(*entry); }}); };
    const std::string missing = missingLevel(*entry);
    Notifier::instance().question(
        LangManager::t("union_storage_rent_tip", {entry->rental_price}) + (missing.empty() ? "" : "\n" + missing),
        {this, look});
}

// Its owner may have offered it anew since: the player pays what the question has named.
void UnionWarehouseDlg::rent(const GoodsData& agreed) {
    const GoodsList::Items& offers = GoodsList::instance().unionStorageList;
    // An offer put up again for another period counts as gone.
    const auto offer = std::ranges::find_if(offers, [&](const GoodsList::Item& each) {
        return each->onlyID == agreed.onlyID && each->rental_period == agreed.rental_period;
    });
    if (offer == offers.end()) return TextTip::instance().showByLang("rentNoItem");
    // With 100 agreed and 120 now asked, the question is put again for the new entry, and its
    // answer goes through the same fetch and checks.
    if ((*offer)->rental_price != agreed.rental_price) return askToRent(*offer);
    if (myContribution() < agreed.rental_price) return TextTip::instance().showByLang("union_storage_rent_no");
    auto rented = [this] {
        // Goes back to the chosen kind, which drops a search; the other page is left as it is.
        if (page_ == rentPage) showKind(kind_);
    };
    UnionStorage::instance().rent(agreed, {this, rented});
}

}  // namespace solvane
