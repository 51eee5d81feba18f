// What the union feature asks of the web gateway.
#pragma once
#include <string>
#include <vector>

#include "game/gateway/gateway.h"

namespace solvane {

// Each answer has `ret`, 0 = done, and often `msg`, why not; further members stand beside the call. Failures of the
// network: as for Remoting.
class GameTable {
  public:
    // ---- who is in which union
    void isHaveUnion(const Answer& answer = {});   // cinfo (the union), minfo (the player in it); none without a union
    void getUnionList(const Answer& answer = {});  // list of unions
    void getApplyInfo(const Answer& answer = {});  // clist: unions applied to; mlist: who invites; 100 = neither
    void apply4Consortion(int cid, const Answer& answer = {});
    void cancelApplyUnion(int cid, const Answer& answer = {});
    void createUnion(bool withPaidCoin, const std::string& name, const Answer& answer = {});
    void invitePlayerToUnion(const std::vector<std::uint32_t>& mids, const Answer& answer = {});
    void dealInvite(std::uint32_t invitingMid, bool accept, const Answer& answer = {});  // list: id of the union joined
    // ---- members and office
    enum Action { promote = 0, demote = 1, leave = 2, expel = 3, handOver = 4 };  // 2 names the player himself
    void getUnionMember(const Answer& answer = {});                               // list of members, goods at [17]
    void manageUnionMember(std::uint32_t mid, Action action, const Answer& answer = {});
    void getNoUnionPlayers(const Answer& answer = {});  // list of those who applied, or false
    void dealUnionApply(const std::vector<std::uint32_t>& mids, bool accept,
                        const Answer& answer = {});  // successlist, or false
    void editUnionlimit(const std::string& level, const std::string& power, const Answer& answer = {});
    // ---- union hall
    void getUnionMsgLists(const Answer& answer = {});  // list of title, content, mrolename, addtime
    void leaveUnionMsg(const std::string& title, const std::string& content, const Answer& answer = {});
    void getWorshipInfo(const Answer& answer = {});  // oddtimes, extratimes, worshiped
    void worship(std::uint32_t mid, const Answer& answer = {});
    void getWorshipReward(const Answer& answer = {});
    enum Building { hall = 0, store = 2, warehouse = 3 };
    void upUnionLevel(Building building, const Answer& answer = {});  // clevel: its new level
    enum Gift { paidCoin = 0, contribution = 2 };
    void endowUnion(int amount, Gift gift, const Answer& answer = {});
    void unionThingsNote(const Answer& answer = {});  // list of econtent, etime
};

}  // namespace solvane
