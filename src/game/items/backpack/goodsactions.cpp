/*
 * Turns each wish of the player into a request to the game server and the answer into a tip, a
 * mission report or word to the rooms. Each path first goes through checks that need no server,
 * then isBusy, which looks up the item's entry in requests_; the same entry makes the handler for
 * the answer. Handing in mission goods goes through handingIn_ instead, which awaits one piece at
 * a time. Taking off also reads putOn_, filled when something is put on, and isToldEarly_ links a
 * tellRooms made too soon to the next answer about clothes.
 */
#include "game/items/backpack/goodsactions.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "game/data/playerdatalist.h"
#include "game/data/usablegoods.h"
#include "game/data/weddinggoods.h"
#include "game/gateway/wallet.h"
#include "game/items/controls.h"
#include "game/items/shop/shopmanager.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/doors.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

void say(const std::string& text) { TextTip::instance().show(text); }
void sayKey(std::string_view key) { TextTip::instance().showByLang(key); }

// Gender 0 fits everyone. Otherwise the item counts one higher than the player: babySex 0 wears
// gender 1, babySex 1 wears gender 2.
bool fitsAnt(const GoodsData& item) { return item.gender == 0 || item.gender == selfData().babySex + 1; }

// missingLevel gives an empty text when the level is enough. A refusal is told here already, so
// callers just stop.
bool checkLevel(const GoodsData& item) {
    const std::string missing = missingLevel(item);
    if (!missing.empty()) say(missing);
    return missing.empty();
}

// What a pack has held grows out of the middle of the stage.
void showContents(const std::vector<GoodsRecord>& goods) {
    // Pictures are 200 wide but 150 apart, so neighbours overlap by 50. Three goods make a plate
    // of 200 + 150 * 2 = 500. The list must not be empty, because size() - 1 would wrap round;
    // showGain sees to that.
    constexpr double size = 200, step = 150;
    auto* row = Display::game().stage().add(make<Group>());
    row->name = "packContents";
    row->setTouchable(false);
    const double width = size + step * static_cast<double>(goods.size() - 1);
    auto* plate = row->add(make<NineSlice>(Assets::sAsset().texture("goodsSlot0"), Rect{24, 24, 48, 48}));
    setBox(*plate, {-width / 2, -size / 2, width, size});
    double x = -width / 2;
    for (const GoodsRecord& record : goods) {
        auto picture = Assets::sAsset().getGoodsImageByRect(record.typeID, record.frameID, {x, -size / 2, size, size});
        if (picture) row->add(picture);
        // An item without a picture still takes its step, which leaves a gap and keeps the others
        // in their places.
        x += step;
    }
    // The row is laid out from -width / 2 to width / 2 round its own origin. That is why scaling
    // from 0 makes it grow evenly to both sides.
    row->setPosition(stageWidth / 2, stageHeight / 2);
    row->setScale(0);
    tween(row, 1, ease::outBack).to(Prop::scale, 1).onComplete(row, &Node::dispose);
}

void showGain(const fromGame::UseGoods& reply) {
    // Only the first gain found is told: goods before gold, gold before energy. With none of them
    // the player just hears that it worked.
    if (!reply.prop.empty()) return showContents(reply.prop);
    if (reply.gameGold > 0) {
        return say(LangManager::t("gain") + LangManager::t("gold") + ":" + std::to_string(reply.gameGold));
    }
    if (reply.energy <= 0) return sayKey("useOk");
    say(LangManager::t("updateEnergy", {reply.energy}));
    // Reached only after a gain of energy, so the copy server hears of no other kind of use.
    if (CopyServer::instance().isConnect()) CopyServer::instance().sendPlayerUseEnergy();
}

}  // namespace

bool GoodsActions::isUsable(const ShopData& item) {
    return item.typeID == UsableGoods::levelPack || item.typeID == UsableGoods::goldBag ||
           item.typeID == UsableGoods::pack || item.typeID == UsableGoods::potion;
}

bool GoodsActions::isSaleable(const GoodsData& item) { return !GoodsData::isRentFromOther(item.onlyID); }

bool GoodsActions::isWearable(const GoodsData& item) {
    return item.isEquipment && !item.isExpired() && fitsAnt(item) && missingLevel(item).empty();
}

GoodsActions::Item GoodsActions::energyPotion() {
    // The order is the order of preference: a later frame is looked for only when the player has
    // none of the earlier ones.
    for (int frame : {1021, 1011, 1031}) {
        if (Item found = GoodsList::instance().getGoodsById(UsableGoods::potion, frame)) return found;
    }
    return nullptr;
}

void GoodsActions::tellRooms() {
    // The copy server is told only while the team room is on screen, the battle server whenever it
    // is connected.
    if (CopyServer::instance().isConnect() && Navigator::instance().activeId() == "TEAMROOM") {
        CopyServer::instance().changeClothes();
    }
    if (BattleServer::instance().isConnect()) BattleServer::instance().changeCloths();
    GoodsActions& self = instance();
    // Any running request counts here, not only one about clothes. The flag makes the next answer
    // in setWorn tell the room again.
    self.isToldEarly_ = std::ranges::any_of(self.requests_, [](const auto& each) { return each.second.running(); });
}

void GoodsActions::tellRoomOfChange() {
    if (Navigator::instance().activeId().ends_with("ROOM")) tellRooms();  // "BTROOM", "TEAMROOM"
}

void GoodsActions::updatePlayerEnergy() {
    GameServer& server = GameServer::instance();
    server.sentMsgToGetEnergy(
        {&server, [](const fromGame::Energy& reply) {
             // The handler passed here does no more than write the answer to the log as JSON.
             const Value told = {{"userId", reply.uid}, {"type", reply.type}, {"energy", reply.energy}};
             Application::log("PlayerEnergy", writeJson(told));
         }});
}

// ---- one request an item

// Potions share one: whether the next is of use is known when the last has been drunk.
Request& GoodsActions::requestFor(const GoodsData& item) {
    // Zero stands for no item elsewhere, as in itemInBag, so the shared key of the potions does
    // not meet that of a real item.
    constexpr int anyPotion = 0;
    const int key = item.typeID == UsableGoods::potion ? anyPotion : item.onlyID;
    // try_emplace makes the request at the first question and later returns the same one.
    // References into a std::map stay valid while other items are added.
    return requests_.try_emplace(key, "goodsNoAnswer", false).first->second;
}

// More than a question: it shows a tip when the item is waiting. Ask it only for something the
// player has just tried to do.
bool GoodsActions::isBusy(const GoodsData& item) {
    const bool isRunning = requestFor(item).running();
    if (isRunning) sayKey("goodsNoAnswer");
    return isRunning;
}

// ---- wearing

void GoodsActions::takeOn(const Item& item) {
    // These cases end without a word, except for a busy item, of which isBusy tells. Wrong gender
    // and missing level are explained below.
    if (!item || !item->isEquipment || item->isExpired() || isBusy(*item)) return;
    if (!fitsAnt(*item)) return sayKey("sexerror");
    if (checkLevel(*item)) setWorn(*item, true);
}

void GoodsActions::takeOff(const Item& item) {
    if (!item || item->place != 1 || isBusy(*item)) return;
    // Say item 7 is worn and item 9 of the same category has been asked for but not answered:
    // taking off 7 has to wait for 9. A category without an entry reads as 0.
    const Item next = itemInBag(putOn_[item->typeID]);  // it would be taken off instead
    if (!next || !isBusy(*next)) setWorn(*item, false);
}

void GoodsActions::setWorn(const GoodsData& item, bool wear) {
    // Noted before the answer is there, because takeOff needs to know of the change while it is
    // still on its way.
    if (wear) putOn_[item.typeID] = item.onlyID;
    auto answered = [this, wear](const fromGame::WearGoods& reply) {
        // Comes before the result is looked at, so a refusal also brings the room up to date. The
        // flag is cleared first, since tellRooms may set it again for requests that still run.
        if (std::exchange(isToldEarly_, false)) tellRoomOfChange();
        // A result of 0 is not enough: the answer must name an item after putting on and none
        // after taking off. Wearing with onlyID 0 in the answer counts as failed.
        if (reply.result != 0 || (reply.onlyID != 0) != wear) return sayKey(wear ? "equipFail" : "optFail");
        if (!wear) return;
        sayKey("equipOK");
        MissionReport& missions = MissionReport::instance();
        missions.report(MissionReport::anyItemWorn, 1);
        missions.report(MissionReport::itemWorn, reply.goods.typeID, reply.goods.frameID, 1);
    };
    GameServer::instance().setMemBody(std::string(item.getPosName()), wear, item.onlyID,
                                      requestFor(item).begin<fromGame::WearGoods>({this, answered}));
}

// ---- using and selling

void GoodsActions::useProp(const Item& item, Callback<> used) {
    // The level comes last, so its tip appears only for an item that could otherwise be used now.
    if (!item || !isUsable(*item) || isBusy(*item) || !checkLevel(*item)) return;
    if (item->typeID == UsableGoods::potion && selfData().energy >= UsableGoods::mostEnergy)
        return sayKey("energyIsFull");
    if (item->typeID == UsableGoods::pack &&
        (item->frameID == WeddingGoods::proposalProp || item->frameID == WeddingGoods::divorceProp)) {
        // Only a dialog opens on this path: no request begins and `used` is not called.
        if (Screen* screen = Navigator::instance().activeScreen()) openDialog("weddingProp", *screen, item->frameID);
        return;
    }
    // Contents, mission report and `used` all depend on flag 1. After a refusal the caller hears
    // nothing, only the player does.
    auto answered = [item, used](const fromGame::UseGoods& reply) {
        if (reply.flag != 1) return sayKey("useFail");
        showGain(reply);
        MissionReport::instance().report(MissionReport::itemUsed, item->typeID, item->frameID);
        used();
    };
    GameServer::instance().useGoods(item->onlyID, requestFor(*item).begin<fromGame::UseGoods>({this, answered}));
}

void GoodsActions::useMissionGoods(int typeID, int frameID, Callback<> used) {
    const Item item = GoodsList::instance().getGoodsById(typeID, frameID);
    // used_ has room for one callback. A second piece is turned away while the first is awaited,
    // or the first caller would lose its answer.
    if (!item || handingIn_.isAwaited() || isBusy(*item)) return;
    auto answered = [this](const fromGame::UseGoods& reply) {
        if (reply.flag != 1) sayKey("useFail");
        handingIn_.answered(reply.flag == 1);
    };
    handingIn_.pay(
        [typeID, frameID] { return GoodsList::instance().getGoodsNumInMission(typeID, frameID); },
        [&] {
            used_ = std::move(used);
            GameServer::instance().useGoods(item->onlyID, handingIn_.reply<fromGame::UseGoods>({this, answered}));
        });
}

void GoodsActions::sale(const Item& item) {
    if (!item || !isSaleable(*item) || isBusy(*item)) return;
    // The amount in the tip is the one the server reports, not a price worked out here.
    auto answered = [](const fromGame::SellGoods& reply) {
        if (!reply.sold) return sayKey("optFail");
        say(LangManager::t("sellOK") + std::to_string(reply.money) + LangManager::t("gold"));
    };
    GameServer::instance().sellGoods(item->onlyID, 1, requestFor(*item).begin<fromGame::SellGoods>({this, answered}));
}

// ---- renewing

void GoodsActions::renew(const Item& item) {
    if (!item || !item->isExpired() || isBusy(*item)) return;
    // Gold is preferred whenever the item has an offer in it. Paid coins are the second choice,
    // and without an offer in either the renewal ends before the question.
    const int currency = offerOf(*item, Currency::gold) ? Currency::gold : Currency::paidCoin;
    const std::optional<Offer> offer = offerOf(*item, currency);
    if (!offer) return sayKey("renewFail");
    const std::string question = LangManager::t("renewTip") + "[" + item->name + "]," + LangManager::t("renewPay") +
                                 std::to_string(offer->price) +
                                 LangManager::t(currency == Currency::gold ? "gold" : "shop_paycoin") + "?";
    // Only the id is kept while the player thinks, so that payRenewal sees the item as it is then.
    // The offer is kept whole: he pays the price he was asked about.
    Notifier::instance().question(question, {this, [this, onlyID = item->onlyID, currency, offer] {
                                                 payRenewal(itemInBag(onlyID), currency, *offer);
                                             }});
}

void GoodsActions::payRenewal(const Item& item, int currency, Offer offer) {
    if (!item || !item->isExpired()) return;  // a late answer has come while he was asked
    // The balance is looked at after he agrees, as it may have changed meanwhile. Too little gold
    // gives a tip, too few paid coins lead on to the wallet.
    if (Currency::balance(currency) < offer.price)
        return currency == Currency::gold ? sayKey("goRecharge") : Wallet::offerMore(currency);
    auto answered = [](const fromGame::Renew& reply) { sayKey(reply.ret == 0 ? "renewOK" : "renewFail"); };
    GameServer::instance().renew({{item->onlyID, currency, offer.days}},
                                 requestFor(*item).begin<fromGame::Renew>({this, answered}));
}

}  // namespace solvane
