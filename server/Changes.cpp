#include "Changes.h"

#include "core/util/GameUtil.h"
#include "platform/data/Files.h"

static std::string Describe(const std::string& file) {
    std::optional<Files::Times> times = Files::TimesOf(file);
    return std::to_string(Files::Size(file)) + " " + std::to_string(times ? times->changed.ticks : 0);
}

std::string Changes::HashOf(const std::string& path) {
    std::string state = Describe(path);
    try {
        for (const std::string& name : Files::ListWithSubfolders(path))
            state += "\n" + name + " " + Describe(path + "/" + name);
    } catch (const std::exception&) {
        // A folder that cannot be read counts as changed: whoever then reads it learns why.
    }
    return GameUtil::GenCRC32AsHex(state);
}
