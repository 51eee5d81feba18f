/*
 * Answers the three sign-in methods from a card per account, which holds the days signed in this
 * cycle and the last day of signing. record() turns the card into what the client shows,
 * calendar() adds the rewards of all days, sign() moves the card on and pays out, and reset()
 * starts a new cycle once the old one is full.
 */
#include "signin.h"

#include <nlohmann/json.hpp>

#include "game/data/viptable.h"
#include "servers/answers.h"

namespace solvane::standin {

// A day brings one thing: gold, coins or goods.
static DayReward row(int day, const Reward& reward) {
    const bool isGoods = !reward.goods.empty();
    // Gold and coins can be added because a day brings just one of them. Of goods, the first alone
    // is shown.
    const ItemCount item = isGoods ? reward.goods.front() : ItemCount{0, 0, reward.gold + reward.coin};
    const auto money = reward.coin > 0 ? DayReward::paidCoin : DayReward::gold;
    return {day, isGoods ? DayReward::item : money, item.count, item.typeID, item.frameID};
}

SignInRules::SignInRules(Stage& stage) : Feature(stage) {
    onMethod("GameSignin.get_v2sign_info", &SignInRules::calendar);
    onMethod("GameSignin.v2sign", &SignInRules::sign);
    onMethod("GameSignin.reset_v2sign_record", &SignInRules::reset);
}

SignCalendar SignInRules::record(const Account& account) {
    const Card& own = card(account);
    // One character a day: after 3 days, "111" and then 27 zeros.
    std::string days(own.signedDays, '1');
    days.resize(cycle, '0');
    return {days, std::to_string(own.lastDay), std::to_string(world.today()), own.signedDays};
}

Value SignInRules::calendar(Account& account, const Value&) {
    SignCalendar data = record(account);
    for (int day = 1; day <= cycle; ++day) data.rewards.push_back(row(day, rewardOf(day)));
    return {{"ret", 0}, {"data", data}};
}

Value SignInRules::sign(Account& account, const Value&) {
    Card& own = card(account);
    // One signing a day, and none after the thirtieth until reset() has been called.
    if (own.lastDay == world.today() || own.signedDays >= cycle) return refusal();
    own.lastDay = world.today();
    Reward reward = rewardOf(++own.signedDays);
    // With an amount of 1 in the table everything doubles; with 0 it stays as it is.
    const int times = 1 + VipTable::amount(VipTable::SIGN_IN, account.vipLevel);
    reward.gold *= times;
    reward.coin *= times;
    for (ItemCount& item : reward.goods) item.count *= times;
    // Taken after the card has moved on, so the answer already shows today as signed.
    Value answer = {{"ret", 0}, {"data", record(account)}};
    if (const auto goods = world.grant(account, reward); !goods.empty()) answer["prop"] = goods;
    return answer;
}

Value SignInRules::reset(Account& account, const Value& param) {
    if (card(account).signedDays < cycle) return refusal();
    // lastDay stays: who signed the thirtieth day today can't sign the new cycle's first before
    // tomorrow.
    card(account).signedDays = 0;
    return calendar(account, param);
}

}  // namespace solvane::standin
