/*
 * Packs and unpacks gzip with a single zlib call each way, into a buffer that is given its full
 * size beforehand.
 */
#include "platform/web/Gzip.h"

#include <zlib.h>

#include <new>

// The added 16 makes zlib use the header and trailer of gzip instead of its own.
static constexpr int GzipFormat = 16 + MAX_WBITS;

static void SetBuffers(z_stream& stream, std::string_view from, std::string& to) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(from.data()));
    stream.avail_in = uInt(from.size());
    stream.next_out = reinterpret_cast<Bytef*>(to.data());
    stream.avail_out = uInt(to.size());
}

std::string Gzip(std::string_view text) {
    z_stream stream = {};
    if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, GzipFormat, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) !=
        Z_OK)
        throw std::bad_alloc();
    // The upper bound for this stream's settings, so it needs the initialised stream; one deflate
    // call can then finish.
    std::string packed(deflateBound(&stream, uLong(text.size())), '\0');
    SetBuffers(stream, text, packed);
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    packed.shrink_to_fit();  // it may wait for a slow network
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gunzip(std::string_view packed, size_t maxSize) {
    size_t size = 0;  // it is in the last four bytes
    // Lowest byte first, so it reads backwards: 0, 2, 0, 0 gives 512.
    for (size_t i = 1; i <= 4 && i <= packed.size(); ++i)
        size = size << 8 | uint8_t(packed[packed.size() - i]);
    z_stream stream = {};
    // Checked before the text is allocated, so a damaged size cannot claim more than maxSize.
    if (size > maxSize || inflateInit2(&stream, GzipFormat) != Z_OK) return {};
    std::string text(size, '\0');
    SetBuffers(stream, packed, text);
    // A text longer than its stated size fills the buffer before the stream ends, and bytes left
    // over after the end count as damage too.
    bool isWhole = inflate(&stream, Z_FINISH) == Z_STREAM_END && stream.avail_in == 0;
    inflateEnd(&stream);
    return isWhole ? std::optional(std::move(text)) : std::nullopt;
}
