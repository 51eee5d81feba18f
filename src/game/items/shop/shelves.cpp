/*
 * Decides which catalogue entries the shop shows for a tab, a shelf and a currency. goods() takes
 * either the whole tab or one shelf, then drops what isn't sold for that currency. Tabs and
 * shelves are indexes into small tables here, so names() and oneShelf() have to agree on how many
 * shelves a tab has.
 */
#include "game/items/shop/shelves.h"

#include <algorithm>

#include "game/data/currency.h"
#include "game/data/forging.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"

namespace solvane {

namespace {

using Entries = ShopDataList::Entries;

int ownSex() { return selfData().babySex; }

void keepSoldFor(Entries& entries, int currency) {
    std::erase_if(entries, [&](const auto& entry) { return !entry->canBuyType(currency); });
}

Entries wholeTab(int tab) {
    constexpr int kindOfTab[] = {2, 5, 4, 3};
    const ShopDataList& catalogue = ShopDataList::instance();
    // The vip tab has no place in kindOfTab, so it must return before the lookup.
    if (tab == Shelves::vip) {
        Entries entries = catalogue.vipData();
        keepSoldFor(entries, Currency::paidCoin);  // for gold only what paid coins buy as well
        return entries;
    }
    Entries entries = catalogue.getShopDataMobile(kindOfTab[tab], ownSex());
    // Strengthening stones come first; the stable form leaves the rest in catalogue order.
    std::stable_partition(entries.begin(), entries.end(), [](const auto& entry) {
        return ItemKind{entry->typeID, entry->frameID} == Forging::strengthStone;
    });
    return entries;
}

Entries oneShelf(int tab, int shelf) {
    constexpr int clothesCodes[] = {2, 3, 6, 4}, accessoryCodes[] = {7, 16, 5};
    const ShopDataList& catalogue = ShopDataList::instance();
    if (tab == Shelves::weapons) return ShopDataList::getMagicWeapon(wholeTab(tab), shelf == 0);
    if (tab == Shelves::clothes) return catalogue.getShopData(clothesCodes[shelf], ownSex());
    if (tab == Shelves::accessories) return catalogue.getShopData(accessoryCodes[shelf], ownSex());
    switch (shelf) {
        case 0:
            return catalogue.getStoneProp(15);
        case 1:
            return catalogue.getSyntheticStone();
        case 2:
            return catalogue.getStoneProp(20);
        default:
            return catalogue.getOtherProps();
    }
}

}  // namespace

std::vector<std::string> Shelves::names(int tab) {
    constexpr std::size_t counts[] = {2, 4, 3, 4};
    if (tab == vip) return {};
    std::vector<std::string> texts = LangManager::ta("shopShelves" + std::to_string(tab));
    // The code tables of oneShelf() have no more entries than this, so a longer list of texts must
    // not add shelves.
    texts.resize(counts[tab]);
    return texts;
}

Entries Shelves::goods(int tab, int shelf, int currency) {
    // The vip tab has no shelves and has to be asked for with `all`; oneShelf() would treat it
    // like the last tab.
    Entries entries = shelf == all ? wholeTab(tab) : oneShelf(tab, shelf);
    keepSoldFor(entries, currency);
    return entries;
}

}  // namespace solvane
