#include "Compression.h"

#include <zlib.h>

#include "Limits.h"

// Texts and pictures shrink to a fifth; sounds and what bundles have packed already stay as they are.
HttpResponse Compress(HttpResponse response) {
    constexpr size_t worthwhile = 1000;
    if (response.size < worthwhile || response.size > Limits::Compressed) return response;
    z_stream stream = {};
    constexpr int gzip = 16 + MAX_WBITS;
    if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, gzip, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY) != Z_OK)
        return response;

    std::string whole(response.size, '\0');
    auto packed = std::make_shared<std::string>(response.size * 9 / 10, '\0');
    response.read(0, whole);
    stream.next_in = reinterpret_cast<Bytef*>(whole.data());
    stream.avail_in = uInt(whole.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed->data());
    stream.avail_out = uInt(packed->size());
    bool fits = deflate(&stream, Z_FINISH) == Z_STREAM_END;
    packed->resize(stream.total_out);
    deflateEnd(&stream);
    if (!fits) return response;

    response.isGzip = true;
    response.size = response.buffered = packed->size();
    response.read = [packed](size_t start, std::span<char> into) {
        packed->copy(into.data(), into.size(), start);
    };
    return response;
}
