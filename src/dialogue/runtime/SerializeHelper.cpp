/*
 * Searches the loaded files by asset name and parses the first match; without one the result is a
 * null Json.
 */
#include "dialogue/runtime/SerializeHelper.h"

#include "dialogue/runtime/DialogueManager.h"

std::vector<std::shared_ptr<TextAsset>> SerializeHelper::files;

Json SerializeHelper::ReadFromFile(const std::string& filename) {
    for (const auto& file : files)
        if (file->name == filename) return DialogueManager::GetDataFromKELDFile(*file);
    return Json();
}
