#include "game/gateway/friends.h"

#include <nlohmann/json.hpp>

#include "game/gateway/remoting.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

namespace solvane {
namespace {

// An answer that the list hears.
Answer forTheList(std::function<void(const Value&)> take) { return {&FriendsList::instance(), std::move(take)}; }

}  // namespace

void resetMyFriendsList(Callback<bool> done) {
    Remoting::instance().getFirends(1, forTheList([done](const Value& rows) {
                                        const bool taken = FriendsList::instance().addData(rows);
                                        done(taken);
                                    }));
}

void needFriends(Callback<bool> done) { FriendsList::instance().needLoad() ? resetMyFriendsList(done) : done(true); }

void befriend(const FriendData& player, Callback<bool> done) {
    auto answered = [player, done](const Value& reply) {
        const bool added = reply.is_number() && asInt(reply) == 0;
        if (added) {
            FriendsList::instance().addFriends(player);
            toastByLang("teamList6");
        }
        done(added);
    };
    Remoting::instance().addFriend(static_cast<std::uint32_t>(player.antId), forTheList(answered));
}

void unfriend(int uid, Callback<bool> done) {
    auto answered = [uid, done](const Value& reply) {
        const bool removed = reply.is_boolean() && truthy(reply);
        if (removed) FriendsList::instance().removeFriends(uid);
        Notifier::instance().toast(removed ? LangManager::t("teamList7")
                                           : "error code:" + asText(member(reply, "error")));
        done(removed);
    };
    Remoting::instance().deleteFriend(static_cast<std::uint32_t>(uid), forTheList(answered));
}

void needAboutMe(int mid, const Answer& answer) {
    if (const Value* kept = FriendsList::instance().getDataAboutme(mid)) return answer(*kept);
    Remoting::instance().getMemStatus(static_cast<std::uint32_t>(mid), forTheList([answer](const Value& reply) {
                                          FriendsList::instance().addDataAboutme(reply);
                                          answer(reply);
                                      }));
}

}  // namespace solvane
