// Raising the union, its store or its warehouse by a level, from the union's fund: checks, question and request.
#pragma once
#include "game/data/uniontables.h"
#include "game/union/common/unionrequest.h"

namespace solvane {

struct UnionLadder {
    const UnionLevels& levels;
    int& level;                           // in the own union's record
    std::string_view atTheTop, question;  // keys of texts
    static UnionLadder of(GameTable::Building building);
};

class UnionLevelUp : public Owner {
  public:
    explicit UnionLevelUp(GameTable::Building building) : building_(building) {}

    // Whoever shows the level hears of its change by UnionManager::refreshed. `fundTooSmall` follows the toast that
    // says so.
    void offer(const Callback<>& fundTooSmall = {}) { look(fundTooSmall, ""); }

  private:
    // With the question to which the player has said yes.
    void look(const Callback<>& fundTooSmall, const std::string& agreed);
    void ask(const Callback<>& fundTooSmall, const std::string& agreed);

    GameTable::Building building_;
    UnionRequest request_;
};

}  // namespace solvane
