// Unions. Nobody has one yet.
#pragma once
#include "game/net/messages/chat.h"
#include "servers/feature.h"

namespace solvane::standin {

class UnionRules : public Feature {
  public:
    explicit UnionRules(Stage& stage);

  private:
    void chat(Link& link, const toGame::ChatToUnion& said);
    void playersWithoutUnion(Link& link, const toGame::PlayersWithoutUnion&);
    Value getConsortion(Account&, const Value&);
};

}  // namespace solvane::standin
