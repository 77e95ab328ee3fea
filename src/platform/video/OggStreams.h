#pragma once

#include <string>
#include <vector>

// Demuxes an OGG file: takes its video and its sound apart.
struct OggStreams {
    explicit OggStreams(std::string bytes);  // throws when it is no such file

    std::vector<std::string> video;  // the packets of the first Theora stream, headers first
    std::string sound;               // the first Vorbis stream, as an OGG file of its own; may be empty
};
