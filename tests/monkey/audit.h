// What must be true of a client that has come to rest. Each finding is a text; "" means that all is well.
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "servers/servers.h"

namespace solvane::monkey {

// The current client shows the hall, with nothing over it, and the game server knows it.
bool isInWorkingHall(standin::Servers& servers);

std::string balances(standin::Servers& servers);  // of the current client and of its account, for the log

std::string leftovers();  // of fights, in its memory

// Callbacks of the current client that wait for replies, for time or for changes of the models, and nodes on its stage.
struct Holdings {
    static Holdings now();
    std::string growthSince(const Holdings& first) const;
    int replies, delayed, listeners, nodes;
};

// The memory of the process, from rest to rest.
class MemoryWatch {
  public:
    std::string measure();
    double megabytes() const { return measures_.back(); }

  private:
    std::vector<double> measures_;
};

}  // namespace solvane::monkey
