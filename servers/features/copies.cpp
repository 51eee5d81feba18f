/*
 * Keeps the rules of the stages: which are open, what stars and prizes a victory brings, and what
 * a relive costs. The constructor reads the stages from a table, and the other methods look them
 * up there. A stage counts as won once it has an entry in the player's stars, so isOpen depends on
 * getMobileCopyPrize adding none for a refused request. Bosses pay in BossFightRules, which is
 * also asked before a free relive in a boss room and then carries it out.
 */
#include "copies.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "bossfights.h"
#include "game/data/shopdatalist.h"
#include "game/data/viptable.h"
#include "platform/base/numbers.h"
#include "servers/answers.h"

namespace solvane::standin {

constexpr int mostStars = 3, coinsOfARelive = 5, inBossRoom = 1;

CopyRules::CopyRules(Stage& stage) : Feature(stage) {
    for (const TableRow& row : world.table("tables/stages.tsv")) {
        stages_[toInt(row.at("stage"))] = {toInt(row.at("city")), toInt(row.at("level")), row.at("difficulty") == "2",
                                           row.at("kind") == "boss"};
    }
    onCopy(&CopyRules::reliveInNormal);
    onCopy(&CopyRules::freeReliveTimes);
    onCopy(&CopyRules::useFreeRelive);
    onMethod("GameCopys.getCopyGrade", &CopyRules::getCopyGrade);
    onMethod("GameCopys.getMobileCopyPrize", &CopyRules::getMobileCopyPrize);
}

void CopyRules::furnish(Account& account) {
    for (const auto& [id, stage] : stages_) {
        // Stages below the player's level count as won with full stars, so the road is open up to
        // those of his own level.
        if (stage.level < account.level()) stars(account)[id] = mostStars;
    }
}

void CopyRules::did(Account& account, const Deed& deed) {
    // The price of a relive rises within one stage and starts afresh with the next.
    if (deed.action == Deed::stageBegun) players_.of(account).relives = 0;
}

void CopyRules::newDay() {
    // Only the free ones come back with the day; the count that sets the price belongs to the
    // running stage.
    for (auto& [mid, player] : players_) player.freeRelivesUsed = 0;
}

// Each stage opens the next; the boss, whose number ends in 0, is the last. A road for heroes follows the normal one.
bool CopyRules::isOpen(const Account& account, int id) {
    constexpr int starsForHeroes = 20, stagesOfARoad = 10;
    const std::map<int, int>& won = stars(account);
    // Numbers with the same tens form a road. 124 needs 123, while the boss 120 comes after 129
    // and so needs 120 + 10 - 1.
    if (id % stagesOfARoad != 1) return won.contains(id % stagesOfARoad == 0 ? id + stagesOfARoad - 1 : id - 1);
    // Only the first stage of a road gets here. On a normal road it is open from the start.
    if (!stages_.at(id).isHero) return true;
    int earned = 0;
    // Adds up the road before: for 121 these are the stages from 110 to 119, boss included. Ten
    // stages give 30 stars at most, of which 20 are enough.
    for (const auto& [stage, best] : won) earned += stage / stagesOfARoad == id / stagesOfARoad - 1 ? best : 0;
    return earned >= starsForHeroes;
}

// ---- stars and prizes

Value CopyRules::getCopyGrade(Account& account, const Value&) {
    Value info = Value::object();
    for (const auto& [id, best] : stars(account)) info[std::to_string(id)] = best;
    return {{"ret", 0}, {"info", info}};
}

Value CopyRules::getMobileCopyPrize(Account& account, const Value& param) {
    const int id = asInt(member(param, "cpdtlid")), grade = asInt(member(param, "grade"));
    const auto stage = stages_.find(id);
    // Must come before the stars are touched, because the [] below makes an entry, and isOpen
    // takes any entry for a victory.
    if (stage == stages_.end() || grade < 1 || grade > mostStars) return refusal();
    int& best = stars(account)[id];
    // A worse result later doesn't lower the stars: 3 and then 2 stays 3.
    best = std::max(best, grade);
    world.did(account, {Deed::stageWon, 0, id});
    // Stars and deed are already noted here, so a boss opens what follows like any other stage.
    if (stage->second.isBoss) return done();  // has paid at the end of its fight
    world.did(account, {Deed::starsEarned, 0, id, grade});
    return pay(account, stage->second);
}

// One for each card that the winner turns: tokens, and on the hero road a piece that the exchange center improves. Now
// and then a better one takes the place of the last, if he can wear it: of the suit that the road's dialog shows. Who
// is too young for the normal road's gets stones for the forge.
std::vector<ItemCount> CopyRules::prizesOf(const Account& account, const StageFacts& stage) {
    constexpr int oneIn = 8;
    const std::string city = "city " + std::to_string(stage.city);
    // The suit begins with a space, as it is joined to the city: "city 3" and " hero piece" make
    // the key "city 3 hero piece".
    auto pieceOf = [&](const char* suit) { return world.anyOf(world.reward(city + suit).goods); };
    std::vector<ItemCount> prizes = world.reward(city + " stage").goods;
    // Goes last on purpose: a better piece replaces the last prize, so on the hero road it takes
    // the place of this piece and the tokens stay.
    if (stage.isHero) prizes.push_back(pieceOf(" piece"));
    // Only a roll of 0 goes on to the better piece.
    if (world.roll(oneIn - 1) > 0) return prizes;
    const ItemCount better = pieceOf(stage.isHero ? " hero piece" : " piece");
    const int from = ShopDataList::instance().getSingleData(better.typeID, better.frameID)->lowerlevel;
    if (from <= account.level()) {
        // back needs at least one prize, so the city's stage reward must not be empty.
        prizes.back() = better;
    } else if (!stage.isHero) {
        prizes.back() = {15, 1013, 2};
    }
    return prizes;
}

Value CopyRules::pay(Account& account, const StageFacts& stage) {
    Reward reward = world.reward(stage.isHero ? "hero stage" : "stage", stage.level);
    reward.goods = prizesOf(account, stage);
    // A share in percent, rounded down: 1000 exp with 15 % more gives 150. It is added before the
    // grant, so the account gets both at once, and the answer names the extra part separately.
    const int vipExp = reward.exp * VipTable::amount(VipTable::COPY_EXP_ADD, account.vipLevel) / 100;
    reward.exp += vipExp;
    const std::vector<GoodsRecord> goods = world.grant(account, reward);
    // Built after the grant, so balances and role already show the new values.
    Value answer = {{"ret", 0}, {"account", balances(account)}, {"role", role(account)}};
    answer["role"]["vipmpoint"] = vipExp;
    if (!goods.empty()) answer["props"] = goods;
    return answer;
}

// ---- relives

bool CopyRules::payRelive(Account& account) {
    int& relives = players_.of(account).relives;
    // The first relive of a stage costs 5, the second 10, the third 15. If the payment fails, the
    // count and so the price stay as they were.
    if (!world.pay(account, {.kestuCoin = (relives + 1) * coinsOfARelive})) return false;
    ++relives;
    return true;
}

int CopyRules::freeRelives(const Account& account) {
    // Never below 0, even if the VIP level allows fewer than have been used today.
    return std::max(0,
                    VipTable::amount(VipTable::COPY_RELIVE, account.vipLevel) - players_.of(account).freeRelivesUsed);
}

void CopyRules::reliveInNormal(Link& link, const toCopy::ReliveInNormal&) {
    const bool paid = payRelive(*link.who);
    // The balance is sent in either case, after the payment if there was one.
    link.send(fromCopy::ReliveInNormal{paid, static_cast<std::uint32_t>(link.who->coin)});
}

void CopyRules::freeReliveTimes(Link& link, const toCopy::FreeReliveTimes&) {
    link.send(fromCopy::FreeReliveTimes{freeRelives(*link.who)});
}

void CopyRules::useFreeRelive(Link& link, const toCopy::UseFreeRelive& asked) {
    const bool isBoss = asked.type == inBossRoom;
    // In a boss room the fight must agree as well. A refusal comes before anything is counted, so
    // it costs no free relive.
    if (freeRelives(*link.who) == 0 || (isBoss && !other<BossFightRules>().mayRelive(*link.who)))
        return link.send(fromCopy::UseFreeRelive{1});
    Player& player = players_.of(*link.who);
    ++player.freeRelivesUsed;
    // A free relive raises the price too: after one, the next paid relive of the stage costs 10
    // and not 5.
    ++player.relives;
    // Counted before this line, so the answer tells how many are left. It goes out before the
    // fight brings the ant back.
    link.send(fromCopy::UseFreeRelive{0, freeRelives(*link.who)});
    if (isBoss) other<BossFightRules>().relive(link);
}

}  // namespace solvane::standin
