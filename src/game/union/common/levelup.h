// Raising the union, its store or its warehouse by a level, from the union's fund: checks, question and request.
#pragma once
#include "game/union/common/unionrequest.h"

namespace solvane {

class UnionLevelUp : public Owner {
  public:
    explicit UnionLevelUp(GameTable::Building building) : building_(building) {}

    // `raised` follows a success, when the record has changed; `fundTooSmall` the toast that says so.
    void offer(Callback<> raised, Callback<> fundTooSmall = {});

  private:
    void confirmed(const Callback<>& raised, const Callback<>& fundTooSmall);

    GameTable::Building building_;
    UnionRequest request_;
};

}  // namespace solvane
