/*
 * Carries friend requests to the gateway and brings their answers into FriendsList before the
 * caller's done hears of them. A change that succeeds is applied to the list at once; a lost
 * answer leaves its outcome open, so the list is loaded again.
 */
#include "game/gateway/friends.h"

#include <nlohmann/json.hpp>

#include "game/gateway/remoting.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"

namespace solvane {
namespace {

// An answer that the list hears.
Answer forTheList(std::function<void(const Value&)> take, Callback<> lost) {
    // The answer belongs to the list and not to the screen that asked, so it is still taken in
    // when that screen has gone.
    return {{&FriendsList::instance(), std::move(take)}, std::move(lost)};
}

// Whether a friendship has begun or ended is unknown: the list is asked for anew.
Callback<> inDoubt(const Callback<bool>& done) {
    // done hears false however the reload ends, since the change itself was never confirmed.
    return {&FriendsList::instance(), [done] {
                toastByLang("netSafetyError");
                resetMyFriendsList({&FriendsList::instance(), [done] { done(false); }});
            }};
}

}  // namespace

void resetMyFriendsList(Callback<bool> done) {
    // Keeps the list as it was when asked. If a friend is added or removed before the rows arrive,
    // they could undo that, so they are dropped and asked for again.
    auto answered = [done, before = FriendsList::instance().getFriendListData()](const Value& rows) {
        FriendsList& friends = FriendsList::instance();
        if (friends.getFriendListData() != before) return resetMyFriendsList(done);  // it may be older than that
        done(friends.addData(rows));
    };
    Remoting::instance().getFirends(1, forTheList(answered, {&FriendsList::instance(), [done] { done(false); }}));
}

void needFriends(Callback<bool> done) { FriendsList::instance().needLoad() ? resetMyFriendsList(done) : done(true); }

void befriend(const FriendData& player, Callback<bool> done) {
    auto answered = [player, done](const Value& reply) {
        // Only the number 0 means success; a null or a text is a refusal.
        const bool added = reply.is_number() && asInt(reply) == 0;
        if (added) {
            FriendsList::instance().addFriends(player);
            toastByLang("teamList6");
            resetMyFriendsList();  // it tells more, such as the sex
        }
        done(added);
    };
    Remoting::instance().addFriend(player.antId, forTheList(answered, inDoubt(done)));
}

void unfriend(std::uint32_t uid, Callback<bool> done) {
    auto answered = [uid, done](const Value& reply) {
        const bool removed = reply.is_boolean() && truthy(reply);
        if (removed) FriendsList::instance().removeFriends(uid);
        Notifier::instance().toast(removed ? LangManager::t("teamList7")
                                           : "error code:" + asText(member(reply, "error")));
        done(removed);
    };
    Remoting::instance().deleteFriend(uid, forTheList(answered, inDoubt(done)));
}

void needAboutMe(std::uint32_t mid, const Answer& answer) {
    if (const Value* kept = FriendsList::instance().getDataAboutme(mid)) return answer(*kept);
    auto answered = [answer](const Value& reply) {
        FriendsList::instance().addDataAboutme(reply);
        answer(reply);
    };
    // When the answer is lost nothing is kept, so the next call asks again.
    Remoting::instance().getMemStatus(mid, forTheList(answered, answer.lost));
}

}  // namespace solvane
