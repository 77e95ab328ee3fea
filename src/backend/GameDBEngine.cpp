/*
 * Loads the catalogue of resource files and then the game's database, and answers look-ups in
 * both. SetUp requests the catalogue; once it is there, useProjectResource compares it with the
 * one stored by an earlier run, announces it, and requests the database. onGameDB stores that and
 * raises OnDBReceived, and OnLanguagesLoaded finally makes the engine ready. A failed request for
 * either one is repeated, so the chain does not go on without its result.
 */
#include "backend/GameDBEngine.h"

#include <algorithm>
#include <unordered_map>

#include "backend/download/DownloadEngine.h"
#include "backend/records/ContentRequests.h"
#include "backend/records/LocalCopy.h"
#include "core/config/IGameConfig.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "core/util/ODateTime.h"
#include "core/util/Util.h"
#include "platform/text/Utf8.h"

REGISTER_CLASS(GameDBEngine)

GameDBEngine& G::GameDB() {
    return GameDBEngine::Instance();
}

namespace {

constexpr int FilesPerFrame = 50;  // to be looked for: a disk takes its time

// An outdated copy stays: the loading screen renews it, and until that has succeeded it serves. One that is
// known to be the former version is outdated whatever its time says: a device's clock may be ahead of the
// server's.
void CompareWithLatest(const ResourceFile& former, const ResourceFile& latest) {
    LocalCopy copy(latest.URL);
    std::string crc32 = copy.CRC32();
    if (crc32.empty() || !copy.Exists()) return;
    bool isLatest = Utf8::EqualsIgnoreCase(crc32, latest.CRC32);
    // The content is the latest, just published again with a newer time. A copy from time 100 is
    // moved to 200 along with the catalogue, which spares a needless download.
    if (isLatest && copy.TimeStamp() < latest.TimeStamp) copy.SetTimeStamp(latest.TimeStamp);
    // Zero is older than any real time stamp, so the copy counts as outdated even if it was
    // written with a clock that runs ahead.
    if (!isLatest && Utf8::EqualsIgnoreCase(crc32, former.CRC32)) copy.SetTimeStamp(0);
}

std::string CatalogueFile() {
    return Util::GetPersistentDataPathProjectResources() + "/" + ProjectResource::FileName;
}

void WriteCatalogue(const ProjectResource& catalogue) {
    TryRun("[GameDBEngine].WriteCatalogue", [&] { Files::Write(CatalogueFile(), WriteJson(catalogue)); });
}

}  // namespace

GameDBEngine::GameDBEngine() : DB(::GameDB::Current()) {
    G::Download().OnDownloadCompleted += onDownloadCompleted;
}

Engines GameDBEngine::Dependencies() {
    Engines engines = {&G::Download()};
    // These services are optional: when the pointer is not set, the engine waits for the downloads
    // alone.
    if (thirdPartyServices) engines.push_back(thirdPartyServices);
    return engines;
}

void GameDBEngine::SetUp() {
    // Only OnLanguagesLoaded ends the start, after the catalogue, the database and the languages.
    ReadyLater();
    downloadProjectResources();
}

// ---- The catalogue

void GameDBEngine::downloadProjectResources() {
    Log("downloadProjectResources");
    RequestProjectResource(false, {this, &GameDBEngine::onProjectResource});
}

void GameDBEngine::RequestProjectResource(bool generateResource, OnCatalogue onCompleted) {
    GenerateProjectResourceRequest request;
    request.GenerateResources = generateResource;
    request.Platform = Util::GetPlatformName();
    Log("RequestProjectResource : ", request);
    DateTime start = ODateTime::Now();

    using Response = APIResponse<std::shared_ptr<::ProjectResource>>;
    APITools::InvokeAPIAsync<std::shared_ptr<::ProjectResource>>(request, [=](const Response& response) {
        if (!response.Succeeded())
            LogError("Failed to RequestProjectResource : ", response.ResponseDesc);
        else if (response.MessageBody)
            Log("RequestProjectResource success : ", *response.MessageBody);
        // A catalogue without files counts as a failure too. Callers may rely on success meaning
        // that the pointer is set and the list is not empty.
        bool success =
            response.Succeeded() && response.MessageBody && !response.MessageBody->ResourceFiles.empty();
        onCompleted(success, response.MessageBody);
        Log("RequestProjectResource finish in ", GameUtil::GetExecTime(start));
    });
}

// Renews the checksums and time stamps of the catalogue in use, without replacing it. Calls made
// while a request runs, or during the pause after it, are ignored.
void GameDBEngine::RefreshChecksums() {
    // What was damaged on its way looks the same, and is fetched again and again: not each time with this.
    constexpr Seconds pause = 10_s;
    if (std::exchange(isRefreshing, true)) return;
    OnCatalogue onCompleted(this, [this](bool success, std::shared_ptr<::ProjectResource> latest) {
        Action end = [this] { isRefreshing = false; };
        // The pause begins with the response, not with the request: if that takes 2 seconds, the
        // next refresh is possible after 12. It is scheduled before the early return below, so a
        // failed refresh does not block later ones.
        if (MainThread* host = MainThread::Instance()) host->ExecuteAsync({this, end}, pause);
        if (!success || !ProjectResource) return;
        // The entries keep their places: others point at them.
        for (ResourceFile& file : ProjectResource->ResourceFiles) {
            // Files are matched by their whole URL. One that the new catalogue lacks keeps its old
            // values, and one that is new there is not added, since adding could move the entries.
            auto found = std::ranges::find(latest->ResourceFiles, file.URL, &ResourceFile::URL);
            if (found == latest->ResourceFiles.end()) continue;
            file.CRC32 = found->CRC32;
            file.TimeStamp = found->TimeStamp;
        }
    });
    RequestProjectResource(false, onCompleted);
}

void GameDBEngine::onProjectResource(bool success, std::shared_ptr<::ProjectResource> catalogue) {
    Log("reqProjRes : ", success);
    if (!success) {
        Log("Retrying downloadProjectResources...");
        return downloadProjectResources();
    }
    ProjectResource = catalogue;
    // Run as a routine, because the comparison with the stored catalogue is spread over several
    // frames.
    if (MainThread* host = MainThread::Instance()) host->ExecuteAsync(useProjectResource());
}

// The order matters: outdated copies have to be marked before subscribers of
// OnProjectResourceDownloaded look at them, and the database is requested last.
Routine GameDBEngine::useProjectResource() {
    co_await LoadProjectResource();
    Log("onProjectResourceDownloaded");
    OnProjectResourceDownloaded();
    downloadGameDB();
}

Routine GameDBEngine::LoadProjectResource() {
    // This pointer keeps the catalogue alive while the routine sleeps between frames; the map
    // below holds views and pointers into it, even if ProjectResource is replaced meanwhile.
    std::shared_ptr<::ProjectResource> catalogue = ProjectResource;
    ::ProjectResource known = ::ProjectResource::Read(CatalogueFile());
    bool isSame = known.CRC32C == catalogue->CRC32C;
    Log("localResources.CRC32C : ", known.CRC32C, " == ", catalogue->CRC32C, " = ", isSame,
        ", Count : ", catalogue->ResourceFiles.size());
    // With equal checksums nothing has changed since the stored catalogue was written, so neither
    // the comparison nor the writing is needed.
    if (isSame) co_return;

    std::unordered_map<std::string_view, const ResourceFile*> latest;
    // The map saves a search through the whole list for each known file. If a URL occurs twice,
    // emplace keeps the first entry.
    for (const ResourceFile& file : catalogue->ResourceFiles) latest.emplace(file.URL, &file);
    int count = 0;
    for (const ResourceFile& file : known.ResourceFiles) {
        auto found = latest.find(file.URL);
        if (found != latest.end()) CompareWithLatest(file, *found->second);
        // With 120 known files the routine waits for the next frame after the 50th and the 100th.
        if (++count % FilesPerFrame == 0) co_await NextFrame();
    }
    // Written last on purpose: if the game is closed during the loop, the next start still finds
    // the former catalogue and compares everything again.
    WriteCatalogue(*catalogue);
}

const ResourceFile* GameDBEngine::GetResource(const std::string& fileName) const {
    return ProjectResource ? GetResource(*ProjectResource, fileName) : nullptr;
}

// The name only has to be the end of the URL, so "a.png" also fits "ui/a.png" and "data.png".
// Among several matches the lowest by CompareTo wins, and of equal ones the first. Gives null when
// nothing fits; the result points into the catalogue and is valid as long as that is.
const ResourceFile* GameDBEngine::GetResource(const ::ProjectResource& catalogue,
                                              const std::string& fileName) {
    const ResourceFile* found = nullptr;
    for (const ResourceFile& file : catalogue.ResourceFiles)
        if (file.URL.ends_with(fileName) && (!found || file.CompareTo(*found) < 0)) found = &file;
    return found;
}

// Gives the number of files queued, not of bundles: one name whose bundle and manifest are both
// added counts as 2. Without a catalogue it is 0.
int GameDBEngine::DownloadAssetBundles(const std::vector<std::string>& names) {
    if (!ProjectResource) return 0;
    int count = 0;
    for (const std::string& name : names) {
        // The comparison with the URLs respects case, and the bundles' names are looked for in
        // lower case.
        std::string bundle = Utf8::ToLower(name);
        Log("Download AssetBundle ", bundle);
        for (const ResourceFile& file : ProjectResource->ResourceFiles) {
            if (!file.URL.ends_with(bundle) && !file.URL.ends_with(bundle + ".manifest")) continue;
            // A file that the download engine does not take is left out of the count.
            if (!G::Download().AddDownloadObjectFromResource(&file)) continue;
            Log("Download AssetBundle Added ", bundle, " with resource data name ", file.FileName);
            ++count;
        }
    }
    G::Download().StartDownload();
    return count;
}

void GameDBEngine::onDownloadCompleted(DownloadObjectPtr file) {
    Log("onDownloadCompleted : ", *file);
    if (file->Failed) LogError("DOWNLOAD INITIAL RESOURCE FAILED !!!");
}

// ---- The database

void GameDBEngine::downloadGameDB() {
    Log("downloadGameDB");
    RequestGameDB({this, &GameDBEngine::onGameDB});
}

void GameDBEngine::RequestGameDB(Callback<bool, std::shared_ptr<GameDB>> onCompleted) {
    FetchGameDBRequest request;
    request.Platform = Util::GetPlatformName();
    Log("RequestGameDB : ", request);
    DateTime start = ODateTime::Now();

    using Response = APIResponse<FetchGameDBResponse>;
    APITools::InvokeAPIAsync<FetchGameDBResponse>(request, [=](const Response& response) {
        Log("RequestGameDB.resp finished in ", GameUtil::GetExecTime(start));
        if (!response.Succeeded())
            LogError("Failed to RequestGameDB : ", response.ResponseDesc);
        else
            Log("RequestGameDB success : ", response.MessageBody.Records != nullptr);
        // Success requires the records as well, so that onGameDB can store the pointer without
        // testing it.
        onCompleted(response.Succeeded() && response.MessageBody.Records, response.MessageBody.Records);
        Log("RequestGameDB finished in ", GameUtil::GetExecTime(start));
    });
}

void GameDBEngine::onGameDB(bool success, std::shared_ptr<GameDB> db) {
    if (!success) {
        Log("Retrying downloadGameDB...");
        return downloadGameDB();
    }
    // The new database has to be in place before the event, whose subscribers may read DB.
    DB = db;
    OnDBReceived();
}

void GameDBEngine::OnLanguagesLoaded() {
    Log("onLanguageLoaded... ", DB->Languages);
    // Languages can be loaded again later, for instance after a change of language, and the engine
    // must not become ready a second time.
    if (Initialized()) return;
    if (!ProjectResource) return LogError("initialize ProjectResource failed !!!");
    Log("onAllResourceLoaded : _downloadCompleted(False), ProjectResource(", *ProjectResource, ")");
    Log("initialize GameDBEngine");
    Ready();
}

// Reads the database from its local file and returns it; DB itself is left as it is.
std::shared_ptr<GameDB> GameDBEngine::FetchGameDB() {
    std::string file = Util::GetPersistentDataPathProjectResources() + "/" + G::GameConfig().FilenameGameDB();
    std::shared_ptr<GameDB> db = DownloadEngine::LoadResourceFile<GameDB>(file);
    Log("DB loaded...");
    return db;
}

const ExpressionDB* GameDBEngine::GetExpression(int id) const {
    // The rows keep their Id as text, so 42 is searched for as "42". The row belongs to DB, so the
    // pointer should not be kept beyond a change of database.
    return FindRow(DB->Expressions, &ExpressionDB::Id, std::to_string(id)).get();
}
