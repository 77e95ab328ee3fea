#pragma once

#include "platform/audio/AudioClip.h"

// A video from content/videos. Its data stays compressed; who plays it decodes one picture after the other.
class VideoClip : public Asset {
public:
    static constexpr const char* AssetType = "VideoClip";

    Seconds Length() const { return Seconds(frameCount / frameRate); }
    void Destroy() override;

    int width = 0, height = 0;
    int frameCount = 0;
    double frameRate = 1;                                  // pictures a second
    std::shared_ptr<AudioClip> sound;                      // its first track; null when it is silent
    std::shared_ptr<const std::vector<std::string>> data;  // for VideoDecoder
};
