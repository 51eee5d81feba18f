#include "game/battle/othercharacterctrl.h"

#include "game/battle/bullet.h"
#include "game/battle/characterviews.h"
#include "game/battle/igameworld.h"

namespace solvane {

void OtherCharacterCtrl::addSetpData(const ActionRecords& records) {
    records_.insert(records_.end(), records.begin(), records.end());
}

void OtherCharacterCtrl::advance(double) {
    if (!records_.empty()) {
        const ActionRecord record = records_.front();
        records_.pop_front();
        replay(record);
    }
    if (shot_) beginShoot();
    if (hasWorld()) update();
}

void OtherCharacterCtrl::replay(const ActionRecord& record) {
    if (isDie()) return;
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

// The landing may come before the shot's record has had its turn in the queue, or after it.
void OtherCharacterCtrl::beginShoot() {
    const bool waits =
        gameworld()->relaysLandings() && !(onTurn_ && BulletSlottingManager::instance().hasData(siteID()));
    if (waits) return;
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
        CharacterCtrl::ctrlStart(true);
    } else {
        shot_.reset();
        release_ = after(1, this, [this] { CharacterCtrl::ctrlStart(false); });
    }
}

}  // namespace solvane
