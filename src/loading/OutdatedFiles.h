#pragma once

#include <string>
#include <vector>

class DownloadObject;

// Finds out which resource files have to be downloaded, by what the device remembers of its copies.
//
// The new check value is remembered before its file has arrived. When the file never arrives, what is known
// of the old one is forgotten, and the next look compares the file itself.
class OutdatedFiles {
public:
    // Turns names and paths into keys, and takes out those that need no download.
    static std::vector<std::string>& Keep(std::vector<std::string>& files);
    static void HasEnded(const DownloadObject& download);  // well or badly
    static void StopAwaiting(const std::vector<std::string>& files);
};
