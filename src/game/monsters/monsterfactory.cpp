/*
 * Builds the body that fits a monster's numbers: the model picks an eye, an egg or a skeleton, and
 * for bosses the species then picks the class. A skeleton that can't be built ends in null and a
 * line in the log, so callers test the result.
 */
#include "game/monsters/monsterfactory.h"

#include "game/monsters/animations.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {
namespace {

Ref<SkeletonFigure> buildArmature(const std::string& model) {
    Ref<SkeletonFigure> figure = GeneralFactory::instance().buildArmature(model);
    if (!figure) logLine(LogLevel::error, "MonsterFactory", "no skeleton " + model);
    return figure;
}

}  // namespace

Ref<Monster> MonsterFactory::create(MonsterData data) {
    if (data.remake == "Dishayan" || data.remake == "Tianmoyan" || data.remake == "Pomie") {
        // `data` is this call's own copy, so the caller's numbers keep their `isfly`. It must be
        // set before the body is made from them.
        data.isfly = true;
        auto eye = make<Monster>(make<EyeAnimation>(), data);
        eye->setCanHit(false);
        return eye;
    }
    if (data.remake == egg)
        return make<Monster>(make<Eggs>(cutToInt(Random::instance().next() * Eggs::kinds) + 1), data);
    const Ref<SkeletonFigure> figure = buildArmature(data.remake);
    return figure ? make<Monster>(figure, data) : nullptr;
}

// The skeleton is tried before the species, so when both are wrong the log names only the
// skeleton.
Ref<BossMonster> MonsterFactory::createBoss(const MonsterData& data) {
    const Ref<SkeletonFigure> figure = buildArmature(data.remake);
    if (!figure) return nullptr;
    if (data.spiece_type == Species::zhunhuang) return make<ZhunHuangBoss>(figure, data);
    if (data.spiece_type == Species::leien) return make<LeienBoss>(figure, data);
    if (data.spiece_type == Species::scorpion) return make<ScorpionKind>(figure, data);
    logLine(LogLevel::error, "MonsterFactory", "no boss of species " + std::to_string(data.spiece_type));
    return nullptr;
}

}  // namespace solvane
