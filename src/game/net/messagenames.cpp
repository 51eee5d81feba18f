/*
 * Turns a session and a message number into a name for the journal. On its first call each of the
 * two public functions builds a table from the type lists and the text written beside them; later
 * calls only look up. Requests and replies have separate tables because one number can serve both,
 * as COPY_SERVER_BORNPOINT does.
 */
#include "game/net/messagenames.h"

#include <map>

#include "game/net/messages/all.h"
#include "platform/base/text.h"

namespace solvane {

using Names = std::map<std::pair<std::string, int>, std::string>;

template <class List>
static void put(Names& names, const std::string& session, const char* written) {
    const std::vector<std::string> all = split(written, ", ");
    std::size_t next = 0;
    // Types and names are matched by position alone; at() throws if the text splits into fewer
    // names than there are types.
    List::each([&]<class M>() { names[{session, M::id}] = all.at(next++); });
}

static std::string nameIn(const Names& names, const std::string& session, int id) {
    const auto at = names.find({session, id});
    return (at == names.end() ? "" : at->second + " ") + std::to_string(id);
}

std::string requestName(const std::string& session, int id) {
    static const Names names = [] {
        Names all;
        put<GameRequests>(all, "GameServer", GameRequestsNames);
        put<BattleRequests>(all, "BattleServer", BattleRequestsNames);
        put<CopyRequests>(all, "CopyServer", CopyRequestsNames);
        return all;
    }();
    return nameIn(names, session, id);
}

std::string replyName(const std::string& session, int id) {
    static const Names names = [] {
        Names all;
        put<GameReplies>(all, "GameServer", GameRepliesNames);
        put<BattleReplies>(all, "BattleServer", BattleRepliesNames);
        put<CopyReplies>(all, "CopyServer", CopyRepliesNames);
        return all;
    }();
    return nameIn(names, session, id);
}

}  // namespace solvane
