#pragma once

#include <memory>
#include <vector>

#include "backend/records/ResourceCatalogue.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/NamedLog.h"
#include "core/util/GrowingPause.h"
#include "platform/routine/Routine.h"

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

    // The catalogue's entry whose URL ends with this name, the shortest URL first. None when there is none.
    const ResourceFile* GetResource(const std::string& fileName) const;
    static const ResourceFile* GetResource(const ::ProjectResource& catalogue, const std::string& fileName);
    // Queues what the device lacks on the main download job; gives the number of files.
    int DownloadAssetBundles(const std::vector<std::string>& names);
    const ExpressionDB* GetExpression(int id) const;

    // The server's answer is asked for again and again. Raised after each attempt that failed, with the
    // seconds until the next one; the other asks without waiting for that.
    Event<double> OnRequestFailed;
    std::string refusal;  // what the server had against the latest request; empty when it said nothing
    void RequestAgainNow();

    // One attempt each. A success without entries or rows counts as a failure.
    using OnCatalogue = Callback<bool, std::shared_ptr<::ProjectResource>>;
    static void RequestProjectResource(bool generateResource, OnCatalogue onCompleted);
    static void RequestGameDB(Callback<bool, std::shared_ptr<GameDB>> onCompleted);
    // Finds out what the device has in an older version than the catalogue, and keeps the catalogue as a
    // file.
    Routine LoadProjectResource();
    // From a file that a developer put on the device.
    static std::shared_ptr<GameDB> FetchGameDB();

    // The database brings the languages, and this is ready when they are.
    Event<> OnDBReceived;
    void OnLanguagesLoaded() { Ready(); }

    IEngine* outsideServices = nullptr;  // they come first, if there are any
    std::shared_ptr<::Bootup> Bootup;    // no server sends it yet
    Engines Needs() override;

protected:
    void SetUp() override;

private:
    static constexpr NamedLog Log{"[GameDBEngine]."};

    void downloadProjectResources();
    void onProjectResource(bool success, std::shared_ptr<::ProjectResource> catalogue);
    Routine useProjectResource();
    void downloadGameDB();
    void onGameDB(bool success, std::shared_ptr<GameDB> db);

    void RequestLater(Action request);
    Routine RequestAfter(Seconds pause);

    GrowingPause pause;
    Action failedRequest;  // to be sent again
    RoutineHandle waiting;
};

namespace G {
GameDBEngine& GameDB();
}
