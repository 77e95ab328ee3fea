/*
 * Walks once through the pages of an OGG file and sorts them by stream. Pages of the first Theora
 * stream are taken apart into packets for the decoder, those of the first Vorbis stream are copied
 * whole, and others are dropped.
 */
#include "platform/video/OggStreams.h"

#include <ogg/ogg.h>

#include <cstring>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace {

// Cuts the file into pages; what lies between them is skipped.
class Pages {
public:
    explicit Pages(const std::string& bytes) {
        ogg_sync_init(&sync);
        // libogg gets the whole file at once, so when ogg_sync_pageout later wants more data, the
        // file is at its end.
        char* buffer = ogg_sync_buffer(&sync, long(bytes.size()));
        if (!buffer) throw std::runtime_error("is too large");
        std::memcpy(buffer, bytes.data(), bytes.size());
        ogg_sync_wrote(&sync, long(bytes.size()));
    }
    ~Pages() { ogg_sync_clear(&sync); }
    Pages(const Pages&) = delete;

    bool Next(ogg_page& page) {
        int found;
        // Below 0 means that bytes were skipped, 0 that no whole page is left.
        do found = ogg_sync_pageout(&sync, &page);
        while (found < 0);
        return found > 0;
    }

private:
    ogg_sync_state sync;
};

class Packets {
public:
    explicit Packets(int serial) { ogg_stream_init(&stream, serial); }
    ~Packets() { ogg_stream_clear(&stream); }
    Packets(const Packets&) = delete;

    // A packet may run over several pages; `stream` holds its beginning until the rest is added.
    // Finished ones are copied, as their memory belongs to libogg.
    void Add(ogg_page& page, std::vector<std::string>& to) {
        ogg_stream_pagein(&stream, &page);
        ogg_packet packet;
        // Below 0 after a gap; the packets behind it follow.
        while (int found = ogg_stream_packetout(&stream, &packet))
            if (found > 0) to.emplace_back(reinterpret_cast<const char*>(packet.packet), packet.bytes);
    }

private:
    ogg_stream_state stream;
};

// Header and body stay unchanged, so the pages in a row are an OGG file again.
void Append(std::string& to, const ogg_page& page) {
    to.append(reinterpret_cast<const char*>(page.header), size_t(page.header_len));
    to.append(reinterpret_cast<const char*>(page.body), size_t(page.body_len));
}

}  // namespace

OggStreams::OggStreams(std::string bytes) {
    Pages pages(bytes);
    std::optional<Packets> videoPackets;
    std::optional<int> videoSerial, soundSerial;
    ogg_page page;
    while (pages.Next(page)) {
        int serial = ogg_page_serialno(&page);
        std::string_view body(reinterpret_cast<const char*>(page.body), size_t(page.body_len));
        if (ogg_page_bos(&page) && !videoSerial && body.starts_with("\x80theora")) {
            videoSerial = serial;
            videoPackets.emplace(serial);
        }
        if (ogg_page_bos(&page) && !soundSerial && body.starts_with("\x01vorbis")) soundSerial = serial;

        // An optional without a value equals no serial, so nothing is added before the stream's
        // first page, which is itself included.
        if (serial == videoSerial) videoPackets->Add(page, video);
        if (serial == soundSerial) Append(sound, page);
    }
    if (!videoSerial) throw std::runtime_error("holds no Theora video");
}
