/*
 * Turns requests of the game into named gateway calls with a JSON parameter and hands the reply to
 * the asker's Answer. Readings go through askGateway(), calls that spend, win or move goods
 * through performAtGateway(), and askOnce() marks its calls with isOnce. Where a Holding is given,
 * it names the part of the player's property that the call concerns. login() stands apart: it
 * posts a form to an address of its own and gives the member's number and key.
 */
#include "game/gateway/remoting.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/gateway/phpevent.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/settings.h"
#include "platform/base/hash.h"
#include "platform/base/log.h"
#include "platform/net/http.h"

namespace solvane {
namespace {

// Without this answer there is no game: the player is back at the login.
Answer orLogout(const Answer& answer) {
    // Keeps the asker's callback for a reply and puts a logout in place of whatever was to be done
    // on a loss. The logout belongs to Remoting, not to the asker.
    return {answer, {&Remoting::instance(), [] {
                         SessionControl::instance().logout();
                         toastByLang("NetError");
                     }}};
}

void askOnce(std::string_view method, std::string_view event, const Value& param, const Answer& answer) {
    PostBase::ask({.method = method, .event = event, .param = param, .isOnce = true}, answer);
}

}  // namespace

// ---- Login

namespace {

// The login is forgotten before the restart, so the client doesn't come up again with the one that
// has just failed. Both callers show their message after this.
void failLogin(const std::string& why) {
    logLine(LogLevel::error, "Remoting", "[login] " + why);
    LoginData::instance().logout();
    SessionControl::instance().restart();
}

void onLoginAnswer(int status, const std::string& text, const Callback<std::uint32_t, const std::string&>& answer) {
    // Logged before parsing, so that a text which isn't JSON can be read in the log too. It may
    // carry the session key, hence hideSecrets().
    logLine(LogLevel::info, "DeviceLogin", hideSecrets(text));
    const std::optional<Value> json = parseJson(text);
    // Only the text decides, the status is just logged: an HTML page with status 200 fails the
    // login.
    if (!json) {
        failLogin("no JSON, status " + std::to_string(status));
        Application::systemAlert(LangManager::t("systemTip"), LangManager::t("jsonerror"), {LangManager::t("sure")});
        return;
    }
    // A refusal that is still JSON counts as an answer: without mid and key the caller gets 0 and
    // "" and has to check for them.
    const Value& data = member(*json, "data");
    answer(asInt(member(data, "mid")), asText(member(data, "key")));
}

}  // namespace

void Remoting::login(const std::string& sid, const std::string& name, int method, const std::string& accessToken,
                     const Callback<std::uint32_t, const std::string&>& answer) {
    const std::string sign = md5Hex(sid + name + Settings::instance().text("loginSalt"));
    auto request = HttpRequest::post(Constants::debug() ? Constants::TestLoginURL() : Constants::DeviceLoginURL(),
                                     {{"sid", sid},
                                      {"name", name},
                                      {"loginMethod", std::to_string(method)},
                                      {"channel", std::to_string(Constants::getChannelId())},
                                      {"sign", sign},
                                      {"accessToken", accessToken}});
    // The answer is copied into the callback, since the reference may be gone once login() has
    // returned. Both callbacks belong to Remoting and so don't depend on the page that asked.
    request->done.add(&Remoting::instance(),
                      [answer](int status, const std::string& text) { onLoginAnswer(status, text, answer); });
    request->failed.add(&Remoting::instance(), [](const std::string& why) {
        failLogin(why);
        toastByLang("NetError");
    });
}

// ---- The player

void Remoting::load(const Answer& answer) {
    askGateway("GameMember.load", PHPEvent::GAME_MEMBER_LOAD, Value::array({""}), orLogout(answer));
}
// A lost answer doesn't tell whether the ant was made. The logout settles that: after the next
// login hasRole in the record shows it.
void Remoting::create(const std::string& name, int sex, const std::string& look, const Answer& answer) {
    askOnce("GameMember.create", PHPEvent::GAME_MEMBER_CREATE, Value::array({name, sex, look}), orLogout(answer));
}
// Resync and Stocktaking call it as well, to replace a balance they no longer trust.
void Remoting::getAccount(const Answer& answer) {
    askGateway("GameMember.getAccount", PHPEvent::getAccount, {}, answer, Holding::balances);
}
void Remoting::mobileUpdate(const Answer& answer) {
    askGateway("GameMember.mobileUpdate", PHPEvent::mobileUpdate, Application::instance().version(), answer);
}
void Remoting::getNotice(const Answer& answer) {
    askGateway("GameMember.getNotice", PHPEvent::getNotice, Application::instance().version(), answer);
}

void Remoting::getNSignInfo(const Answer& answer) {
    askGateway("GameSignin.get_v2sign_info", PHPEvent::GET_SIGN_INFO, {}, answer, Holding::calendar);
}
// Signing changes the calendar, so it is performed, while getNSignInfo() only asks; both name the
// same Holding.
void Remoting::getNSignRewards(const Answer& answer) {
    performAtGateway("GameSignin.v2sign", PHPEvent::GET_SIGN_REWARDS, {}, answer, Holding::calendar);
}
void Remoting::resetSignRecord(const Answer& answer) {
    performAtGateway("GameSignin.reset_v2sign_record", PHPEvent::GET_RESIGN_INFO, {}, answer, Holding::calendar);
}

void Remoting::getFirends(int page, const Answer& answer) {
    askGateway("GameFriends.getFrds", PHPEvent::getFirends, page, answer);
}
// Sends a list of one, [42] for member 42, where getMemStatus() sends the bare 42.
void Remoting::addFriend(std::uint32_t mid, const Answer& answer) {
    askOnce("GameFriends.addFriend", PHPEvent::addFriend, Value::array({mid}), answer);
}
void Remoting::deleteFriend(std::uint32_t mid, const Answer& answer) {
    askOnce("GameFriends.deleteFriend", PHPEvent::deleteFriend, Value::array({mid}), answer);
}
// Resync and Stocktaking ask it for the player's own number and take the experience from the card.
void Remoting::getMemStatus(std::uint32_t mid, const Answer& answer) {
    askGateway("GameFriends.getMemStatus", PHPEvent::getMemStatus, mid, answer);
}
void Remoting::onFaceBookImgUrl(const std::vector<std::uint32_t>& mids, const Answer& answer) {
    askGateway("GameMember.get_micons", PHPEvent::FACEBOOK_IMG_URL, Value(mids), answer);
}

void Remoting::openFreshPack(int pack, const Answer& answer) {
    performAtGateway("GameMember.openFreshPack", PHPEvent::openFreshPack, pack, answer);
}
void Remoting::getNewWeapon(const Answer& answer) {
    performAtGateway("GameMember.getNewWeapon", PHPEvent::getNewWeapon, {}, answer);
}
void Remoting::getIndulgeInfo(const Answer& answer) {
    askGateway("GameMember.getIndulgeInfo", PHPEvent::getIndulgeInfo, {}, answer);
}
// Fills the call by position: method, event, parameter, and true for isOnce, which askOnce() sets
// by name. A new field in between would shift them.
void Remoting::indulgeCheck(const std::string& name, const std::string& number, const Answer& answer) {
    PostBase::ask({"GameMember.indulgeCheck", PHPEvent::indulgeCheck, Value::array({name, number}), true}, answer);
}
void Remoting::onFeedBack(int type, const std::string& title, const std::string& text, const Answer& answer) {
    askOnce("GameMember.feedback", PHPEvent::FEED_BACK_TO_PHP, Value::array({type, title, text}), answer);
}
void Remoting::gameLog(const std::string& error) { askGateway("GameMember.gameLog", "", error, {}); }

void Remoting::apkPromo(int moment) {
    const Constants::Channel channel = Constants::getChannelApp();
    // A channel without a positive appid is told nothing, whatever the moment.
    if (channel.appid <= 0) return;
    const std::string& sid = LoginData::instance().sid;
    // mobid stays in the message as null while there is no sid, as can happen at moment 1, before
    // anybody has logged in.
    Value param = {{"appid", channel.appid}, {"appkey", channel.key}, {"mobid", nullptr}, {"type", moment}};
    if (!sid.empty()) param["mobid"] = sid;
    askGateway("MobilePromo.apkPromo", PHPEvent::apkPromo, param, {});
}

// ---- Copies and the next fight

void Remoting::getCopyGrade(const Answer& answer) {
    askGateway("GameCopys.getCopyGrade", PHPEvent::getCopyGrade, Value::array(), answer, Holding::stars);
}
// Five ints in a row: the compiler won't notice two that are swapped. They are sent by name, so
// only the order at the call has to be right.
void Remoting::getMobileCopyPrize(int cpdtlid, int cpid, int stage, int difficulty, int grade, const Answer& answer) {
    const Value param = {
        {"cpdtlid", cpdtlid}, {"cpid", cpid}, {"stage", stage}, {"difficulty", difficulty}, {"grade", grade}};
    performAtGateway("GameCopys.getMobileCopyPrize", PHPEvent::getMobileCopyPrize, param, answer, Holding::stars);
}
void Remoting::buyBTProp(const std::vector<int>& ids, const Answer& answer) {
    performAtGateway("GameCopys.buyProp", PHPEvent::buyBTProp, Value(ids), answer);
}
// One method with two meanings: an empty list only reads the loadout and is asked, a list with ids
// gives props back and is performed. Both tell the same event, so a listener has to see from the
// reply which of them it was.
void Remoting::backBTProp(const std::vector<int>& ids, const Answer& answer) {
    const auto method = "GameCopys.backProp";  // without any it only tells what there is
    if (ids.empty()) return askGateway(method, PHPEvent::backBTProp, Value(ids), answer, Holding::loadout);
    performAtGateway(method, PHPEvent::backBTProp, Value(ids), answer);
}
void Remoting::useBTProp(const std::vector<int>& ids) {
    const Value param = ids;
    const auto isPaidFor = [](int id) { return std::ranges::count(GoodsList::instance().payPorpIdArr, id) > 0; };
    const GatewayCall call{.method = "GameCopys.useProp", .event = PHPEvent::useBTProp, .param = param};
    // One paid id makes the whole call a performed one: of 3 and 9 with only 9 in payPorpIdArr,
    // both go through perform(). An empty list has no paid id and is merely asked. The Answer is
    // empty either way, so no caller learns the outcome.
    std::ranges::any_of(ids, isPaidFor) ? PostBase::perform(call, {}, Holding::loadout) : PostBase::ask(call, {});
}
void Remoting::getWeaponState(const Answer& answer) {
    askGateway("GameProps.get_fight_weapons", PHPEvent::PLAYER_WEAPON_STATE, {}, answer, Holding::loadout);
}
// Taking out 501 sends [1, 501], the other way round [0, 501].
void Remoting::changeWeaponInBox(bool takeOut, int onlyID, const Answer& answer) {
    const Value param = Value::array({takeOut ? 1 : 0, onlyID});
    performAtGateway("GameProps.handle_fight_weapons", PHPEvent::CHANGE_WEAPON_IN_BOX, param, answer);
}
// The old one goes first: [501, 502] exchanges 501 for 502.
void Remoting::changeWeaponInBattle(int oldOnlyID, int newOnlyID, const Answer& answer) {
    const Value param = Value::array({oldOnlyID, newOnlyID});
    performAtGateway("GameProps.exchange_fight_weapons", PHPEvent::CHANGE_WEAPON_IN_BATTLE, param, answer);
}

// ---- Servers and missions

void Remoting::getCenterSever(const Answer& answer) {
    askGateway("GameSAR.getCenterSever", PHPEvent::GAME_TABLE_GETSERVER, Value::array(), answer);
}
void Remoting::getMissionState(const Answer& answer) {
    askGateway("GameMember.getMission", PHPEvent::GET_MISSION_STATE, {}, answer, Holding::missions);
}
// The ids stay a list of their own within the parameter: mission 7 with 101 and 102 gives [7,
// [101, 102]], without ids [7, []].
void Remoting::gainReward(int mission, const std::vector<int>& onlyIDs, const Answer& answer) {
    performAtGateway("GameMember.getMissionPrize", PHPEvent::GAIN_REWARD, Value::array({mission, onlyIDs}), answer,
                     Holding::membership);
}

constexpr int gameServer = 2;  // among the types of servers

// Takes the first row that fits both group and type, so the order of the list counts when several
// do. With mgid 5, a row of mgid 5 and svtype 1 is passed over, and one of mgid 5 and svtype 2
// gives its address. A failed answer, an empty list or no fitting row gives none, which callers
// have to check before they connect.
std::optional<ServerAddress> gameServerIn(const Value& answer) {
    if (!succeeded(answer)) return {};
    for (const Value& row : rowsIn(member(answer, "list"))) {
        if (sameValue(member(row, "mgid"), Constants::mgid()) && sameValue(member(row, "svtype"), gameServer))
            return ServerAddress{asText(member(row, "svip")), asInt(member(row, "svport"))};
    }
    return {};
}

}  // namespace solvane
