#include "game/battle/othercharacterctrl.h"

#include <algorithm>

#include "game/battle/battlescene.h"
#include "game/battle/bullet.h"
#include "game/battle/characterviews.h"
#include "game/battle/igameworld.h"

namespace solvane {

constexpr std::size_t mostBehind = 60;  // records that wait; what lies farther back isn't shown step by step
constexpr std::size_t mostKept = 1800;  // those of a minute; before them the oldest go

void OtherCharacterCtrl::addSetpData(const ActionRecords& records) {
    records_.insert(records_.end(), records.begin(), records.end());
    if (records_.size() > mostKept) records_.erase(records_.begin(), records_.end() - mostKept);
}

// At the next step, however often it is told until then.
void OtherCharacterCtrl::takeWeapon(const Ref<GoodsData>& weapon) { weapon_ = weapon; }

void OtherCharacterCtrl::wearTaken() {
    const Ref<GoodsData> weapon = std::exchange(weapon_, nullptr);
    const Ref<GoodsData> worn = character() ? character()->wqGoods() : nullptr;
    if (weapon && !(worn && worn->onlyID == weapon->onlyID && worn->frameID == weapon->frameID)) changeWeapon(weapon);
}

bool OtherCharacterCtrl::replayProp(int id) {
    if (isDie()) return false;
    if (!told_.mayUse(id)) {  // the server may have counted its health
        const int health = ShotPower().useProp(id);
        if (health > 0) gameworld()->addHp(siteID(), health);
        return health > 0;
    }
    useProp(id);
    return true;
}

void OtherCharacterCtrl::advance(double) {
    wearTaken();
    for (bool isDue = !records_.empty() && !waitsForShells(); isDue; isDue = records_.size() > mostBehind) {
        const ActionRecord record = records_.front();
        records_.pop_front();
        replay(record);
    }
    if (shot_) beginShoot();
    hadGround_ = hadGround_ || isPlaced_;
    if (hasWorld()) update();
    isPlaced_ = false;
}

// Who isn't on turn tells how a shot has made it fall. Here that may still fly, if the app was in the background.
bool OtherCharacterCtrl::waitsForShells() {
    return !onTurn_ && std::ranges::any_of(scene().fighters(), [](const ICharacter* body) {
        const auto* ant = dynamic_cast<const CharacterCtrl*>(body->icharacterCtrl());
        return ant && ant->isFiring();
    });
}

bool OtherCharacterCtrl::diesOfFall() {
    if (isPlaced_) hadGround_ = false;
    return hadGround_;
}

bool OtherCharacterCtrl::isBusy() const {
    return CharacterCtrl::isBusy() || !records_.empty() || (shot_ && !waitsForLanding());
}

void OtherCharacterCtrl::replay(const ActionRecord& record) {
    if (isDie()) return;
    constexpr double above = AntBody::charHeight, below = AntBody::fallenBelow;
    if (record.kind != ActionRecord::landed && !scene().terrain().holds({record.x, record.y}, above, below)) return;
    isPlaced_ = isPlaced_ || record.kind != ActionRecord::landed;
    if (record.kind == ActionRecord::move) {
        if (status() != MOVE) changeStatus(MOVE);
        character()->moveTo({record.x, record.y});
        setDirection(record.facingRight);
    } else if (record.kind == ActionRecord::aim) {
        if (status() != TARGET) changeStatus(TARGET);
        stand(record);
    } else if (record.kind == ActionRecord::shot && status() != SHOOT) {
        shot_ = record;
    }
    downStart();
}

void OtherCharacterCtrl::stand(const ActionRecord& record) {
    character()->moveTo({record.x, record.y});
    character()->angle = record.angle;
    character()->velocity = record.speed;
}

bool OtherCharacterCtrl::waitsForLanding() const {
    return gameworld() && gameworld()->relaysLandings() &&
           !(onTurn_ && BulletSlottingManager::instance().hasData(siteID()));
}

// The landing may come before the shot's record has had its turn in the queue, or after it.
void OtherCharacterCtrl::beginShoot() {
    if (waitsForLanding()) return;
    const ActionRecord shot = *std::exchange(shot_, std::nullopt);
    stand(shot);
    shootNow(shot.angle, shot.speed);
    ctrlStart(false);
}

void OtherCharacterCtrl::ctrlStart(bool start) {
    if (!hasWorld()) return;
    onTurn_ = start;
    FrameClock::instance().cancel(release_);
    views().showFocus(start && !isDie());
    if (start) {
        wearTaken();
        told_ = {};
        CharacterCtrl::ctrlStart(true);
    } else {
        shot_.reset();
        release_ = after(1, this, [this] { CharacterCtrl::ctrlStart(false); });
    }
}

}  // namespace solvane
