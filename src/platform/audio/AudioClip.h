#pragma once

#include "platform/assets/Asset.h"
#include "platform/base/Seconds.h"

// A sound from content/sounds. All who play it share one; its data goes when the last source and the last
// other holder let go of it.
class AudioClip : public Asset {
public:
    static constexpr const char* AssetType = "AudioClip";

    Seconds Length() const { return Seconds(double(frames) / rate); }
    void Destroy() override;

    long frames = 0;
    int rate = 1;  // frames a second
    int channels = 1;
    std::shared_ptr<const std::string> bytes;  // as in the file; streamed while it plays
};
