#pragma once

#include <memory>
#include <vector>

#include "backend/records/ResourceCatalogue.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"
#include "platform/routine/Routine.h"

class DownloadObject;
struct ExpressionDB;
struct GameDB;

// Brings the two documents that all others read at their start: the catalogue of files and the game's
// database.
class GameDBEngine : public AbstractEngine<GameDBEngine> {
public:
    CLASS(GameDBEngine, PlainEngine)

    GameDBEngine();

    // Both are there once this is initialized.
    std::shared_ptr<GameDB>& DB;  // lies where the records in core find it, too
    std::shared_ptr<::ProjectResource> ProjectResource;
    Event<> OnProjectResourceDownloaded;  // and the device's outdated files are known

    // The catalogue's entry whose URL ends with this name, the shortest URL first. Null when there is none.
    const ResourceFile* GetResource(const std::string& fileName) const;
    static const ResourceFile* GetResource(const ::ProjectResource& catalogue, const std::string& fileName);
    // Queues what the device lacks on the main download job; gives the number of files.
    int DownloadAssetBundles(const std::vector<std::string>& names);
    const ExpressionDB* GetExpression(int id) const;

    // One attempt each; the engine itself retries until it succeeds. A success without entries or rows counts
    // as a failure.
    using OnCatalogue = Callback<bool, std::shared_ptr<::ProjectResource>>;
    static void RequestProjectResource(bool generateResource, OnCatalogue onCompleted);
    static void RequestGameDB(Callback<bool, std::shared_ptr<GameDB>> onCompleted);
    // A download has brought another version than the one listed: authors have changed it since the start.
    void RefreshChecksums();
    // Finds out what the device has in an older version than the catalogue, and keeps the catalogue as a
    // file.
    Routine LoadProjectResource();
    // From a file that a developer put on the device.
    static std::shared_ptr<GameDB> FetchGameDB();

    // The database brings the languages, and this is ready when they are.
    Event<> OnDBReceived;
    void OnLanguagesLoaded();

    IEngine* thirdPartyServices = nullptr;  // they come first, if there are any
    std::shared_ptr<::Bootup> Bootup;       // no server sends it yet
    Engines Dependencies() override;

protected:
    void SetUp() override;

private:
    static constexpr Logger Log{"[GameDBEngine]."};

    void downloadProjectResources();
    void onProjectResource(bool success, std::shared_ptr<::ProjectResource> catalogue);
    Routine useProjectResource();
    void downloadGameDB();
    void onGameDB(bool success, std::shared_ptr<GameDB> db);
    static void onDownloadCompleted(std::shared_ptr<DownloadObject> file);

    bool isRefreshing = false;

    template <class... Parts>
    static void LogError(const Parts&... parts) {  // unlike others, only where the debug log is on
        if (CDebug::IsUsingDebugLog()) Log.Error(parts...);
    }
};

namespace G {
GameDBEngine& GameDB();
}
