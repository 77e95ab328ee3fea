#include "backend/RemoteConfig.h"

#include "core/config/GameRemoteConfig.h"
#include "core/engine/G.h"
#include "platform/reflect/Json.h"
#include "platform/services/Services.h"

void RemoteConfig::Load(const std::string& wanted) {
    CDebug::Log("[RemoteConfig].Load : ", wanted);
    environment = wanted;
    config.reset();  // so that the key below is the one that came with the program

    std::string text = Services::Config().GetText(G::GameConfig().RemoteConfigID() + "_config_list");
    if (!text.empty()) config = Read(text, wanted);
    CDebug::Log("[RemoteConfig].", config ? "Load game config : " + config->ToText() : "Load failed !!!");
}

std::optional<::GameConfig> RemoteConfig::Read(const std::string& text, const std::string& environment) {
    try {
        GameRemoteConfig all = ReadJson<GameRemoteConfig>(text);
        if (const ::GameConfig* found = all.GetConfig(environment)) return *found;
    } catch (const JsonError& error) {
        CDebug::LogWarning("[RemoteConfig].", error.what());
    }
    return std::nullopt;
}
