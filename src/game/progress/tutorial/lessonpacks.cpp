/*
 * Asks the gateway for the newcomer's weapons and pack and books the answers in the client's own
 * data.
 */
#include "game/progress/tutorial/lessonpacks.h"

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/gateway/remoting.h"
#include "game/shell/application.h"

namespace solvane {

void takeLessonWeapons(const Reply<bool>& done) {
    // Books the goods before it calls done, since the caller looks for the weapons in the bag
    // right then.
    auto answered = [done](const Value& reply) {
        if (succeeded(reply)) {
            selfData().addOtherInfo(member(reply, "role"));
            GoodsList::instance().addGoodsByAry(goodsRecords(member(reply, "prop")));
        }
        done(succeeded(reply));
    };
    // The answer belongs to the Application, so it is booked even if the lesson has ended.
    Remoting::instance().getNewWeapon({{&Application::instance(), answered}, done.lost});
}

void openLessonPack() {
    constexpr int newPlayersPack = 4;
    auto answered = [](const Value& reply) {
        const Value &gold = member(reply, "currency"), &exp = member(reply, "mpoint");
        // A value missing from the answer leaves the old one standing.
        if (!gold.is_null()) AccountData::instance().setGameGold(asInt(gold));
        if (!exp.is_null()) selfData().setExp(asInt(exp));
    };
    Remoting::instance().openFreshPack(newPlayersPack, {&Application::instance(), answered});
}

}  // namespace solvane
