// What the union feature asks of the web gateway.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/gateway/gateway.h"

namespace solvane {

// Each answer has `ret`, 0 = done, and often `msg`, why not; further members stand beside the call. Failures of the
// network: as for Remoting.
class GameTable {
  public:
    // ---- who is in which union
    void isHaveUnion(
        const Answer& answer = {},
        const Callback<>& failed = {});  // cinfo (the union), minfo (the player in it); none without a union
    void getUnionList(const Answer& answer = {}, const Callback<>& failed = {});  // list of unions
    void getApplyInfo(const Answer& answer = {},
                      const Callback<>& failed = {});  // clist: unions applied to; mlist: who invites; 100 = neither
    void apply4Consortion(int cid, const Answer& answer = {}, const Callback<>& failed = {});
    void createUnion(bool withPaidCoin, const std::string& name, const Answer& answer = {},
                     const Callback<>& failed = {});
    void invitePlayerToUnion(const std::vector<int>& mids, const Answer& answer = {}, const Callback<>& failed = {});
    void dealInvite(int invitingMid, bool accept, const Answer& answer = {},
                    const Callback<>& failed = {});  // list: id of the union joined
    // ---- members and office
    enum Action { promote = 0, demote = 1, leave = 2, expel = 3, handOver = 4 };    // 2 names the player himself
    void getUnionMember(const Answer& answer = {}, const Callback<>& failed = {});  // list of members, goods at [17]
    void manageUnionMember(int mid, Action action, const Answer& answer = {}, const Callback<>& failed = {});
    void getNoUnionPlayers(const Answer& answer = {},
                           const Callback<>& failed = {});  // list of those who applied, or false
    void dealUnionApply(const std::vector<int>& mids, bool accept, const Answer& answer = {},
                        const Callback<>& failed = {});  // successlist, or false
    void editUnionlimit(const std::string& level, const std::string& power, const Answer& answer = {},
                        const Callback<>& failed = {});
    // ---- union hall
    void getUnionMsgLists(const Answer& answer = {},
                          const Callback<>& failed = {});  // list of title, content, mrolename, addtime
    void leaveUnionMsg(const std::string& title, const std::string& content, const Answer& answer = {},
                       const Callback<>& failed = {});
    void getWorshipInfo(const Answer& answer = {}, const Callback<>& failed = {});  // oddtimes, extratimes, worshiped
    void worship(int mid, const Answer& answer = {}, const Callback<>& failed = {});
    void getWorshipReward(const Answer& answer = {}, const Callback<>& failed = {});
    enum Building { hall = 0, store = 2, warehouse = 3 };
    void upUnionLevel(Building building, const Answer& answer = {},
                      const Callback<>& failed = {});  // clevel: its new level
    enum Gift { paidCoin = 0, contribution = 2 };
    void endowUnion(int amount, Gift gift, const Answer& answer = {}, const Callback<>& failed = {});
    void unionThingsNote(const Answer& answer = {}, const Callback<>& failed = {});  // list of econtent, etime
};

}  // namespace solvane
