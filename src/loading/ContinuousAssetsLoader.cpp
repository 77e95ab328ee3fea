/*
 * Works through the files of the current episode in the background and gives way to the player's
 * own loading. Run waits for the story data, lets ListBundles read the dialogues into an ordered
 * list without duplicates, then walks that list and has Prepare fetch what is absent or outdated.
 * Both phases share the counter of running fetches: listing allows one at a time, the walk up to
 * MaxFetches. Each increment therefore needs a callback that takes it back, or the waits would not
 * end.
 */
#include "loading/ContinuousAssetsLoader.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/LocalCopy.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "dialogue/loading/UILoadingDialogue.h"
#include "dialogue/runtime/DialogueManager.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Utf8.h"
#include "saves/SaveDataManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/model/Chapter.h"

REGISTER_CLASS(ContinuousAssetsLoader)

ContinuousAssetsLoader* G::ContinuousAssetsLoader() {
    return ::ContinuousAssetsLoader::Instance();
}

namespace {

constexpr int MaxFetches = 5;

// The rest of the loader dereferences ProjectResource and the current episode unchecked, so
// nothing may start before this holds. An episode without chapters counts as not known yet.
bool IsStoryKnown() {
    const Episode* episode = G::Episode().CurrentEpisode();
    return G::GameDB().ProjectResource && episode && !episode->Chapters().empty();
}

// A level that was won waits behind it.
bool IsResultShown() {
    const Ref<UIPanelFloatingMainMenu>& menu = G::Popup()->floatingMainMenu;
    return menu && menu->HOResult->isActive;
}

// The player waits for other downloads, or needs every frame.
bool IsPlayerBusy() {
    const UILoadingDialogue* dialogue = UILoadingDialogue::Instance();
    if (dialogue && dialogue->isDownloadingDialogueData) return true;
    switch (G::UI()->currentStateMenu) {
        case StateMenu::loadingStory:
        case StateMenu::loadDialogue: return true;
        case StateMenu::CoreGameEngine: return !IsResultShown();
        default: return false;
    }
}

// Expects bundleName in lower case, since only the catalogue's side is converted here. It searches
// the whole list on each call.
const ResourceFile* FindFile(const std::string& bundleName) {
    for (const ResourceFile& file : G::GameDB().ProjectResource->ResourceFiles)
        if (Utf8::ToLower(file.FileName) == bundleName) return &file;
    return nullptr;
}

// The dialogues, stages and levels of an episode's chapters.
std::vector<std::string> FilesOf(const Episode& episode) {
    std::vector<std::string> files;
    for (const Chapter* chapter : episode.Chapters()) {
        for (const SubChapter* part : chapter->AllSubChapters()) files.push_back(part->DialogueFile());
        files.push_back(chapter->PrefabFile());
        auto level =
            FindRow(G::GameDB().DB->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId, chapter->ID());
        if (level) files.push_back(level->CoreEngineParameters);
    }
    return ListUtil::CleanList(files);
}

}  // namespace

void ContinuousAssetsLoader::Init() {
    CDebug::Log("[ContinuousAssetsLoader].Init ContinuousAssetsLoader");
    StartRoutine(Run());
}

Routine ContinuousAssetsLoader::Run() {
    std::function<bool()> canBegin = [] { return IsStoryKnown() && !IsPlayerBusy(); };
    co_await WaitUntil(canBegin);
    co_await ListBundles();

    SaveDataManager& save = G::Save();
    int count = int(itemsToLoad.size());
    // The saved index only has meaning for the list it was counted on. If 120 entries were saved
    // and there are 130 now, the walk begins at 0 again.
    if (save.GetInteger("old_amount") != count) save.SetInteger("old_index", 0);
    save.SetInteger("old_amount", count);

    std::function<bool()> isFree = [this] { return fetches < MaxFetches && !IsPlayerBusy(); };
    for (int index = std::max(save.GetInteger("old_index"), 0); index < count; ++index) {
        // Saved at each tenth entry only: a run that ended at 37 resumes at 30, and Prepare passes
        // over the entries that are up to date by then.
        if (index % 10 == 0) save.SetInteger("old_index", index);
        // Each entry costs a search through the catalogue and a look at the local copy; the pause
        // spreads this work over time, even when nothing needs fetching.
        co_await WaitReal(0.01_s);
        co_await WaitUntil(isFree);
        Prepare(itemsToLoad[size_t(index)]);
    }
    CDebug::Log("[ContinuousAssetsLoader].ContinuousAssetsLoader: done - cleanup and re-iterate...");
    save.SetInteger("old_index", 0);  // the next run looks for changes
}

// One dialogue after the other, as each has to be read.
Routine ContinuousAssetsLoader::ListBundles() {
    // Zero running fetches means that the former text has been handled, so the bundles are added
    // in the order of the files.
    std::function<bool()> isFree = [this] { return fetches == 0 && !IsPlayerBusy(); };
    std::vector<std::string> files = FilesOf(*G::Episode().CurrentEpisode());
    for (const std::string& name : files) {
        co_await WaitUntil(isFree);
        if (!FindFile(Utf8::ToLower(name))) continue;
        ++fetches;
        Callback<std::shared_ptr<TextAsset>> onFetched(this, [this, name](std::shared_ptr<TextAsset> text) {
            --fetches;
            AddBundlesOf(name, text);
        });
        G::AssetBundle()->FetchText(name, onFetched);
    }
    // The last callback still adds to itemsToLoad. Without this wait, Run would count and save a
    // list that is too short.
    co_await WaitUntil(isFree);
}

void ContinuousAssetsLoader::AddBundlesOf(const std::string& fileName, std::shared_ptr<TextAsset> dialogue) {
    if (!dialogue) return AddBundle(fileName);  // a stage or a level
    DialogueAssets assets =
        DialogueManager::LoadingDataFromKELD(DialogueManager::GetDataFromKELDFile(*dialogue));
    // The order of adding is the order of fetching: effects come first, then speakers, pictures,
    // sounds and templates.
    for (const std::string& effect : assets.Effects()) AddBundle(effect);
    for (const auto* names : {&assets.speakers, &assets.pictures, &assets.sounds, &assets.templates})
        for (const std::string& name : *names) AddBundle(name);
}

void ContinuousAssetsLoader::AddBundle(const std::string& name) {
    // Lower case is what FindFile needs, and it makes "Door" and "door" one entry. The set finds
    // duplicates while the vector keeps the order.
    std::string bundleName = Utf8::ToLower(name);
    if (known.insert(bundleName).second) itemsToLoad.push_back(bundleName);
}

void ContinuousAssetsLoader::Prepare(const std::string& bundleName) {
    const ResourceFile* file = FindFile(bundleName);
    if (!file) return;
    LocalCopy copy(file->URL);
    bool isThere = copy.Exists();
    // Either sign is enough to keep the copy: an equal checksum, or a time stamp no older than the
    // catalogue's. A copy stamped 500 stays against a file stamped 400, even if the checksums
    // differ.
    if (isThere && (copy.CRC32() == Utf8::ToLower(file->CRC32) || copy.TimeStamp() >= file->TimeStamp))
        return;

    ++fetches;
    Action onFetched(this, [this] { --fetches; });
    if (isThere)
        DownloadUtil::Download(file, onFetched);  // the former one serves meanwhile
    else
        G::AssetBundle()->FetchText(bundleName, onFetched);  // as a text: only the file matters here
}
