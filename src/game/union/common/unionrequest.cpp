#include "game/union/common/unionrequest.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/pendingchanges.h"
#include "game/gateway/remoting.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "game/union/unionmanager.h"
#include "platform/base/log.h"

namespace solvane {

GameTable& UnionRequest::gameTable() { return Remoting::instance().gameTable(); }

// What is booked outlives the dialog that has asked.
Answer UnionRequest::begin(Request& request, Outcome outcome) {
    outcome_ = std::move(outcome);
    const Answer shown = request.begin<Value>({this, &UnionRequest::answered}, {this, &UnionRequest::lost});
    auto booked = [book = outcome_.book, shown](const Value& reply) {
        if (book && succeeded(reply)) book(reply);
        // Who is refused may be in no union any more.
        if (!succeeded(reply) && UnionManager::getInstance().isHave)
            PendingChanges::instance().markStale(Holding::membership);
        shown(reply);
    };
    return {{&UnionManager::getInstance(), booked}, shown.lost};
}

void UnionRequest::askMembership(Outcome outcome) {
    if (!running()) UnionManager::getInstance().isHaveUnion(begin(asking_, std::move(outcome)));
}

void UnionRequest::lost() {
    if (outcome_.cleared) PendingChanges::instance().known.addOnce(this, [cleared = outcome_.cleared] { cleared(); });
    outcome_.failed(Value());
}

void UnionRequest::answered(const Value& reply) {
    const bool done = succeeded(reply);
    logLine(LogLevel::info, "union", oneLine(hideSecrets(writeJson(reply))));
    if (done) return outcome_.done(reply);
    TextTip::instance().show(explain(reply));
    outcome_.failed(reply);
}

std::string UnionRequest::explain(const Value& reply) const {
    const Value& code = member(reply, "ret");
    if (code.is_null()) return LangManager::t("unionFailed");  // refused as a whole, or unreadable
    const auto known = std::ranges::find(outcome_.refusals, asInt(code), &Refusal::code);
    const Refusal& refusal = known != outcome_.refusals.end() ? *known : outcome_.otherwise;
    if (refusal.key != serverWords) return LangManager::t(refusal.key, {refusal.value});
    const std::string words = oneLine(asText(member(reply, "msg")));
    return words.empty() ? LangManager::t("unionFailed") : words;
}

}  // namespace solvane
