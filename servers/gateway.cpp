/*
 * Answers web requests by their path: resource files, logins, calls of the gateway and the pages
 * that were registered. A login hands out a member's number and key, and each later call has to
 * bring both to reach its account. Calls are then looked up by name in a table that the
 * constructor begins and answer() extends. The level found in a login's address is kept by member
 * until a role is created.
 */
#include "gateway.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "answers.h"
#include "game/shell/constants.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/files/files.h"

namespace solvane::standin {

constexpr int gameServerType = 2;
constexpr int levelsOfAVipLevel = 10;

// "/level-30/api/devicelogin.php" → 30; 0 without such a folder.
static int firstLevelIn(const std::string& path) {
    constexpr std::string_view mark = "/level-";
    return path.starts_with(mark) ? toInt(split(path.substr(mark.size()), "/")[0]) : 0;
}

// The member's own methods go in first, so a feature that tries to answer one of them by answer()
// gets the exception.
Gateway::Gateway(World& world, int gamePort) : world_(world), gamePort_(gamePort) { memberMethods(); }

void Gateway::answer(const std::string& name, Method method) {
    if (!methods_.emplace(name, std::move(method)).second) throw std::logic_error("two rules for " + name);
}

// Stored with a slash in front, since reply() compares only the end of a path: "/a.php" then
// doesn't match "/ba.php".
void Gateway::serve(const std::string& path, Page page) {
    if (!pages_.emplace('/' + path, std::move(page)).second) throw std::logic_error("two rules for " + path);
}

// ---- Pages

WebReply Gateway::reply(const WebRequest& request) {
    const std::vector<std::string> names = splitFilled(request.path, "/");
    if (names.empty()) return {"", 404};
    const std::string& page = names.back();
    auto folder = std::find(names.begin(), names.end(), "publish");
    if (folder == names.end()) folder = std::find(names.begin(), names.end(), "version");
    // A resource needs the folder of the constants right after "publish" or "version" and at least
    // one more name. What follows that folder is the path of the file, so
    // ".../publish/<folder>/lan.xml" asks for "lan.xml".
    if (folder != names.end() && folder + 2 < names.end() && folder[1] == Constants::folder())
        return file(join({folder + 2, names.end()}, "/"));
    if (page == "flashapi.php") return call(request);
    if (page == "devicelogin.php" || page == "testlogin.php") return {writeJson(login(request))};
    // Registered pages come last, so they can't replace the gateway or the login.
    for (const auto& [path, rule] : pages_) {
        if (!request.path.ends_with(path)) continue;
        return isRefused(page) ? WebReply{writeJson(Value{{"ret", 1}})} : rule(request);
    }
    return {"", 404};
}

// Works once: the match clears the name, and the next request of the same name is answered as
// usual.
bool Gateway::isRefused(const std::string& what) {
    if (what != refused) return false;
    refused.clear();
    return true;
}

// A path that can't be joined, a missing file and an empty one all end as 404.
WebReply Gateway::file(const std::string& path) const {
    if (path == "ChangerLog.xml") return {changerLog()};
    const std::optional<std::string> place = Files::join("res", path);
    const std::string bytes = place ? world_.packed(*place) : "";
    return {bytes, bytes.empty() ? 404 : 200};
}

// One version ahead of the package, so that every first start fetches something.
std::string Gateway::changerLog() const {
    std::string log = world_.packed("res/ChangerLog.xml");
    const std::size_t from = log.find("<version>"), to = log.find("</version>");
    if (from == std::string::npos || to == std::string::npos) return log;
    // The 9 is the length of "<version>". A package with 41 is told as 42, and the closing tag
    // stays where it is.
    const std::string next = std::to_string(toInt(log.substr(from + 9, to - from - 9)) + 1);
    log.replace(from, to - from, "<version>" + next);
    // The last closing tag ends the whole document, so the new entry lands inside it as the last
    // one.
    const std::size_t end = log.rfind("</");
    return log.insert(end, "<changerList version=\"" + next + "\"><file>lan.xml</file></changerList>\n");
}

Value Gateway::login(const WebRequest& request) {
    if (request.field("sid").empty()) return {{"ret", 1}};
    // The way of logging in is part of the account's name, so the same sid under two ways gives
    // two accounts.
    Account& account = world_.login(request.field("loginMethod") + ' ' + request.field("sid"));
    firstLevels_[account.mid] = firstLevelIn(request.path);
    return {{"data", {{"mid", account.mid}, {"key", account.key}}}};
}

// ---- The gateway

WebReply Gateway::call(const WebRequest& request) {
    // An envelope that can't be read and a wrong number or key both get the bare text "false", not
    // a refusal in JSON.
    const std::optional<Value> envelope = parseJson(request.field("win_param"));
    if (!envelope) return {"false"};
    const std::string method = asText(member(*envelope, "method"));
    const std::uint32_t mid = asInt(member(*envelope, "mid"));
    Account* account = world_.find(mid, asText(member(*envelope, "key")));
    if (!account) return {"false", 200, method, mid};
    auto known = methods_.find(method);
    // The refusal is asked for before the lookup, so it is used up even by a method that nobody
    // answers.
    const Value answer =
        isRefused(method) || known == methods_.end() ? refusal() : known->second(*account, member(*envelope, "param"));
    return {writeJson(answer), 200, method, mid};
}

void Gateway::memberMethods() {
    methods_["GameMember.load"] = [this](Account& a, const Value&) -> Value {
        // Made at the first load and kept, so later loads give the same key.
        if (a.sessionKey.empty()) a.sessionKey = world_.newKey();
        const int hasRole = a.babyName.empty() ? 0 : 1;
        return {{"user", UserRecord{.mid = a.mid, .name = a.babyName, .hasRole = hasRole, .loginDays = 1}},
                {"luckdraw", 0},
                {"hashouse", 0},
                {"sessionkey", a.sessionKey},
                {"time", world_.now()},
                {"role", role(a)},
                {"account", balances(a)}};
    };
    // Here 1 means success and 0 failure, unlike in the methods below. It fails for a member who
    // has a role already, for an empty name and for one in use.
    methods_["GameMember.create"] = [this](Account& a, const Value& param) -> Value {
        const std::string name = asText(entry(param, 0));
        if (!a.babyName.empty() || name.empty() || world_.named(name)) return {{"ret", 0}};
        world_.giveRole(a, name, asInt(entry(param, 1)));
        // Level 30 comes with VIP level 3, level 9 with 0. Members without a level folder at their
        // last login have 0 and start plainly.
        if (const int level = firstLevels_[a.mid]; level > 0) {
            world_.furnish(a, level, level / levelsOfAVipLevel);
            world_.temper(a);
        }
        return {{"ret", 1}, {"role", role(a)}, {"account", balances(a)}};
    };
    methods_["GameMember.getAccount"] = [](Account& a, const Value&) -> Value {
        return {{"ret", 0}, {"account", BalanceList{balances(a)}}};
    };
    methods_["GameMember.mobileUpdate"] = [](Account& a, const Value&) -> Value {
        return {{"ret", 0}, {"kestuCoin", a.coin}, {"activity", 0}, {"update", 0}};
    };
    methods_["GameMember.getNotice"] = [this](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"msg", notice}};
    };
    methods_["GameMember.getIndulgeInfo"] = [this](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"info", {{"status", knowsAges ? 1 : 0}, {"birthday", "1990-1-1"}}}};
    };
    // Says yes without touching knowsAges, so getIndulgeInfo goes on answering by that switch.
    methods_["GameMember.indulgeCheck"] = [](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"info", {{"status", 1}, {"birthday", "1990-1-1"}}}};
    };
    // These are acknowledged, and what they bring is dropped.
    for (const char* heard : {"GameMember.feedback", "GameMember.gameLog", "MobilePromo.apkPromo"}) {
        methods_[heard] = [](Account&, const Value&) { return done(); };
    }
    methods_["GameSAR.getCenterSever"] = [this](Account&, const Value&) -> Value {
        const Value server = {{"mgid", 1}, {"svtype", gameServerType}, {"svip", "127.0.0.1"}, {"svport", gamePort_}};
        return {{"ret", 0}, {"list", Value::array({server})}};
    };
}

}  // namespace solvane::standin
