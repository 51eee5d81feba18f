// Names for ants that nobody plays, as players of the edition would choose them: six letters at most.
#pragma once
#include <functional>
#include <string>

namespace solvane::standin {

// sex: 0 male. roll(most): a number of 0 … most by chance.
std::string antName(int sex, const std::function<int(int)>& roll);

}  // namespace solvane::standin
