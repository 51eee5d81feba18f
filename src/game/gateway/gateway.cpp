#include "game/gateway/gateway.h"

#include <nlohmann/json.hpp>

#include "game/data/deeds.h"
#include "game/data/logindata.h"
#include "game/shell/constants.h"
#include "game/shell/eventcenter.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "platform/base/log.h"
#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/net/http.h"

namespace solvane {
namespace {

constexpr int refused = 110, unreadable = 119;

// Requests live on their own; this is whom they answer to.
struct Desk : Owner {
    static Desk& instance() { return Client::of<Desk>(); }
};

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
        if (text.size() > longest) text = firstCharacters(text, longest);
    } else if (value.is_structured()) {
        for (Value& part : value) cutLongTexts(part);
    }
}

Value parsed(const std::string& text) {
    if (text == "false") return {{"error", refused}};
    if (auto value = parseJson(text)) {
        cutLongTexts(*value);
        return *value;
    }
    logLine(LogLevel::error, "Remoting", oneLine(hideSecrets(text)));
    return {{"error", unreadable}};
}

// Whoever is refused what he could have paid for knows something else than the server.
bool isRefusal(const Value& reply) {
    const Value& ret = member(reply, "ret");
    return !member(reply, "error").is_null() || (!ret.is_null() && !sameValue(ret, 0));
}

}  // namespace

bool succeeded(const Value& answer) {
    const Value& ret = member(answer, "ret");
    return !ret.is_null() && sameValue(ret, 0);
}

Value PostBase::genParam(const GatewayCall& call) {
    const LoginData& login = LoginData::instance();
    Value message = {{"mid", static_cast<std::int32_t>(login.mid)},
                     {"sitekey", nullptr},
                     {"group", ""},
                     {"mnick", ""},
                     {"key", login.key},
                     {"method", call.method}};
    if (call.param) message["param"] = *call.param;
    return message;
}

void PostBase::loaderURL(const GatewayCall& call, const Answer& answer) {
    Ref<Deed> deed;
    if (call.isDeed) {
        // One for which nobody waits may be meant twice.
        const std::string details = !answer      ? std::to_string(Deeds::instance().changes())
                                    : call.param ? writeJson(*call.param)
                                                 : "";
        deed = Deeds::instance().begin(std::string(call.method), details);
        if (!deed) return FrameLoop::instance().post(answer.lost);
    }
    const Value message = genParam(call);
    logCall(message, call);
    auto request = HttpRequest::post(Constants::WebGateway(),
                                     {{"sid", std::to_string(Constants::sid())}, {"win_param", writeJson(message)}});
    const auto isOver = [asking = LoginData::instance().session] { return LoginData::instance().session != asking; };
    const auto isOld = [tellsBooks = call.tellsBooks, moment = Deeds::instance().rest()] {
        return tellsBooks && !Deeds::instance().hasRestedSince(moment);
    };
    // What has come of a deed isn't known, nor what nobody else asks for again.
    const auto lose = [answer, deed, tellsBooks = call.tellsBooks] {
        if (deed) Deeds::instance().lost(deed);
        if (tellsBooks && !answer.lost) Deeds::instance().raiseDoubt();
        answer.lost();
    };
    request->done.add(&Desk::instance(), [answer, isOver, isOld, lose, deed, tellsBooks = call.tellsBooks,
                                          event = std::string(call.event)](int, const std::string& text) {
        if (isOver()) return;
        const Value reply = parsed(text);
        const bool isReadable = !sameValue(member(reply, "error"), unreadable);
        if (!isReadable && (deed || tellsBooks)) return lose();
        if (deed && !Deeds::instance().answered(deed)) return;
        if (isOld()) {
            Deeds::instance().raiseDoubt();
            return answer.lost();
        }
        if (!event.empty()) EventCenter::PHPEvent().dispatch(event, text);
        if (deed && (!answer || deed->isCrossed() || isRefusal(reply))) Deeds::instance().raiseDoubt();
        answer(reply);
    });
    request->failed.add(&Desk::instance(), [isOver, lose, method = std::string(call.method)](const std::string& why) {
        logLine(LogLevel::error, "PostBase", method + ": " + why);
        if (!isOver()) lose();
    });
}

void askGateway(std::string_view method, std::string_view event, const Answer& answer) {
    PostBase::loaderURL({method, event}, answer);
}
void askGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer) {
    PostBase::loaderURL({method, event, &param}, answer);
}
void performAtGateway(std::string_view method, std::string_view event, const Answer& answer) {
    PostBase::loaderURL({.method = method, .event = event, .isDeed = true}, answer);
}
void performAtGateway(std::string_view method, std::string_view event, const Value& param, const Answer& answer) {
    PostBase::loaderURL({.method = method, .event = event, .param = &param, .isDeed = true}, answer);
}
void readBooks(std::string_view method, std::string_view event, const Answer& answer) {
    PostBase::loaderURL({.method = method, .event = event, .tellsBooks = true}, answer);
}
void readBooks(std::string_view method, std::string_view event, const Value& param, const Answer& answer) {
    PostBase::loaderURL({.method = method, .event = event, .param = &param, .tellsBooks = true}, answer);
}

}  // namespace solvane
