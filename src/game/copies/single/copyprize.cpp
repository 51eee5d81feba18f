/*
 * Fetches the prize of a won stage and lets the player turn it over on cards. ask() sends the
 * request, and book() enters the reply into the player's data and sums it up as a Won. The answer
 * and show() may come in either order: state_ and screen_ record which has happened, and the later
 * of the two starts deal(). From then on showPoker() hands out the prizes one by one, until
 * `turned` is called after the last.
 */
#include "game/copies/single/copyprize.h"

#include <nlohmann/json.hpp>

#include "game/battle/autofight.h"
#include "game/copies/star.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"

namespace solvane {

constexpr int cards = 6;

// One of the three parts is enough, but an error outweighs them all.
static bool isPrize(const Value& reply) {
    auto has = [&](const char* key) { return !member(reply, key).is_null(); };
    return !has("error") && (has("account") || has("role") || has("props"));
}

// ---- the gateway

void CopyPrize::ask(const Ref<CopyDetailData>& stage, int stars) {
    starNum_ = stars;
    // It has been paid also to a player who has left the stage before the answer.
    auto onAnswer = [stage, stars, known = Callback<const Won&>{this, &CopyPrize::take},
                     refused = Callback<>{this, &CopyPrize::refuse}](const Value& reply) {
        // book() works on the stage it is given and on shared data, not on this object, so it can
        // run when the screen is gone. `known` and `refused` belong to this object and concern the
        // cards alone.
        isPrize(reply) ? known(book(reply, *stage, stars)) : refused();
    };
    Remoting::instance().getMobileCopyPrize(stage->cpdtlid, stage->cpid, stage->stage, stage->difficulty, stars,
                                            {{&Application::instance(), onAnswer}, {this, &CopyPrize::fail}});
}

CopyPrize::Won CopyPrize::book(const Value& reply, CopyDetailData& stage, int stars) {
    // A worse run doesn't lower the grade: 2 stars after 3 leave it at 3.
    stage.owner_grade = std::max(stage.owner_grade, stars);
    MissionReport::instance().report(MissionReport::stageCleared, 0, stage.cpdtlid);
    MissionReport::instance().report(MissionReport::starsEarned, 0, stage.cpdtlid, stars);

    const Value &account = member(reply, "account"), &role = member(reply, "role"), &props = member(reply, "props");
    PlayerData& self = selfData();
    // Gold and experience are told as differences, so both must be read before the updates below.
    const std::int64_t goldBefore = AccountData::instance().gameGold();
    const int expBefore = self.exp();
    if (!account.is_null()) AccountData::instance().updateAccount(account);
    if (!role.is_null()) self.addOtherInfo(role);
    Won won;
    won.vipExp = asInt(member(role, "vipmpoint"));
    // What the VIP bonus gave is shown apart: from 500 to 620 with a bonus of 20 makes 100.
    won.winExp = self.exp() - expBefore - won.vipExp;

    CardPrize prize;
    prize.drawer = self.babyName;
    prize.uid = self.uid;
    for (const GoodsRecord& record : goodsRecords(props)) {
        // Must run for each record, also beyond the sixth: this call puts the goods into the bag,
        // the cards only show them.
        prize.goods = GoodsList::instance().addGoodsByStr(record);
        if (won.prizes.size() < cards) won.prizes.push_back(prize);  // the rest is in the bag all the same
    }
    prize.gold = static_cast<int>(AccountData::instance().gameGold() - goldBefore);
    // Gold gets a card when there are no goods. The loop hasn't run then, so `prize` carries the
    // gold alone.
    if (won.prizes.empty() && prize.gold > 0) won.prizes.push_back(prize);
    return won;
}

void CopyPrize::take(const Won& won) {
    // After a failure or a wait given up, the screen has already moved on, and late cards would
    // cover it.
    if (state_ != State::asked) return;  // too late for the cards
    state_ = State::known;
    won_ = won;
    // Without a screen the prize waits in won_ until show() deals it.
    if (screen_) deal();
}

void CopyPrize::refuse() {
    TextTip::instance().showByLang("copyPrizeFail");
    fail();
}

void CopyPrize::fail() {
    // Both the gateway and the waiting may report a failure; the first one counts, so turned_
    // isn't called twice.
    if (std::exchange(state_, State::failed) != State::asked) return;
    waiting_.end();
    turned_();
}

// ---- the cards

void CopyPrize::show(Group& screen, Callback<> turned, Callback<> empty) {
    screen_ = &screen;
    turned_ = std::move(turned);
    empty_ = std::move(empty);
    // Exactly one of the three cases holds: wait for the answer, deal what has come, or go on
    // without cards.
    if (state_ == State::asked) waiting_.begin({this, &CopyPrize::fail});
    if (state_ == State::known) deal();
    if (state_ == State::failed) turned_();
}

void CopyPrize::deal() {
    waiting_.end();
    auto star = make<Star>();
    pokerView_ = screen_->add(
        make<PokerView>(cards, static_cast<int>(won_.prizes.size()), PokerView::Gain{star, won_.winExp, won_.vipExp}));
    pokerView_->clickPokerSignal.add(this, &CopyPrize::showPoker);
    pokerView_->play(0);
    star->updateStarNum(starNum_);
    // No card can be turned, so nothing would ever call turned_; the screen is left by empty_
    // instead.
    if (won_.prizes.empty()) after(6, empty_);
    turnInAutoFight();
}

// Until the last: whoever lets the ant fight alone may not be there.
void CopyPrize::turnInAutoFight() {
    // If the player has turned a card himself in the meantime, the count differs and this turn
    // lapses. His own touch has already ordered the next one.
    AutoFightManager::instance().autoTurnPocket({this, [this, before = turnOverCount_] {
                                                     if (turnOverCount_ == before)
                                                         showPoker(pokerView_->firstFaceDown());
                                                 }});
}

void CopyPrize::showPoker(int card) {
    if (turnOverCount_ == won_.prizes.size()) return;
    // The order of the prizes decides, not the card: whichever is touched first shows the first
    // prize.
    const CardPrize& prize = won_.prizes[turnOverCount_++];
    const bool isLast = turnOverCount_ == won_.prizes.size();
    // With three prizes, the first two touches tell that more cards may be turned, and the third
    // closes the rest and calls turned_.
    if (isLast) {
        pokerView_->disableMsg = LangManager::t("copyNoMoreCards");
        Display::forgetTap();  // that is for another touch
        return pokerView_->overturnPoker(card, &prize, turned_);
    }
    pokerView_->overturnPoker(card, &prize, {this, [] { TextTip::instance().showByLang("copyMoreCards"); }});
    turnInAutoFight();
}

}  // namespace solvane
