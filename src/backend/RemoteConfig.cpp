/*
 * Picks one environment's settings out of a JSON list held in a Firebase remote value. The
 * settings that came with the program supply the key of that value, and they stay in use when the
 * list is empty, damaged or lacks the environment.
 */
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
    Log("Get all remote config : ", all);
    if (const ::GameConfig* found = all.GetConfig(wanted)) {
        Log("Load game config : ", *found);
        // Filled before SetRemote, because Block dereferences it without a check.
        config = *found;
        SetRemote(this);
        Log("Load success...");
    } else if (CDebug::IsUsingDebugLog()) {
        Log.Error("Load failed !!!");
    }
}

GameRemoteConfig RemoteConfig::Read(const std::string& text) {
    GameRemoteConfig all;
    if (text.empty()) return all;
    try {
        ReadJson(text, all);
    } catch (const JsonError& error) {
        CDebug::LogWarning("[RemoteConfig].", error.what());
        // A fresh record, as the reader may have filled part of the other one before it threw.
        return {};
    }
    return all;
}

void RemoteConfig::NextTestChapter() {
    Log("Next Test Chapter only supported in offline mode");
    IGameConfig::NextTestChapter();
}
