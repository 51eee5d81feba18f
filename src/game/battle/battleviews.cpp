/*
 * Supplies plain defaults: an empty group as UI layer, and end and anger shows that merely wait
 * before calling done, so the fight still goes on. Carried skills are listed in GoodsList's order,
 * none disabled.
 */
#include "game/battle/battleviews.h"

#include "game/data/goodslist.h"
#include "platform/loop.h"

namespace solvane {
namespace {
struct PlainUILayer : Group, IBtUILayer {};
}  // namespace

Ref<Group> BattleViews::makeUILayer() { return make<PlainUILayer>(); }

void BattleViews::playAnger(Group&, Callback<> done) { FrameClock::instance().after(2.5, std::move(done)); }

void BattleViews::playEnd(Group&, bool, Callback<> done) { FrameClock::instance().after(1, std::move(done)); }

std::vector<CarriedSkill> BattleLoadout::skills() {
    std::vector<CarriedSkill> list;
    for (int id : GoodsList::instance().getBTPropAndSkill()) list.push_back({id, false});
    return list;
}

}  // namespace solvane
