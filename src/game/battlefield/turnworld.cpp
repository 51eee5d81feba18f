/*
 * Keeps the order of a fight in turns: which ants are in it, when what the server said takes
 * effect, and when the next turn begins. Messages enter a queue through hear(), and listen() takes
 * them out until one has to wait for actions still being shown or the budget of a frame is spent;
 * goOn() then resumes in the loop's next pass. A message may call switchIn(), which voids the
 * former turn by raising turn_ and plans the new one. Delayed callbacks compare the number they
 * captured with turn_, so they do nothing once their turn has passed.
 */
#include "game/battlefield/turnworld.h"

#include <algorithm>

#include "game/battle/othercharacterctrl.h"
#include "game/battlefield/fighters.h"
#include "game/battlefield/hud.h"
#include "game/data/playerdatalist.h"
#include "game/net/replybudget.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "platform/base/numbers.h"

namespace solvane {

constexpr double longestTurn = 120;  // s; whoever decides may have been in the background for a minute
constexpr int stepsAtOnce = 30;      // made up between two frames
constexpr int mostSteps = 1200;      // for one turn; nobody waits longer for a shot that doesn't end

int TurnWorld::ownSeat() { return selfData().siteID; }

void TurnWorld::init() {
    GameWorld::init();
    controls_ = BtUILayer::of(*this);
}

void TurnWorld::dispose() {
    if (disposed()) return;
    // Set first, because isTurn() then fails for every turn, and a delayed start or "go" can't act
    // on a world that is being taken down.
    gameOver_ = true;
    for (const auto& ctrl : others_) ctrl->dispose();
    GameWorld::dispose();
    files_.dispose();  // before the next screen is built
}

// ---- ants

void TurnWorld::selfAdded(SelfCharacterCtrl& self) {
    self.ctrlCompeleteSignal.add(this, "fires", [this] { stopCountdown(); });
    listenTo(self);
}

void TurnWorld::addFighter(CharacterCtrl& ctrl, int team) {
    others_.emplace_back(&ctrl);
    ctrl.roleAttr();  // read now: what its player changes or wins from here on counts in the next fight
    ctrl.downStart();
    // A player's ant faces right until a record says otherwise; a robot looks at its opponents.
    if (!dynamic_cast<OtherCharacterCtrl*>(&ctrl)) ctrl.setDirection(team == 0);
    listenTo(ctrl);
    UILayer().addChar(ctrl.siteID(), team, *ctrl.character(), ctrl.maxHp());
}

void TurnWorld::removeFighter(int seat) {
    auto at = std::find_if(others_.begin(), others_.end(), [seat](const auto& ctrl) { return ctrl->siteID() == seat; });
    if (at == others_.end()) return;
    // The list may hold the last reference, so this one keeps the controller alive through the
    // rest of the method.
    const Ref<CharacterCtrl> ctrl = *at;
    others_.erase(at);
    UILayer().clearCharBySiteID(seat);
    ctrl->ctrlStart(false);
    if (Character* ant = ctrl->character()) {
        // The ant is held as well, so it can still be disposed of after its controller.
        const Ref<Character> stays(ant);
        ctrl->dispose();
        stays->dispose();
    }
}

void TurnWorld::playerLeft(int seat) {
    const Ref<PlayerData> player = PlayerDataList::instance().getDataBySiteID(seat);
    // The name and the check for the ant come before removeFighter(), after which the seat would
    // be found empty. Nobody is told of a leave once the fight is over.
    if (player && getCtrlBySiteID(seat) && !gameOver_)
        Notifier::instance().toast(LangManager::t("leftFight", {shortName(player->babyName)}));
    removeFighter(seat);
    // Asked again after the removal: if the last other player has left, nobody waits for the
    // seconds any more.
    if (controls_ && controls_->timer()) controls_->timer()->setOthersWait(isAwaited());
}

void TurnWorld::listenTo(CharacterCtrl& ctrl) {
    ctrl.slottingCompleteSignal.add(
        this, "landed", [this](int seat, Landing& landing) { slottingCompleteSignalHandle(seat, landing); });
    ctrl.actionCompeleteSignal.add(this, "over", [this](int seat) { actionCompleteHandle(seat); });
    // Heard once for each controller, so an ant can't be reported dead twice.
    ctrl.dieSignal.addOnce(this, [this](int seat, const std::string& how) {
        UILayer().updateCharHP(seat, 0);
        dieSignalHandle(seat, how);
    });
}

CharacterCtrl* TurnWorld::getCtrlBySiteID(int seat) { return fighterAt(scene(), seat); }

OtherCharacterCtrl* TurnWorld::otherAt(int seat) { return dynamic_cast<OtherCharacterCtrl*>(getCtrlBySiteID(seat)); }

void TurnWorld::addHp(int seat, int amount) {
    CharacterCtrl* ctrl = getCtrlBySiteID(seat);
    if (!ctrl) return;
    ctrl->setHp(ctrl->hp() + amount);
    UILayer().updateCharHP(seat, ctrl->hp());
}

// ---- what the server says

void TurnWorld::hear(std::function<void()> call, Waits waits) {
    // Acts at once and not when the message's place in the queue comes, which may be much later if
    // a shot is still being shown.
    if (waits == Waits::turn) endOwnTurn();
    told_.push_back({std::move(call), waits, ReplyBudget::instance().cost});
    // A call that is being heard may itself call hear(). The new message is then only queued, and
    // the running loop in listen() takes it in its order.
    if (isReady_ && !isWaiting_ && !isListening_) listen();
}

void TurnWorld::listenNow() {
    // Rebuilding each entry sets its time and step to the present, so the wait for the ants isn't
    // taken for lateness.
    for (Told& told : told_) told = {std::move(told.call), told.waits, told.cost};
    isReady_ = true;
    listen();
}

TurnWorld::Waits TurnWorld::untilItFalls(int seat) {
    const CharacterCtrl* ant = getCtrlBySiteID(seat);
    // The seat is noted only while its ant is there and alive. The first word of its fall gets
    // Waits::yes, a second in the same turn Waits::no, and switchIn() clears the notes.
    return ant && !ant->isDie() && fallsTold_.insert(seat).second ? Waits::yes : Waits::no;
}

bool TurnWorld::isTurnOver() const { return std::ranges::count(told_, Waits::turn, &Told::waits) > 0; }

void TurnWorld::endOwnTurn() {
    SelfCharacterCtrl* self = localController();
    if (!self) return;
    self->takeBackUntold();
    // Must come before the check of isCtrl(): during "go" the ant has no control yet, and would
    // get it afterwards.
    stopMyGo();  // or control would come with it
    if (!self->isCtrl()) return;
    stopCountdown();
    self->ctrlStart(false);
}

bool TurnWorld::mustWait() {
    if (told_.empty() || told_.front().waits == Waits::no) return false;
    // The limit runs from the later of two moments. A message told at step 5000, when another was
    // heard at step 5400, waits until step 6600 at most, even if an ant still seems busy.
    const std::int64_t since = std::max(told_.front().step, heardStep_);
    return FrameClock::instance().steps() < since + mostSteps && isShowing();
}

// The display has stood still since the next was told, or a whole turn was told at once.
bool TurnWorld::isLate() const {
    if (!isAwaited()) return false;
    constexpr double beforeActions = 1.5, patience = 3;  // s: of a turn, until somebody has control; nobody minds less
    const Told& next = told_.front();
    const double shown = static_cast<double>(FrameClock::instance().steps() - next.step) * frameSeconds;
    // Late in either of two ways: it was told within 1.5 s of the turn's beginning, or real time
    // has run ahead of the display. If 10 s have passed since it was told and only 4 s were shown,
    // 10 is more than 4 + 3, and the display catches up.
    return next.at < begunAt_ + beforeActions || FrameLoop::instance().seconds() - next.at > shown + patience;
}

void TurnWorld::listen() {
    const Ref<TurnWorld> stays(this);  // a call may lead to another screen
    isListening_ = true;
    for (int heard = 0; !told_.empty() && !disposed();) {
        // At least one message is heard in each pass if it needn't wait, however much it costs,
        // since the budget is checked before its cost is added.
        if (heard >= ReplyBudget::ofAFrame || mustWait()) {
            isWaiting_ = true;
            FrameLoop::instance().pollSystem.addOnce(this, &TurnWorld::goOn);
            break;
        }
        const Told next = std::move(told_.front());
        // Removed before it runs, as the call may add to the queue or dispose of the world.
        told_.pop_front();
        toldAt_ = next.at;
        heardStep_ = FrameClock::instance().steps();
        heard += next.cost;
        FrameLoop::instance().run(next.call);
    }
    isListening_ = false;
}

void TurnWorld::goOn() {
    const Ref<TurnWorld> stays(this);
    FrameLoop& loop = FrameLoop::instance();
    const bool isSeen = loop.displayRunning;  // in the background: on the return
    // Conditions are checked again before each step, so catching up stops as soon as the action
    // has ended or the delay is made good. At most 30 steps are made, and the rest follows in
    // later passes.
    for (int i = 0; isSeen && i < stepsAtOnce && !disposed() && mustWait() && isLate(); ++i) loop.stepDisplay();
    // Cleared before listen(), which sets it again if the front message still has to wait.
    isWaiting_ = false;
    listen();
}

bool TurnWorld::isShowing() {
    return std::ranges::any_of(others_, [](const auto& ctrl) { return ctrl->isBusy(); });
}

// ---- turns

void TurnWorld::switchIn(double seconds, Callback<> turn) {
    stopMyGo();
    voidTurn();
    fallsTold_.clear();
    // A turn heard late counts from when it was told, not from now. secondsLate() and isLate()
    // build on this.
    begunAt_ = isListening_ ? toldAt_ : FrameLoop::instance().seconds();
    turnSignal.dispatch();
    next_ = std::move(turn);
    after(seconds, this, [this, number = turn_] {
        if (isTurn(number)) beginNow();
    });
}

void TurnWorld::beginNow() {
    // Taken out before the call, so a turn planned from inside it stays in next_ and isn't wiped
    // afterwards.
    const Callback<> turn = std::exchange(next_, {});
    if (!gameOver_) turn();
}

void TurnWorld::voidTurn() {
    ++turn_;
    next_ = {};
}

void TurnWorld::expectTurn() {
    expectNoTurn();
    expected_ = after(longestTurn, this, [this, since = FrameLoop::instance().seconds()] {
        // The timer runs on display steps, which can be made up quickly, so real time is compared
        // too. If less than 119 s have really passed, or messages still wait in the queue, the
        // wait starts anew.
        const bool isLong = FrameLoop::instance().seconds() - since > longestTurn - 1;  // made-up steps take no time
        isLong && !isBehind() ? lineIsSilent() : expectTurn();
    });
}

void TurnWorld::expectNoTurn() { FrameClock::instance().cancel(expected_); }

void TurnWorld::startCountdown(int seconds) {
    TimerView* timer = controls_ ? controls_->timer() : nullptr;
    if (!timer) return;
    timer->timeoverSignal.add(this, "time", [this] { onTimeOver(); });
    timer->start(seconds, isAwaited());
}

void TurnWorld::stopCountdown() {
    if (controls_ && controls_->timer()) controls_->timer()->stop();
}

bool TurnWorld::isAwaited() const {
    return std::ranges::any_of(others_,
                               [](const auto& ctrl) { return dynamic_cast<const OtherCharacterCtrl*>(ctrl.get()); });
}

int TurnWorld::secondsLate() const {
    if (!isAwaited()) return 0;
    constexpr double beforeControl = 5;  // it takes some, and to catch up costs nobody his time
    const double late = FrameLoop::instance().seconds() - begunAt_ - beforeControl;
    // With 20 seconds for a turn that was told 12 s ago, 12 - 5 = 7 are lost and 13 remain. The
    // result never exceeds ownSeconds(), which beginOwnTurn() relies on to see that none are left.
    return std::clamp(cutToInt(late), 0, ownSeconds());
}

void TurnWorld::beginOwnTurn() {
    scene().lookFrom(*localController()->character());
    hurt().clearBadState(*localController());
    playMyGo({this, [this, turn = turn_] {
                  // Another turn may have begun, or the fight ended, while "go" was shown; control
                  // must not be given then.
                  if (!isTurn(turn)) return;
                  ownTurnBegun();
                  const int late = secondsLate();
                  // Nothing is left of the turn, so it ends without control. The test for more
                  // than 0 matters where ownSeconds() is 0: there the two would be equal in every
                  // turn.
                  if (late > 0 && late == ownSeconds()) return onTimeOver();
                  localController()->ctrlStart(true);
                  // Only a late player gets a new countdown, with the seconds that remain.
                  // Otherwise the one started by the subclass is left alone.
                  if (late > 0) startCountdown(ownSeconds() - late);
              }});
}

void TurnWorld::beginTurnOf(CharacterCtrl& other) {
    scene().cameraFocusCtrlByTouch(true);
    scene().camera().swapFocus(other.character());
    other.ctrlStart(true);
    hurt().clearBadState(other);
}

}  // namespace solvane
