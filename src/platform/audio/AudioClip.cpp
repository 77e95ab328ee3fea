/*
 * Makes an AudioClip from a sound file without decoding its samples. A decoder opened for a moment
 * supplies length, rate and channels, while the clip keeps the bytes for the decoders of its
 * voices.
 */
#include "platform/audio/AudioClip.h"

#include <climits>
#include <stdexcept>

#include "platform/audio/AudioDecoder.h"

namespace {

std::shared_ptr<Asset> ReadClip(const std::string&, const std::string&, std::string bytes) {
    auto clip = std::make_shared<AudioClip>();
    clip->bytes = std::make_shared<const std::string>(std::move(bytes));
    AudioDecoder decoder(clip->bytes);
    clip->frames = decoder.Frames();
    clip->rate = decoder.Rate();
    clip->channels = decoder.Channels();
    if (clip->frames <= 0 || clip->frames > INT_MAX) throw std::runtime_error("holds no sound");
    if (clip->rate < 1000 || clip->rate > 192'000) throw std::runtime_error("has an unusual rate");
    // AudioVoice chooses between a mono and a stereo buffer format only.
    if (clip->channels > 2) throw std::runtime_error("has more than two channels");
    return clip;
}

const bool isRegisteredAudioClip =
    AssetKind::Register({"AudioClip", "sounds", {".ogg", ".wav", ".flac"}, ReadClip});

}  // namespace

void AudioClip::Destroy() {
    // A voice that still plays holds the bytes through its own decoder; AudioVoice::Make gives no
    // new one without them.
    bytes = nullptr;
    Asset::Destroy();
}
