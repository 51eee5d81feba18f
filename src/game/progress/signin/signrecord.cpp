/*
 * Answers questions about the player's sign-in marks and sends the requests that fetch, sign and
 * reset them. own returns a copy, so a record that is held doesn't follow later changes. The
 * answers belong to the application and not to the caller, so the player's data is updated even if
 * the dialog has closed. All three requests let bringsRecord decide whether the reply may replace
 * the stored calendar.
 */
#include "game/progress/signin/signrecord.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"

namespace solvane {

namespace {

// An answer that counts whatever the player does meanwhile.
template <class F>
Callback<const Value&> inAnyCase(F take) {
    return {&Application::instance(), std::move(take)};
}

// A good status isn't enough: data must also be an array with content, because it is about to be
// read as the new calendar.
bool bringsRecord(const Value& reply) {
    const Value& data = member(reply, "data");
    return succeeded(reply) && data.is_array() && !data.empty();
}

std::string codeOf(const Value& reply) { return asText(member(reply, reply.contains("ret") ? "ret" : "error")); }

void book(const DayReward& reward, const Value& reply) {
    auto calendar = readValue<SignCalendar>(member(reply, "data"));
    // setSignData takes a whole calendar, so the prizes already known are put in before it is
    // stored. The marks come from the reply.
    calendar.rewards = selfData().signData().rewards;
    selfData().setSignData(calendar);

    AccountData& account = AccountData::instance();
    if (reward.reward_type == DayReward::gold) account.setGameGold(account.gameGold() + reward.count);
    if (reward.reward_type == DayReward::paidCoin) account.setKestuCoin(account.kestuCoin() + reward.count);
    // Goods are booked from the reply, while gold and coins above are added by the count in the
    // reward row.
    GoodsList::instance().addGoodsByAry(goodsRecords(member(reply, "prop")));
    if (reward.reward_type != DayReward::item)
        PendingChanges::instance().markStale(Holding::balances);  // it may have been doubled
}

}  // namespace

SignRecord SignRecord::own() {
    const SignCalendar& data = selfData().signData();
    return {data.marks, data.rewards, selfData().isSigned};
}

char SignRecord::markOf(int index) const {
    // A negative index turns into a huge unsigned number, so the one comparison below covers both
    // ends: markOf(-1) gives '0'.
    const auto at = static_cast<std::size_t>(index);
    return at < SIGN_RECORD.size() ? SIGN_RECORD[at] : '0';
}

int SignRecord::signedDays() const {
    return static_cast<int>(std::ranges::count_if(SIGN_RECORD, [](char day) { return day != '0'; }));
}

int SignRecord::canSignDay() const {
    // Days are signed in order, so the first '0' is the next one. "110" gives 2; "111", an empty
    // record or one already signed today gives −1.
    const std::size_t first = SIGN_RECORD.find('0');
    return isSigned || first == std::string::npos ? -1 : static_cast<int>(first);
}

void SignRecord::fetch(const Callback<>& known, const Callback<>& lost) {
    auto answered = [known](const Value& reply) {
        if (bringsRecord(reply)) {
            selfData().setSignData(readValue<SignCalendar>(member(reply, "data")));
        } else {
            Application::log("getNSignInfo", writeJson(reply));
        }
        // Called for a refused reply too: it means that an answer came, not that the record is
        // new.
        known();
    };
    Remoting::instance().getNSignInfo({inAnyCase(answered), lost});
}

void SignRecord::sign(const DayReward& reward, const Reply<bool>& done) {
    auto answered = [reward, done](const Value& reply) {
        Application::log("领取奖励onGetRewards", writeJson(reply));
        const bool isSigned = bringsRecord(reply);
        if (isSigned) book(reward, reply);
        // Comes after book, so whoever listens finds the new marks and balances already stored.
        done(isSigned);
        TextTip::instance().show(isSigned ? LangManager::t("ljcg") : LangManager::t("ljsb") + codeOf(reply));
    };
    Remoting::instance().getNSignRewards({inAnyCase(answered), done.lost});
}

void SignRecord::reset() {
    auto answered = [](const Value& reply) {
        const bool isNew = bringsRecord(reply);
        // Unlike book, this takes the prizes from the reply as well, since a new cycle replaces
        // the whole calendar.
        if (isNew) selfData().setSignData(readValue<SignCalendar>(member(reply, "data")));
        TextTip::instance().show(isNew ? LangManager::t("signReset") : codeOf(reply));
    };
    Remoting::instance().resetSignRecord(inAnyCase(answered));
}

}  // namespace solvane
