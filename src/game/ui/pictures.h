// Atlases that only some screens need, fetched when they open.
#pragma once
#include <string>
#include <vector>

#include "platform/base/owner.h"

namespace solvane {

// Loads those of them that aren't there: "BT/btRoom" … `ready` is called when all are, also when some can't be had.
// Returns false, and calls at once, when nothing had to be loaded.
bool needPictures(const std::vector<std::string>& atlases, Callback<> ready);

}  // namespace solvane
