// One call of the gateway about unions, from the wait to its end. However it fails, the player is told.
//
//     request_.ask({.done = {this, &Dlg::onMessages}}, &GameTable::getUnionMsgLists);
//     request_.perform({.book = bookWorship, .done = {this, &Dlg::onWorshipped}}, &GameTable::worship, uid);
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "game/gateway/gametable.h"
#include "game/ui/request.h"

namespace solvane {

class UnionRequest : public Owner {
  public:
    struct Refusal {
        int code;
        std::string_view key;  // of its text
        int value = 0;         // for the text's place
    };
    // As `otherwise`: the reply's own `msg`, if it has one.
    static constexpr std::string_view serverWords = "msg";

    struct Outcome {
        // What a success changes, whether or not the asker still lives: see unionbooks.h.
        std::function<void(const Value& reply)> book = {};
        Answer done = {};  // `ret` is 0
        std::vector<Refusal> refusals = {};
        Refusal otherwise = {0, "unionFailed"};  // for all other codes
        Callback<const Value&> failed = {};      // after any end but success, with the reply if there was one
        // For a change without an answer: belongings and the union's record have been asked for since
        // (data/pendingchanges.h). What else it may have changed is to be asked for here.
        Callback<> cleared = {};
    };

    // Both do nothing while its last call is under way. An answer that comes after the wait has given up still counts.
    template <class Call, class... A>
    void ask(Outcome outcome, Call call, const A&... arguments) {
        if (!running()) (gameTable().*call)(arguments..., begin(asking_, std::move(outcome)));
    }
    // A call that changes something there.
    template <class Call, class... A>
    void perform(Outcome outcome, Call call, const A&... arguments) {
        if (!running()) (gameTable().*call)(arguments..., begin(changing_, std::move(outcome)));
    }
    void askMembership(Outcome outcome);  // ask() for UnionManager::isHaveUnion
    // The same for a step that needs today's record. It isn't taken any more when the wait has given up.
    void lookUp(const Callback<>& step) { askMembership({.done = step, .failed = {this, &Owner::dropCallbacks}}); }
    bool running() const { return asking_.running() || changing_.running(); }

  private:
    static GameTable& gameTable();
    Answer begin(Request& request, Outcome outcome);
    static void answered(const Outcome& outcome, const Value& reply);
    void lost(const Outcome& outcome);
    static std::string explain(const Outcome& outcome, const Value& reply);

    Request asking_{"noAnswer"}, changing_{"unionNoAnswer"};
};

}  // namespace solvane
