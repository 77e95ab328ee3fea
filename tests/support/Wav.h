#pragma once

#include <cstdint>
#include <string>

#include "platform/audio/AudioClip.h"

// A WAV file of one channel that holds the same value all the time, so that loudness can be read off.
inline std::string Wav(double seconds, double value = 0.5, int rate = 44100) {
    int frames = int(seconds * rate);
    std::string bytes = "RIFF....WAVEfmt ";
    auto add = [&](int64_t number, int size) {
        bytes.append(reinterpret_cast<const char*>(&number), size_t(size));
    };
    add(16, 4), add(1, 2), add(1, 2), add(rate, 4), add(rate * 2, 4), add(2, 2), add(16, 2);
    bytes += "data";
    add(frames * 2, 4);
    for (int i = 0; i < frames; ++i) add(int(value * 32767), 2);
    return bytes;
}

inline std::shared_ptr<AudioClip> MakeClip(const std::string& name, double seconds) {
    auto asset = AssetKind::Find("AudioClip")->read(name, name + ".wav", Wav(seconds));
    asset->name = name;
    return std::dynamic_pointer_cast<AudioClip>(asset);
}
