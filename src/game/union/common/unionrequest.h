// One call of the gateway about unions, from the wait to its end. However it fails, the player is told.
//
//     request_.send({.done = {this, &Dlg::onPosted}, .refusals = {{102, "unionmessageFull", 5}}},
//                   &GameTable::leaveUnionMsg, title, content);
#pragma once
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
        Answer done = {};  // `ret` is 0
        std::vector<Refusal> refusals = {};
        Refusal otherwise = {0, "unionFailed"};  // for all other codes
        Callback<> failed = {};                  // after any end but success
    };

    // Does nothing while its last call is under way. An answer that comes after the wait has given up still counts.
    template <class Call, class... A>
    void send(Outcome outcome, Call call, const A&... arguments) {
        if (!request_.running()) (gameTable().*call)(arguments..., begin(std::move(outcome)));
    }
    void askMembership(Outcome outcome);  // the same for UnionManager::isHaveUnion

  private:
    static GameTable& gameTable();
    Answer begin(Outcome outcome);
    void answered(const Value& reply);
    std::string explain(const Value& reply) const;

    Outcome outcome_;
    Request request_;
};

}  // namespace solvane
