#include "game/copies/single/copyprize.h"

#include <nlohmann/json.hpp>

#include "game/battle/autofight.h"
#include "game/copies/star.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"

namespace solvane {

constexpr int cards = 6, leastGold = 100;

void CopyPrize::dispose() {
    waiting_.end();
    Owner::dispose();
}

// ---- the gateway

void CopyPrize::ask(const CopyDetailData& stage, int stars) {
    starNum_ = stars;
    Remoting::instance().getMobileCopyPrize(stage.cpdtlid, stage.cpid, stage.stage, stage.difficulty, stars,
                                            {this, &CopyPrize::take}, {this, &CopyPrize::fail});
}

void CopyPrize::take(const Value& reply) {
    const Value &account = member(reply, "account"), &role = member(reply, "role"), &props = member(reply, "props");
    if (!member(reply, "error").is_null() || (account.is_null() && role.is_null() && props.is_null())) {
        TextTip::instance().showByLang("copyPrizeFail");
        return fail();
    }
    PlayerData& self = PlayerDataList::instance().selfData();
    const std::int64_t goldBefore = AccountData::instance().gameGold();
    const int expBefore = self.exp();
    if (!account.is_null()) AccountData::instance().updateAccount(account);
    if (!role.is_null()) self.addOtherInfo(role);
    vipExp_ = asInt(member(role, "vipmpoint"));
    winExp_ = self.exp() - expBefore - vipExp_;

    CardPrize prize;
    prize.drawer = self.babyName;
    prize.uid = self.uid;
    for (const GoodsRecord& record : goodsRecords(props)) {
        prize.goods = GoodsList::instance().addGoodsByStr(record);
        prizes_.push_back(prize);
    }
    const int gold = static_cast<int>(AccountData::instance().gameGold() - goldBefore);
    prize.gold = gold > 0 ? gold : leastGold;
    if (props.is_null()) prizes_.push_back(prize);
    if (state_ != State::asked) return;  // too late for the cards
    state_ = State::known;
    if (screen_) deal();
}

void CopyPrize::fail() {
    if (std::exchange(state_, State::failed) != State::asked) return;
    waiting_.end();
    turned_();
}

// ---- the cards

void CopyPrize::show(Group& screen, Callback<> turned, Callback<> empty) {
    screen_ = &screen;
    turned_ = std::move(turned);
    empty_ = std::move(empty);
    if (state_ == State::asked) waiting_.begin({this, &CopyPrize::fail});
    if (state_ == State::known) deal();
    if (state_ == State::failed) turned_();
}

void CopyPrize::deal() {
    waiting_.end();
    if (prizes_.size() > cards) prizes_.resize(cards);  // the rest is in the bag all the same
    auto star = make<Star>();
    pokerView_ =
        screen_->add(make<PokerView>(cards, static_cast<int>(prizes_.size()), PokerView::Gain{star, winExp_, vipExp_}));
    pokerView_->clickPokerSignal.add(this, &CopyPrize::showPoker);
    pokerView_->play(0);
    star->updateStarNum(starNum_);
    if (prizes_.empty()) after(6, empty_);
    AutoFightManager::instance().autoTurnPocket({this, [this] {
                                                     if (turnOverCount_ == 0) showPoker(0);
                                                 }});
}

void CopyPrize::showPoker(int card) {
    if (turnOverCount_ == prizes_.size()) return;
    const CardPrize& prize = prizes_[turnOverCount_++];
    const bool isLast = turnOverCount_ == prizes_.size();
    if (isLast) pokerView_->disableMsg = LangManager::t("unPoker");
    pokerView_->overturnPoker(card, &prize, isLast ? turned_ : nullptr);
}

}  // namespace solvane
