// What members do in their union: the board, worship, donations and level-ups.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/shopdatalist.h"
#include "game/data/viptable.h"
#include "game/shell/systime.h"
#include "platform/base/text.h"
#include "servers/answers.h"
#include "unions.h"

namespace solvane::standin {

namespace {

constexpr int messagesADay = 5;
constexpr std::size_t mostMessages = 30;
constexpr int worshipsADay = 3, levelsAbove = 5;
constexpr int forWorshipping = 20, forBeingWorshipped = 10;  // contribution

int vipWorships(const Account& account) { return VipTable::amount(VipTable::UNION_WORSHIP, account.vipLevel); }

// Adds to what the account owns and tells the client only the gain, not the new total.
Value granted(Account& account, int contribution) {
    account.contribution += contribution;
    return {{"ret", 0}, {"addedDevote", contribution}};
}

}  // namespace

// ---- the board

Value UnionRules::getMessages(Union& own, Account&, const Value&) {
    Value messages = Value::array();
    for (const Union::Note& note : own.board) {
        messages.push_back({{"title", note.title},
                            {"content", note.text},
                            {"mrolename", note.author},
                            {"addtime", AnalysisPHPTimeData::getDataString("-", note.time)}});
    }
    return listed(messages);
}

Value UnionRules::leaveMessage(Union& own, Account& author, const Value& param) {
    constexpr int tooMany = 102;
    const std::string title = firstCharacters(asText(member(param, "title")), UnionBoard::longestTitle);
    const std::string text = firstCharacters(asText(member(param, "content")), UnionBoard::longestText);
    // Tested after the cut and before the count, so a refused message doesn't use up one of the
    // day's five.
    if (title.empty() || text.empty()) return refusal();
    int& written = today_.of(author).messages;
    if (written >= messagesADay) return code(tooMany);
    ++written;
    // The newest note goes to the front, so pop_back drops the oldest once there are 31. Text
    // stands before title here; both are strings, and swapping them would still compile.
    own.board.insert(own.board.begin(), {world.now(), text, title, author.babyName});
    if (own.board.size() > mostMessages) own.board.pop_back();
    return done();
}

// ---- worship; the extra ones of a VIP are spent first

Value UnionRules::getWorship(Union&, Account& account, const Value&) {
    // With 2 extra and 1 spent, 4 are left, 1 of them extra; with 4 spent, 1 is left and none is
    // extra. The limits at 0 also cover a spent count that is higher than the allowance.
    const int spent = today_.of(account).worships, extra = vipWorships(account);
    return {{"ret", 0},
            {"oddtimes", std::max(0, worshipsADay + extra - spent)},
            {"extratimes", std::max(0, extra - spent)},
            {"worshiped", worshippers_.of(account)}};
}

Value UnionRules::worship(Union& own, Account& account, const Value& mid) {
    const Account* elder = world.find(asInt(mid));
    int& spent = today_.of(account).worships;
    // Position 0 means that the elder isn't in this union. The gap of five levels also keeps
    // members from worshipping themselves.
    if (!elder || own.positionOf(*elder) == 0 || elder->level() < account.level() + levelsAbove) return refusal();
    if (spent >= worshipsADay + vipWorships(account)) return refusal();
    ++spent;
    // A robot gets no entry, but the worshipper is granted the 20 all the same.
    if (!elder->robot) worshippers_.of(*elder).push_back(account.mid);
    return granted(account, forWorshipping);
}

Value UnionRules::receiveGifts(Union&, Account& account, const Value&) {
    // The list is emptied as it is counted, so each worship pays once: three entries give 30, and
    // a second call right after is refused.
    const auto gifts = static_cast<int>(std::exchange(worshippers_.of(account), {}).size());
    return gifts == 0 ? refusal() : granted(account, gifts * forBeingWorshipped);
}

// ---- store and fund

bool UnionRules::storeSells(const Account& account, int typeID, int frameID) {
    const Union* own = unionOf(account);
    // Tiers add up: a store of level 3 sells the goods of tiers 3, 2 and 1. At level 0, or without
    // a union, nothing is sold.
    for (int tier = own ? own->storeLevel : 0; tier > 0; --tier) {
        for (const UnionShopData& row : ShopDataList::instance().getUnionGoodsByLevel(tier)) {
            if (row.typeID == typeID && row.frameID == frameID) return true;
        }
    }
    return false;
}

Value UnionRules::donate(Union& own, Account& account, const Value& param) {
    enum { coinsToSelf = 0, selfToUnion = 2 };
    const int amount = asInt(entry(param, 0)), kind = asInt(entry(param, 1));
    Cost cost;
    (kind == coinsToSelf ? cost.kestuCoin : cost.contribute) = amount;
    // Paying comes last in the condition, so a refused request costs nothing. A kind other than 0
    // or 2 has been entered as contribution above, but is turned away before it is charged.
    if (amount <= 0 || (kind != coinsToSelf && kind != selfToUnion) || !world.pay(account, cost)) return refusal();
    if (kind == coinsToSelf) {
        // Coins turn into the member's own contribution one for one. The fund grows only by the
        // other kind, and only that is recorded in the union.
        account.contribution += amount;
    } else {
        own.addToFund(amount);
        record(own, words("donated", {account.babyName, std::to_string(amount)}));
    }
    return {{"ret", 0}, {"cinfo", {{"cdevote", own.fund}}}, {"minfo", {{"mdevote", account.contribution}}}};
}

Value UnionRules::raise(Union& own, Account& officer, const Value& building) {
    struct Ladder {
        const UnionLevels& levels;
        int& level;
        News news;
    };
    // Each ladder refers to the level inside the union itself, so raising it through the binding
    // below changes the union, although the map is const.
    const std::map<int, Ladder> ladders = {{0, {UnionLevels::hall(), own.level, unionRaised}},
                                           {2, {UnionLevels::store(), own.storeLevel, storeRaised}},
                                           {3, {UnionLevels::warehouse(), own.warehouseLevel, warehouseRaised}}};
    if (!ladders.contains(asInt(building))) return refusal();
    const auto& [levels, level, news] = ladders.at(asInt(building));
    // Price and needed union level are looked up by the level that is being left, so level 2 to 3
    // costs price(2).
    if (level >= levels.highest() || own.level < levels.neededUnionLevel(level) || own.fund < levels.price(level)) {
        return refusal();
    }
    // Paid before the level goes up; afterwards price(level) would be that of the next step.
    own.fund -= levels.price(level);
    ++level;
    announce(own, news, {officer.babyName, std::to_string(level)});
    if (news == storeRaised) world.did(officer, {Deed::unionStoreRaised});
    return {{"ret", 0}, {"clevel", level}};
}

}  // namespace solvane::standin
