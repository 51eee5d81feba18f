/*
 * Keeps the client's idea of its union in step with the gateway. A query goes out, its reply
 * replaces flag, record and contribution together, `refreshed` is dispatched, and only then are
 * the waiting askers called, so they read the new state. PendingChanges is used to notice changes
 * that overlapped a query, whose result is then marked stale.
 */
#include "game/union/unionmanager.h"

#include <algorithm>
#include <limits>

#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/shell/missionreport.h"
#include "game/ui/texttip.h"
#include "platform/base/log.h"

namespace solvane {

void UnionManager::isHaveUnion(const Answer& answer) {
    // Only the older query's callbacks go; its asker stays in the list. If A asks and B asks
    // before the answer, the first reply is ignored and the second answers both.
    query_.dropCallbacks();
    askers_.push_back(answer);
    moment_ = PendingChanges::instance().rest(Holding::membership);
    Remoting::instance().gameTable().isHaveUnion({{&query_, [this](const Value& reply) { isHaveUnionHandle(reply); }},
                                                  {&query_, [this] {
                                                       // Has to be tested before the list is emptied,
                                                       // because all_of on an empty list is true and
                                                       // nothing would be marked stale.
                                                       if (!isAwaited())
                                                           PendingChanges::instance().markStale(Holding::membership);
                                                       // The list is emptied first, so an asker that asks
                                                       // again from within lost() joins a new list instead
                                                       // of changing the one being walked.
                                                       for (const Answer& asker : std::exchange(askers_, {}))
                                                           asker.lost();
                                                   }}});
}

bool UnionManager::isAwaited() const {
    // One asker with nothing to call is enough to make this false: nobody would then act on the
    // failure for it, so the membership is marked stale instead.
    return std::ranges::all_of(askers_, [](const Answer& asker) { return asker || asker.lost; });
}

void UnionManager::isHaveUnionHandle(const Value& reply) {
    Application::instance().log("isHaveUnionHandle", hideSecrets(writeJson(reply)));
    if (!succeeded(reply) && !isAwaited()) PendingChanges::instance().markStale(Holding::membership);
    const std::vector<Answer> askers = std::exchange(askers_, {});
    if (succeeded(reply)) {
        const Value &cinfo = member(reply, "cinfo"), &minfo = member(reply, "minfo");
        // A successful reply with cid 0 means no union. The tip appears only if the client still
        // believed in one.
        if (asInt(member(cinfo, "cid")) == 0) {
            if (isHave) TextTip::instance().showByLang("unionGone");
            leftUnion();
        } else {
            isHave = true;
            // Emptied first because createData() leaves cid, description and build total alone
            // when the reply lacks them; they would otherwise survive from the union before.
            myUnionModel = {};
            myUnionModel.createData(cinfo);
            myUnionModel.selfInUnionData(minfo);
            selfData().cid = myUnionModel.cid;
            selfData().mdevote = asInt(member(minfo, "mdevote"));
            MissionReport::instance().report(MissionReport::unionJoined);
        }
        // A change that has crossed this answer may be missing from it, or be booked on top of it.
        if (!PendingChanges::instance().hasRestedSince(moment_, Holding::membership))
            PendingChanges::instance().markStale(Holding::membership);
        refreshed.dispatch();
    }
    // Failed replies reach the askers too, so each has to test for success itself.
    for (const Answer& asker : askers) asker(reply);
}

// isHave can be read in the callback because the reply has been applied by then. Without a union
// `known` is called at once; for a member the rental query decides which of the two is called.
void UnionManager::takeStock(const Callback<>& known, const Callback<>& lost) {
    auto answered = [this, known, lost](const Value& reply) {
        if (!succeeded(reply)) return lost();
        if (!isHave) return known();
        GameServer::instance().getAllRentingGoods({known, lost});
    };
    isHaveUnion({{this, answered}, lost});
}

void UnionManager::cancelApplyUnion(int cid) { Remoting::instance().gameTable().cancelApplyUnion(cid); }

// myUnionModel is left as it was, so test isHave before trusting myUnion().
void UnionManager::leftUnion() {
    isHave = false;
    selfData().cid = 0;
    selfData().mdevote = 0;
    GoodsList::instance().unionStorageList.clear();
}

void UnionManager::forget() {
    // Without this a reply meant for the former account would be applied to the new one. The
    // askers are dropped without being told.
    query_.dropCallbacks();
    askers_.clear();
    myUnionModel = {};
    leftUnion();
}

int myContribution() { return selfData().mdevote; }

void changeContribution(std::int64_t by) {
    // The sum is formed in 64 bits and then clamped: 30 changed by -50 gives 0, and a sum beyond
    // the int range stops at its maximum.
    selfData().mdevote =
        static_cast<int>(std::clamp<std::int64_t>(selfData().mdevote + by, 0, std::numeric_limits<int>::max()));
}

}  // namespace solvane
