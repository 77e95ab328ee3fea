/*
 * Keeps one text per name in a JSON file, and reports failures as false instead of throwing them
 * on.
 */
#include "platform/services/StateFile.h"

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/text/Url.h"

StateFile::StateFile(const std::string& name)
    : path(Folders::Persistent() + "/services/" + EscapeUrl(name) + ".json") {}

bool StateFile::Read(const std::function<void(const std::string& text)>& parse) const {
    std::optional<std::string> text = Files::Read(path);
    if (!text) return false;
    if (TryRun(path, [&] { parse(*text); })) return true;
    // Out of the way, so that the next Read finds no file and a Write cannot overwrite the damaged
    // one.
    Files::Move(path, path + ".damaged");
    return false;
}

bool StateFile::Write(const std::string& text) const {
    return TryRun(path, [&] { Files::Write(path, text); });
}
