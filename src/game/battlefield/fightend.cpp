/*
 * Leads a finished fight from the server's record back to the room, one step calling the next:
 * start(), a second's wait, the clip, the result, the cards, and two seconds after their time is
 * over the plan's leave(). A plan with isOnlyClip leaves right after the clip. Prizes may arrive
 * at any moment and wait until the cards stand.
 */
#include "game/battlefield/fightend.h"

#include "game/battle/battleviews.h"
#include "game/battle/sounds.h"
#include "game/battlefield/endclips.h"
#include "game/data/basevalues.h"
#include "game/data/playerdatalist.h"
#include "game/net/battleserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/blockers.h"

namespace solvane {
namespace {

constexpr int resultSeconds = 5, cardSeconds = 8, afterCards = 2;

}  // namespace

void FightEnd::count(const fromBattle::GameOver& record) {
    // count() may come earlier than start(), which calls it too; the flag keeps the missions from
    // being reported twice. won_ stays for the clip and the result.
    if (std::exchange(counted_, true)) return;
    won_ = record.winner == selfData().team;
    const Plan plan = ask_();
    for (int code : plan.missions) MissionReport::instance().report(code);
    for (int code : plan.missionsOfVictory) {
        if (won_) MissionReport::instance().report(code);
    }
}

void FightEnd::start(const fromBattle::GameOver& record) {
    if (std::exchange(started_, true)) return;
    count(record);
    record_ = record;
    // rewardPoker() removes those who have left from the list, so their names are copied while
    // they can still be found.
    for (const auto& player : PlayerDataList::instance().list()) names_[player->uid] = player->babyName;
    DisableAll::instance().setEnabled(true);
    after(1, this, &FightEnd::playWinOrLostMC);
}

void FightEnd::dispose() {
    if (disposed()) return;
    // Gives touches back when the fight's end is broken off before showResultView() could do it.
    if (started_) DisableAll::instance().setEnabled(false);
    Owner::dispose();
}

void FightEnd::playWinOrLostMC() {
    Assets::sAsset().expectTown();
    plan_ = ask_();
    BattleViews::instance().playEnd(screen_, won_, {this, &FightEnd::showResultView});
    battleSound(won_ ? "sound 27" : "sound 28");
}

void FightEnd::showResultView() {
    DisableAll::instance().setEnabled(false);
    if (plan_.isOnlyClip) {
        plan_.leave();
        return;
    }
    std::array<int, 5> numbers{};
    std::vector<ResultView::Row> own, others;
    for (const auto& row : record_.list) {
        auto player = PlayerDataList::instance().getDataBySiteID(row.siteID);
        if (!player) continue;
        const bool isOwn = player->team == selfData().team;
        // The gain is taken off the player's exp to find the level he fought with: 1200 with a
        // gain of 300 is looked up as 900.
        const int levelBefore = BaseValues::getLevel(player->exp() - row.exp);
        (isOwn ? own : others).push_back({player->babyName, levelBefore, row.exp});
        // A gain of 120 with 20 of it apart becomes 120 in all, 100 for the fight and 20 for the
        // event; partner and union stay 0.
        if (player.get() == &selfData()) numbers = {row.exp, row.exp - row.expApart, 0, row.expApart, 0};
    }
    auto view = make<ResultView>(won_);
    screen_.add(view);
    view->setData(numbers, own, others);
    view->completeSignal.add(this, [this, view = view.get()] {
        rewardPoker();
        view->dispose();
    });
    view->play(resultSeconds);
    resultSignal.dispatch();
}

void FightEnd::rewardPoker() {
    cards_ = make<PokerView>(2 * PokerView::ONE_LINE_CARD_NUM, plan_.mayDraw ? 1 : 0);
    if (!plan_.mayDraw) cards_->refuse(LangManager::t("unPoker"));
    cards_->clickPokerSignal.add(this, "draw", [](int card) { BattleServer::instance().luckyDraw(card); });
    cards_->timeView()->timeoverSignal.add(this, &FightEnd::onTimeOver);
    screen_.add(cards_);
    cards_->play(cardSeconds);
    PlayerDataList::instance().removeLeavingPlayers();
    // Needs cards_ in place, or turn() would put each prize back among the waiting. The exchange
    // empties the list before it is walked.
    for (auto& [card, prize] : std::exchange(waiting_, {})) turn(card, std::move(prize));
}

void FightEnd::turn(int card, CardPrize prize) {
    // Asking with contains() first keeps the lookup from adding an empty name for an unknown uid.
    if (prize.drawer.empty() && names_.contains(prize.uid)) prize.drawer = names_[prize.uid];
    if (cards_) {
        cards_->overturnPoker(card, &prize);
    } else {
        waiting_.emplace_back(card, std::move(prize));
    }
}

void FightEnd::onTimeOver() {
    if (cards_->pokerNumSelf() > 0) cards_->autoTurnCard();
    after(afterCards, this, [this] { plan_.leave(); });
}

}  // namespace solvane
