/*
 * Finds items of the bag by id and keeps two balance texts up to date.
 */
#include "game/items/controls.h"

#include "game/data/accountdata.h"

namespace solvane {

GoodsList::Item itemInBag(int onlyID) {
    const GoodsList::Item found = GoodsList::instance().getGoodsByOnlyID(onlyID);
    // An item with id 0 means not found; callers get null instead.
    return found->onlyID != 0 ? found : nullptr;
}

void followBalances(const Parts& view, const std::string& gold, const std::string& paidCoins) {
    auto show = [&view, gold, paidCoins] {
        view.setText(gold, std::to_string(AccountData::instance().gameGold()));
        view.setText(paidCoins, std::to_string(AccountData::instance().kestuCoin()));
    };
    show();
    // The signal tells only of later changes, hence the first show() above.
    AccountData::instance().updateSignal.add(&view.content(), show);
}

}  // namespace solvane
