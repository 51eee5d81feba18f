#include "game/battle/aimarc.h"

#include <numbers>

#include "game/battle/characterctrl.h"
#include "game/battle/freshguidevlaue.h"
#include "game/shell/timepiece.h"

namespace solvane {

AimArc::AimArc(CharacterCtrl& ctrl) : ctrl_(ctrl) {
    takeRange();
    Timepiece::instance().addFun(this, &AimArc::aim);
}

void AimArc::takeRange() {
    const Character* ant = ctrl_.character();
    range_ = getWeaponRange(ant && ant->wqGoods() ? ant->wqGoods()->frameID : 0);
    // The first lesson wants the aim raised.
    angle_ = FreshGuideVlaue::instance().inFreshGame ? range_.least : (range_.least + range_.most) / 2;
}

double AimArc::shownAngle() const { return std::clamp(angle_, range_.least, range_.most); }

void AimArc::setAngle(double degrees) {
    angle_ = degrees;
    aim();
    angleChanged();
}

void AimArc::changeWeapon() {
    takeRange();
    aim();
    rangeChanged();
    angleChanged();
}

void AimArc::changeToPlaneAngle() {
    angle_ = shownAngle();  // not what the weapon's range has cut
    range_ = planeRange;
    rangeChanged();
}

void AimArc::aim() {
    Character* ant = ctrl_.character();
    // All volleys of a shot leave as it was aimed, also when the first has taken the ground from under the ant.
    if (!ant || ctrl_.status() == CharacterCtrl::SHOOT) return;
    const double slope = ant->rotation() * 180 / std::numbers::pi;
    ant->angle = ant->facingRight() ? shownAngle() - slope : 180 - (slope + shownAngle());
}

}  // namespace solvane
