#pragma once

#include <string>
#include <vector>

// What an OGG file holds, taken apart.
struct OggStreams {
    explicit OggStreams(std::string bytes);  // throws when it is no such file

    std::vector<std::string> video;  // the packets of the first Theora stream, headers first
    std::string sound;               // the first Vorbis stream, as an OGG file of its own; may be empty
};
