// The player's friends, who was online when last asked, and what is known of others. What asks the gateway for them
// stands in gateway/friends.h.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/signal.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

// Another player, as the lists show one.
struct FriendData {
    enum { unknown = 0, wedded = 1, engaged = 2, single = 3 };  // values of marrayState

    std::uint32_t antId = 0;  // member id
    std::string nickName;
    int level = 0;
    int marrayState = single;
    int sex = 0;         // only the gateway tells it
    int invited = 0;     // only the game server tells it
    bool enbale = true;  // may still be invited

    // A row of the game server's online players.
    static FriendData readData(const auto& row) {
        return {row.uid, row.name, row.level, row.marryState, 0, row.invited};
    }
    // A row of the gateway (valuewire.h).
    void fields(auto& w) {
        w.i32(antId, level);
        w.str(nickName);
        w.i32(sex, marrayState);
    }
    friend bool operator==(const FriendData&, const FriendData&) = default;
};

// Pointers and references into it hold until the next change.
class FriendsList : public Owner {
  public:
    using Players = std::vector<FriendData>;
    static FriendsList& instance() { return Client::of<FriendsList>(); }

    // ---- friends, in the gateway's order; those made since stand at the end
    const Players& getFriendListData() const { return friends_; }
    Players getNoMarryFriendListData(int sex = -1) const;       // the singles who are not of this sex
    const FriendData* getFriendByUID(std::uint32_t uid) const;  // or none
    bool isFriend(std::uint32_t uid) const { return getFriendByUID(uid) != nullptr; }
    bool needLoad() const { return needLoad_; }  // the gateway's list hasn't come yet
    Signal<> changed;

    // The gateway's list, in place of what was known. Anything that isn't a list changes nothing and gives false.
    bool addData(const Value& rows);
    void addFriends(const FriendData& player);  // nobody is listed twice
    void removeFriends(std::uint32_t uid);

    // ---- who is online: takes the rows of GameServer::getOnlineUser
    const Players& aryToList(const auto& rows) {
        cards_.clear();
        online_.clear();
        for (const auto& row : rows) online_.push_back(FriendData::readData(row));
        return online_;
    }
    const FriendData* getOnlinePlayerByUID(std::uint32_t uid) const;  // or none

    // ---- replies of Remoting::getMemStatus, by the id in their first entry. The first of each player is kept
    // until one of the two lists is told anew.
    void addDataAboutme(const Value& reply);  // anything else is dropped
    const Value* getDataAboutme(std::uint32_t mid) const;
    bool isLoadedAboutMe(std::uint32_t mid) const { return cards_.contains(mid); }

    void forget();  // everything: another account has logged in

  private:
    Players friends_, online_;
    std::map<std::uint32_t, std::shared_ptr<const Value>> cards_;
    bool needLoad_ = true;
};

}  // namespace solvane
