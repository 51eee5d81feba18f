/*
 * Raises a building of the union in rounds of lookup and check. offer() starts with an empty
 * agreed text; look() fetches the record, and ask() tests membership, office, highest level and
 * needed union level in that order, then puts the price as a question. A yes leads back through
 * look() with that question, and only a second pass that builds the same text goes on to the fund
 * and the request.
 */
#include "game/union/common/levelup.h"

#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/unionbooks.h"
#include "game/union/unionmanager.h"

namespace solvane {

UnionLadder UnionLadder::of(GameTable::Building building) {
    UnionListItemModel& own = myUnion();
    // The record's names run crosswise: shoplevel belongs to the store, storelevel to the
    // warehouse. Any other building counts as the hall.
    if (building == GameTable::store) {
        return {UnionLevels::store(), own.shoplevel, "unionshopLevelHighest", "payUpLevelUnionShop"};
    }
    if (building == GameTable::warehouse) {
        return {UnionLevels::warehouse(), own.storelevel, "union_storage_maxlevel", "payUpLevelUnionStore"};
    }
    return {UnionLevels::hall(), own.clevel, "unionUplevelHighest", "payUplevelUnion"};
}

// Another officer may raise it meanwhile: the question must name today's price, before the player reads it and after.
void UnionLevelUp::look(const Callback<>& fundTooSmall, const std::string& agreed) {
    request_.lookUp({this, [=, this] { ask(fundTooSmall, agreed); }});
}

void UnionLevelUp::ask(const Callback<>& fundTooSmall, const std::string& agreed) {
    if (!UnionManager::getInstance().isHave) return;  // as he has just been told
    const UnionLadder ladder = UnionLadder::of(building_);
    TextTip& tip = TextTip::instance();
    if (!myUnion().isOfficer()) return tip.showByLang("canUplevelUnion");
    if (ladder.level >= ladder.levels.highest()) return tip.showByLang(ladder.atTheTop);
    const int needed = ladder.levels.neededUnionLevel(ladder.level);
    if (myUnion().clevel < needed) return tip.show(LangManager::t("unionNeedLevel", {needed}));
    const int price = ladder.levels.price(ladder.level);
    const std::string question = LangManager::t(ladder.question, {price});
    // The texts are compared, so a changed price asks again: after a yes to 500, a price of 800 by
    // now gives another text and a new question.
    if (question != agreed)
        return Notifier::instance().question(question, {this, [=, this] { look(fundTooSmall, question); }});
    if (myUnion().cdevote < price) {
        tip.showByLang("noContributor");
        return fundTooSmall();
    }
    // The building is copied, because the booking may run when this object is gone.
    request_.perform({.book = [building = building_](const Value& reply) { bookLevelUp(building, reply); }},
                     &GameTable::upUnionLevel, building_);
}

}  // namespace solvane
