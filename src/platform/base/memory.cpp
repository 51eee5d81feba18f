#include "platform/base/memory.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif
#ifdef __linux__
#include <sys/mman.h>
#endif

#include <cstdint>
#include <cstdlib>
#include <new>

namespace solvane {

namespace {

constexpr std::size_t megabyte = 1 << 20, piece = 2 * megabyte;
[[maybe_unused]] constexpr std::size_t smallest = 3 * megabyte;  // that is worth rounding up

#ifdef __GLIBC__
// Of the heap, with the next part of it, which takes no memory before it is used.
std::uintptr_t heap = 0, heapEnd = 0;

void advise(int how) {
    if (heap) madvise(reinterpret_cast<void*>(heap), heapEnd - heap, how);
}

void growHeap() {
    constexpr std::size_t reserve = 192 * megabyte;
    // Older versions refuse so much, and so do checkers of memory: there the part wouldn't come from the heap.
    const bool fromHeap = mallopt(M_MMAP_THRESHOLD, 2 * reserve) != 0;
    if (void* part = fromHeap ? std::malloc(reserve) : nullptr) {
        const auto begin = (reinterpret_cast<std::uintptr_t>(part) + piece - 1) / piece * piece;
        if (heap == 0) heap = begin;
        heapEnd = begin + reserve - piece;
        std::free(part);
    }
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);  // above the largest picture
}
#endif

}  // namespace

void prepareMemory() {
#ifdef __GLIBC__
    // Returning the memory of a frame to the system each time costs up to a third of a frame.
    mallopt(M_TRIM_THRESHOLD, 1024 * megabyte);
    mallopt(M_ARENA_MAX, 1);  // else each loading thread keeps a heap of its own, which returnFreeMemory() leaves alone
    growHeap();
#endif
}

void returnFreeMemory() {
#ifdef __GLIBC__
    malloc_trim(0);
    growHeap();
#endif
}

#ifdef __GLIBC__
LargePieces::LargePieces() { advise(MADV_HUGEPAGE); }
LargePieces::~LargePieces() { advise(MADV_NOHUGEPAGE); }
#else
LargePieces::LargePieces() = default;
LargePieces::~LargePieces() = default;
#endif

void* borrowMemory(std::size_t bytes) {
#ifdef __linux__
    if (bytes > smallest) {
        const std::size_t size = (bytes + piece - 1) / piece * piece;
        void* room = mmap(nullptr, size + piece, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
        if (room == MAP_FAILED) throw std::bad_alloc();
        auto* begin = static_cast<std::uint8_t*>(room);
        const std::size_t before = (piece - reinterpret_cast<std::uintptr_t>(begin) % piece) % piece;
        if (before > 0) munmap(begin, before);
        munmap(begin + before + size, piece - before);
        madvise(begin + before, size, MADV_HUGEPAGE);
        return begin + before;
    }
#endif
    return ::operator new(bytes);
}

void giveBack(void* memory, std::size_t bytes) {
#ifdef __linux__
    if (bytes > smallest) {
        munmap(memory, (bytes + piece - 1) / piece * piece);
        return;
    }
#endif
    ::operator delete(memory);
}

}  // namespace solvane
