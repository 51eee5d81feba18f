#include "unions.h"

#include <nlohmann/json.hpp>

#include "servers/answers.h"

namespace solvane::standin {

UnionRules::UnionRules(Stage& stage) : Feature(stage) {
    onGame(&UnionRules::chat);
    onGame(&UnionRules::playersWithoutUnion);
    onMethod("GameConsortion.getConsortion", &UnionRules::getConsortion);
}

void UnionRules::chat(Link& link, const toGame::ChatToUnion& said) {
    link.send(fromGame::ChatToUnion{link.uid(), link.who->babyName, said.text});
}

void UnionRules::playersWithoutUnion(Link& link, const toGame::PlayersWithoutUnion&) {
    link.send(fromGame::PlayersWithoutUnion{});
    link.send(fromGame::PlayersWithoutUnionEnd{});
}

Value UnionRules::getConsortion(Account&, const Value&) { return done(); }

}  // namespace solvane::standin
