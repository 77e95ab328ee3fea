#pragma once

#include <memory>
#include <string>
#include <vector>

struct sf_private_tag;

// Turns the bytes of a sound file into samples, a piece at a time.
class AudioDecoder {
public:
    explicit AudioDecoder(std::shared_ptr<const std::string> bytes);  // throws when it is no sound file
    ~AudioDecoder();
    AudioDecoder(const AudioDecoder&) = delete;

    long Frames() const { return frames; }
    int Rate() const { return rate; }
    int Channels() const { return channels; }

    void Seek(long frame);
    // Up to this many frames, channels interleaved; fewer at the end.
    std::vector<float> Read(int count);

private:
    friend struct ByteSource;
    std::shared_ptr<const std::string> bytes;
    long position = 0;  // in the bytes
    sf_private_tag* file = nullptr;
    long frames = 0;
    int rate = 0;
    int channels = 0;
};
