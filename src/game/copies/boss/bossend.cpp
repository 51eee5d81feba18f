/*
 * Leads a boss fight from the server's verdict to the team's room, or back into play when somebody
 * relives. told() notes the verdict and schedules the world's gameOver(); a win is then graded and
 * shown with cards, a loss with a countdown. result_ guards each step: a verdict counts only while
 * it is open, cards only after a win, and goOn() can undo a loss but not a win.
 */
#include "game/copies/boss/bossend.h"

#include <nlohmann/json.hpp>

#include "game/battle/autofight.h"
#include "game/battle/sounds.h"
#include "game/battlefield/hud.h"
#include "game/copies/boss/bossworld.h"
#include "game/copies/copygametips.h"
#include "game/copies/copymodeoptions.h"
#include "game/copies/star.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/net/copyserver.h"
#include "game/shell/application.h"
#include "game/shell/missionreport.h"
#include "game/ui/systemtip.h"

namespace solvane {

BossEnd::BossEnd(BossWorld& world) : world_(world), relive_(world, ReliveControl::bossCopy) {}

// Both limits are exclusive: 299 s gives 3 stars, 300 s gives 2, and from 480 s on it is 1, never
// 0.
int BossEnd::getGrade(double seconds) { return seconds < 300 ? 3 : seconds < 480 ? 2 : 1; }

// ---- relives

void BossEnd::start() {
    if (BtUILayer* hud = world_.controls()) hud->reliveSignal.add(&relive_, &ReliveControl::showReliveDlg);
    relive_.reliveSignal.add(this, [this](std::optional<Point> at) {
        const int health = BossWorld::fullHealth(BossWorld::ownSeat());
        // With a point the ant relives there, cut to whole numbers and kept on the map; without
        // one the world gets only the health.
        if (at) {
            world_.reliveSelfPlayer(world_.onMap(static_cast<int>(at->x), static_cast<int>(at->y)), health);
        } else {
            world_.reliveSelfPlayer(health);
        }
        goOn();
    });
    relive_.askFreeRelives();
}

void BossEnd::offerRelive(bool offered) {
    if (BtUILayer* hud = world_.controls()) hud->showReliveBtn(offered && ReliveControl::isOffered());
}

void BossEnd::goOn() {
    if (result_ == Result::won) return;
    result_ = Result::open;
    // Covers a loss that is told but not yet shown: if a mate relives one second after the
    // verdict, gameOver(false) no longer runs. The next two lines clear away a loss that is
    // already on the screen.
    FrameClock::instance().cancel(pending_);
    relive_.stopCountdown();
    if (tips_) tips_->dispose();
    // The one who relived may be a mate, so the button stays on offer while the own ant is dead.
    offerRelive(world_.localController()->isDie());
    world_.reopen();
    world_.expectTurn();
}

// ---- the end

void BossEnd::told(const fromCopy::GameOver& end) {
    if (result_ != Result::open) return;
    const bool win = end.flag != 0;
    result_ = win ? Result::won : Result::lost;
    winExp_ = end.winExp;
    world_.switchIn(0, {});  // no turn begins any more
    offerRelive(false);
    if (win) {
        SystemTip::instance().reset();  // nobody needs to relive now
        after(2.5, this, [] { battleSound("sound 27"); });
    }
    // The id is kept so that goOn() can call the end off.
    pending_ = after(2, this, [this, win] { world_.gameOver(win); });
}

void BossEnd::grade() {
    starNum_ = getGrade(world_.timePass());
    CopyDetailData& stage = *world_.copyData;
    // Keeps the best result: a stage once won with 3 stars stays at 3 after a win with 2.
    stage.owner_grade = std::max(stage.owner_grade, starNum_);
    MissionReport::instance().report(MissionReport::stageCleared, 0, stage.cpdtlid);
    // The fight's own end has paid. Should the gateway do so, too, what it names is read anew.
    const auto answered = [](const Value& reply) {
        const auto names = [&](const char* part) { return !member(reply, part).is_null(); };
        if (names("account") || names("role") || names("props"))
            PendingChanges::instance().markStale(Holding::belongings);
    };
    // The reply belongs to the application, not to this object, since it may come after the
    // fight's screen has gone; for the same reason the callback captures nothing of this object.
    Remoting::instance().getMobileCopyPrize(stage.cpdtlid, stage.cpid, stage.stage, stage.difficulty, starNum_,
                                            {&Application::instance(), answered});
}

void BossEnd::show(bool win) { win ? showCards() : showLoss(); }

void BossEnd::showLoss() {
    relive_.startCountdown({this, &BossEnd::backToRoom});
    tips_ = Ref<Node>(world_.add(make<CopyGameTips>(CopyGameTips::LOST)));
    offerRelive(true);
}

void BossEnd::showCards() {
    const auto star = make<Star>();
    pokerView_ = make<PokerView>(PokerView::ONE_LINE_CARD_NUM, 1, PokerView::Gain{star, winExp_});
    pokerView_->clickPokerSignal.add(this, [](int card) { CopyServer::instance().luckyDraw(card); });
    world_.add(pokerView_);
    pokerView_->play(0);
    star->updateStarNum(starNum_);
    // Has to come after pokerView_ is set, or onCard() would put the cards back into the list. The
    // exchange empties the list before the loop, so each card is handled once.
    for (const fromCopy::LuckyDraw& card : std::exchange(earlyCards_, {})) onCard(card);
    AutoFightManager::instance().autoTurnPocket({this, [this] {
                                                     // The number is read once, before the first card is
                                                     // turned, so turning cards can't shorten the loop.
                                                     for (int left = pokerView_->pokerNumSelf(); left > 0; --left)
                                                         pokerView_->autoTurnCard();
                                                 }});
    // The way back for a player who leaves own cards unturned; the last own card can lead there
    // earlier.
    after(10, this, &BossEnd::backToRoom);
}

void BossEnd::onCard(const fromCopy::LuckyDraw& card) {
    if (result_ != Result::won) return;
    if (!pokerView_) return earlyCards_.push_back(card);
    const CardPrize prize = CardPrize::of(card);
    // Read before the card is turned: with 2 own draws left this card isn't the last, with 1 it
    // is. A mate's card never starts the way back.
    const int draws = pokerView_->pokerNumSelf();
    const bool isOwnLast = prize.uid == selfData().uid && draws <= 1;
    pokerView_->overturnPoker(card.cardNum, &prize, {this, [this, isOwnLast] {
                                                         if (isOwnLast) after(3, this, &BossEnd::backToRoom);
                                                     }});
}

// Without a connection there is no room; its loss takes the player away.
void BossEnd::backToRoom() {
    if (!CopyServer::instance().isConnect()) return;
    _copyModeOptionsData().isBackFromFight = true;
    Navigator::instance().show("TEAMROOM");
}

}  // namespace solvane
