// What the game asks of the web gateway, call by call.
//
//     Remoting::instance().getFirends(1, {this, &FriendList::onFriends});
//
// Each call gets its own answer (gateway.h). When the network fails there is none, and nothing is sent again. The two
// without which there is no game, load() and create(), tell the player then and log out.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/gateway/gametable.h"
#include "game/gateway/gateway.h"
#include "platform/client.h"

namespace solvane {

class Remoting : public Owner {
  public:
    static Remoting& instance() { return Client::of<Remoting>(); }

    // ---- the player
    // The login page: takes who the player is on a platform (LoginData::Method) and gives the member's number and the
    // session key, 0 and "" when it refuses. Without a readable answer the login is forgotten, the client starts again
    // and the player is told; nothing is called.
    void login(const std::string& sid, const std::string& name, int method, const std::string& accessToken,
               const Callback<std::uint32_t, const std::string&>& answer);

    void load(const Answer& answer);  // the record of the start; see ReadSelfData
    void create(const std::string& name, int sex, const std::string& look,
                const Answer& answer);        // ret 1 = made; role, account
    void getAccount(const Answer& answer);    // account: list for AccountData::updateAccountAry
    void mobileUpdate(const Answer& answer);  // kestuCoin, activity, update, updateMsg, updateUrl
    void getNotice(const Answer& answer);     // msg

    void getNSignInfo(const Answer& answer);     // data: the sign-in record
    void getNSignRewards(const Answer& answer);  // signs today. data: its entries 0 to 3; prop: goods
    void resetSignRecord(const Answer& answer);  // data: a new one

    void getFirends(int page, const Answer& answer);             // a list of [mid, level, name, sex, marriage]
    void addFriend(std::uint32_t mid, const Answer& answer);     // the number 0 = added
    void deleteFriend(std::uint32_t mid, const Answer& answer);  // true = removed
    void getMemStatus(std::uint32_t mid, const Answer& answer);  // [mid, role, goods worn]
    void onFaceBookImgUrl(const std::vector<std::uint32_t>& mids, const Answer& answer);  // data: address by mid

    void openFreshPack(int pack, const Answer& answer);  // currency and mpoint: the new gold and experience
    void getNewWeapon(const Answer& answer);             // role, prop: goods
    void getIndulgeInfo(const Answer& answer);           // info: status (0 = not proved), birthday "y-m-d"
    void indulgeCheck(const std::string& name, const std::string& number, const Answer& answer);  // likewise
    void onFeedBack(int type, const std::string& title, const std::string& text, const Answer& answer);
    void gameLog(const std::string& error);  // nobody hears whether it arrives
    // Tells the channel that brought the player: 1 the client has started, 2 somebody has logged in, 4 a fight runs.
    // Only for channels that want it.
    void apkPromo(int moment);

    // ---- copies and the next fight
    void getCopyGrade(const Answer& answer);  // info: stars by stage
    void getMobileCopyPrize(int cpdtlid, int cpid, int stage, int difficulty, int grade,
                            const Answer& answer);                       // account, role, props
    void buyBTProp(const std::vector<int>& ids, const Answer& answer);   // account; 101 = no free slot
    void backBTProp(const std::vector<int>& ids, const Answer& answer);  // account; without ids: props
    void useBTProp(const std::vector<int>& ids);
    void getWeaponState(const Answer& answer);  // weapon: goods in the slots
    void changeWeaponInBox(bool takeOut, int onlyID, const Answer& answer);
    void changeWeaponInBattle(int oldOnlyID, int newOnlyID, const Answer& answer);

    // ---- servers and missions
    void getCenterSever(const Answer& answer);   // for gameServerIn()
    void getMissionState(const Answer& answer);  // a list for the missions
    void gainReward(int mission, const std::vector<int>& onlyIDs, const Answer& answer);

    GameTable& gameTable() { return gameTable_; }

  private:
    GameTable gameTable_;
};

struct ServerAddress {
    std::string ip;
    int port = 0;
};
// The game server of this build's group, from the answer to getCenterSever; none when it names none.
std::optional<ServerAddress> gameServerIn(const Value& answer);

}  // namespace solvane
