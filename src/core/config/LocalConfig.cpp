/*
 * Loads the local settings on first use and picks the block of the active environment. Names and
 * blocks are parallel lists joined by EnvIndex, so both must keep the same order.
 */
#include "core/config/LocalConfig.h"

#include "platform/assets/Resources.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"

REGISTER_CLASS(LocalConfig)

// Logs directly: CDebug asks these settings whether to write.
LocalConfig& LocalConfig::Instance() {
    static PerGame<std::shared_ptr<LocalConfig>> instance;
    if (*instance) return **instance;

    Log::Info("LocalConfig.Instance : LocalConfig");
    *instance = std::dynamic_pointer_cast<LocalConfig>(Resources::Load<DataAsset>("Config/LocalConfig"));
    // Defaults stand in for settings that cannot be read, and as they are stored, loading is not
    // tried again.
    if (!*instance) {
        Log::Error("The settings Config/LocalConfig are missing or damaged");
        *instance = std::make_shared<LocalConfig>();
    }
    Log::Info("LocalConfig : " + (*instance)->GetEnvirontment());
    return **instance;
}

std::string LocalConfig::GetEnvirontment() const {
    size_t index = size_t(EnvIndex);
    return index < Environtments.size() ? Environtments[index] : "NULL";
}

GameSetting& LocalConfig::GetGameSetting() const {
    size_t index = size_t(EnvIndex);
    if (index < GameSettingList.size()) return const_cast<GameSetting&>(GameSettingList[index]);
    static PerGame<GameSetting> fallback;
    // Emptied on each call, so whatever was written into the fallback is gone at the next read.
    return *fallback = {};
}

void LocalConfig::Init() {
    // Stops at the shorter list: with 4 names and 3 blocks, the fourth name is passed over.
    for (size_t i = 0; i < std::min(Environtments.size(), GameSettingList.size()); ++i)
        GameSettingList[i].Environtment = Environtments[i];
}

std::vector<std::string> LocalConfig::Rearange(const std::vector<std::string>& arr) const {
    std::vector<std::string> arranged = arr;
    // Pads or cuts: one entry for three environments is followed by two "NULL".
    arranged.resize(Environtments.size(), "NULL");
    return arranged;
}
