/*
 * Sends calls to the web gateway as HTTP forms and decides which replies their callers get to
 * hear. ask() and perform() both go through loaderURL(), which shows each reply to a check before
 * it tells anybody; the two differ in the check they bring. A question's check compares
 * PendingChanges with the moment of sending, a change's check settles the entry that begin() has
 * opened. Once the login session is another one, a reply is dropped before it reaches the check.
 */
#include "game/gateway/gateway.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/data/pendingchanges.h"
#include "game/gateway/remoting.h"
#include "game/shell/constants.h"
#include "game/shell/eventcenter.h"
#include "game/shell/textfilters.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/net/http.h"

namespace solvane {
namespace {

constexpr int refused = 110, unreadable = 119;

// Takes a copy of the message, because blanking the key and the argument must not reach the one
// that is sent.
void logCall(Value message, const GatewayCall& call) {
    message["key"] = "";
    if (call.secret) message["param"] = "***";
    const Value form = {{"sid", std::to_string(Constants::sid())}, {"win_param", message}};
    logLine(LogLevel::info, "PostBase", hideSecrets(writeJson(form)));
}

// Players' names and messages may come at any length, and a few megabytes would hold up whatever shows them. Nothing
// that the game reads is nearly as long.
void cutLongTexts(Value& value) {
    constexpr int longest = 20'000;  // characters
    if (value.is_string()) {
        auto& text = value.get_ref<std::string&>();
        // size() counts bytes, and no text has more characters than bytes, so whatever fails this
        // test is short enough. In UTF-8, 7,000 Chinese characters take 21,000 bytes and pass it,
        // which is why the cut itself goes by characters.
        if (text.size() > longest) text = firstCharacters(text, longest);
    } else if (value.is_structured()) {
        for (Value& part : value) cutLongTexts(part);
    }
}

Value parsed(const std::string& method, int status, const std::string& text) {
    // This has to come before parseJson(): "false" is valid JSON and would go on as a plain
    // boolean without an `error`.
    if (text == "false") return {{"error", refused}};
    if (auto value = parseJson(text)) {
        cutLongTexts(*value);
        return std::move(*value);
    }
    logLine(LogLevel::error, "Remoting",
            method + ": status " + std::to_string(status) + ", " + oneLine(hideSecrets(text)));
    return {{"error", unreadable}};
}

}  // namespace

bool succeeded(const Value& answer) {
    const Value& ret = member(answer, "ret");
    return !ret.is_null() && sameValue(ret, 0);
}

Value PostBase::genParam(const GatewayCall& call) {
    const LoginData& login = LoginData::instance();
    // The number travels signed: a mid of 4294967295 is sent as -1.
    Value message = {{"mid", static_cast<std::int32_t>(login.mid)},
                     {"sitekey", nullptr},
                     {"group", ""},
                     {"mnick", ""},
                     {"key", login.key},
                     {"method", call.method}};
    if (!call.param.is_null()) message["param"] = call.param;
    return message;
}

void PostBase::loaderURL(const GatewayCall& call, const Answer& answer, const Check& counts) {
    const Value message = genParam(call);
    logCall(message, call);
    const auto send = call.isOnce ? &HttpRequest::post : &HttpRequest::ask;
    auto request =
        send(Constants::WebGateway(), {{"sid", std::to_string(Constants::sid())}, {"win_param", writeJson(message)}});
    // Compares the session at sending with the one at the time of the reply, so that an answer
    // meant for one player isn't booked for the next.
    const auto isOver = [asking = LoginData::instance().session] { return LoginData::instance().session != asking; };
    // The call holds only views, which may be gone when the reply comes; the listeners need
    // strings of their own.
    const std::string method(call.method), event(call.event);
    request->done.add(&Remoting::instance(), [=](int status, const std::string& text) {
        if (isOver()) return;
        const Value reply = parsed(method, status, text);
        if (!counts(&reply)) return;
        if (!event.empty()) EventCenter::PHPEvent().dispatch(event, text);
        answer(reply);
    });
    request->failed.add(&Remoting::instance(), [=](const std::string& why) {
        logLine(LogLevel::error, "PostBase", method + ": " + why);
        if (!isOver()) counts(nullptr);
    });
}

void PostBase::ask(const GatewayCall& call, const Answer& answer, Holdings tells) {
    PendingChanges& changes = PendingChanges::instance();
    // `moment` is taken while the arguments are evaluated, before the request goes out, so a
    // change begun during the call is noticed.
    loaderURL(call, answer, [=, &changes, moment = changes.rest(tells)](const Value* reply) {
        // With `tells` 0 even an {"error"} is handed to the asker; otherwise it counts as no
        // answer.
        const bool hasCome = reply && (tells == 0 || member(*reply, "error").is_null());
        if (hasCome && changes.hasRestedSince(moment, tells)) return true;
        // Marked stale when a reply has come but was crossed by a change, or when none has come
        // and nobody listens for the loss. An asker with a `lost` of his own decides for himself.
        if (tells != 0 && (hasCome || !answer.lost)) changes.markStale(tells);
        answer.lost();
        return false;
    });
}

void PostBase::perform(GatewayCall call, const Answer& answer, Holdings parts) {
    PendingChanges& changes = PendingChanges::instance();
    // Noted at sending, because `answer` may have turned empty by the time the reply comes.
    const bool isAwaited = static_cast<bool>(answer);
    // One for which nobody waits may be meant twice.
    const std::string details = isAwaited ? writeJson(call.param) : std::to_string(changes.revision());
    const Ref<PendingChange> change = changes.begin(std::string(call.method), details, parts);
    // Posted rather than called, so that the caller hears of the loss after perform() has
    // returned.
    if (!change) return FrameLoop::instance().post(answer.lost);
    call.isOnce = true;
    loaderURL(call, answer, [=, &changes](const Value* reply) {
        // An unreadable reply leaves open whether the change took place, as silence does. A
        // refusal is an outcome and goes on to answered().
        if (!reply || sameValue(member(*reply, "error"), unreadable)) {
            changes.lost(change);
            answer.lost();
            return false;
        }
        if (!changes.answered(change)) return false;
        // Nobody books it any more, or it was booked when it was sent.
        if (!answer && (isAwaited || !succeeded(*reply))) changes.markStale(parts);
        return true;
    });
}

void askGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer,
                Holdings tells) {
    PostBase::ask({.method = method, .event = event, .param = param}, answer, tells);
}
void performAtGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer,
                      Holdings besides) {
    PostBase::perform({.method = method, .event = event, .param = param}, answer, Holding::belongings | besides);
}

}  // namespace solvane
