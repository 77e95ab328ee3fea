#include "Compression.h"

#include "Limits.h"
#include "platform/web/Gzip.h"

// Texts and pictures shrink to a fifth; sounds and what bundles have packed already stay as they are.
HttpResponse Compress(HttpResponse response) {
    constexpr size_t worthwhile = 1000;
    bool isFile = response.buffered == 0;
    if (response.size < worthwhile || (isFile && response.size > Limits::Compressed)) return response;
    std::string whole(response.size, '\0');
    response.read(0, whole);
    auto packed = std::make_shared<const std::string>(Gzip(whole));
    if (packed->size() > response.size * 9 / 10) return response;

    response.isGzip = true;
    response.size = response.buffered = packed->size();
    response.read = [packed](size_t start, std::span<char> into) {
        packed->copy(into.data(), into.size(), start);
    };
    return response;
}
