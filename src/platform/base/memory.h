// Memory by the system. To be given it in the usual pieces of 4 KB may take longer than to decode a picture into it, so
// what grows and goes with every screen asks for pieces of 2 MB. On a desktop ./bench road needs 260 MB with this, and
// 350 without; the longest frame in which a screen loads takes 25 ms, and 55.
#pragma once
#include <cstddef>

namespace solvane {

// Once, before the first window: the allocator keeps what it has for the next frame.
void prepareMemory();
// Has the allocator give the system what it keeps for later. Takes a moment: for the time between two screens.
void returnFreeMemory();

// While one lives, the allocator's new memory comes in large pieces. Only for a moment: the system would fill up every
// piece of which little is in use.
struct LargePieces {
    LargePieces();
    ~LargePieces();
    LargePieces(const LargePieces&) = delete;
    LargePieces& operator=(const LargePieces&) = delete;
};

// Large pieces that live for a moment, outside of the allocator's: they leave nothing behind. Not cleared.
void* borrowMemory(std::size_t bytes);
void giveBack(void* memory, std::size_t bytes);

}  // namespace solvane
