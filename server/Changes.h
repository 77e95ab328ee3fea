#pragma once

#include <string>

// Finds out whether authors have changed a file, or anything in a folder: its hash changes then.
struct Changes {
    static std::string HashOf(const std::string& path);
};
