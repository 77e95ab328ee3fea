/*
 * Decodes Theora packets with libtheora and converts the pictures to RGBA. The constructor reads
 * the headers, checks the format and creates the decoding context. Decode then feeds it packets in
 * order, as a frame may hold only the changes to earlier ones; `lastDecoded` tells where the
 * context stands.
 */
#include "platform/video/VideoDecoder.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr uint32_t MaxSide = 4096;

// Points into `bytes` without copying, so the string must outlive the packet. The first packet
// must be marked as the beginning of the stream, or libtheora refuses the header.
ogg_packet PacketOf(const std::string& bytes, int number) {
    ogg_packet packet = {};
    packet.packet = reinterpret_cast<unsigned char*>(const_cast<char*>(bytes.data()));
    packet.bytes = long(bytes.size());
    packet.b_o_s = number == 0;
    packet.packetno = number;
    return packet;
}

// What the library learns from the headers.
struct Headers {
    Headers() {
        th_info_init(&info);
        th_comment_init(&comment);
    }
    ~Headers() {
        th_info_clear(&info);
        th_comment_clear(&comment);
        th_setup_free(setup);
    }
    Headers(const Headers&) = delete;

    // Gives their number.
    int Read(const std::vector<std::string>& packets) {
        for (int i = 0; i < int(packets.size()); ++i) {
            ogg_packet packet = PacketOf(packets[i], i);
            int result = th_decode_headerin(&info, &comment, &setup, &packet);
            if (result < 0) throw std::runtime_error("has damaged headers");
            // 0 means the first packet of a picture: with headers in 0, 1 and 2 this gives 3.
            if (result == 0) return i;
        }
        throw std::runtime_error("holds no pictures");
    }

    th_info info;
    th_comment comment;
    th_setup_info* setup = nullptr;
};

uint8_t ToByte(int fixed) {
    return uint8_t(std::clamp(fixed >> 8, 0, 255));
}

// YCbCr (luma and two colour differences) to RGBA.
void ConvertRow(const uint8_t* luma, const uint8_t* cb, const uint8_t* cr, int left, int width,
                int chromaShift, uint8_t* to) {
    for (int x = left; x < left + width; ++x, to += 4) {
        // Counted in 1/256: luma from 16 to 235 is stretched to 0 to 255, and 128 is the half that
        // rounds. 235 gives 298 * 219 + 128 = 65390, which ToByte shifts to 255.
        int y = 298 * (luma[x] - 16) + 128;
        int b = cb[x >> chromaShift] - 128, r = cr[x >> chromaShift] - 128;
        to[0] = ToByte(y + 409 * r);
        to[1] = ToByte(y - 100 * b - 208 * r);
        to[2] = ToByte(y + 516 * b);
        to[3] = 255;
    }
}

}  // namespace

VideoDecoder::VideoDecoder(std::shared_ptr<const std::vector<std::string>> given)
    : packets(std::move(given)) {
    Headers headers;
    firstFrame = headers.Read(*packets);
    const th_info& info = headers.info;
    if (info.frame_width > MaxSide || info.frame_height > MaxSide)
        throw std::runtime_error("is larger than 4096 pixels");
    if (!info.pic_width || !info.pic_height) throw std::runtime_error("has an empty picture");
    width = int(info.pic_width);
    height = int(info.pic_height);
    left = int(info.pic_x);
    top = int(info.pic_y);
    frameRate = double(info.fps_numerator) / std::max(info.fps_denominator, 1u);
    if (!(frameRate >= 1 && frameRate <= 240)) throw std::runtime_error("has an unusual frame rate");
    // Decode goes back until it finds a keyframe; this one makes it end at 0 at the latest.
    if (!IsKeyframe(0)) throw std::runtime_error("does not begin with a complete picture");
    // Comes last, because the destructor does not run when a constructor throws, so a context made
    // earlier would not be freed.
    context = th_decode_alloc(&info, headers.setup);
    if (!context) throw std::runtime_error("cannot be decoded");
}

VideoDecoder::~VideoDecoder() {
    th_decode_free(context);
}

bool VideoDecoder::IsKeyframe(int frame) const {
    ogg_packet packet = PacketOf((*packets)[size_t(firstFrame + frame)], 0);
    return th_packet_iskeyframe(&packet) == 1;
}

void VideoDecoder::DecodePacket(int frame) {
    ogg_packet packet = PacketOf((*packets)[size_t(firstFrame + frame)], firstFrame + frame);
    if (th_decode_packetin(context, &packet, nullptr) == 0) hasPicture = true;
    // Counts also when the packet was damaged, so that the next frame goes on from here.
    lastDecoded = frame;
}

Pixels VideoDecoder::Decode(int frame) {
    frame = std::clamp(frame, 0, FrameCount() - 1);
    if (frame == lastDecoded) return Picture();
    // After frame 10, a call for 12 goes back to 11 at most and decodes from there; a call for 5
    // goes back to the keyframe at or before it.
    int next = frame;
    while (next != lastDecoded + 1 && !IsKeyframe(next)) --next;
    for (; next <= frame; ++next) {
        if (isCancelled) return {};
        DecodePacket(next);
    }
    return Picture();
}

Pixels VideoDecoder::Picture() const {
    if (!hasPicture) return {};  // the library would give what happens to lie in its memory
    th_ycbcr_buffer planes;
    th_decode_ycbcr_out(context, planes);
    // 1 where the chroma planes are smaller in that direction, so that two pixels share a value; 0
    // where they have the full size.
    int shiftX = planes[1].width < planes[0].width, shiftY = planes[1].height < planes[0].height;
    Pixels picture{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    for (int row = 0; row < height && !isCancelled; ++row) {
        int y = top + row, chromaY = y >> shiftY;
        ConvertRow(planes[0].data + ptrdiff_t(y) * planes[0].stride,
                   planes[1].data + ptrdiff_t(chromaY) * planes[1].stride,
                   planes[2].data + ptrdiff_t(chromaY) * planes[2].stride, left, width, shiftX,
                   &picture.rgba[size_t(row) * width * 4]);
    }
    return picture;
}
