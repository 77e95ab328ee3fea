#pragma once

#include <cstdint>
#include <memory>

#include "platform/audio/AudioDecoder.h"

class AudioClip;

// Streams one clip to the sound card, decoded a little ahead into buffers.
class AudioVoice {
public:
    // Null without a sound card, and when it has no room for another voice.
    static std::unique_ptr<AudioVoice> Make(const AudioClip& clip, double from);
    ~AudioVoice();

    void Update(float gain, bool loop);

    // Plays what is left of a voice that nobody needs any more.
    static void LetFinish(std::unique_ptr<AudioVoice> voice);
    static void UpdateFinishing();

private:
    AudioVoice(const AudioClip& clip, uint32_t source);
    void Refill(bool loop);
    void QueueBuffer(bool loop);
    bool HasEnded() const;

    AudioDecoder decoder;
    uint32_t source;
    bool atEnd = false;
};
