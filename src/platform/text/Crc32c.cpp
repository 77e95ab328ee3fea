/*
 * Computes the checksum byte by byte, with a table built at compile time.
 */
#include "platform/text/Crc32c.h"

#include <array>

// What each byte does to the checksum.
static constexpr std::array<uint32_t, 256> table = [] {
    std::array<uint32_t, 256> sums{};
    for (uint32_t byte = 0; byte < 256; ++byte) {
        sums[byte] = byte;
        for (int bit = 0; bit < 8; ++bit) sums[byte] = sums[byte] >> 1 ^ (sums[byte] & 1 ? 0x82F63B78 : 0);
    }
    return sums;
}();

uint32_t Crc32c(std::string_view bytes, uint32_t before) {
    // Undoes the inversion that ended the piece before, so that pieces chain.
    uint32_t sum = ~before;
    for (char c : bytes) sum = sum >> 8 ^ table[(sum ^ uint8_t(c)) & 255];
    return ~sum;
}
