#pragma once

#include "core/engine/Singletons.h"
#include "core/records/save/LevelMenuChallengeSave.h"
#include "hidden_object/level/CoreGameEngine.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"
#include "ui/framework/StateMenu.h"

class EngineLoaderUIManager;
struct LevelMenuChallengeDB;

// Places hidden-object levels over the menu or the dialogue, and takes them away again: everything is then as
// it was, and the story goes on.
//
// A level is played in a scene of its own, which is loaded additively; the objects of the present one are
// inactive meanwhile. Its module is the template Prefabs/GameModules/NAME, or one from the bundles.
class CoreEngineLoader : public SingletonPrefab<CoreEngineLoader> {
public:
    CLASS(CoreEngineLoader, Component)

    // ---- Which level. Each of these takes the boosters of the former one away.
    // The row is that of the save when none is given.
    void SetChallenge(std::shared_ptr<LevelMenuChallengeSave> save,
                      std::shared_ptr<LevelMenuChallengeDB> row = nullptr);
    void SetNextChallenge();
    void SetPreviousChallenge();
    std::shared_ptr<LevelMenuChallengeSave> currentChallengeSave;
    std::shared_ptr<LevelMenuChallengeDB> currentChallengeDB;
    std::optional<InitValues> initVals;  // only of levels that a dialogue starts

    // ---- In
    void LoadGameEngine();  // the current level
    void LoadGameEngine(const std::string& moduleName, std::optional<InitValues> initValues);
    void RegisterGameModule(CoreGameEngine* newModule);               // it has been enabled
    void StartCurrentGameModule();                                    // the player presses start
    void ResetCurrentGameModule(Action onModuleLoadedFinished = {});  // a fresh copy, not started yet
    void ReplayGameModule();                                          // and started
    void DisableGameEngine();                                         // the level is over, its result shows
    void ShowUI(bool isShown);

    // ---- Out. The action runs when the loading overlay is in, before the scenes change.
    void UnloadGameEngine(Action action = {});
    void ContinueStory();  // the dialogue that has started a level goes on

    bool isWon = false;              // which the dialogue that has started the level will hear
    bool loaderSceneActive = false;  // a level is there, from its loading on
    StateMenu currentGameState = StateMenu::initial;  // to which the player comes back
    Ref<CoreGameEngine> currentModule;
    Ref<EngineLoaderUIManager> engineLoaderUIManager;

private:
    void Step(const std::shared_ptr<LevelMenuChallengeDB>& row, int levels);
    void GameEngineLoaded(Scene* scene, LoadMode mode);
    void GameEngineUnloaded(Scene* scene);
    void DeactivateUntilRestored(const Scene& scene);
    void MakeModule(std::shared_ptr<Template> source);
    Routine UnloadActiveScene(Action action);
    void RememberOutcome();
    Routine ContinueStorySoon();

    std::string currentGameModuleName;
    std::shared_ptr<Template> currentModuleTemplate;
    std::unique_ptr<RefTarget> moduleRequest;  // replaced by each request: stale responses are dropped
    Action OnModuleLoadingFinished;

    std::vector<Ref<SceneObject>> objectsToRestore;  // of the scene below
    RoutineHandle unloading;
};

namespace G {
::CoreEngineLoader* CoreEngineLoader();  // null while the game quits
}
