#include "game/union/common/levelup.h"

#include <algorithm>

#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/unionmanager.h"

namespace solvane {

namespace {

struct Ladder {
    const UnionLevels& levels;
    int& level;
    std::string_view atTheTop, question;  // keys of texts
};

Ladder ladderOf(GameTable::Building building) {
    UnionListItemModel& own = myUnion();
    if (building == GameTable::store) {
        return {UnionLevels::store(), own.shoplevel, "unionshopLevelHighest", "payUpLevelUnionShop"};
    }
    if (building == GameTable::warehouse) {
        return {UnionLevels::warehouse(), own.storelevel, "union_storage_maxlevel", "payUpLevelUnionStore"};
    }
    return {UnionLevels::hall(), own.clevel, "unionUplevelHighest", "payUplevelUnion"};
}

}  // namespace

void UnionLevelUp::offer(Callback<> raised, Callback<> fundTooSmall) {
    const Ladder ladder = ladderOf(building_);
    TextTip& tip = TextTip::instance();
    if (!myUnion().isOfficer()) return tip.showByLang("canUplevelUnion");
    if (ladder.level >= ladder.levels.highest()) return tip.showByLang(ladder.atTheTop);
    const int needed = ladder.levels.neededUnionLevel(ladder.level);
    if (myUnion().clevel < needed) return tip.show(LangManager::t("unionNeedLevel", {needed}));
    Notifier::instance().question(LangManager::t(ladder.question, {ladder.levels.price(ladder.level)}),
                                  {this, [this, raised, fundTooSmall] { confirmed(raised, fundTooSmall); }});
}

void UnionLevelUp::confirmed(const Callback<>& raised, const Callback<>& fundTooSmall) {
    const Ladder ladder = ladderOf(building_);
    const int price = ladder.levels.price(ladder.level);
    if (myUnion().cdevote < price) {
        TextTip::instance().showByLang("noContributor");
        return fundTooSmall();
    }
    auto done = [this, price, raised](const Value& reply) {
        TextTip::instance().showByLang("uplevelOK");
        ladderOf(building_).level = asInt(member(reply, "clevel"));
        myUnion().cdevote = std::max(myUnion().cdevote, price) - price;
        raised();
    };
    request_.send({.done = {this, done}}, &GameTable::upUnionLevel, building_);
}

}  // namespace solvane
