/*
 * Shows what can be bought through each pay channel and hands the chosen product to
 * PaymentManager. The dialog starts hidden: it takes the products from ProductStore or asks for
 * them, then loads its pictures, and build makes it visible; a failure on the way ends in leave.
 * pick sets the pay mode and fills the list, and PaymentItemRender reads that same mode to choose
 * the currency and whether to ask before buying. Products and mode outlive the dialog, as they lie
 * in ProductStore.
 */
#include "game/gateway/paymentinfoiddlg.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/modelopencontrl.h"
#include "game/gateway/payment.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/layoututil.h"
#include "game/ui/tools.h"
#include "platform/base/numbers.h"
#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

using Products = std::vector<ProductInfo>;

// Read once in a run, unless a player could buy nothing of it. Empty when a mode was missing.
struct ProductStore {
    std::map<std::string, Products> byMode;
    std::string shown;
    static ProductStore& instance() { return Client::of<ProductStore>(); }
};

struct Look {
    int least;  // coins
    int picture;
    bool hot;
};
// The rows run from most to fewest coins and the first that fits wins: 1000 coins miss 1921 and
// take the 934 row, picture 2 with the hot mark. A new row must keep that order.
Look lookOf(int coins) {
    constexpr Look looks[] = {{5260, 5, false}, {3014, 4, true}, {1921, 3, true},
                              {934, 2, true},   {138, 1, false}, {29, 0, false}};
    for (const Look& look : looks) {
        if (coins >= look.least) return look;
    }
    return {0, 5, false};
}

// Divides by 1000.0 so that the fraction survives: 16500 gives 16.5, not 16.
std::string thousands(const std::string& amount) { return numberText(toInt(amount) / 1000.0); }

}  // namespace

ProductInfo::ProductInfo(const Value& product)
    : id(asText(member(product, "id"))),
      pamount(asText(member(product, "pamount"))),
      pcoins(asText(member(product, "pcoins"))) {}

// ---- The dialog

const PaymentInfoIdDlg::Channel PaymentInfoIdDlg::channels[5] = {{"googleBtn", PaymentManager::GOOGLEPLAY},
                                                                 {"telkBtn", PaymentManager::TELKOMSEL},
                                                                 {"indosatBtn", PaymentManager::CODA_INDOSAT},
                                                                 {"esiaBtn", PaymentManager::CODA_INDOSAT},
                                                                 {"zingMobileBtn", PaymentManager::ZINGMOBILE}};

std::string& PaymentInfoIdDlg::currentChance() { return ProductStore::instance().shown; }

PaymentInfoIdDlg::PaymentInfoIdDlg() {
    AccountData::instance().updateSignal.add(this, &PaymentInfoIdDlg::showBalance);
    LoadingOverlay::instance().showLoading();
    setVisible(false);  // or it would dim the loading picture
    // Products read for an earlier dialog of this run serve again if this player can buy any of
    // them. Otherwise the server is asked, and a failure gives up waiting_, which was begun with
    // leave.
    if (!sells()) {
        waiting_.begin({this, &PaymentInfoIdDlg::leave});
        PaymentManager::instance().getPaymentInfo("", {this, &PaymentInfoIdDlg::readProducts},
                                                  {&waiting_, &Waiting::giveUp});
    } else {
        loadPictures();
    }
}

bool PaymentInfoIdDlg::isOpen(const Channel& channel) {
    // Compares addresses: the first entry is open to everybody, the others only with OPEN_MOPAY.
    // So pass elements of channels itself, not copies; pick relies on the same.
    return &channel == channels || ModelOpenContrl::checkIsOpen(ModelConstants::OPEN_MOPAY);
}

bool PaymentInfoIdDlg::sells() {
    return std::ranges::any_of(channels, [](const Channel& channel) {
        // Looking up an unknown mode adds an empty list to the map, which counts as nothing to
        // sell.
        return isOpen(channel) && !ProductStore::instance().byMode[channel.mode].empty();
    });
}

void PaymentInfoIdDlg::readProducts(const Value& answer) {
    waiting_.end();
    // Filled aside and moved in at the end. One missing mode, even of a channel closed to this
    // player, voids the whole answer; sells then fails, and the next dialog asks again.
    std::map<std::string, Products> all;
    for (const Channel& channel : channels) {
        const Value& list = member(member(answer, "productInfo"), channel.mode);
        if (list.is_null()) {
            all.clear();
            break;
        }
        const auto rows = rowsIn(list);
        all[channel.mode] = Products(rows.begin(), rows.end());
    }
    ProductStore::instance().byMode = std::move(all);
    if (sells()) return loadPictures();
    Notifier::instance().toast("data error! please back again later!");
    leave();
}

void PaymentInfoIdDlg::leave() {
    LoadingOverlay::instance().hiddenLoading();
    deActiveDone();
}

void PaymentInfoIdDlg::loadPictures() {
    files_.load({.atlases = {"OTHER/paymentDlg"}}, {this, &PaymentInfoIdDlg::build}, {this, &PaymentInfoIdDlg::leave});
}

void PaymentInfoIdDlg::build() {
    LoadingOverlay::instance().hiddenLoading();
    endWithScreen(*this);
    setVisible(true);
    LayoutUitl("paymentDlg").buildLayout("paymentLayout", content());
    setDisplayObjectInMiddle();
    setText("tipTxt", LangManager::t("paymentTip0") + "：");
    onTap("btnS_close", this, [this] {
        Display::game().cancelTouches();  // another thumb may rest on a price
        deactive();
    });
    for (const Channel& channel : channels) {
        auto* button = part<Button>(channel.button);
        // One entry for each channel, null where the layout has no such button, so that an index
        // in pick means the same channel in both arrays. Saved before the first pick, which
        // changes the looks.
        up_.push_back(button ? button->up() : nullptr);
        onTap(channel.button, this, [this, &channel] { pick(channel); });
        showPart(channel.button, isOpen(channel));
    }
    showBalance();

    // Must exist before pick, which fills it.
    list_ = PlacedList::at<PaymentItemRender>("listPos", content(), ListLayout::tiledColumns(0, 5, 5));
    pick(channels[0]);
}

void PaymentInfoIdDlg::showBalance() { setText("kestuTxt", std::to_string(AccountData::instance().kestuCoin())); }

// The chosen channel wears its pressed look.
void PaymentInfoIdDlg::pick(const Channel& channel) {
    for (std::size_t i = 0; i < up_.size(); ++i) {
        auto* button = part<Button>(channels[i].button);
        if (button) button->setUp(&channels[i] == &channel ? button->down() : up_[i]);
    }
    // Set before the list is filled, since commitData reads currentChance for the currency. The
    // mode can stay the same although the button changes, as from indosatBtn to esiaBtn, which
    // share one; the list is then refilled instead of set anew.
    const bool moves = std::exchange(currentChance(), channel.mode) != channel.mode;
    Products products = ProductStore::instance().byMode[channel.mode];
    // Most coins first, compared as numbers: as text "934" would come before "5260". Equal ones
    // keep the server's order, and the stored list is untouched because this is a copy.
    std::stable_sort(products.begin(), products.end(),
                     [](const ProductInfo& a, const ProductInfo& b) { return toReal(a.pcoins) > toReal(b.pcoins); });
    moves ? list_->setData(products) : list_->refill(products);
}

// ---- One product

PaymentItemRender::PaymentItemRender() : Parts(make<Group>()) {}

void PaymentItemRender::initialize() {
    setBackground("img_itemBg", "img_itemBg");
    add(&content());
    LayoutUitl("paymentDlg").buildLayout("paymentItem", content());
    onTap("btn_buy", this, &PaymentItemRender::buy);
}

void PaymentItemRender::commitData() {
    const auto* product = data().get<ProductInfo>();
    if (!product) return;
    const bool dollars = PaymentInfoIdDlg::currentChance() == PaymentManager::GOOGLEPLAY;
    setText("kestu", product->pcoins);
    setText("money", dollars ? "$" + product->pamount : thousands(product->pamount) + "K IDR");

    const Look look = lookOf(toInt(product->pcoins));
    // commitData can run again for another product, so the former coin picture goes first, or both
    // would show.
    if (coins_) coins_->dispose();
    coins_ = Assets::picture("rechargeIcon_" + std::to_string(look.picture));
    if (Node* place = part("icon_pos")) SmallCodeTools::setDisplayObjectInSame(*place, *coins_);
    content().add(coins_);
    showPart("hot_icon", look.hot);
    // Added again to lie over the coin picture that has just been put in.
    if (Node* hot = part("hot_icon")) content().add(hot);
}

void PaymentItemRender::buy() {
    // A copy, of which order keeps only the id: the renderer may show another product or be gone
    // when the question is answered. For the same reason that answer belongs to PaymentManager,
    // not to this item.
    const auto product = data().as<ProductInfo>();
    auto order = [id = product.id] { PaymentManager::instance().makePayment(id); };
    if (PaymentInfoIdDlg::currentChance() != PaymentManager::ZINGMOBILE) return order();
    const std::string line(28, '-');
    Notifier::instance().question(product.pcoins + LangManager::t("coinName") + "\n" + thousands(product.pamount) +
                                      "K " + LangManager::t("moneyName") + "\n" + line + "\n" +
                                      LangManager::t("zingMobileconfirm"),
                                  {&PaymentManager::instance(), order});
}

}  // namespace solvane
