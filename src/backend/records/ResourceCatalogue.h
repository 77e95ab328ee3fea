#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "platform/reflect/TypeInfo.h"

// A file that the game can download.
struct ResourceFile {
    std::string URL;  // its path on the file host: "Android/AssetBundles/atlas_main"
    std::string FileName;
    std::string CRC32;      // its CRC-32C in Base64; compared without regard to case
    int64_t TimeStamp = 0;  // when it last changed, Unix time in milliseconds

    FIELDS(URL, FileName, CRC32, TimeStamp)

    int CompareTo(const ResourceFile& other) const { return int(URL.size()) - int(other.URL.size()); }
};

// All files that the game can download. The device keeps the last one it received as a file.
struct ProjectResource {
    std::string Version;
    std::string CRC32C;  // two catalogues with the same text are the same
    int64_t TimeStamp = 0;
    std::vector<ResourceFile> ResourceFiles;

    FIELDS(Version, CRC32C, TimeStamp, ResourceFiles)

    static constexpr const char* FileName = "ProjectResource.json";
    static ProjectResource Read(const std::string& file);  // empty when it is missing or damaged
};

// The entry of the catalogue's own file.
struct Bootup {
    ResourceFile ProjectResource;
    FIELDS(ProjectResource)
};

// The files that come with the game: "/Android/AssetBundles/atlas_main" within the shipped folder.
struct ListStreamingAssets {
    std::vector<std::string> files;
    FIELDS(files)
};
