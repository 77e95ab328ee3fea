/*
 * Finds an environment's settings by name in the received lists, and joins the list into one text
 * for the log.
 */
#include "core/config/GameRemoteConfig.h"

#include <algorithm>

#include "platform/text/Utf8.h"

namespace {

// The member pointer tells which field holds the name, as the two record types spell it
// differently. The first match wins, and the result points into the list, so it holds only until
// that list changes.
template <class Config>
const Config* FindConfig(const std::vector<Config>& list, std::string Config::*name,
                         std::string_view wanted) {
    auto found = std::find_if(list.begin(), list.end(), [&](const Config& config) {
        return Utf8::EqualsIgnoreCase(config.*name, wanted);
    });
    return found == list.end() ? nullptr : &*found;
}

}  // namespace

const GameConfig* GameRemoteConfig::GetConfig(std::string_view environment) const {
    return FindConfig(ConfigList, &GameConfig::Environtment, environment);
}

std::string GameRemoteConfig::ToString() const {
    std::string list;
    for (const GameConfig& config : ConfigList) list += (list.empty() ? "" : ",") + config.ToString();
    return "{\"ConfigList\":[" + list + "]}";
}

const EnvironmentConfig* EnvironmentRemoteConfig::GetConfig(std::string_view environment) const {
    return FindConfig(ConfigList, &EnvironmentConfig::Environment, environment);
}
