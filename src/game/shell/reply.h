// To whom the answer to a question goes, whichever server is asked.
//
//     GameServer::instance().getMailList({this, &Inbox::onList});
//     Remoting::instance().getNotice({{this, &Notice::onNotice}, {this, &Notice::none}});
//
// Exactly one of the two is called, once: the answer, or `lost` when none can come any more (the line has ended, the
// transfer has failed, the request couldn't leave). After a log-out neither is. A question that hangs on a living line
// is still owed its answer: whoever can't wait for ever uses a Request (ui/request.h).
#pragma once
#include "platform/base/owner.h"

namespace solvane {

// How long a player looks at "Loading", ms. After it the game goes on without the answer.
constexpr int patienceMilliseconds = 15'000;
// How long the start of a session waits for an answer, ms. A server may be slow, say after a night's maintenance, and
// each new login would only add to its work.
constexpr int patienceAtStartMilliseconds = 60'000;

template <class M>
struct Reply : Callback<const M&> {
    using Callback<const M&>::Callback;
    Reply() = default;
    Reply(Callback<const M&> answered, Callback<> noAnswer = {})
        : Callback<const M&>(std::move(answered)), lost(std::move(noAnswer)) {}
    Callback<> lost;
};

}  // namespace solvane
