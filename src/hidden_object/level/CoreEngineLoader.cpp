/*
 * Puts a level module into a scene of its own while the menu or story behind it is switched off,
 * and brings that back afterwards. LoadGameEngine changes to the loader scene, GameEngineLoaded
 * hides the former one, and ResetCurrentGameModule has the module made, which RegisterGameModule
 * then initialises. StartCurrentGameModule begins the play. UnloadGameEngine restores what was
 * hidden, records the outcome, removes the scene and lets the story go on. The flags unloading and
 * loaderSceneActive keep these ways from crossing.
 */
#include "hidden_object/level/CoreEngineLoader.h"

#include "backend/FetchTemplate.h"
#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "dialogue/runtime/KD.h"
#include "hidden_object/level/EngineLoaderUIManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(CoreEngineLoader)

CoreEngineLoader* G::CoreEngineLoader() {
    return ::CoreEngineLoader::Instance();
}

static constexpr const char* LoaderScene = "CoreEngineLoaderScene";

// ---- Which level

void CoreEngineLoader::SetChallenge(std::shared_ptr<LevelMenuChallengeSave> save,
                                    std::shared_ptr<LevelMenuChallengeDB> row) {
    G::BoosterManager().ResetActiveBoosters();
    // A row that is given wins; otherwise the save finds its own. With neither, no challenge is
    // set. The save is moved away on the next line, so this has to come first.
    currentChallengeDB = row || !save ? row : save->GetChallengeDB();
    currentChallengeSave = std::move(save);
}

void CoreEngineLoader::SetNextChallenge() {
    Step(currentChallengeDB ? currentChallengeDB->GetNextLevelMenuChallenge() : nullptr, 1);
}

void CoreEngineLoader::SetPreviousChallenge() {
    Step(currentChallengeDB ? currentChallengeDB->GetPreviousLevelMenuChallenge() : nullptr, -1);
}

// In a loop the save's level goes on counting while the rows repeat.
void CoreEngineLoader::Step(const std::shared_ptr<LevelMenuChallengeDB>& row, int levels) {
    // At either end of the levels the current challenge stays, and just the active boosters are
    // reset.
    if (!row) return G::BoosterManager().ResetActiveBoosters();
    // A save at level 25 steps to 26 even if the row found is an early one again. Going back from
    // level 1 gives 0, which is raised to 1. Without a save the row's own level counts.
    int level = currentChallengeSave ? std::max(currentChallengeSave->Level + levels, 1) : row->Level;
    SetChallenge(G::Data().UserData->GetLevelMenuChallengeSave(row->ChapterId, level));
}

// ---- In

void CoreEngineLoader::LoadGameEngine() {
    if (currentChallengeSave && currentChallengeDB)
        LoadGameEngine(currentChallengeDB->CoreEngineName, std::nullopt);
}

void CoreEngineLoader::LoadGameEngine(const std::string& moduleName, std::optional<InitValues> values) {
    if (unloading) return;
    isWon = false;
    initVals = std::move(values);
    currentGameModuleName = moduleName;
    // May find nothing; ResetCurrentGameModule then fetches the module by its name.
    currentModuleTemplate = Template::Load("Prefabs/GameModules/" + moduleName);
    if (UIStatus* status = G::StatusBar()) status->CloseAllPanels();
    // The scene is there already, as when one level follows another, so exchanging the module is
    // enough and the state to return to stays.
    if (loaderSceneActive) return ResetCurrentGameModule();

    StateMenu state = G::UI()->currentStateMenu;
    if (state != StateMenu::CoreGameEngine) currentGameState = state;  // else one is on its way already
    if (state == StateMenu::home) {
        // What was not played to its end stays closed when the level is over.
        G::Chapter().subChapterFileName.clear();
        G::Popup()->Queue().HideAll();  // what lay below the level's popup would lie over the level
    }
    // Taken off before it is added, so two calls before the scene has loaded leave one
    // subscription.
    Scenes::OnLoaded() -= {this, &Self::GameEngineLoaded};
    Scenes::OnLoaded() += {this, &Self::GameEngineLoaded};
    G::UI()->ChangeState(StateMenu::CoreGameEngine, LoaderScene);
}

// It is not the active scene yet.
void CoreEngineLoader::GameEngineLoaded(Scene* scene, LoadMode) {
    // The event tells of other scenes too, and the subscription has to last until the right one
    // comes.
    if (scene->Name() != LoaderScene) return;
    Scenes::OnLoaded() -= {this, &Self::GameEngineLoaded};
    Scenes::OnUnloaded() += {this, &Self::GameEngineUnloaded};
    DeactivateUntilRestored(*Scenes::Active());
    for (SceneObject* root : scene->Roots())
        if (auto loaderUI = root->GetComponentInChildren<EngineLoaderUIManager>(Inactive::Include))
            engineLoaderUIManager = loaderUI;
    loaderSceneActive = true;
    ResetCurrentGameModule();
}

// Also when another scene takes the place of all.
void CoreEngineLoader::GameEngineUnloaded(Scene* scene) {
    if (scene->Name() != LoaderScene) return;
    Scenes::OnUnloaded() -= {this, &Self::GameEngineUnloaded};
    loaderSceneActive = false;
}

void CoreEngineLoader::DeactivateUntilRestored(const Scene& scene) {
    objectsToRestore.clear();
    for (SceneObject* root : scene.Roots()) {
        // Roots that are off already are not listed, so restoring does not switch on what was
        // hidden before the level.
        if (!root->IsActive()) continue;
        objectsToRestore.push_back(root);
        root->SetActive(false);
    }
}

void CoreEngineLoader::ResetCurrentGameModule(Action onModuleLoadedFinished) {
    // Kept until the new module registers, which may be much later if it has to be fetched.
    OnModuleLoadingFinished = std::move(onModuleLoadedFinished);
    if (currentModule) currentModule->object->Destroy();
    ShowUI(true);
    if (engineLoaderUIManager) engineLoaderUIManager->StartLoading();

    // The fetch below is tied to this target. Replacing it lets go of an earlier request, whose
    // late answer would otherwise put a second module into the scene.
    moduleRequest = std::make_unique<RefTarget>();
    if (currentModuleTemplate) return MakeModule(currentModuleTemplate);
    Callback<std::shared_ptr<Template>> onFetched(
        moduleRequest.get(), [this](std::shared_ptr<Template> found) { MakeModule(found); });
    // A fetch that cannot begin is passed on as a missing module, so both failures end in the same
    // error message.
    if (!FetchTemplate(currentGameModuleName, onFetched)) MakeModule(nullptr);
}

void CoreEngineLoader::MakeModule(std::shared_ptr<Template> source) {
    Scene* scene = Scenes::Find(LoaderScene);
    if (!source || !scene) return CDebug::LogError("There is no level module ", currentGameModuleName);
    // Kept, so that a replay needs no second fetch.
    currentModuleTemplate = source;
    // Its Awake runs in the scene of its own, not in the inactive one.
    SceneObject detached;
    Scenes::Move(Instantiate(source, &detached), scene);
}

void CoreEngineLoader::RegisterGameModule(CoreGameEngine* newModule) {
    currentModule = newModule;
    // The callback is handed over once; a module that registers later without a new one gets an
    // empty one.
    newModule->InitGame(std::exchange(OnModuleLoadingFinished, {}), initVals);
}

void CoreEngineLoader::StartCurrentGameModule() {
    if (!currentModule || currentModule->isStarted || unloading) return;
    ShowUI(false);
    // Boosters are consumed when the play begins and not while loading. Leaving before that
    // unequips them instead.
    G::BoosterManager().ConsumeEquipped();
    currentModule->StartGame();
}

void CoreEngineLoader::ReplayGameModule() {
    // A replay makes a new module and passes the start along as its callback, so it begins without
    // the player pressing start.
    ResetCurrentGameModule({this, &Self::StartCurrentGameModule});
}

void CoreEngineLoader::DisableGameEngine() {
    if (currentModule) currentModule->object->SetActive(false);
}

void CoreEngineLoader::ShowUI(bool isShown) {
    if (engineLoaderUIManager) engineLoaderUIManager->object->SetActive(isShown);
}

// ---- Out

void CoreEngineLoader::UnloadGameEngine(Action action) {
    if (unloading) return;  // another button has been quicker
    unloading = StartRoutine(UnloadActiveScene(std::move(action)));
}

Routine CoreEngineLoader::UnloadActiveScene(Action action) {
    // The screen is covered first, so the exchange of scenes below is not seen.
    co_await G::Popup()->Overlay().FadeIn(nullptr);
    loaderSceneActive = false;
    moduleRequest = nullptr;
    G::BoosterManager().UnequipAll();
    Time::SetScale(1);  // a booster may have changed it, and the story would wait for ever
    // Set before the roots are switched on, as their own code may run at that moment and ask where
    // the game is heading.
    G::UI()->targetStateMenu = currentGameState;  // what opens from now on is for there
    // The list is emptied as it is taken. Objects destroyed during the level are passed over.
    for (SceneObject* inactive : std::exchange(objectsToRestore, {}))
        if (inactive) inactive->SetActive(true);
    RememberOutcome();
    if (UIStatus* status = G::StatusBar()) {
        status->CloseAllPanels();
        status->RestorePanels();
    }
    action();

    // The former scene is active again by now, so something is there when the level's scene goes.
    co_await Scenes::Unload(Scenes::Find(LoaderScene));
    // A side story that was asked for begins at once: at home the player could open something else meanwhile.
    bool isStoryNext = currentGameState == StateMenu::home && !G::Chapter().subChapterFileName.empty();
    G::UI()->targetStateMenu = isStoryNext ? StateMenu::loadDialogue : currentGameState;
    G::UI()->ChangeState();
    // A routine of its own, so the unloading does not last for the extra second.
    StartRoutine(ContinueStorySoon());
}

void CoreEngineLoader::RememberOutcome() {
    if (!initVals) return;
    const char* outcome = isWon ? "KVP_Success" : "KVP_Fail";
    // Both the key and a value for this outcome are needed. If the level was started with a value
    // for success alone, a loss writes nothing.
    if (initVals->contains("KVP_Key") && initVals->contains(outcome))
        G::Data().UserData->SetKeyValue(initVals->at("KVP_Key"), initVals->at(outcome));
}

Routine CoreEngineLoader::ContinueStorySoon() {
    co_await Wait(1_s);
    // Another level may have been opened during that second; the story then waits until it is
    // over.
    if (!loaderSceneActive) ContinueStory();
}

void CoreEngineLoader::ContinueStory() {
    KD::isPopupOn = false;
    StateMenu state = G::UI()->currentStateMenu;
    // In a story that was interrupted the dialogue moves on by one step. Elsewhere a side story is
    // opened if one was asked for.
    if (state == StateMenu::playPrologue || state == StateMenu::playDialogue) {
        if (KD::isActive) KD::Next();
    } else if (!G::Chapter().subChapterFileName.empty() &&
               G::UI()->targetStateMenu != StateMenu::loadDialogue) {  // the player has not been quicker
        G::UI()->ChangeState(StateMenu::loadDialogue);
    }
}
