#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "platform/draw/Texture.h"

struct th_dec_ctx;

// Turns the packets of a video into pictures. Any thread may use it, one at a time.
class VideoDecoder {
public:
    explicit VideoDecoder(std::shared_ptr<const std::vector<std::string>> packets);  // throws when damaged
    ~VideoDecoder();
    VideoDecoder(const VideoDecoder&) = delete;

    int Width() const { return width; }
    int Height() const { return height; }
    int FrameCount() const { return int(packets->size()) - firstFrame; }
    double FrameRate() const { return frameRate; }

    // Quick for the frame after the last one; others begin at the nearest keyframe before them. A damaged
    // frame shows the one before it, and nothing when there was no whole one yet.
    Pixels Decode(int frame);

    std::atomic<bool> isCancelled = false;  // Decode then ends soon, with nothing

private:
    bool IsKeyframe(int frame) const;  // complete without those before it
    void DecodePacket(int frame);
    Pixels Picture() const;

    std::shared_ptr<const std::vector<std::string>> packets;
    th_dec_ctx* context = nullptr;
    int firstFrame = 0;  // where the headers end
    int lastDecoded = -1;
    bool hasPicture = false;
    int width = 0, height = 0, left = 0, top = 0;  // the part of the coded picture that is shown
    double frameRate = 0;
};
