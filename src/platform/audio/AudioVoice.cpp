/*
 * Streams a clip through one OpenAL source with a queue of short buffers. Update sets the volume,
 * then Refill takes played buffers off the queue and has QueueBuffer decode new ones. A voice has
 * ended once the decoder has nothing more to give and the whole queue is played. After LetFinish a
 * voice gets no more buffers, only time to play those it has, and UpdateFinishing destroys it when
 * it has ended.
 */
#include "platform/audio/AudioVoice.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>

#include "platform/audio/AudioClip.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"

namespace {

// A frame decodes two buffers at most, until 0.8 s are queued: enough to play on while a level loads.
constexpr double SecondsPerBuffer = 0.1;
constexpr int MaxQueuedBuffers = 8;
constexpr int MaxBuffersPerFrame = 2;

PerGame<std::vector<std::unique_ptr<AudioVoice>>> finishing;

}  // namespace

std::unique_ptr<AudioVoice> AudioVoice::Make(const AudioClip& clip, double from) {
    if (!alcGetCurrentContext() || !clip.bytes) return nullptr;
    uint32_t source = 0;
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return nullptr;
    std::unique_ptr<AudioVoice> voice(new AudioVoice(clip, source));
    // Seconds become frames: 1.5 s at a rate of 44100 is frame 66150.
    if (from > 0) voice->decoder.Seek(long(from * clip.rate));
    return voice;
}

AudioVoice::AudioVoice(const AudioClip& clip, uint32_t source) : decoder(clip.bytes), source(source) {
    // The position now counts from the listener and stays at its default of 0, so the listener's
    // place does not matter.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
}

AudioVoice::~AudioVoice() {
    if (!alcGetCurrentContext()) return;
    // Stopping marks the queued buffers as played, and only such buffers can be unqueued. They are
    // deleted last, since a buffer that a source still holds cannot be.
    alSourceStop(source);
    int count = 0;
    alGetSourcei(source, AL_BUFFERS_QUEUED, &count);
    std::vector<uint32_t> buffers(size_t(count), 0);
    alSourceUnqueueBuffers(source, count, buffers.data());
    alDeleteSources(1, &source);
    alDeleteBuffers(count, buffers.data());
}

void AudioVoice::Update(float gain, bool loop) {
    alSourcef(source, AL_GAIN, gain);
    // Comes before the restart below: a stopped source starts again at the head of its queue,
    // where buffers already played would be heard twice.
    Refill(loop);
    int state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    // Not only at first: it runs dry when a frame takes very long.
    if (state != AL_PLAYING && !HasEnded()) alSourcePlay(source);
}

void AudioVoice::Refill(bool loop) {
    // Looping may be switched on after the end was reached; decoding then goes on from the
    // beginning.
    if (loop) atEnd = false;
    int queued = 0, played = 0;
    alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played, --queued) {
        uint32_t buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        alDeleteBuffers(1, &buffer);
    }
    for (int i = 0; i < MaxBuffersPerFrame && queued < MaxQueuedBuffers && !atEnd; ++i, ++queued)
        QueueBuffer(loop);
}

void AudioVoice::QueueBuffer(bool loop) {
    int wanted = std::max(1, int(SecondsPerBuffer * decoder.Rate()));
    std::vector<float> samples = decoder.Read(wanted);
    // A short clip goes round several times in one buffer: with 1000 frames and 4410 wanted it is
    // read four times in full, then 410 frames more.
    while (int(samples.size()) < wanted * decoder.Channels()) {
        atEnd = !loop;
        if (atEnd) break;
        decoder.Seek(0);
        std::vector<float> more = decoder.Read(wanted - int(samples.size()) / decoder.Channels());
        atEnd = more.empty();  // a damaged file
        if (atEnd) break;
        samples.insert(samples.end(), more.begin(), more.end());
    }
    // Without looping this happens when the clip ended exactly with the buffer before.
    if (samples.empty()) return;
    uint32_t buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, decoder.Channels() == 2 ? AL_FORMAT_STEREO_FLOAT32 : AL_FORMAT_MONO_FLOAT32,
                 samples.data(), int(samples.size() * sizeof(float)), decoder.Rate());
    alSourceQueueBuffers(source, 1, &buffer);
}

bool AudioVoice::HasEnded() const {
    int queued = 0, played = 0;
    alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    // Both counts are 0 when Refill has taken the last buffer away, which is an end as well.
    return atEnd && queued == played;
}

void AudioVoice::LetFinish(std::unique_ptr<AudioVoice> voice) {
    // A playback that never got a voice hands over null.
    if (voice) finishing->push_back(std::move(voice));
}

void AudioVoice::UpdateFinishing() {
    std::erase_if(*finishing, [](const auto& voice) { return voice->HasEnded(); });
}
