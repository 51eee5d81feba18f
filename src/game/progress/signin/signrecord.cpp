#include "game/progress/signin/signrecord.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/deeds.h"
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
Callback<const Value&> inAnyCase(F take) {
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
    if (reward.reward_type != DayReward::item) Deeds::instance().raiseDoubt();  // it may have been doubled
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

void SignRecord::fetch(const Callback<>& known, const Callback<>& lost) {
    auto answered = [known](const Value& reply) {
        if (bringsRecord(reply)) {
            selfData().setSignData(member(reply, "data"));
        } else {
            Application::log("getNSignInfo", writeJson(reply));
        }
        known();
    };
    Remoting::instance().getNSignInfo({inAnyCase(answered), lost});
}

void SignRecord::sign(const DayReward& reward, const Reply<bool>& done) {
    auto answered = [reward, done](const Value& reply) {
        Application::log("领取奖励onGetRewards", writeJson(reply));
        const bool isSigned = bringsRecord(reply);
        if (isSigned) book(reward, reply);
        done(isSigned);
        TextTip::instance().show(isSigned ? LangManager::t("ljcg") : LangManager::t("ljsb") + codeOf(reply));
    };
    Remoting::instance().getNSignRewards({inAnyCase(answered), done.lost});
}

void SignRecord::reset(const Reply<bool>& done) {
    auto answered = [done](const Value& reply) {
        const bool isNew = bringsRecord(reply);
        if (isNew) selfData().setSignData(member(reply, "data"));
        done(isNew);
        TextTip::instance().show(isNew ? LangManager::t("signReset") : codeOf(reply));
    };
    Remoting::instance().resetSignRecord({inAnyCase(answered), done.lost});
}

}  // namespace solvane
