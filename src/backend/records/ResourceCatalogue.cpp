/*
 * Reads a stored catalogue from JSON. A missing file gives an empty catalogue silently, a
 * malformed one does so with a logged warning.
 */
#include "backend/records/ResourceCatalogue.h"

#include "core/engine/CDebug.h"
#include "platform/data/Files.h"
#include "platform/reflect/Json.h"

ProjectResource ProjectResource::Read(const std::string& file) {
    std::optional<std::string> text = Files::Read(file);
    if (!text) return {};
    try {
        return ReadJson<ProjectResource>(*text);
    } catch (const JsonError& error) {
        CDebug::LogWarning("[ProjectResource].", file, ": ", error.what());
        return {};
    }
}
