/*
 * Turns union actions into gateway calls, each with its method, event and parameter, and hands the
 * caller's Answer on. Calls that only read go through askGateway(), while those that change
 * something go through perform(). The invitation is the exception and builds its own request.
 * Nothing is kept here between calls.
 */
#include "game/gateway/gametable.h"

#include <nlohmann/json.hpp>

#include "game/gateway/phpevent.h"

namespace solvane {
namespace {

// The reverse of a bool: accepting sends 0 and refusing 1, so accept has to be translated and
// can't be passed on as it is.
constexpr int yes = 0, no = 1;  // as the gateway takes them

void perform(std::string_view method, std::string_view event, const Value& param, const Answer& answer) {
    // Named in this one place, so that a call made through perform() can't leave out
    // Holding::membership.
    performAtGateway(method, event, param, answer, Holding::membership);
}

}  // namespace

void GameTable::isHaveUnion(const Answer& answer) {
    askGateway("GameConsortion.getConsortion", PHPEvent::ISHAVE_UNION, {}, answer);
}
void GameTable::getUnionList(const Answer& answer) {
    askGateway("GameConsortion.getConsortionList", PHPEvent::GET_UNION_LIST, {}, answer);
}
void GameTable::getApplyInfo(const Answer& answer) {
    askGateway("GameConsortion.getApplyInfo", PHPEvent::GET_APPLYUNION_INFO, {}, answer);
}
void GameTable::apply4Consortion(int cid, const Answer& answer) {
    perform("GameConsortion.apply4Consortion", PHPEvent::APPLY_TO_UNION, cid, answer);
}
void GameTable::cancelApplyUnion(int cid, const Answer& answer) {
    perform("GameConsortion.cancelApply", PHPEvent::CANCEL_APPLY_UNION, cid, answer);
}
void GameTable::createUnion(bool withPaidCoin, const std::string& name, const Answer& answer) {
    // Pairs that begin with a text make a JSON object: paying for the name Ann with paid coin
    // gives payfortype 1 and cname "Ann".
    const Value param = {{"payfortype", withPaidCoin ? 1 : 0}, {"cname", name}};
    perform("GameConsortion.createConsortion", PHPEvent::CREATE_UNION, param, answer);
}
void GameTable::invitePlayerToUnion(const std::vector<std::uint32_t>& mids, const Answer& answer) {
    // perform() has no way to set isOnce, so the request is built here, without
    // Holding::membership. The ids go as one list.
    PostBase::ask({.method = "GameConsortion.invite",
                   .event = PHPEvent::INVITE_PLAYER_TO_UNION,
                   .param = Value(mids),
                   .isOnce = true},
                  answer);
}
void GameTable::dealInvite(std::uint32_t invitingMid, bool accept, const Answer& answer) {
    const Value param = {{"invitemid", invitingMid}, {"confirm", accept ? yes : no}};
    perform("GameConsortion.dealInvite", PHPEvent::DEALINVITE, param, answer);
}

void GameTable::getUnionMember(const Answer& answer) {
    askGateway("GameConsortion.getConsortionMembers", PHPEvent::GET_UUNION_MEMBER, {}, answer);
}
void GameTable::manageUnionMember(std::uint32_t mid, Action action, const Answer& answer) {
    // Told by position and not by name, so the order matters: the member first, then the number of
    // the action.
    const Value param = Value::array({mid, static_cast<int>(action)});
    perform("GameConsortion.manageMember", PHPEvent::MANAGE_UNIONMEMBER, param, answer);
}
void GameTable::getNoUnionPlayers(const Answer& answer) {
    askGateway("GameConsortion.getApplyMemList", PHPEvent::GET_NOUNION_PLAYERS, {}, answer);
}
void GameTable::dealUnionApply(const std::vector<std::uint32_t>& mids, bool accept, const Answer& answer) {
    // The ids stay a list within the list: accepting 7 and 9 sends [[7, 9], 0], and 7 alone still
    // sends [[7], 0].
    const Value param = Value::array({mids, accept ? yes : no});
    perform("GameConsortion.dealApply", PHPEvent::DEAL_UNION_APPLY, param, answer);
}
void GameTable::editUnionlimit(const std::string& level, const std::string& power, const Answer& answer) {
    // Level and power go as texts, "20" and not 20, because they are strings here; able is 1 in
    // every call.
    const Value param = {{"reqlevel", level}, {"reqcap", power}, {"able", 1}};
    perform("GameConsortion.editlimit", PHPEvent::EDIT_UNION_LIMIT, param, answer);
}

void GameTable::getUnionMsgLists(const Answer& answer) {
    askGateway("GameConsortion.getConsortionMsgLists", PHPEvent::GET_UNION_MESSAGE_LIST, {}, answer);
}
void GameTable::leaveUnionMsg(const std::string& title, const std::string& content, const Answer& answer) {
    const Value param = {{"title", title}, {"content", content}};
    perform("GameConsortion.leaveConsortionMsg", PHPEvent::LEAVE_UNION_MESSAGE_DONE, param, answer);
}
void GameTable::getWorshipInfo(const Answer& answer) {
    askGateway("GameConsortion.getWorship", PHPEvent::GET_WORSHIP_INFO_DONE, {}, answer);
}
void GameTable::worship(std::uint32_t mid, const Answer& answer) {
    perform("GameConsortion.worship", PHPEvent::WORSHIP_DONE, mid, answer);
}
void GameTable::getWorshipReward(const Answer& answer) {
    // Has no parameter, like the calls that read, but goes through perform() because it collects
    // gifts.
    perform("GameConsortion.receiveWorshipGifts", PHPEvent::GET_WORSHIP_DONE, {}, answer);
}
void GameTable::upUnionLevel(Building building, const Answer& answer) {
    // The enum's own number is sent, so renumbering Building would change what the gateway is
    // asked for.
    perform("GameConsortion.upConsortionLevel", PHPEvent::UPUNION_LEVEL, static_cast<int>(building), answer);
}
void GameTable::endowUnion(int amount, Gift gift, const Answer& answer) {
    // The amount comes first, then the number of the gift. Both are plain integers, so nothing
    // here would notice if they were swapped.
    const Value param = Value::array({amount, static_cast<int>(gift)});
    perform("GameConsortion.devoteConsortion", PHPEvent::ENDOW_UNION, param, answer);
}
void GameTable::unionThingsNote(const Answer& answer) {
    askGateway("GameConsortion.getcevents", PHPEvent::UNION_THINGS_NOTE, {}, answer);
}

}  // namespace solvane
