#include "backend/RemoteConfig.h"

#include "core/config/GameRemoteConfig.h"
#include "core/engine/G.h"
#include "platform/reflect/Json.h"
#include "platform/services/Services.h"

void RemoteConfig::Load(const std::string& wanted) {
    CDebug::Log("[RemoteConfig].Load : ", wanted);
    environment = wanted;
    loaded = false;  // so that the key below is the one that came with the program

    GameRemoteConfig all;
    std::string text = Services::Config().GetText(G::GameConfig().RemoteConfigID() + "_config_list");
    try {
        if (!text.empty()) ReadJson(text, all);
    } catch (const JsonError& error) {
        CDebug::LogWarning("[RemoteConfig].", error.what());
        all = {};
    }

    const ::GameConfig* found = all.GetConfig(wanted);
    if (found) config = *found;
    loaded = found;
    CDebug::Log("[RemoteConfig].", found ? "Load game config : " + found->ToText() : "Load failed !!!");
}
