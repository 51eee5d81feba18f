// Whether something that comes and goes leaves memory behind while the program runs.
#pragma once
#include <atomic>
#include <cstddef>

#if defined(__SANITIZE_ADDRESS__)
#define SOLVANE_ADDRESS_CHECKER
#elif defined(__has_feature)
#if __has_feature(address_sanitizer)
#define SOLVANE_ADDRESS_CHECKER
#endif
#endif

#ifdef SOLVANE_ADDRESS_CHECKER
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();  // g++ comes without the header for it
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, std::size_t),
                                                         void (*)(const volatile void*));
#endif

namespace solvane {

// Bytes held right now, as the address checker counts them; always 0 in a build without it.
inline std::size_t heldMemory() {
#ifdef SOLVANE_ADDRESS_CHECKER
    return __sanitizer_get_current_allocated_bytes();
#else
    return 0;
#endif
}

// The largest single piece of memory asked for since the last call; likewise.
inline std::size_t largestAllocation() {
    static std::atomic<std::size_t> largest = 0;
#ifdef SOLVANE_ADDRESS_CHECKER
    [[maybe_unused]] static const int watching = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, std::size_t size) {
            if (size > largest) largest = size;
        },
        [](const volatile void*) {});
#endif
    return largest.exchange(0);
}

}  // namespace solvane
