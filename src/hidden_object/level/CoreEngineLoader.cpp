#include "hidden_object/level/CoreEngineLoader.h"

#include "core/engine/MainThread.h"
#include "dialogue/runtime/KD.h"
#include "hidden_object/meta/BoosterManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(CoreEngineLoader)

CoreEngineLoader* G::CoreEngineLoader() {
    return ::CoreEngineLoader::Instance();
}

void CoreEngineLoader::SetChallenge(std::shared_ptr<LevelMenuChallengeSave> save,
                                    std::shared_ptr<LevelMenuChallengeDB> row) {
    G::BoosterManager().ResetActiveBoosters();
    currentChallengeDB = row || !save ? row : save->GetChallengeDB();
    currentChallengeSave = std::move(save);
}

void CoreEngineLoader::LoadGameEngine(const std::string&, std::optional<InitValues> values) {
    if (values && !(*values)["KVP_Key"].empty())
        UserData::SetKeyValues({{(*values)["KVP_Key"], (*values)["KVP_Success"]}});
    MainThread::Instance()->ExecuteAsync(KD::FromHere({this, &CoreEngineLoader::ContinueStory}));
}

void CoreEngineLoader::ContinueStory() {
    KD::isPopupOn = false;
    StateMenu state = G::UI()->currentStateMenu;
    if (state == StateMenu::playPrologue || state == StateMenu::playDialogue) {
        if (KD::isActive) KD::Next();
    } else if (!G::Chapter().subChapterFileName.empty()) {
        G::UI()->ChangeState(StateMenu::loadDialogue);
    }
}
