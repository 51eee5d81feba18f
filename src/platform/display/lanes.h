// Numbers side by side, which every processor of a phone or a desktop adds or multiplies in one step. For the few loops
// that run for each corner of each picture; the results are those of the single numbers, bit for bit.
#pragma once

namespace solvane {

using Double2 = double __attribute__((vector_size(16)));
using Float2 = float __attribute__((vector_size(8)));

}  // namespace solvane
