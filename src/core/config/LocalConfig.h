#pragma once

#include "core/config/IGameConfig.h"
#include "platform/assets/Asset.h"

// The settings of one environment as authors write them.
struct GameSetting : GameConfig {
    using Super = GameConfig;
    std::vector<std::shared_ptr<TextAsset>> ListTestChapter;  // for authors; the game plays TestChapterPath
    FIELDS(ListTestChapter)
};

// The settings that come with the program: content/data/Config/LocalConfig.json.
class LocalConfig : public DataAsset, public IGameConfig {
public:
    CLASS(LocalConfig, DataAsset)
    FIELDS(Environtments, EnvIndex, isUsingRemoteConfig, GameSettingList)

    static LocalConfig& Instance();

    std::vector<std::string> Environtments = {"Development", "Staging", "Production"};
    int EnvIndex = 0;                  // the active environment
    bool isUsingRemoteConfig = false;  // the server's settings replace these once they are there
    std::vector<GameSetting> GameSettingList = std::vector<GameSetting>(3);  // one for each environment

    GameSetting& GetGameSetting() const;  // the active environment's; new defaults when there is none
    std::string GetEnvirontment() const override;
    const std::string& GetFacebookPageID() const { return FacebookPageID(); }
    const std::string& GetRemoteConfig() const { return RemoteConfigID(); }

    // For tools that edit these settings.
    void Init();  // names each block after its environment
    std::vector<std::string> Rearange(const std::vector<std::string>& arr) const;  // one for each environment
    void Rearange() {}                                                             // there is nothing to do

protected:
    ::GameConfig& Block() const override { return GetGameSetting(); }
};
