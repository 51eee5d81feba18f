// What other features need of goods.
//
//     add(make<GoodsDetailView>(boxOf(part("prize")), prize))->addEvent();               // an icon that opens its tip
//     showItemTip(*this, *item, {TipButton::like(*rentBtn, {this, &Dlg::rent})});  // a tip with a button of one's own
//     ShopManager::instance().showBuyDlgByTypeID(36, 1071, {this, &Dlg::bought});  // the buy dialog
//     GoodsActions::instance().useProp(GoodsActions::energyPotion());              // with all its checks and words
//     list->setRows<BackpackItemRenderer>();                                       // the bag's tiles
//
// Replies change bag and balances by themselves. Who shows them listens to GoodsList::changed and
// AccountData::updateSignal.
#pragma once
#include "game/items/backpack/bagtiles.h"
#include "game/items/backpack/goodsactions.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/tips/goodsviews.h"
#include "game/items/tips/itemtip.h"
