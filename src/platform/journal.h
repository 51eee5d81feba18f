// A second log, for people. Each line has the seconds that the game has lived, and words where the console has numbers:
//
//        12.40  mySocket: fromGame::AllGoods 3014
#pragma once
#include <string>

namespace solvane {

// Of this client, from now on; begins the file anew. False when it can't be written.
bool keepJournal(const std::string& path);

}  // namespace solvane
