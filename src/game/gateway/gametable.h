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
    void isHaveUnion(Answer answer = {},
                     Callback<> failed = {});  // cinfo (the union), minfo (the player in it); none without a union
    void getUnionList(Answer answer = {}, Callback<> failed = {});  // list of unions
    void getApplyInfo(Answer answer = {},
                      Callback<> failed = {});  // clist: unions applied to; mlist: who invites; 100 = neither
    void apply4Consortion(int cid, Answer answer = {}, Callback<> failed = {});
    void createUnion(bool withPaidCoin, const std::string& name, Answer answer = {}, Callback<> failed = {});
    void invitePlayerToUnion(const std::vector<int>& mids, Answer answer = {}, Callback<> failed = {});
    void dealInvite(int invitingMid, bool accept, Answer answer = {},
                    Callback<> failed = {});  // list: id of the union joined
    // ---- members and office
    enum Action { promote = 0, demote = 1, leave = 2, expel = 3, handOver = 4 };  // 2 names the player himself
    void getUnionMember(Answer answer = {}, Callback<> failed = {});              // list of members, goods at [17]
    void manageUnionMember(int mid, Action action, Answer answer = {}, Callback<> failed = {});
    void getNoUnionPlayers(Answer answer = {}, Callback<> failed = {});  // list of those who applied, or false
    void dealUnionApply(const std::vector<int>& mids, bool accept, Answer answer = {},
                        Callback<> failed = {});  // successlist, or false
    void editUnionlimit(const std::string& level, const std::string& power, Answer answer = {}, Callback<> failed = {});
    // ---- union hall
    void getUnionMsgLists(Answer answer = {}, Callback<> failed = {});  // list of title, content, mrolename, addtime
    void leaveUnionMsg(const std::string& title, const std::string& content, Answer answer = {},
                       Callback<> failed = {});
    void getWorshipInfo(Answer answer = {}, Callback<> failed = {});  // oddtimes, extratimes, worshiped
    void worship(int mid, Answer answer = {}, Callback<> failed = {});
    void getWorshipReward(Answer answer = {}, Callback<> failed = {});
    enum Building { hall = 0, store = 2, warehouse = 3 };
    void upUnionLevel(Building building, Answer answer = {}, Callback<> failed = {});  // clevel: its new level
    enum Gift { paidCoin = 0, contribution = 2 };
    void endowUnion(int amount, Gift gift, Answer answer = {}, Callback<> failed = {});
    void unionThingsNote(Answer answer = {}, Callback<> failed = {});  // list of econtent, etime
};

}  // namespace solvane
