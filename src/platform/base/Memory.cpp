#include "platform/base/Memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <cstdint>
#include <cstdlib>

namespace {

constexpr size_t megabyte = 1 << 20;
constexpr uintptr_t page = 4096;

// Memory that was freed stays with the program. By default large blocks go back to the system and come back
// page by page, which made writing a player record of 1 MB six times slower than the writing itself.
void KeepFreedMemory() {
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);  // the most that is allowed
    mallopt(M_TRIM_THRESHOLD, 512 * megabyte);
}

// The first 512 MB come in huge pages, of 2 MB. With small ones, most of the time to read the game's database
// after the start went into fetching 4,000 pages, and a frame that made the texture for a large picture took
// 70 ms. Nothing is taken from the system before it is used.
void UseHugePages() {
    constexpr size_t size = 512 * megabyte;
    mallopt(M_TOP_PAD, size);
    void* start = std::malloc(megabyte);  // more than is at hand, so the heap grows here
    madvise(reinterpret_cast<void*>((uintptr_t(start) + page) / page * page), size, MADV_HUGEPAGE);
    std::free(start);
}

[[maybe_unused]] const bool isSetUp = [] {
    KeepFreedMemory();
    UseHugePages();
    return true;
}();

}  // namespace

void Memory::Trim() {
    malloc_trim(1 << 30);
}
