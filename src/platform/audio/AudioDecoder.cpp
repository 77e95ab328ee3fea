/*
 * Decodes a sound file held in memory with libsndfile. The library reaches the bytes through the
 * callbacks of ByteSource, which move `position` in bytes, while the decoder's own Seek and Read
 * count in frames of sound. The decoder passes its own address to the library, so it must stay
 * where it is while the file is open.
 */
#include "platform/audio/AudioDecoder.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

// What the library calls to read from memory.
struct ByteSource {
    static sf_count_t Length(void* data) {
        return sf_count_t(static_cast<AudioDecoder*>(data)->bytes->size());
    }
    static sf_count_t Tell(void* data) { return static_cast<AudioDecoder*>(data)->position; }

    static sf_count_t Seek(sf_count_t offset, int whence, void* data) {
        auto& decoder = *static_cast<AudioDecoder*>(data);
        sf_count_t length = Length(data);
        sf_count_t start = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? decoder.position : length;
        // Keeps position within 0..length, which Read counts on. With length 100 and position 40,
        // offsets from -40 to 60 pass.
        if (offset < -start || offset > length - start) return -1;
        return decoder.position = start + offset;
    }

    static sf_count_t Read(void* to, sf_count_t count, void* data) {
        auto& decoder = *static_cast<AudioDecoder*>(data);
        // At the end of the bytes this gives 0, which tells the library that there is no more.
        count = std::clamp<sf_count_t>(count, 0, Length(data) - decoder.position);
        std::memcpy(to, decoder.bytes->data() + decoder.position, size_t(count));
        decoder.position += count;
        return count;
    }
};

AudioDecoder::AudioDecoder(std::shared_ptr<const std::string> given) : bytes(std::move(given)) {
    // The library knows dozens of formats more, each another way to trouble.
    if (!bytes->starts_with("RIFF") && !bytes->starts_with("OggS") && !bytes->starts_with("fLaC"))
        throw std::runtime_error("neither WAV, OGG nor FLAC");
    // The null stands where the write callback would go; reading needs none.
    SF_VIRTUAL_IO source = {ByteSource::Length, ByteSource::Seek, ByteSource::Read, nullptr,
                            ByteSource::Tell};
    SF_INFO info = {};
    // The callbacks run during this call already, so bytes must be set by now.
    file = sf_open_virtual(&source, SFM_READ, &info, this);
    if (!file) throw std::runtime_error(sf_strerror(nullptr));
    frames = info.frames;
    rate = info.samplerate;
    channels = info.channels;
}

AudioDecoder::~AudioDecoder() {
    sf_close(file);
}

void AudioDecoder::Seek(long frame) {
    sf_seek(file, frame, SEEK_SET);
}

std::vector<float> AudioDecoder::Read(int count) {
    std::vector<float> samples(size_t(count) * size_t(channels));
    sf_count_t read = sf_readf_float(file, samples.data(), count);
    // The library counts frames here: 1000 stereo frames read out of 4410 wanted shrink 8820
    // samples to 2000.
    samples.resize(size_t(std::max<sf_count_t>(read, 0)) * size_t(channels));
    return samples;
}
