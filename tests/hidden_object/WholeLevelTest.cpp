#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/meta/BoosterManager.h"
#include "platform/base/Time.h"
#include "platform/object/Scenes.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "ui/framework/UIManager.h"

namespace {

// The real game with its real levels.
struct WholeLevel : PlayerGame {
    WholeLevel() {
        AcceptAgreement();
        StartAll();
        ShowFloatingMenu();
    }

    void ReadUntilLevel() {
        for (int tap = 0; tap < 600 && !IsShown("StartButton"); ++tap) {
            Run(0.5_s);
            if (IsShown("loadingDialogue/buttonPlay")) Tap("loadingDialogue/buttonPlay");
            TapAt(Vector2(960, 500));
        }
    }
    void StartLevel() {
        ASSERT_TRUE(RunUntil([this] { return IsShown("StartButton"); }));
        Tap("StartButton");
        Run(2_s);
    }
    void FindEverything() {
        for (int i = 0; i < 30 && G::GameHiddenObject()->isStarted; ++i) {
            auto& belt = ConveyorBelt::myInstance()->conveyorbeltItems;
            if (!belt.empty()) TapAt(*belt[0]->hiddenObject->object);
            Run(1_s);
        }
    }
    void PlayRow(const std::shared_ptr<LevelMenuChallengeDB>& row) {
        G::CoreEngineLoader()->SetChallenge(
            G::Data().UserData->GetLevelMenuChallengeSave(row->ChapterId, row->Level), row);
        G::CoreEngineLoader()->LoadGameEngine();
    }
};

}  // namespace

TEST(WholeLevel, OfADialogueLeadsOnWithItsOutcome) {
    struct Case {
        const char *leave, *line;
    };
    for (const Case& c : {Case{"", "My bone folder!"},
                          {"CancelButton", "Half a thimble"},
                          {"buttonExit", "Half a thimble"}}) {
        SCOPED_TRACE(*c.leave ? c.leave : "won");
        WholeLevel game;
        Chapter* chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        G::Chapter().ForceUnlock(chapter);
        G::Chapter().ChapterStart(chapter);
        G::Chapter().subChapterFileName = "s01e01c01-the-pressed-flower";
        G::UI()->ChangeState(StateMenu::loadDialogue);
        game.ReadUntilLevel();
        bool isPlayed = std::string(c.leave) != "CancelButton";
        if (isPlayed) game.StartLevel();
        *c.leave ? game.Tap(c.leave) : game.FindEverything();
        game.Run(10_s);
        ASSERT_TRUE(KD::nodeData);
        EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
        EXPECT_NE(KD::nodeData->comments.at(0).find(c.line), std::string::npos) << KD::nodeData->comments[0];
    }
}
