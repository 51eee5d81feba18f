#include "forge.h"

namespace solvane::standin {

ForgeRules::ForgeRules(Stage& stage) : Feature(stage) {
    onGame(&ForgeRules::strengthen);
    onGame(&ForgeRules::transfer);
    onGame(&ForgeRules::synthesis);
    onGame(&ForgeRules::addition);
}

void ForgeRules::strengthen(Link& link, const toGame::Strengthen&) { link.send(fromGame::Strengthen{link.uid()}); }

void ForgeRules::transfer(Link& link, const toGame::Transfer&) { link.send(fromGame::Transfer{link.uid()}); }

void ForgeRules::synthesis(Link& link, const toGame::Synthesis&) { link.send(fromGame::Synthesis{link.uid()}); }

void ForgeRules::addition(Link& link, const toGame::Addition&) { link.send(fromGame::Addition{link.uid()}); }

}  // namespace solvane::standin
