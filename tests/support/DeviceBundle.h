#pragma once

#include <map>
#include <string>

#include "platform/assets/AssetBundle.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

inline std::string DeviceBundleFile(const std::string& bundle) {
    return Folders::Persistent() + "/ProjectResources/" + bundle;
}

// Puts a bundle on the game's device, as if it had been downloaded: texts by file, "pictures/castle.svg".
inline void MakeDeviceBundle(const std::string& bundle, const std::map<std::string, std::string>& files) {
    std::string folder = Folders::Persistent() + "/source/" + bundle;
    for (const auto& [file, text] : files) Files::Write(folder + "/" + file, text);
    Files::Write(DeviceBundleFile(bundle), "");
    AssetBundle::Pack(folder, DeviceBundleFile(bundle));
}

// An empty picture, in a bundle of its name.
inline void MakeDevicePicture(const std::string& name) {
    MakeDeviceBundle(name, {{"pictures/" + name + ".svg",
                             R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10"></svg>)"}});
}
