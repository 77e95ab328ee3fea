#pragma once

#include <optional>
#include <string>

#include "platform/draw/Texture.h"

struct Svg;

// A disk cache of large drawings in their pixels: a weak phone takes seconds to rasterise a room, and a
// moment to read it. It only saves time. What is missing or damaged is drawn again, the oldest go when there
// are too many, and a disk that is nearly full keeps none.
class KeptDrawings {
public:
    // Where a drawing of this size is kept: another file for each picture, and a new one when that changes.
    // Empty when it is drawn soon enough.
    static std::string FileOf(const Svg& svg, int width, int height);

    // These two may run on any thread.
    static std::optional<Pixels> Read(const std::string& file, int width, int height);
    static void Write(const std::string& file, const Pixels& pixels);

    // Writes it in the background, once nothing is being drawn there that players wait for.
    static void Keep(const std::string& file, Pixels pixels);
    static void WriteWaiting();  // called by the sprite cache only

    static inline int64_t maxBytes = 64 << 20;         // of all files together
    static inline int64_t leastFreeBytes = 300 << 20;  // on the disk
};
