#pragma once

#include <cstdint>
#include <string>

// The device's own copy of a resource file, and what the device remembers about it.
class LocalCopy {
public:
    explicit LocalCopy(const std::string& file);  // its address in the catalogue, its path, or its key

    const std::string& Path() const { return path; }  // empty for a name that leads out of the folder
    bool Exists() const;

    // Remembered, not looked up: its CRC-32C as GameUtil::GenCRC32 gives it, or empty; and its time in Unix
    // milliseconds, or 0.
    std::string CRC32() const;
    int64_t TimeStamp() const;
    void SetCRC32(const std::string& crc32);
    void SetTimeStamp(int64_t timeStamp);

private:
    void Keep(const std::string& entry, std::string value);

    std::string key, path;
};
