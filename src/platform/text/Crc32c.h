#pragma once

#include <cstdint>
#include <string_view>

// The CRC-32C checksum (Castagnoli) of some bytes. To go through a long file in pieces, pass the checksum of
// those before.
uint32_t Crc32c(std::string_view bytes, uint32_t before = 0);
