#include "platform/text/Crc32c.h"

#include <array>
#include <cstring>

#ifdef __x86_64__
#include <nmmintrin.h>
#endif

namespace {

// Table n holds what a byte does to the sum when n more bytes follow it, so one step takes eight bytes.
using Tables = std::array<std::array<uint32_t, 256>, 8>;

constexpr Tables MakeTables() {
    Tables tables{};
    for (uint32_t byte = 0; byte < 256; ++byte) {
        uint32_t sum = byte;
        for (int bit = 0; bit < 8; ++bit) sum = sum >> 1 ^ (sum & 1 ? 0x82F63B78 : 0);
        tables[0][byte] = sum;
    }
    for (size_t n = 1; n < 8; ++n)
        for (size_t byte = 0; byte < 256; ++byte) {
            uint32_t before = tables[n - 1][byte];
            tables[n][byte] = before >> 8 ^ tables[0][before & 255];
        }
    return tables;
}

constexpr Tables tables = MakeTables();

uint32_t AddByTables(uint32_t sum, std::string_view bytes) {
    for (; bytes.size() >= 8; bytes.remove_prefix(8)) {
        uint64_t eight;
        std::memcpy(&eight, bytes.data(), 8);
        eight ^= sum;
        sum = 0;
        for (int i = 0; i < 8; ++i) sum ^= tables[size_t(7 - i)][eight >> (8 * i) & 255];
    }
    for (char c : bytes) sum = sum >> 8 ^ tables[0][(sum ^ uint8_t(c)) & 255];
    return sum;
}

#ifdef __x86_64__
// Most processors have an instruction for it, five times as fast.
__attribute__((target("sse4.2"))) uint32_t AddByInstruction(uint32_t before, std::string_view bytes) {
    uint64_t sum = before;
    for (; bytes.size() >= 8; bytes.remove_prefix(8)) {
        uint64_t eight;
        std::memcpy(&eight, bytes.data(), 8);
        sum = _mm_crc32_u64(sum, eight);
    }
    for (char c : bytes) sum = _mm_crc32_u8(uint32_t(sum), uint8_t(c));
    return uint32_t(sum);
}
#endif

}  // namespace

uint32_t Crc32c(std::string_view bytes, uint32_t before) {
#ifdef __x86_64__
    static const bool hasInstruction = __builtin_cpu_supports("sse4.2");
    if (hasInstruction) return ~AddByInstruction(~before, bytes);
#endif
    return ~AddByTables(~before, bytes);
}
