/*
 * Reckons losses, takes them from the victim's health, floats their numbers over it and keeps the
 * bad states. Every loss goes through apply() and then show(), with the number's place settled
 * beforehand. Bad states are stored by victim and timed by the world's turn count, so
 * clearBadState() has to be called as a fighter's turn begins.
 */
#include "game/battle/hurt.h"

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/igameworld.h"
#include "game/data/playerdatalist.h"
#include "game/shell/hooks.h"
#include "platform/base/numbers.h"

namespace solvane {

Blow HurtRules::getLossHp(ICharacterCtrl& attacker, ICharacterCtrl& victim, bool spill) {
    return lossOf(attacker.roleAttr(), victim.roleAttr(), attacker.hurtfactor(), attacker.hurtplus(), spill);
}

int HurtRules::strongestLoss(ICharacterCtrl& attacker, ICharacterCtrl& victim) {
    constexpr int surelyCritical = -1;
    return lossOf(attacker.roleAttr(), victim.roleAttr(), attacker.hurtfactor(), attacker.hurtplus(), false, 1,
                  surelyCritical)
        .loss;
}

// ---- losses

int HurtRules::dropHp(ICharacterCtrl& attacker, ICharacterCtrl& victim, bool spill) {
    const Blow blow = getLossHp(attacker, victim, spill);
    const Point at = viewPoint(victim);  // death may move the body
    // Seats and flags are read before apply(), as a death may change either fighter; number and
    // report must describe the blow as it fell.
    const int shooter = attacker.siteID(), seat = victim.siteID();
    const bool isReported = attacker.reportsAttack(), isStrong = blow.critical || attacker.isUseAnger();
    apply(&attacker, victim, blow.loss);
    // A shot with anger gets the strong number even when it isn't critical; the report below
    // carries the critical flag alone.
    show(victim, blow.loss, isStrong, 0.5, at);
    if (isReported) monsterAttack.dispatch(shooter, seat, blow.loss, blow.critical);
    // The full loss, even beyond what the victim had: 50 against a health of 30 returns 50.
    return blow.loss;
}

void HurtRules::dropHpByServer(ICharacterCtrl* attacker, ICharacterCtrl* victim, int loss, bool critical) {
    if (!attacker || !victim || !victim->icharacter()) return;
    const double aside = std::floor(Random::instance().next() * 30);  // several losses at once can be read
    const Point at{victim->icharacter()->position().x + aside, viewPoint(*victim).y};
    apply(attacker, *victim, loss);
    show(*victim, loss, critical, 0.5, at);
}

void HurtRules::dropHpByChar(ICharacterCtrl& victim, int loss, bool critical) {
    dropHpByCharAndSetHPView(victim, loss, critical, 0.5, viewPoint(victim));
}

void HurtRules::dropHpByCharAndSetHPView(ICharacterCtrl& victim, int loss, bool critical, double scale, Point view) {
    // With no attacker given, nobody counts as hitting himself, so this loss can kill.
    apply(nullptr, victim, loss);
    show(victim, loss, critical, scale, view);
}

void HurtRules::apply(const ICharacterCtrl* attacker, ICharacterCtrl& victim, int loss) {
    // Keeps the victim alive to the end of this method, should its death drop the last other
    // reference.
    const Ref<ICharacterCtrl> stays(&victim);
    // A fighter with 30 left who deals himself 50 stays at 1.
    const bool isSpared = attacker == &victim && victim.hp() <= loss;
    const int seat = victim.siteID();
    if (victim.isLocal()) {
        const int most = selfData().HP();
        // The gauge grows by the percentage of full health lost: 50 of 500 adds 10. Fractions are
        // cut, so 4 of 500 adds nothing.
        if (most > 0) world_.UILayer().addBombValue(cutToInt(loss * 100.0 / most));
    }
    victim.setHp(isSpared ? 1 : victim.hp() - loss);
    if (victim.isLocal()) world_.UILayer().updateCharHP(seat, victim.hp());
}

Point HurtRules::viewPoint(ICharacterCtrl& victim) {
    if (!victim.icharacter()) return {};
    const Point feet = victim.icharacter()->position();
    const double overAnts = feet.y - AntBody::charHeight,
                 overIt = feet.y - victim.icharacter()->bitmapRectangle().height;
    constexpr double top = 100;  // of the map: there it can still rise
    // Never lower than 100 over the feet, and higher for tall bodies. With feet at 600, a height
    // of 70 gives 500 and a height of 300 gives 300; a height of 550 would give 50 and is held at
    // 100.
    return {feet.x + 30, std::min(overAnts, std::max(overIt, top))};
}

void HurtRules::show(ICharacterCtrl& victim, int loss, bool critical, double scale, Point at) {
    // A death may have disposed the victim, and then there is no scene for the number.
    if (!victim.gameworld()) return;
    Ref<Node> number = BattleViews::instance().makeHpNumber(at, loss, critical);
    if (!number) return;
    number->setScale(scale);
    victim.gameworld()->scene().getGameLayer().add(number);
}

// ---- bad states

void HurtRules::stateOfParalysis(ICharacterCtrl& victim, std::string_view type) {
    State& state = states_[&victim];
    // The map's key is a bare address; this reference keeps it from passing to another controller.
    state.who = Ref<ICharacterCtrl>(&victim);
    if (type == "palsy") {
        recover(state);  // twice doesn't weaken twice
        for (int i = 0; i < 4; ++i) {
            state.before[i] = victim.roleAttr()[i];
            // 100 becomes 80. A second palsy starts from the restored 100 and gives 80 again, not
            // 64.
            victim.roleAttr()[i] *= 0.8;
        }
        state.palsy = true;
    } else {
        state.chained = true;
        victim.setWhatCanIDo(false, false, false);
    }
    victim.setBadState(type);
    if (victim.isLocal()) toastByLang(std::string(type) + "Name");
    lastBadState_ = world_.totalCDCount();
}

void HurtRules::recover(State& state) {
    if (!state.palsy) return;
    // Puts back the saved numbers, so whatever else changed these four attributes meanwhile is
    // undone as well.
    for (int i = 0; i < 4; ++i) state.who->roleAttr()[i] = state.before[i];
    state.palsy = false;
}

void HurtRules::clearBadState(ICharacterCtrl& ctrl) {
    auto at = states_.find(&ctrl);
    if (at == states_.end() || !ctrl.gameworld()) return;
    State& state = at->second;
    const int turns = world_.totalCDCount() - lastBadState_;
    // Palsy inflicted at count 4: at 5 the victim may aim and use props but not walk, and at 6 it
    // is free.
    if (state.palsy && turns == 1) ctrl.setWhatCanIDo(false, true, true);
    // With both states at once palsy sets the time and both end together. With neither this is
    // false, so an entry left from earlier does nothing.
    const bool isOver = state.palsy ? turns >= 2 : state.chained && turns >= 1;  // the victim may miss turns
    if (!isOver) return;
    recover(state);
    state.chained = false;
    if (ctrl.isLocal()) toastByLang("clearBadState");
    ctrl.setWhatCanIDo();
    ctrl.setBadState();
}

}  // namespace solvane
