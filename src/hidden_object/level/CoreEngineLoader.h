#pragma once

#include <map>

#include "core/engine/Singletons.h"
#include "core/records/save/LevelMenuChallengeSave.h"

struct LevelMenuChallengeDB;

// Places hidden-object levels over the menu and takes them away again. Until there are any, each one that the
// story starts counts as won.
class CoreEngineLoader : public SingletonPrefab<CoreEngineLoader> {
public:
    CLASS(CoreEngineLoader, Component)

    using InitValues = std::map<std::string, std::string>;

    // The level that is played next; its row is that of the save when none is given.
    void SetChallenge(std::shared_ptr<LevelMenuChallengeSave> save,
                      std::shared_ptr<LevelMenuChallengeDB> row = nullptr);
    void LoadGameEngineExternal(const std::string& moduleName, const std::string& parameters,
                                InitValues values);
    void ContinueStory();  // the dialogue that has started a level goes on

    std::shared_ptr<LevelMenuChallengeSave> currentChallengeSave;
    std::shared_ptr<LevelMenuChallengeDB> currentChallengeDB;
};

namespace G {
::CoreEngineLoader* CoreEngineLoader();  // none while the game quits
}
