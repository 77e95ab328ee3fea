#pragma once

#include <string>
#include <vector>

// Finds out which resource files have to be downloaded, by what the device remembers of its copies.
class OutdatedFiles {
public:
    // Turns names and paths into keys, and takes out those that need no download.
    static std::vector<std::string>& Filter(std::vector<std::string>& files);
};
