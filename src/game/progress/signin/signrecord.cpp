#include "game/progress/signin/signrecord.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"

namespace solvane {

namespace {

constexpr std::size_t rewardsEntry = 4;

// An answer that counts whatever the player does meanwhile.
template <class F>
Answer inAnyCase(F take) {
    return {&Application::instance(), std::move(take)};
}

bool bringsRecord(const Value& reply) { return succeeded(reply) && member(reply, "data").is_array(); }

std::string codeOf(const Value& reply) { return asText(member(reply, reply.contains("ret") ? "ret" : "error")); }

void book(const DayReward& reward, const Value& reply) {
    Value record = Value::array();
    for (std::size_t i = 0; i < rewardsEntry; ++i) record.push_back(entry(member(reply, "data"), i));
    record.push_back(entry(selfData().signData(), rewardsEntry));
    selfData().setSignData(record);

    AccountData& account = AccountData::instance();
    if (reward.reward_type == DayReward::gold) account.setGameGold(account.gameGold() + reward.count);
    if (reward.reward_type == DayReward::paidCoin) account.setKestuCoin(account.kestuCoin() + reward.count);
    GoodsList::instance().addGoodsByAry(goodsRecords(member(reply, "prop")));
    // Only the gateway knows whether it has doubled the sum.
    Remoting::instance().getAccount(inAnyCase([](const Value& answer) {
        const Value& balances = member(answer, "account");
        if (succeeded(answer) && balances.is_array()) AccountData::instance().updateAccountAry(balances);
    }));
}

}  // namespace

SignRecord SignRecord::own() {
    const Value& data = selfData().signData();
    SignRecord record{asText(entry(data, 0)), {}, selfData().isSigned};
    for (const Value& row : entry(data, rewardsEntry)) {
        auto number = [&row](const char* key) { return asInt(member(row, key)); };
        record.rewards.push_back(
            {number("days"), number("reward_type"), number("count"), number("pcate"), number("pframe")});
    }
    return record;
}

char SignRecord::markOf(int index) const {
    const auto at = static_cast<std::size_t>(index);
    return at < SIGN_RECORD.size() ? SIGN_RECORD[at] : '0';
}

int SignRecord::signedDays() const {
    return static_cast<int>(std::ranges::count_if(SIGN_RECORD, [](char day) { return day != '0'; }));
}

int SignRecord::canSignDay() const {
    const std::size_t first = SIGN_RECORD.find('0');
    return isSigned || first == std::string::npos ? -1 : static_cast<int>(first);
}

void SignRecord::fetch() {
    Remoting::instance().getNSignInfo(inAnyCase([](const Value& reply) {
        if (bringsRecord(reply)) return selfData().setSignData(member(reply, "data"));
        Application::log("getNSignInfo", writeJson(reply));
    }));
}

void SignRecord::sign(const DayReward& reward, Callback<bool> answered) {
    Remoting::instance().getNSignRewards(inAnyCase([reward, answered](const Value& reply) {
        Application::log("领取奖励onGetRewards", writeJson(reply));
        const bool done = bringsRecord(reply);
        if (done) book(reward, reply);
        answered(done);
        TextTip::instance().show(done ? LangManager::t("ljcg") : LangManager::t("ljsb") + codeOf(reply));
    }));
}

void SignRecord::reset(Callback<bool> answered) {
    Remoting::instance().resetSignRecord(inAnyCase([answered](const Value& reply) {
        const bool done = bringsRecord(reply);
        if (done) selfData().setSignData(member(reply, "data"));
        answered(done);
        TextTip::instance().show(done ? LangManager::t("signReset") : codeOf(reply));
    }));
}

}  // namespace solvane
