// One set of stand-ins for all who name the same folder. The first guest starts them, in a process of their own that
// no terminal's end reaches; they end after the last guest. Locks on files say who is there, so whoever is killed
// leaves nothing in the way.
#pragma once
#include <string>

#include "stage.h"

namespace solvane::standin {

// Makes this process a guest until it ends, and returns the servers' address. They keep their world in the folder
// (kept.h); `options` count only if they don't run yet. Throws when they can't start. Call it before any thread.
std::string joinServers(const Options& options, const std::string& folder);

}  // namespace solvane::standin
