/*
 * Turns PNG, JPEG and SVG bytes into RGBA pixels and pixels back into PNG or JPEG, by way of SDL
 * surfaces. Decode checks the signature and the size claimed in the header before SDL_image
 * unpacks anything, then Convert brings the surface into tightly packed rows. Failures surface as
 * std::runtime_error.
 */
#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>

#include "platform/base/Vector.h"
#include "platform/draw/Texture.h"

namespace {

// Highest byte first: 0x01 0x2C gives 300. The caller checks that the bytes exist. Four bytes with
// the top bit set come out negative, which IsPossibleSize turns down.
int ReadBig(const std::string& bytes, size_t at, int count) {
    int value = 0;
    for (int i = 0; i < count; ++i) value = value << 8 | uint8_t(bytes[at + i]);
    return value;
}

bool IsPng(const std::string& bytes) {
    // More than 24 bytes, because SizeOfPng reads up to byte 23.
    return bytes.size() > 24 && bytes.compare(1, 3, "PNG") == 0;
}

// Sizes are read before SDL reserves memory for them.
Vector2 SizeOfPng(const std::string& bytes) {
    return {float(ReadBig(bytes, 16, 4)), float(ReadBig(bytes, 20, 4))};
}
Vector2 SizeOfJpeg(const std::string& bytes) {
    // Steps from segment to segment. A length counts its own two bytes but not the marker, so a
    // segment at 2 with length 16 leads to 20. Without a frame header the size stays 0 by 0, which
    // Decode refuses.
    for (size_t at = 2; at + 9 < bytes.size() && uint8_t(bytes[at]) == 0xFF;) {
        int marker = uint8_t(bytes[at + 1]);
        // The three exceptions share the range of the frame headers but carry no size.
        bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) return {float(ReadBig(bytes, at + 7, 2)), float(ReadBig(bytes, at + 5, 2))};
        at += 2 + ReadBig(bytes, at + 2, 2);
    }
    return {};
}

// Takes over `loaded` and frees it.
Pixels Convert(SDL_Surface* loaded) {
    SDL_Surface* surface = loaded;
    if (loaded->format->format != SDL_PIXELFORMAT_RGBA32) {
        surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
        SDL_FreeSurface(loaded);
    }
    if (!surface) throw std::runtime_error(SDL_GetError());
    Pixels pixels{surface->w, surface->h, {}};
    size_t row = size_t(surface->w) * 4;
    pixels.rgba.reserve(row * surface->h);
    for (int y = 0; y < surface->h; ++y) {
        // A surface's rows may be padded, so the step is its pitch, while just width * 4 bytes are
        // copied.
        auto from = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        pixels.rgba.insert(pixels.rgba.end(), from, from + row);
    }
    SDL_FreeSurface(surface);
    return pixels;
}

// Calls `save` with a stream whose bytes end up in the result.
template <class Save>
std::string Encode(const Pixels& pixels, Save save) {
    if (pixels.rgba.empty()) return "";
    std::string bytes;
    SDL_RWops* stream = SDL_AllocRW();
    stream->hidden.unknown.data1 = &bytes;
    stream->size = [](SDL_RWops* s) {
        return Sint64(static_cast<std::string*>(s->hidden.unknown.data1)->size());
    };
    stream->seek = [](SDL_RWops* s, Sint64, int) {
        return s->size(s);
    };  // encoders only ask for their position
    stream->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t(0); };
    // Must return the number of items, not bytes; a smaller number would count as a failed write.
    stream->write = [](SDL_RWops* s, const void* data, size_t size, size_t count) {
        static_cast<std::string*>(s->hidden.unknown.data1)
            ->append(static_cast<const char*>(data), size * count);
        return count;
    };
    stream->close = [](SDL_RWops* s) { return SDL_FreeRW(s), 0; };

    auto data = const_cast<uint8_t*>(pixels.rgba.data());
    // The surface borrows the pixels without copying, so freeing it leaves them alone.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(data, pixels.width, pixels.height, 32,
                                                              pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
    bool saved = save(surface, stream) == 0;
    // Both are released before the throw, so a failed save leaks neither.
    SDL_FreeSurface(surface);
    SDL_RWclose(stream);
    if (!saved) throw std::runtime_error(SDL_GetError());
    return bytes;
}

}  // namespace

Color Pixels::At(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return Color::Clear;
    // For width 10, the pixel at 3, 2 starts at byte (2 * 10 + 3) * 4 = 92. size_t keeps large
    // pictures from overflowing int.
    const uint8_t* p = &rgba[(size_t(y) * width + x) * 4];
    return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

std::string Pixels::EncodePng() const {
    // The 0 leaves the stream open, since Encode closes it.
    return Encode(*this, [](SDL_Surface* surface, SDL_RWops* to) { return IMG_SavePNG_RW(surface, to, 0); });
}

std::string Pixels::EncodeJpeg(int quality) const {
    return Encode(
        *this, [=](SDL_Surface* surface, SDL_RWops* to) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

// A damaged file may claim much more than its few bytes hold.
bool Pixels::IsPossibleSize(float width, float height) {
    // 8192 by 8192 just fits, which is 256 MiB as RGBA. Floats let huge claimed sides be
    // multiplied without integer overflow.
    constexpr float most = 64 << 20;
    return width >= 1 && height >= 1 && std::max(width, height) <= MaxSide && width * height <= most;
}

Pixels Pixels::Decode(const std::string& bytes) {
    bool isPng = IsPng(bytes);
    if (!isPng && (bytes.size() < 4 || bytes.compare(0, 2, "\xFF\xD8") != 0))
        throw std::runtime_error("neither PNG nor JPEG");
    Vector2 size = isPng ? SizeOfPng(bytes) : SizeOfJpeg(bytes);
    if (!IsPossibleSize(size.x, size.y)) throw std::runtime_error("damaged, or larger than any screen");

    SDL_RWops* from = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    SDL_Surface* loaded = isPng ? IMG_LoadPNG_RW(from) : IMG_LoadJPG_RW(from);
    SDL_RWclose(from);
    if (!loaded) throw std::runtime_error(std::string("damaged: ") + SDL_GetError());
    return Convert(loaded);
}

// Draws the picture at width by `rows` into the strip that starts at `fromRow`. rgba must already
// have room for it.
void Pixels::DrawSvg(const std::string& svg, int fromRow, int rows) {
    SDL_RWops* from = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    if (!from) throw std::runtime_error("empty");
    SDL_Surface* drawn = IMG_LoadSizedSVG_RW(from, width, rows);
    SDL_RWclose(from);
    if (!drawn) throw std::runtime_error(std::string("damaged: ") + SDL_GetError());
    // The copy below reads exactly width by `rows` pixels, so a surface of another size must not
    // reach it.
    if (drawn->w != width || drawn->h != rows) {
        SDL_FreeSurface(drawn);
        throw std::runtime_error("damaged: its size changes while it is drawn");
    }
    size_t rowBytes = size_t(width) * 4;
    SDL_ConvertPixels(width, rows, drawn->format->format, drawn->pixels, drawn->pitch, SDL_PIXELFORMAT_RGBA32,
                      &rgba[rowBytes * fromRow], int(rowBytes));
    SDL_FreeSurface(drawn);
}
