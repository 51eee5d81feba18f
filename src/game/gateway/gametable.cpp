#include "game/gateway/gametable.h"

#include <nlohmann/json.hpp>

#include "game/gateway/phpevent.h"

namespace solvane {
namespace {

constexpr int yes = 0, no = 1;  // as the gateway takes them

}  // namespace

void GameTable::isHaveUnion(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getConsortion", PHPEvent::ISHAVE_UNION, answer, failed);
}
void GameTable::getUnionList(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getConsortionList", PHPEvent::GET_UNION_LIST, answer, failed);
}
void GameTable::getApplyInfo(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getApplyInfo", PHPEvent::GET_APPLYUNION_INFO, answer, failed);
}
void GameTable::apply4Consortion(int cid, const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.apply4Consortion", PHPEvent::APPLY_TO_UNION, cid, answer, failed);
}
void GameTable::createUnion(bool withPaidCoin, const std::string& name, const Answer& answer,
                            const Callback<>& failed) {
    const Value param = {{"payfortype", withPaidCoin ? 1 : 0}, {"cname", name}};
    askGateway("GameConsortion.createConsortion", PHPEvent::CREATE_UNION, param, answer, failed);
}
void GameTable::invitePlayerToUnion(const std::vector<int>& mids, const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.invite", PHPEvent::INVITE_PLAYER_TO_UNION, Value(mids), answer, failed);
}
void GameTable::dealInvite(int invitingMid, bool accept, const Answer& answer, const Callback<>& failed) {
    const Value param = {{"invitemid", invitingMid}, {"confirm", accept ? yes : no}};
    askGateway("GameConsortion.dealInvite", PHPEvent::DEALINVITE, param, answer, failed);
}

void GameTable::getUnionMember(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getConsortionMembers", PHPEvent::GET_UUNION_MEMBER, answer, failed);
}
void GameTable::manageUnionMember(int mid, Action action, const Answer& answer, const Callback<>& failed) {
    const Value param = Value::array({mid, static_cast<int>(action)});
    askGateway("GameConsortion.manageMember", PHPEvent::MANAGE_UNIONMEMBER, param, answer, failed);
}
void GameTable::getNoUnionPlayers(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getApplyMemList", PHPEvent::GET_NOUNION_PLAYERS, answer, failed);
}
void GameTable::dealUnionApply(const std::vector<int>& mids, bool accept, const Answer& answer,
                               const Callback<>& failed) {
    const Value param = Value::array({mids, accept ? yes : no});
    askGateway("GameConsortion.dealApply", PHPEvent::DEAL_UNION_APPLY, param, answer, failed);
}
void GameTable::editUnionlimit(const std::string& level, const std::string& power, const Answer& answer,
                               const Callback<>& failed) {
    const Value param = {{"reqlevel", level}, {"reqcap", power}, {"able", 1}};
    askGateway("GameConsortion.editlimit", PHPEvent::EDIT_UNION_LIMIT, param, answer, failed);
}

void GameTable::getUnionMsgLists(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getConsortionMsgLists", PHPEvent::GET_UNION_MESSAGE_LIST, answer, failed);
}
void GameTable::leaveUnionMsg(const std::string& title, const std::string& content, const Answer& answer,
                              const Callback<>& failed) {
    const Value param = {{"title", title}, {"content", content}};
    askGateway("GameConsortion.leaveConsortionMsg", PHPEvent::LEAVE_UNION_MESSAGE_DONE, param, answer, failed);
}
void GameTable::getWorshipInfo(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getWorship", PHPEvent::GET_WORSHIP_INFO_DONE, answer, failed);
}
void GameTable::worship(int mid, const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.worship", PHPEvent::WORSHIP_DONE, mid, answer, failed);
}
void GameTable::getWorshipReward(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.receiveWorshipGifts", PHPEvent::GET_WORSHIP_DONE, answer, failed);
}
void GameTable::upUnionLevel(Building building, const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.upConsortionLevel", PHPEvent::UPUNION_LEVEL, static_cast<int>(building), answer, failed);
}
void GameTable::endowUnion(int amount, Gift gift, const Answer& answer, const Callback<>& failed) {
    const Value param = Value::array({amount, static_cast<int>(gift)});
    askGateway("GameConsortion.devoteConsortion", PHPEvent::ENDOW_UNION, param, answer, failed);
}
void GameTable::unionThingsNote(const Answer& answer, const Callback<>& failed) {
    askGateway("GameConsortion.getcevents", PHPEvent::UNION_THINGS_NOTE, answer, failed);
}

}  // namespace solvane
