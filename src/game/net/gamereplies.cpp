// What replies of the game server do to the models, before the callbacks hear of them.
#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/allroomdata.h"
#include "game/data/currency.h"
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/data/usablegoods.h"
#include "game/data/weddinggoods.h"
#include "game/net/gameserver.h"
#include "game/net/goodsbooks.h"
#include "game/net/messages/all.h"
#include "game/net/snapshot.h"
#include "game/net/vipmanager.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"

namespace solvane {

namespace {

using Refusals = std::vector<const char*>;
// The place in the list is the code less one, so repeated texts must stay where they are: code 4
// takes the fourth entry, "rentNoLent". Serves moving to the warehouse and withdrawing an offer.
const Refusals storageRefusals = {"rentNoAgain", "rentNoItem",  "rentNoPlace",
                                  "rentNoLent",  "rentNoAgain", "rentNoAgain"};
// Counted in the same way: code 8 is "rentNoFee".
const Refusals offerRefusals = {"rentNoAgain", "rentNoItem",   "rentNoPlace", "rentNoConsumable", "rentNoAgain",
                                "rentNoTime",  "rentNoPeriod", "rentNoFee",   "rentNoAgain",      "rentNoAgain"};
// Here code 5 has a text of its own and code 10 means "rentNoUnion"; taking out one of the equal
// entries would shift both.
const Refusals rentRefusals = {"rentNoAgain", "rentNoItem",  "rentNoPlace", "rentNoLent",  "union_storage_rent_no",
                               "rentNoAgain", "rentNoAgain", "rentNoAgain", "rentNoAgain", "rentNoUnion"};

// A refusal is told to the player, who may be in no union any more.
bool isDone(int result, const Refusals& keys) {
    // 0 is the one code of success, and leaving here also keeps the index below from becoming 0 -
    // 1.
    if (result == 0) return true;
    PendingChanges::instance().markStale(Holding::membership);
    // Codes come with either sign; one that isn't known is shown, so that it can be reported.
    std::size_t number = static_cast<std::size_t>(std::abs(static_cast<long>(result)));
    // Keeps the code as it came, sign included: -42 ends the toast with "(-42)".
    const std::string unknown = LangManager::t("rentNoAgain") + " (" + std::to_string(result) + ")";
    // Codes 3 and -3 both give number 3 and the third key; a number past the end of the list gets
    // the text with the code.
    Notifier::instance().toast(number <= keys.size() ? LangManager::t(keys[number - 1]) : unknown);
    return false;
}

// Turns the code of a place into its text. 1 and 6 have fixed keys, 2 to 5 count through the list
// of fight modes, and anything else is shown as it came.
std::string placeName(const std::string& code) {
    if (code == "1") return LangManager::t("luckTurn");
    if (code == "6") return LangManager::t("cjhd");
    // Strings compare by their characters, so "25" would lie between "2" and "5"; the test of the
    // length keeps it out, and an empty code too.
    if (code.size() != 1 || code < "2" || code > "5") return code;
    std::vector<std::string> modes = LangManager::ta("fightMode");
    std::size_t index = static_cast<std::size_t>(code[0] - '2');
    // Code "4" takes the mode at index 2. A language whose list is shorter shows the code instead.
    return index < modes.size() ? modes[index] : code;
}

// A code and its values: "2|Ann".
std::string unionNews(const std::string& text) {
    // Ordered by code, from 1 to 8. Codes 2 and 6 share a text, and both entries are needed to
    // keep the later ones in place.
    static constexpr std::array<const char*, 8> keys = {
        "upStorageInfo",           "welcomeJoinUnion", "uplevelUnionPeople", "assignUnionMember",
        "appointVicechairmanInfo", "welcomeJoinUnion", "armShopUplevelInfo", "uplevelUnionShopOK"};
    // The first piece is read straight away, so this relies on split giving at least one piece for
    // any text.
    std::vector<std::string> pieces = split(text, "|");
    // News without a known code is shown unchanged. The length is tested because "12" would
    // otherwise pass as lying between "1" and "8".
    if (pieces[0].size() != 1 || pieces[0] < "1" || pieces[0] > "8") return text;
    // All three values are read below, so "2|Ann" grows to "2", "Ann", "" and "". Longer texts
    // aren't cut.
    pieces.resize(std::max<std::size_t>(pieces.size(), 4));  // a missing value is ""
    if (pieces[0] == "1" || pieces[0] == "3" || pieces[0] == "7")
        pieces[2] = std::to_string(toInt(pieces[2]));  // a level
    // The digit less '1' is the index: code 7 gives 6, "armShopUplevelInfo". The three values are
    // passed whether or not the text uses them.
    return LangManager::t(keys[static_cast<std::size_t>(pieces[0][0] - '1')], {pieces[1], pieces[2], pieces[3]});
}

}  // namespace

// What replies do before the callbacks hear of them; false: callbacks don't.
struct GameServer::Readers {
    // Lists that arrive in batches and the state of the login are kept in the server, as the
    // readers themselves hold nothing between replies.
    GameServer& server;

    // Adds a batch to a list that comes in several. A server that never ends the list is given up.
    template <class Row>
    bool gather(std::vector<Row>& list, const std::vector<Row>& batch) const {
        constexpr std::size_t mostRows = 50000;
        list.insert(list.end(), batch.begin(), batch.end());
        // Counted after the batch is added: exactly 50000 rows pass, one more ends it.
        if (list.size() <= mostRows) return true;
        // Emptied so that the rows of the broken list don't stand at the head of the next one. The
        // false below makes the calling reader stop as well.
        list = {};
        server.giveUp("netError");
        return false;
    }

    // ---- Login

    bool loginSuccessful(fromGame::LoginDone& reply) const {
        logLine(LogLevel::info, "ProcessCmd", "Server 登录成功");
        // A login that succeeds ends the row of failures, so the next loss is counted from zero.
        server.failures_ = 0;
        // What was pushed meanwhile is lost.
        if (std::exchange(server.wasKnown_, true)) PendingChanges::instance().markStale(Holding::all);
        // Seconds go out as minutes: 600 are told as 10.
        server.online.dispatch(reply.onlineSeconds / 60);
        server.heartbeat();
        // Callbacks for this message aren't called; what the login brings is spread by the calls
        // above.
        return false;
    }

    // Gives the server up, as onServerBusy does with another text, and lets no callback hear of
    // it.
    bool loginRepeat(fromGame::LoginRepeat&) const {
        server.giveUp("changePassword");
        return false;
    }

    bool onServerBusy(fromGame::ServerBusy&) const {
        server.giveUp("serverBusy");
        return false;
    }

    // ---- Servers, exchange

    void getServerList(fromGame::ServerList& reply) const {
        // Built for the log alone; the models get the list itself at the end.
        Value rows = Value::array();
        for (const ServerData& row : reply.servers)
            rows.push_back({row.serverID, row.svtype, row.ip, row.port, row.startRoomId, row.endRoomId});
        logLine(LogLevel::info, "获取服务器ip", writeJson(rows));
        AllRoomData::instance().addRoomInServer(reply.servers);
    }

    void onExchangeResponse(fromGame::Exchange& reply, const toGame::Exchange& asked) const {
        // Here 0 is the refusal, the reverse of toBuy and setMemBody. The request goes along to
        // the booking because it says what was exchanged.
        if (reply.ret != 0) bookExchange(asked, reply);
    }

    void onEnergy(fromGame::Energy& reply, const Snapshot<toGame::Energy, Holding::energy>& asked) const {
        // An answer whose snapshot no longer holds leaves the energy alone, so that an older value
        // can't replace a newer one. The callbacks hear it nevertheless.
        if (asked.isTrue()) selfData().setEnergy(reply.energy);
    }

    void consumeEnergy(fromGame::ConsumeEnergy& reply, const toGame::ConsumeEnergy&) const {
        // This answers the deed itself and brings the energy after it, so no test of a snapshot is
        // needed.
        selfData().setEnergy(reply.energy);
    }

    void onVipLevel(fromGame::VipLevel& reply) const {
        // The message names a player and may speak of another one, whose level must not land in
        // the own data.
        if (reply.who == selfData().uid) selfData().vipLevel = reply.level;
    }

    void onVipView(fromGame::VipView& reply) const { selfData().vipLevel = reply.vipLevel; }

    void onAutoFightTimes(fromGame::AutoFightTimes& reply,
                          const Snapshot<toGame::AutoFightTimes, Holding::vip>& asked) const {
        // The count for today is replaced only while the snapshot holds, as with the energy above.
        if (asked.isTrue()) VipManager::instance().vipPowerData.autoFightTime = reply.todayCount;
    }

    void onUseAutoFight(fromGame::UseAutoFight& reply, const toGame::UseAutoFight&) const {
        // A refusal leaves the count in hand; otherwise the reply brings the new one, and nothing
        // is added up here.
        if (!reply.isRefused()) VipManager::instance().vipPowerData.autoFightTime = reply.todayCount;
    }

    // ---- Goods

    bool getAllGoods(fromGame::AllGoods& reply) const {
        // Any other status is dropped before it can touch the rows gathered so far.
        if (reply.status != fromGame::AllGoods::more && reply.status != fromGame::AllGoods::last) return false;
        if (!gather(server.goods_, reply.list)) return false;
        // Sent for each batch, the last included, so that listeners can follow the progress before
        // the list is whole.
        server.goodsPart.dispatch();
        if (reply.status == fromGame::AllGoods::more) return false;
        // The callbacks get a single reply with all rows: batches of 200, 200 and 50 arrive as
        // 450. Taking the rows out leaves goods_ empty for the next list.
        reply.list = std::exchange(server.goods_, {});
        return true;
    }

    void toBuy(fromGame::Buy& reply, const toGame::Buy& asked) const {
        // The first item decides for the whole purchase; the test for an empty list has to come
        // before it is read.
        const bool isByContribution = !asked.props.empty() && asked.props[0].currency == Currency::contribution;
        if (reply.ret == 0) bookPurchase(asked, reply);
        // A refused purchase for contribution suggests that the contribution known here is out of
        // date, so what belongs to the union is marked stale. Refusals in other currencies mark
        // nothing.
        if (reply.ret != 0 && isByContribution) PendingChanges::instance().markStale(Holding::membership);
    }

    void onDelGoods(fromGame::SellGoods& reply, const toGame::SellGoods& asked) const {
        // The result isn't tested here, so bookSale gets refused sales too. What it returns is
        // kept in the reply for the callbacks.
        reply.sold = bookSale(asked, reply);
    }

    void setMemBody(fromGame::WearGoods& reply, const toGame::WearGoods& asked) const {
        if (reply.result == 0) bookWearing(asked, reply);
    }

    void onRenew(fromGame::Renew& reply, const toGame::Renew&) const {
        if (reply.ret == 0) bookRenewal(reply);
    }

    void onStrenthen(fromGame::Strengthen& reply, const toGame::Strengthen& asked) const {
        // 1 is success here and in the synthesis and addition below, while wearing and renewing
        // use 0.
        if (reply.flag == 1) bookStrengthening(asked, reply);
    }

    // The reply doesn't tell the experience, which moves with the level.
    void onTransfer(fromGame::Transfer& reply, const GoodsClaim<toGame::Transfer>& asked) const {
        // Looks the item up without a test, so both items of the transfer have to be in the list
        // still.
        const auto hasSome = [](int item) { return GoodsList::instance().getGoodsByOnlyID(item)->strengthenExp > 0; };
        // Stands before the booking so that the experience is read as it was before the transfer.
        // If neither item has any, none can have moved and there is nothing to confirm.
        if (reply.done() && (hasSome(asked.fromOnlyID) || hasSome(asked.toOnlyID))) asked.confirm();
        if (reply.flag > 0) bookTransfer(asked, reply);
    }

    void onSynthesis(fromGame::Synthesis& reply, const toGame::Synthesis& asked) const {
        if (reply.reply == 1) bookSynthesis(asked, reply);
    }

    void onAddition(fromGame::Addition& reply, const toGame::Addition& asked) const {
        if (reply.reply == 1) bookAddition(asked, reply);
    }

    bool onUseGoods(fromGame::UseGoods& reply, const toGame::UseGoods&) const {
        // A refused use changes nothing, but the callbacks must hear of it, hence true.
        if (reply.flag != 1) return true;
        GoodsList& goods = GoodsList::instance();
        PlayerData& self = selfData();
        // The reply names the item but not its kind, which is looked up while the item is still in
        // the list.
        int kind = goods.getGoodsByOnlyID(reply.onlyID)->typeID;
        fromGame::GoldUsed gold;
        fromGame::PackUsed items;
        // The rest of the reply is laid out by kind and is read completely before anything is
        // booked. If it is damaged, gold, goods and the used item stay as they were, and false
        // keeps the callbacks out.
        if ((kind == UsableGoods::goldBag && !readBody(reply.rest, gold)) ||
            ((kind == UsableGoods::levelPack || kind == UsableGoods::pack) && !readBody(reply.rest, items))) {
            logLine(LogLevel::error, "GameServer", "damaged reply about a used item");
            return false;
        }
        if (kind == UsableGoods::goldBag) {
            reply.gameGold = gold.gameGold;
            AccountData::instance().setGameGold(AccountData::instance().gameGold() + gold.gameGold);
        } else if (kind == UsableGoods::potion) {
            // The value is the new total and not a gain. With a limit of 100, 80 in hand and a
            // value of 130, the gain is 100 - 80 = 20, and the energy becomes 100. The reply keeps
            // the gain for the callbacks.
            reply.energy = std::min(reply.value, UsableGoods::mostEnergy) - self.energy;
            self.setEnergy(self.energy + reply.energy);
        }
        // For kinds other than packs the list is still as it was made, without goods. It has to be
        // booked before the next line moves it into the reply.
        goods.addGoodsByAry(items.prop);
        reply.prop = std::move(items.prop);
        // The used item goes last, once all that it brings is booked.
        goods.removeGoodsByOnlyID(reply.onlyID);
        return true;
    }

    void addGood(fromGame::GoodsAdded& reply) const { std::ranges::for_each(reply.list, bookNews); }

    // An item on offer is told when somebody rents it, for a price that only the server knows.
    void updateBagItems(fromGame::BagUpdate& reply) const {
        constexpr int onOffer = 5;
        for (const GoodsRecord& item : reply.list) {
            // Items on offer are kept from bookNews; all others are booked one by one, so a single
            // message may do both.
            if (item.position == onOffer) {
                PendingChanges::instance().markStale(Holding::membership);
            } else {
                bookNews(item);
            }
        }
    }

    void onVipReward(fromGame::VipGifts& reply, const GoodsClaim<toGame::VipGifts>& asked) const {
        // Any flag but 0 is success. The reply isn't used to book the gifts; the claim made with
        // the request is confirmed instead.
        if (reply.flag != 0) asked.confirm();
    }

    // ---- Warehouse and rental

    void onHandleUnionTostorageDone(fromGame::MoveToStorage& reply, const toGame::MoveToStorage&) const {
        // The pattern of all four handlers here: isDone tells a refusal and marks the union data
        // stale, and the booking runs after success alone.
        if (isDone(reply.result, storageRefusals)) bookStorage(reply);
    }

    void onHandleUnionTorentalStorageDone(fromGame::OfferForRent& reply, const toGame::OfferForRent& asked) const {
        // The booking gets the request as well, as rentals do, while moving and withdrawing are
        // booked from the reply alone.
        if (isDone(reply.result, offerRefusals)) bookOffer(asked, reply);
    }

    void onHandleFromeUnionToMyStorageDone(fromGame::WithdrawOffer& reply, const toGame::WithdrawOffer&) const {
        if (isDone(reply.result, storageRefusals)) bookWithdrawal(reply);
    }

    void onHandleUnionRentGoodsDone(fromGame::RentGoods& reply, const toGame::RentGoods& asked) const {
        if (isDone(reply.result, rentRefusals)) bookRental(asked, reply);
    }

    void onUnionAllRentGoods(fromGame::RentList& reply) const {
        GoodsList& goods = GoodsList::instance();
        // The order matters: lookForReturned compares the warehouse with the offers, so the new
        // ones must be in before it, and listeners are told when both are done.
        goods.addUnionRentalGoodsByArr(reply.offers);
        lookForReturned();
        for (const int changed : {0, 1}) goods.rentalSiganl.dispatch(changed);
    }

    // Not every server tells the owner that a rental is over: then what was lent is only missing among the offers. The
    // goods are asked for once: a server may also leave out what is still lent.
    void lookForReturned() const {
        const GoodsList::Items& offers = GoodsList::instance().myRentalList;
        std::vector<int> missing;
        for (const GoodsList::Item& item : GoodsList::instance().storageList()) {
            // Counts as missing what is marked as lent in the warehouse but stands in none of the
            // own offers.
            if (item->rentStatus == 1 && std::ranges::find(offers, item->onlyID, &GoodsData::onlyID) == offers.end())
                missing.push_back(item->onlyID);
        }
        // With 11 and 12 lent and only 11 among the offers, 12 is missing and the goods are marked
        // stale. The same result next time marks nothing; if 15 is missing too, they are marked
        // again.
        if (!missing.empty() && missing != server.missingOffers_) PendingChanges::instance().markStale(Holding::goods);
        // Kept even when empty, so that an item which turns up and goes missing again later is
        // asked for again.
        server.missingOffers_ = std::move(missing);
    }

    // During a fight the ant keeps what it wears; the end of the fight takes it away.
    void onDelOvertimeRentalGoods(fromGame::RentalExpired& reply) const {
        // Noted first in either case, because the removal below works through this list. In a
        // fight the item waits in it.
        GoodsList::instance()._rentalGoodsOvertime.push_back(reply.onlyID);
        if (!selfData().inFight()) GoodsList::instance().removeOvertimeRentalEquip();
    }

    // The list replaces the one before; nothing is merged.
    void getBagItemRentStatus(fromGame::RentedItems& reply) const { GoodsList::instance().rentArr = reply.onlyIDs; }

    void nobodyRentAndBacktoMystor(fromGame::NobodyRented& reply) const {
        GoodsList::instance().nobodyRentBacktoMystore(reply.owner, reply.onlyID);
    }

    // ---- Chat

    void getLoudSpeakerFromServer(fromGame::SystemMessage& reply) const {
        // Messages that speak of no item leave this empty, and then neither the ids nor the name
        // is touched.
        if (!reply.item.empty()) {
            std::vector<std::string> pieces = split(reply.item, "|");
            // Makes sure of a second piece, so that a text without "|" can be read below as well.
            pieces.resize(std::max<std::size_t>(pieces.size(), 2));
            reply.typeID = toInt(pieces[0]);
            reply.frameID = toInt(pieces[1]);
            // Needs both ids from the lines above, as the name depends on the pair.
            reply.propName = ShopDataList::instance().getSingleData(reply.typeID, reply.frameID)->name;
        }
        if (reply.type == 1) reply.place = placeName(reply.place);
        // Type 7 is news of the union: the text is made readable for the callbacks, and the server
        // object is told that something has changed there.
        if (reply.type == 7) {
            reply.str = unionNews(reply.str);
            server.hearOfUnion();
        }
    }

    bool onFriendList(fromGame::OnlinePlayers& reply) const {
        // Batches are only gathered; callbacks wait for the end of the list, hence the false
        // below.
        if (!gather(server.players_, reply.players)) return false;
        // An empty batch is the whole answer when nobody is online.
        if (reply.players.empty()) {
            fromGame::OnlinePlayersEnd all;
            // Copied and not taken out, so that an end which still comes finds the list in place.
            all.friendsArr = server.players_;
            server.recv.callUserFun(all);
        }
        return false;
    }

    void onFriendListOver(fromGame::OnlinePlayersEnd& reply) const {
        // Puts the gathered players into the reply for the callbacks and leaves the store empty
        // for the next question.
        reply.friendsArr = std::exchange(server.players_, {});
    }

    // Each batch is told at once, with those before it: not every server ends the list.
    bool onCandidates(fromGame::PlayersWithoutUnion& reply) const {
        if (!gather(server.candidates_, reply.players)) return false;
        // A copy, since later batches add to the same list: after two batches of 30 the callbacks
        // have heard 30 and then 60 players. They should replace what they show, not append.
        reply.players = server.candidates_;
        return true;
    }

    // The end alone is the answer when there is nobody.
    void onCandidatesOver(fromGame::PlayersWithoutUnionEnd&) const {
        // The list is emptied in both cases. If batches came before, the callbacks know them
        // already; if none did, they get an empty answer and needn't go on waiting.
        if (std::exchange(server.candidates_, {}).empty()) server.recv.callUserFun(fromGame::PlayersWithoutUnion{});
    }

    // ---- Mail and weddings

    void onSendMailDone(fromGame::SendMail& reply, const toGame::SendMail& asked) const {
        // The index is the result, but the numbers in the keys skip 1: result 1 tells
        // "sendMailTipError_2" and result 3 "sendMailTipError_4".
        constexpr const char* told[] = {"sendMailTipError_0", "sendMailTipError_2", "sendMailTipError_3",
                                        "sendMailTipError_4"};
        if (reply.result == 0) {
            // The attached goods leave the list and the postage is taken off only now that the
            // mail is accepted; a refused one costs nothing.
            for (int unit : asked.goods) GoodsList::instance().removeGoodsByOnlyID(unit);
            AccountData::instance().setGameGold(AccountData::instance().gameGold() - toGame::SendMail::postage);
        }
        // Both ends are tested because the code comes from the server; one outside 0 to 3 shows no
        // toast.
        if (reply.result >= 0 && reply.result < std::ssize(told)) toastByLang(told[reply.result]);
    }

    void onGetMailFileDone(fromGame::TakeMailGoods& reply, const GoodsClaim<toGame::TakeMailGoods>& asked) const {
        // The attached goods aren't in the reply, so success confirms the claim that was made with
        // the request. A refusal just shows its toast.
        if (reply.result == 0) asked.confirm();
        toastByLang(reply.result == 0 ? "sendMailTipError_0" : "sendMailTipError_100");
    }

    void onDelMailDone(fromGame::DeleteMail& reply, const toGame::DeleteMail&) const {
        toastByLang(reply.result == 0 ? "sendMailTipError_0" : "sendMailTipError_100");
    }

    // Passes on that there is mail; the message itself isn't handed over, so listeners have to
    // fetch the mail.
    void onNewMailCome(fromGame::NewMail&) const { server.newMail.dispatch(); }

    void onPropose(fromGame::Propose& reply, const toGame::Propose& asked) const {
        // The item is used up once the proposal is really sent; with any other code the player
        // keeps it.
        if (reply.replyCode == ProposeCode::sent) GoodsList::instance().removeGoodsByOnlyID(asked.onlyID);
    }

    // Whether this player has paid for the party, or the partner, only the server knows.
    void onMarry(fromGame::Marry&, const toGame::Marry& asked) const {
        // Decided by the request alone, whatever the reply says; type 0 leaves the balances
        // unmarked.
        if (asked.type != 0) PendingChanges::instance().markStale(Holding::balances);
    }

    void onDivorce(fromGame::Divorce& reply, const toGame::Divorce& asked) const {
        // A request that was sent costs the item named in it, while a divorce by force costs
        // coins, below.
        if (reply.replyCode == DivorceCode::sent) GoodsList::instance().removeGoodsByOnlyID(asked.onlyID);
        // Both conditions are needed: without the kind, a divorce that went through in another way
        // would be charged as well.
        if (reply.replyCode == DivorceCode::divorced && asked.type == DivorceKind::byForce)
            Currency::spend(Currency::paidCoin, WeddingGoods::forcedDivorcePrice);
    }

    void onWeddingExchangeRing(fromGame::RingExchanged& reply, const toGame::ExchangeRing& asked) const {
        // 1 is success; the booking takes the request too, for what was handed in.
        if (reply.isSuccess == 1) bookRing(asked, reply);
    }
};

GameServer::GameServer() : BaseServer("GameServer") {
    // Ties the readers above to their messages. A new reader has to be added to this list, or its
    // reply reaches the callbacks without being booked.
    recv.RegisterCMDFun<GameReplies>(
        Readers{*this}, &Readers::loginSuccessful, &Readers::loginRepeat, &Readers::onServerBusy,
        &Readers::getServerList, &Readers::onExchangeResponse, &Readers::onEnergy, &Readers::consumeEnergy,
        &Readers::onVipLevel, &Readers::onVipView, &Readers::onAutoFightTimes, &Readers::onUseAutoFight,
        &Readers::getAllGoods, &Readers::toBuy, &Readers::onDelGoods, &Readers::setMemBody, &Readers::onRenew,
        &Readers::onStrenthen, &Readers::onTransfer, &Readers::onSynthesis, &Readers::onAddition, &Readers::onUseGoods,
        &Readers::addGood, &Readers::updateBagItems, &Readers::onVipReward, &Readers::onHandleUnionTostorageDone,
        &Readers::onHandleUnionTorentalStorageDone, &Readers::onHandleFromeUnionToMyStorageDone,
        &Readers::onHandleUnionRentGoodsDone, &Readers::onUnionAllRentGoods, &Readers::onDelOvertimeRentalGoods,
        &Readers::getBagItemRentStatus, &Readers::nobodyRentAndBacktoMystor, &Readers::getLoudSpeakerFromServer,
        &Readers::onFriendList, &Readers::onFriendListOver, &Readers::onCandidates, &Readers::onCandidatesOver,
        &Readers::onSendMailDone, &Readers::onGetMailFileDone, &Readers::onDelMailDone, &Readers::onNewMailCome,
        &Readers::onPropose, &Readers::onMarry, &Readers::onDivorce, &Readers::onWeddingExchangeRing);
}

}  // namespace solvane
