#pragma once

#include <string>

// Tells whether authors have changed a file, or anything in a folder: the text is another one then.
struct Changes {
    static std::string HashOf(const std::string& path);
};
