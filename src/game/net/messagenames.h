// What messages are called, for the journal.
#pragma once
#include <string>

namespace solvane {

// "toGame::Buy 3013". `session` is "GameServer", "BattleServer" or "CopyServer". A number that isn't known stands
// alone.
std::string requestName(const std::string& session, int id);
std::string replyName(const std::string& session, int id);  // "fromGame::Buy 3013"

}  // namespace solvane
