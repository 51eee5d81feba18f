/*
 * Holds the monsters of a fight and runs their common turn. beginTurn() stores the callback and
 * starts the controllers; from then on frame() does the work: it drops disposed controllers, lets
 * the queue start an attack, and calls back once nobody acts. stopTurn() takes the same state down
 * without the call.
 */
#include "game/monsters/monsterside.h"

#include <algorithm>

#include "game/battle/battlescene.h"
#include "game/battle/igameworld.h"
#include "game/monsters/monsterfactory.h"

namespace solvane {

void MonsterAttrQueue::start() {
    // The attacker keeps its place until its attack is over, which is what keeps two from
    // attacking at once.
    if (attacker_ && attacker_->isAttacking()) return;
    attacker_ = nullptr;
    if (list_.empty()) return;
    attacker_ = list_.front();
    list_.pop_front();
    // One that stopped acting while it waited is taken off the list without an attack; the next
    // has to wait for another frame.
    if (attacker_->isActing()) attacker_->attackAction();
}

// ---- who is there

void MonsterSide::place(MonsterBass& body, Point at) {
    body.moveTo(at);
    world_.scene().charatersLayer().add(&body);
}

Ref<MonsterCtrl> MonsterSide::spawn(const MonsterData& data, int seat, Point at) {
    const Ref<Monster> body = MonsterFactory::create(data);
    if (!body) return nullptr;
    place(*body, at);
    auto ctrl = make<MonsterCtrl>(*this, body, seat);
    add(ctrl);
    return ctrl;
}

Ref<BossCtrl> MonsterSide::spawnBoss(const MonsterData& data, int seat, Point at) {
    const Ref<BossMonster> body = MonsterFactory::createBoss(data);
    if (!body) return nullptr;
    place(*body, at);
    Ref<BossCtrl> ctrl = BossCtrl::create(*this, body, seat);
    add(ctrl);
    return ctrl;
}

void MonsterSide::clear() {
    stopTurn();
    // The list is emptied before the first dispose(), so whatever that sets off finds an empty
    // side and not a list that is being walked.
    for (const auto& ctrl : std::exchange(all_, {})) ctrl->dispose();
}

void MonsterSide::dispose() {
    clear();
    Owner::dispose();
}

IMonsterCtrl* MonsterSide::at(int seat) const {
    auto found = std::find_if(all_.begin(), all_.end(), [seat](const auto& ctrl) { return ctrl->siteID() == seat; });
    return found == all_.end() ? nullptr : found->get();
}

int MonsterSide::living() const {
    return static_cast<int>(std::count_if(all_.begin(), all_.end(), [](const auto& ctrl) { return !ctrl->isDie(); }));
}

bool MonsterSide::allDead() const {
    return std::none_of(all_.begin(), all_.end(), [](const auto& ctrl) { return ctrl->canBeHurt(); });
}

bool MonsterSide::isActing() const {
    return std::ranges::any_of(all_, [](const auto& ctrl) { return ctrl->isActing(); });
}

bool MonsterSide::isFalling() const {
    return std::ranges::any_of(all_, [](const auto& ctrl) { return !ctrl->isDie() && ctrl->downStatus(); });
}

// ---- their turn

void MonsterSide::setAttackTarget(ICharacter* target) {
    for (const auto& ctrl : all_) ctrl->setAttackTarget(target);
}

void MonsterSide::beginTurn(Callback<> done) {
    // An earlier turn that is still running loses its callback here, uncalled.
    stopTurn();
    ++turns_;
    done_ = std::move(done);
    for (const auto& ctrl : all_) ctrl->ctrlStart();
}

void MonsterSide::stopTurn() {
    done_ = {};
    monsterAttrQueue.clear();
    for (const auto& ctrl : all_) {
        if (ctrl->isAttacking()) continue;
        ctrl->finish();
        ctrl->comeHome();
    }
}

void MonsterSide::frame() {
    std::erase_if(all_, [](const auto& ctrl) { return ctrl->disposed(); });
    monsterAttrQueue.start();
    // `done_` is emptied before the call, because the callback may begin another turn and store a
    // new one there.
    if (!isActing()) std::exchange(done_, {})();
}

}  // namespace solvane
