#pragma once

#include <map>
#include <string>
#include <vector>

#include "backend/records/ResourceCatalogue.h"

// The files that the game can download, made from content/: a bundle of each folder in bundles/, and the
// languages.
class Bundles {
public:
    // `packed` keeps them from one run to the next.
    Bundles(std::string content, std::string packed);

    // Packs what authors have changed since the last call. A file keeps its time while it stays the same.
    const ProjectResource& Update();

    std::string PathOf(const std::string& name) const;  // of the packed file; empty when there is none

    // Puts what a fresh install needs into content/shipped/.
    void Ship();

    // "Android/AssetBundles/" + name
    static std::string UrlOf(const std::string& name);

private:
    struct Packed : ResourceFile {
        using Super = ResourceFile;
        std::string source;  // a hash of what it was made of: names, sizes and times
        FIELDS(source)
    };
    std::map<std::string, std::string> FindSources() const;  // by the name of the file made of them
    Packed Pack(const std::string& name, const std::string& source) const;
    ProjectResource ReadShipped() const;
    static ProjectResource List(std::vector<ResourceFile> files);
    ProjectResource ListPacked() const { return List({files.begin(), files.end()}); }

    std::string content, packed;
    std::vector<Packed> files;
    ProjectResource catalogue;
};
