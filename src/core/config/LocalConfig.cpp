#include "core/config/LocalConfig.h"

#include "platform/assets/Resources.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"

REGISTER_CLASS(LocalConfig)

// Logs directly: CDebug asks these settings whether to write.
LocalConfig& LocalConfig::Instance() {
    static PerGame<std::shared_ptr<LocalConfig>> instance;
    if (*instance) return **instance;

    Log::Line("LocalConfig.Instance : LocalConfig");
    *instance = std::dynamic_pointer_cast<LocalConfig>(Resources::Load<DataAsset>("Config/LocalConfig"));
    if (!*instance) {
        Log::Error("The settings Config/LocalConfig are missing");
        *instance = std::make_shared<LocalConfig>();
    }
    Log::Line("LocalConfig : " + (*instance)->GetEnvirontment());
    return **instance;
}

std::string LocalConfig::GetEnvirontment() const {
    size_t index = size_t(EnvIndex);
    return index < Environtments.size() ? Environtments[index] : "NULL";
}

::GameConfig& LocalConfig::Block() const {
    size_t index = size_t(EnvIndex);
    if (index < GameSettingList.size()) return const_cast<::GameConfig&>(GameSettingList[index]);
    static PerGame<::GameConfig> fallback;
    return *fallback = {};
}
