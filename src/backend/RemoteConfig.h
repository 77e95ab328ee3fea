#pragma once

#include <optional>

#include "core/config/IGameConfig.h"
#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"

struct GameRemoteConfig;

// The settings that the server sends, in place of those that came with the program.
class RemoteConfig : public Singleton<RemoteConfig>, public IGameConfig {
public:
    void Load(const std::string& environment);          // from the values that were fetched last
    bool Loaded() const { return config.has_value(); }  // only then may the settings be read

    std::string GetEnvirontment() const override { return environment.empty() ? "NULL" : environment; }
    // As the server writes it; empty until the settings are there.
    std::string Environtment() const { return config ? config->Environtment : ""; }
    void NextTestChapter() override;

protected:
    ::GameConfig& Block() const override { return *config; }

private:
    static constexpr Logger Log{"[RemoteConfig]."};

    static GameRemoteConfig Read(const std::string& text);

    std::string environment;
    mutable std::optional<::GameConfig> config;
};
