/*
 * Runs a boss whose place depends on his state, and who can call helpers into the fight. His
 * places stand in a table by state, which a reply of the copy server may overwrite at any time; he
 * is moved when an announced turn finds his state changed, or when that reply comes. Attacks take
 * effect through bossAttackHandle(), either on the ants or by spawning monsters, whose seats and
 * random numbers must come out alike on all clients.
 */
#include "game/copies/boss/zhunhuangworld.h"

#include "game/net/copyserver.h"
#include "game/shell/randomnum.h"
#include "platform/base/log.h"

namespace solvane {

namespace {
using Spider = ZhunHuangBossCtrl;
constexpr int mostMonsters = 32;  // alive at once, whatever the server says

// Guards come from the left, all others from the middle.
Point summonSpot(int roleid) { return roleid == 17 || roleid == 23 ? Point{100, 400} : Point{700, 700}; }
}  // namespace

void ZhunhuangWorld::initialize() {
    loadAssets({.atlases = {"COPYGAME/badstate", "COPYGAME/monsterskill2"},
                .skeletons = {"COPYCHAR/spider", "COPYCHAR/zhunhuang"}},
               "Music 15", "s1");
}

void ZhunhuangWorld::startGame() {
    CopyServer::instance().getBossBorning({this, &ZhunhuangWorld::takeSpots});
    monsters().draw = &RandomNum::myrand;
    BossWorld::startGame();
}

ZhunHuangBossCtrl* ZhunhuangWorld::spider() const {
    return bossCtrl && !bossCtrl->isDie() ? dynamic_cast<ZhunHuangBossCtrl*>(bossCtrl.get()) : nullptr;
}

void ZhunhuangWorld::flushBoss() {
    BossWorld::flushBoss();
    // The summoning settles the attack as soon as he signals it. When the turn goes on later,
    // settleBossAttack() finds it done, so the helpers come only once.
    if (spider()) spider()->summonSignal.add(this, [this] { settleBossAttack(); });
}

// ---- where he is

// However late they come: all clients must see him in one place.
void ZhunhuangWorld::takeSpots(const fromCopy::BossBornPoints& reply) {
    // The shorter of the two lists sets the limit: a reply with two points changes the first two
    // states, and the others keep their defaults.
    for (std::size_t i = 0; i < std::min(reply.points.size(), bossPosition_.size()); ++i)
        bossPosition_[i] = onMap(reply.points[i][0], reply.points[i][1]);
    // Before the first turn there is no boss to move, and filling the table is enough.
    if (spider()) setPosition(status_);
}

void ZhunhuangWorld::bossWasHit() {
    if (spider()) spider()->getHpPercentage();
    after(1, this, [this] { showLeftNumText(); });
}

void ZhunhuangWorld::monstersAnnounced() {
    if (!spider()) return;
    spider()->getHpPercentage();
    // He moves here and not in bossWasHit(), so a hit that changes his state leaves him in place
    // until the monsters' next turn.
    if (spider()->currentState() != status_) setPosition(spider()->currentState());
}

void ZhunhuangWorld::setPosition(ZhunHuangBossCtrl::State state) {
    // This must come before the move, because bossSpot() looks up the table by status_.
    status_ = state;
    bossCtrl->monster().moveTo(bossSpot());
    bossCtrl->monster().jump();
    // From LAND on he counts as a walker, and nothing here lets him fly again.
    if (state < ZhunHuangBossCtrl::LAND) return;
    bossCtrl->data().isfly = false;
    bossCtrl->setDownStatus(true);
}

// ---- what he does

void ZhunhuangWorld::bossAttackHandle(BossCtrl& boss) {
    switch (getBossHitObject().skill) {
        case Spider::hangCall:
            return flushMonster();
        case Spider::hangFire:
        case Spider::landImpale:
        case Spider::wildImpale:
            return hitAll(boss);
        case Spider::hangFlash:
        case Spider::landFlash:
        case Spider::wildFlash:
            return hitTarget(boss);
    }
}

void ZhunhuangWorld::flushMonster() {
    if (copyData->difficulty != 1 && copyData->difficulty != 2) return;
    const fromCopy::BossAttack& attack = getBossHitObject();
    int place = -1;
    for (int roleid : attack.monsterArr) {
        ++place;
        // With lastSeat at 4 and three roles of which the second is unknown, the helpers get seats
        // 5 and 7, and 6 stays empty. Skipping the count would shift all later seats against the
        // server's.
        const int seat = ++lastSeat;  // the server counts it, also when it can't be shown
        const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleById(roleid);
        if (!role || monsters().living() >= mostMonsters) {
            logLine(LogLevel::error, "ZhunhuangWorld", "can't summon role " + std::to_string(roleid));
            continue;
        }
        RandomNum::setNext(seat);  // the same for all clients, whatever each of them has drawn
        MonsterData data(*role);
        data.move_speed = 70;
        // The place in the list, skipped roles included, spreads them out: a guard third in the
        // list has place 2 and stands at 100 + 2 * 50 = 200.
        const Point at = data.spiece_type == Species::spy ? onMap(attack.posX, 100) + Point{30.0 * place, 0}
                                                          : summonSpot(roleid) + Point{50.0 * place, 0};
        if (const Ref<MonsterCtrl> helper = monsters().spawn(data, seat, at))
            scene().camera().setTarget(&helper->monster());
    }
    showLeftNumText();
}

}  // namespace solvane
