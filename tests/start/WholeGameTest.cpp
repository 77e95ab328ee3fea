#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/Ability.h"
#include "platform/app/Application.h"
#include "platform/text/DeviceClock.h"
#include "story/managers/ChapterManager.h"
#include "support/NewPlayer.h"

namespace {

constexpr int Two = 1010102, Three = 1010103, CatsChapter = 1010104, Five = 1010201;

// Somebody who plays everything that there is, and never pays with real money.
class ThoroughPlayer : public NewPlayer {
public:
    void BeginToRead() {
        GoOn("to the first line", {},
             [] { return UIDialogue::myInstance() && KD::nodeData && !KD::nodeData->comments.empty(); });
    }

    // On another evening, from the home page.
    void ReadTomorrow(int chapter) {
        Rest(20);
        Enter(chapter);
        Finish(chapter);
    }

    // One after the other, as the results lead on; now and then by other doors.
    void WinLadder(int chapter) {
        int levels = int(FindRows(G::GameDB().DB->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId,
                                  chapter, &LevelMenuChallengeDB::IsLooping, false)
                             .size());
        for (int level = 1; level <= levels; ++level) {
            if (level == 5) ChooseOnLadder();
            if (level == 8 && chapter == ChapterManager::ChapterOneID) ChooseFirstOnMap();
            BuyUpgrades();
            Win(level, chapter);
        }
    }

    // All that the purse allows. The last levels of a chapter are not won without.
    void BuyUpgrades() {
        for (Ability* ability : Upgrades()) {
            if (ability->IsToBeCollected()) ability->LevelUp();
            ability->BuyUpgrade();
        }
    }

    // In the workshop, until the commander has nothing left to learn.
    void TrainCommander() {
        // The ladders have cost all that was there.
        G::Player().AddCurrencyValue(CurrencyType::Money, 20'000);
        auto isAny = [this](const std::string& state) {
            return IsShown("upgrade0/" + state) || IsShown("upgrade1/" + state);
        };
        for (bool isLearning = true; isLearning; isLearning = isAny("inProgressGO")) {
            Rest(0.75);
            GoOn("to a better commander",
                 {"confirmationUpgradeButton", "tabCommander/notSelectedButtonGO", "techContainer/upgrade0",
                  "techContainer/upgrade1", "HOResult/techUpgradeButton", "pageMiniGame/buttonClose",
                  "UIPopupChapterMenuSwitch/buttonClose", "pageMain/techUpgradeButton"},
                 [&] {
                     return IsShown("tabCommander/selectedButtonGO") && !isAny("availableGO") &&
                            !isAny("upgradeCompleteGO");
                 });
        }
        EXPECT_TRUE(IsShown("upgrade0/maxedGO") && IsShown("upgrade1/maxedGO"));
    }

private:
    // The phone lies on the table.
    void Rest(double hours) {
        Application::ReportPause(true);
        DeviceClock::Advance(TimeSpan::FromSeconds(hours * 3600));
        Application::ReportPause(false);
        Run(1_s);
    }

    void ChooseOnLadder() {
        GoOn("to the next level on the ladder",
             {"UIPanelTechUpgrade/buttonClose", "pageMiniGame/nextSign", "HOResult/ladderButton",
              "pageMain/ladderButton"},
             [this] { return IsShown("_UIPopupMiniGame/playButton"); });
    }

    void ChooseFirstOnMap() {
        GoOn("to the first chapter on the map",
             {"UIPanelTechUpgrade/buttonClose", "UIPanelMap/replayButton", "HOResult/homeButton",
              "UIPopupChapterMenuSwitch/buttonClose", "pageMiniGame/chapterMenuButton",
              "pageMain/ladderButton"},
             [this] { return IsShown("_UIPopupMiniGame/playButton"); });
    }
};

}  // namespace

TEST(WholeGame, CanBePlayedFromTheIconToTheLastPage) {
    ThoroughPlayer player;
    player.BeginToRead();
    EXPECT_NE(KD::nodeData->comments[0].find("the last reader left"), std::string::npos);
    player.Finish(ChapterManager::PrologueID);
    player.Finish(ChapterManager::ChapterOneID);
    player.WinLadder(ChapterManager::ChapterOneID);

    player.ReadTomorrow(Two);
    player.WinLadder(Two);
    player.ReadTomorrow(Three);
    player.WinLadder(Three);
    player.TrainCommander();  // the keeper of the lamp

    player.ReadTomorrow(CatsChapter);
    player.ReadTomorrow(Five);
    player.ReadTomorrow(player.BonusChapter().ID());
    player.TrainCommander();  // the porter, who has most to learn
    for (const auto& chapter : G::Chapter().Chapters)
        EXPECT_TRUE(chapter->Completed() || !chapter->IsAvailable()) << chapter->Name();
}
