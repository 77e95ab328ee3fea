#include <malloc.h>

namespace {

// Memory that was freed stays with the program. By default large blocks go back to the system and come back page by
// page, which made writing a player record of 1 MB six times slower than the writing itself.
[[maybe_unused]] const bool keepsFreedMemory = [] {
    constexpr int megabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);  // the most that is allowed
    return mallopt(M_TRIM_THRESHOLD, 512 * megabyte) != 0;
}();

}  // namespace
