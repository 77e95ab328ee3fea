#pragma once

#include "platform/assets/Asset.h"
#include "platform/base/Seconds.h"

// A sound from content/sounds. All who play it share one; its data goes when the last source and the last other
// holder let go of it.
class AudioClip : public Asset {
public:
    static constexpr const char* AssetType = "AudioClip";

    Seconds Length() const { return Seconds(double(frames) / rate); }
    int Channels() const { return channels; }
    int Rate() const { return rate; }  // frames a second

    void Destroy() override;

private:
    friend class AudioDecoder;
    friend class AudioClipReader;
    std::shared_ptr<const std::string> bytes;  // as in the file; decoded bit by bit while it plays
    long frames = 0;
    int rate = 1;
    int channels = 1;
};
