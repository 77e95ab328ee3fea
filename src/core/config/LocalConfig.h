#pragma once

#include "core/config/IGameConfig.h"
#include "platform/assets/Asset.h"

// The settings that come with the program: content/data/Config/LocalConfig.json.
class LocalConfig : public DataAsset, public IGameConfig {
public:
    CLASS(LocalConfig, DataAsset)
    FIELDS(Environtments, EnvIndex, isUsingRemoteConfig, GameSettingList)

    static LocalConfig& Instance();

    std::vector<std::string> Environtments = {"Development", "Staging", "Production"};
    int EnvIndex = 0;                  // the active environment
    bool isUsingRemoteConfig = false;  // the server's settings replace these once they are there
    std::vector<::GameConfig> GameSettingList = std::vector<::GameConfig>(3);  // one for each environment

    std::string GetEnvirontment() const override;

protected:
    ::GameConfig& Block() const override;
};
