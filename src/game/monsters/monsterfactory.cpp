#include "game/monsters/monsterfactory.h"

#include "game/monsters/animations.h"
#include "game/monsters/imonsterctrl.h"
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

Ref<BossMonster> MonsterFactory::createBoss(const MonsterData& data) {
    const Ref<SkeletonFigure> figure = buildArmature(data.remake);
    if (!figure) return nullptr;
    Ref<BossMonster> boss = BossMonster::createByArmature(figure, data);
    if (!boss) logLine(LogLevel::error, "MonsterFactory", "no boss of species " + std::to_string(data.spiece_type));
    return boss;
}

Ref<Monster> getMonsterSpieceType(int type) {
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(type);
    Ref<Monster> monster = role ? MonsterFactory::create(MonsterData(*role)) : nullptr;
    if (monster) monster->setStatus(IMonsterCtrl::STAND);
    return monster;
}

}  // namespace solvane
