#pragma once

#include <filesystem>

// The folder of one process, for all that its tests write. If the process is killed, the next one removes it.
class ProcessFolder {
public:
    static std::filesystem::path MakeTestFolder();  // a new one, in that of this process

    explicit ProcessFolder(const std::filesystem::path& place);
    ~ProcessFolder();
    ProcessFolder(const ProcessFolder&) = delete;
    static void RemoveUnused(const std::filesystem::path& place);

    std::filesystem::path path;

private:
    int lock;
};
