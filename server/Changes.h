#pragma once

#include <string>

// Finds out whether authors have changed a file, or anything in a folder: its hash changes then. It is made
// of names, sizes and times, not of the contents.
struct Changes {
    static std::string HashOf(const std::string& path);
};
