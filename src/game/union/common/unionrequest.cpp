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

// What is booked outlives the dialog that has asked. A late answer may find the next question under way.
Answer UnionRequest::begin(Request& request, Outcome outcome) {
    const Answer shown = request.begin<Value>({this, [outcome](const Value& reply) { answered(outcome, reply); }},
                                              {this, [this, outcome] { lost(outcome); }});
    const bool isChange = &request == &changing_;
    auto booked = [book = std::move(outcome.book), isChange, shown](const Value& reply) {
        if (book && succeeded(reply)) book(reply);
        // Who is refused may be in no union any more, or in one by now.
        if (!succeeded(reply) && (isChange || UnionManager::getInstance().isHave))
            PendingChanges::instance().markStale(Holding::membership);
        shown(reply);
    };
    return {{&UnionManager::getInstance(), booked}, shown.lost};
}

void UnionRequest::askMembership(Outcome outcome) {
    if (!running()) UnionManager::getInstance().isHaveUnion(begin(asking_, std::move(outcome)));
}

void UnionRequest::lost(const Outcome& outcome) {
    if (outcome.cleared) PendingChanges::instance().known.addOnce(this, [cleared = outcome.cleared] { cleared(); });
    outcome.failed(Value());
}

void UnionRequest::answered(const Outcome& outcome, const Value& reply) {
    constexpr std::size_t logged = 2000;  // bytes; lists may be a thousand times as long
    const bool done = succeeded(reply);
    logLine(LogLevel::info, "union", oneLine(hideSecrets(writeJson(reply, logged))));
    if (done) return outcome.done(reply);
    TextTip::instance().show(explain(outcome, reply));
    outcome.failed(reply);
}

std::string UnionRequest::explain(const Outcome& outcome, const Value& reply) {
    const Value& code = member(reply, "ret");
    if (code.is_null()) return LangManager::t("unionFailed");  // refused as a whole, or unreadable
    const auto known = std::ranges::find(outcome.refusals, asInt(code), &Refusal::code);
    const Refusal& refusal = known != outcome.refusals.end() ? *known : outcome.otherwise;
    if (refusal.key != serverWords) return LangManager::t(refusal.key, {refusal.value});
    const std::string words = oneLine(asText(member(reply, "msg")));
    return words.empty() ? LangManager::t("unionFailed") : words;
}

}  // namespace solvane
