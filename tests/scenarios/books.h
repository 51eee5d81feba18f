// What a player owns, as the client shows it, held against what the servers know.
#pragma once
#include <string>

#include "servers/servers.h"

namespace solvane {

// Of the current client and its account: a line for each difference, "" when the books are equal. `besides` leaves out
// what begins with these words.
std::string differences(standin::Servers& servers, const std::string& besides = "");

// The servers' half of it, a line for each thing.
std::string booksOfServers(standin::Servers& servers);

}  // namespace solvane
