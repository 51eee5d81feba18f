/*
 * Holds the identity and session of the player in memory and keeps part of it in a store for debug
 * builds. setSidAndMethod notes who the player is, login adds the member and key, and logout
 * clears both.
 */
#include "game/data/logindata.h"

#include "game/shell/constants.h"
#include "game/shell/textfilters.h"
#include "platform/base/hash.h"
#include "platform/base/numbers.h"
#include "platform/files/store.h"

namespace solvane {
namespace {
KeyValueStore& record() { return KeyValueStore::open("Solvane/LoginData"); }
}  // namespace

void LoginData::init() {
    if (!Constants::debug()) return;
    sid = record().text("sid").value_or("");
    method = cutToInt(record().number("method").value_or(none));
}

void LoginData::setSidAndMethod(const std::string& newSid, int newMethod, const std::string& token) {
    sid = newSid;
    method = newMethod;
    // Kept in memory in debug builds too: only sid and method are stored below.
    assesToken = token;
    // Whoever has the id can log in: players' devices don't keep it.
    if (!Constants::debug()) return;
    record().set("sid", sid);
    record().set("method", method);
}

void LoginData::login(std::uint32_t newMid, const std::string& newKey) {
    mid = newMid;
    key = newKey;
    ++session;
}

void LoginData::logout() {
    // Developers stay logged in on their platforms.
    if (!(Constants::debug() && (method == publisher || method == facebook))) platformLogout.dispatch(method);
    ++session;
    mid = 0;
    method = none;
    key = sid = assesToken = "";
    record().remove("sid");
    record().remove("method");
}

// The prefix keeps a weibo id apart from an equal id of another method.
std::string LoginData::mkSiteMid() const { return md5Hex((method == weibo ? "weibo_" : "") + StringUtil::trim(sid)); }

bool LoginData::isFirstLogin() {
    if (record().number("isfirst")) return false;
    // logout leaves this mark, so a later login isn't the first again.
    record().set("isfirst", 1);
    return true;
}

}  // namespace solvane
