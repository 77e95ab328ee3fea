#pragma once

#include "core/config/GameConfig.h"

// The settings of all environments, as the server sends them.
struct GameRemoteConfig {
    std::vector<GameConfig> ConfigList;
    FIELDS(ConfigList)

    // Letter case does not matter. Null when the environment is not listed.
    const GameConfig* GetConfig(std::string_view environment) const;
    std::string ToString() const;  // for log lines, without the keys
};

// The addresses alone.
struct EnvironmentConfig {
    std::string Environment, API, Storage;
    FIELDS(Environment, API, Storage)
};

struct EnvironmentRemoteConfig {
    std::vector<EnvironmentConfig> ConfigList;
    FIELDS(ConfigList)

    const EnvironmentConfig* GetConfig(std::string_view environment) const;
};
