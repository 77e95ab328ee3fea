#include "backend/RemoteConfig.h"

#include "backend/FirebaseManager.h"
#include "core/config/GameRemoteConfig.h"
#include "core/config/IGameConfig.h"
#include "platform/reflect/Json.h"

void RemoteConfig::Load(const std::string& wanted) {
    Log("Load : ", wanted);
    environment = wanted;
    config.reset();
    SetRemote(nullptr);  // so that the key below is the one that came with the program

    GameRemoteConfig all =
        Read(G::Firebase().GetRemoteValue(G::GameConfig().RemoteConfigID() + "_config_list"));
    for (const ::GameConfig& one : all.ConfigList) Log("Get all remote config : ", one);
    if (const ::GameConfig* found = all.GetConfig(wanted)) config = *found;

    if (config) {
        SetRemote(this);
        Log("Load success...");
    } else {
        CDebug::LogWarning("[RemoteConfig].Load failed !!!");
    }
}

GameRemoteConfig RemoteConfig::Read(const std::string& text) {
    GameRemoteConfig all;
    if (text.empty()) return all;
    try {
        ReadJson(text, all);
    } catch (const JsonError& error) {
        CDebug::LogWarning("[RemoteConfig].", error.what());
        return {};
    }
    return all;
}

void RemoteConfig::NextTestChapter() {
    Log("Next Test Chapter only supported in offline mode");
    IGameConfig::NextTestChapter();
}
