#pragma once

#include "platform/assets/Asset.h"
#include "platform/reflect/Json.h"

// The dialogue files that are loaded.
class SerializeHelper {
public:
    static std::vector<std::shared_ptr<TextAsset>> files;

    static Json ReadFromFile(const std::string& filename);  // null when it is missing or damaged
};
