/*
 * Lays eggs on the ground, lets the player's ant gather them, and reports each gathering. lay()
 * builds the body, places it, adds it to a layer and registers the controller with the monsters'
 * side. From then on advance() tests for a touch, and the first one starts the fade that ends in
 * collectedSignal.
 */
#include "game/copies/single/eggctrl.h"

#include <numbers>

#include "game/battle/battlescene.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/monsters/monsterfactory.h"
#include "game/monsters/monsterside.h"
#include "game/shell/assets.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"
#include "platform/tween/tween.h"

namespace solvane {

Ref<EggCtrl> EggCtrl::lay(MonsterSide& side, const MonsterData& data, int number, Point elsewhere) {
    const Ref<Monster> body = MonsterFactory::create(data);
    BattleScene& scene = side.world().scene();
    const std::optional<Rect> place = Assets::findPosition("map202", "egg" + std::to_string(number));
    // Only the corner of the named place counts, its size is ignored. The same test picks the
    // layer below.
    body->moveTo(place ? Point{place->x, place->y} : elsewhere);
    (place ? scene.mapBackCharatersLayer() : scene.charatersLayer()).add(body);
    auto egg = make<EggCtrl>(side, body, number);
    side.add(egg);
    return egg;
}

EggCtrl::EggCtrl(MonsterSide& side, const Ref<Monster>& body, int number)
    : MonsterCtrl(side, body, number), radius_(cutToInt(body->width() / 10)) {
    // One tilt in degrees for each place, so `number` must lie in 1 … places: egg 4 reads tilts[3]
    // and leans by 20.
    constexpr int tilts[places] = {5, -10, -5, 20, 13, 20, -19, 3, -1, 7, -10};
    body->setRotation(tilts[number - 1] * std::numbers::pi / 180);
    body->setCanHit(false);
    setHpBarVisible(false);
}

bool EggCtrl::hitTestEgg() {
    const SelfCharacterCtrl* self = gameworld()->localController();
    return self && self->character() &&
           MathHelper::check_circleAndRectangle(monster().position(), radius_, self->character()->bitmapRectangle());
}

void EggCtrl::advance(double) {
    if (!hitTestEgg()) return;
    // Off the clock before the fade begins, so that the half second of fading does not start a
    // second tween and count the egg twice.
    leaveClock();
    tween(&monster(), 0.5).to(Prop::alpha, 0).onComplete(this, [this] {
        dispose();
        collectedSignal.dispatch();
    });
}

}  // namespace solvane
