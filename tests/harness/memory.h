// Whether something that comes and goes leaves memory behind while the program runs.
#pragma once
#include <cstddef>
#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();  // g++ comes without the header for it
#endif

namespace solvane {

// Bytes held right now, as the address checker counts them; always 0 in a build without it.
inline std::size_t heldMemory() {
#ifdef __SANITIZE_ADDRESS__
    return __sanitizer_get_current_allocated_bytes();
#else
    return 0;
#endif
}

}  // namespace solvane
