#pragma once

#include <filesystem>

#include "platform/data/Folders.h"

// Makes the game read its content from `folder`: the real one, beside which more files can be written.
inline void UseContentIn(const std::filesystem::path& folder) {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    for (const auto& entry : std::filesystem::directory_iterator(Folders::Content()))
        std::filesystem::create_symlink(std::filesystem::absolute(entry.path()),
                                        folder / entry.path().filename());
    Folders::Content() = folder;
}
