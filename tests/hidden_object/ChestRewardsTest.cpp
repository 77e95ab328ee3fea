/*
 * Plays through the popup that hands out chest rewards, from passing a level or raising a
 * commander to the page where the player ends up. The popup opens by itself; claiming books the
 * content and marks the chest in the save, so the checks compare money, keys and marks before and
 * after. Chests of levels and of commanders share one popup, which another panel can hold for a
 * while. The waits matter: a chest cannot be taken until some time after the popup opens, and a
 * key moves the player on a while after the claim.
 */
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/screens/UIPopupChestRewards.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

namespace {

using Rewards = std::vector<std::pair<const char*, const char*>>;

// Somebody at home who has just passed level 3, with the first chest.
struct ChestRewards : testing::Test {
    ChestRewards() { Begin(); }
    // Kept apart from the constructor because a test that puts a killed game in place of the
    // running one has to set everything up again.
    void Begin() {
        game->StartAll();
        SetContent({{"Money", "100"}});
        // Gifts of the day and the like would come first.
        for (auto& row : G::GameDB().DB->PopupPriorities) row->IsEnabled = row->Priority <= 1;
        SwitchOnTutorials("Tutorial_ChestReward_");
        G::Tutorial().isTutorialEnabled(false);
        G::UI()->ChangeState(StateMenu::home);
        game->Run(4_s);
    }
    // By itself, when nothing else is open, and far enough to be taken.
    bool Opens() {
        // Read before the wait, so the answer tells whether the popup opened, not whether it is
        // still there 4 s later.
        bool isOpen = game->Opens("UIPopupChestRewards");
        game->Run(4_s);
        return isOpen;
    }
    // Marks the level as completed and has the status bar look for chests to give. A chest already
    // marked as given is not offered again, so tests that reuse a level clear
    // IsChallengeChestRewardGiven first.
    void Pass(int level) {
        User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, level)->ChallengeCompleted = true;
        G::StatusBar()->SetupChestRewards();
    }
    // Gives the chests 311 and 321 the same content, one row per reward in the given order. The
    // old rows are erased first; otherwise a second call would add to them.
    void SetContent(const Rewards& rewards) {
        auto& rows = G::GameDB().DB->RewardTemplates;
        for (const char* id : {"311", "321"}) {
            std::erase_if(rows, [&](const auto& row) { return row->Id == id; });
            for (const auto& [type, value] : rewards)
                rows.push_back(std::make_shared<RewardTemplateDB>(
                    RewardTemplateDB{.Id = id, .RewardType = type, .Value = value, .Quantity = 1}));
        }
    }
    static UserData& User() { return *G::Data().UserData; }
    static double Money() { return User().Player.Money; }

    // Optional, so that a test can put another game in its place while the fixture lives on.
    std::optional<PlayerGame> game{std::in_place};
};

}  // namespace

TEST_F(ChestRewards, AreGivenOnceHoweverThePlayerTakesThem) {
    auto tap = [&] { game->Tap("claimButton"); };
    auto pressBack = [&] { game->Key("Escape"); };
    for (const std::function<void()>& take : {std::function<void()>(tap), std::function<void()>(pressBack)}) {
        double before = Money();
        User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 3)->IsChallengeChestRewardGiven =
            false;
        Pass(3);
        // This is the game's own Opens, without the fixture's wait of 4 s, so that the key is
        // pressed while the chest is still closed.
        ASSERT_TRUE(game->Opens("UIPopupChestRewards"));
        pressBack();
        game->Run(1_s);
        EXPECT_EQ(Money(), before) << "it is not open yet";

        game->Run(4_s);
        take();
        // The reward is fetched a second time, and more taps and chest lookups follow; the money
        // must still grow by 100 just once.
        UIPopupChestRewards::myInstance()->FetchReward();  // as a tutorial's step does that closes now
        for (int i = 0; i < 9; ++i) {
            game->TapAt(*game->Find("UIPopupChestRewards/claimButton"));
            G::StatusBar()->SetupChestRewards();
        }
        game->Run(6_s);
        EXPECT_EQ(Money(), before + 100);
        EXPECT_FALSE(UIPopupChestRewards::myInstance()) << "it has been opened";
    }
}

TEST_F(ChestRewards, SurviveTheEndOfTheGame) {
    auto earn = [&](bool isCommanders) {
        if (!isCommanders) return Pass(3);
        G::CommanderManager().GetCommander(1)->LevelUp();
    };
    for (bool isCommanders : {false, true}) {
        earn(isCommanders);
        ASSERT_TRUE(Opens());
        double before = Money();
        // Two states are kept: one saved with the chest open but untaken, one saved 0.2 s after
        // the claim. Going on from the first must offer the chest again; going on from the second
        // must bring neither the popup nor another 100.
        G::Data().Save();
        KilledGame untaken;
        game->Tap("claimButton");
        game->Run(0.2_s);
        G::Data().Save();
        KilledGame taken;

        untaken.Replace(game);
        Begin();
        ASSERT_TRUE(Opens()) << "untaken, commander's: " << isCommanders;
        game->Tap("claimButton");
        // Checked right after the tap: the money is booked by then, without waiting for the popup
        // to finish.
        EXPECT_EQ(Money(), before + 100);

        taken.Replace(game);
        Begin();
        game->Run(3_s);
        EXPECT_FALSE(UIPopupChestRewards::myInstance()) << "taken, commander's: " << isCommanders;
        EXPECT_EQ(Money(), before + 100);
    }
}

// A level's chest that was opened before, and has its place in the popup still.
TEST_F(ChestRewards, OfACommanderLeaveTheLevelsAlone) {
    Pass(3);
    ASSERT_TRUE(Opens());
    game->Tap("claimButton");
    game->Run(3_s);
    auto save = User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 3);
    // With both marks cleared the level's chest is neither earned nor given. Claiming the
    // commander's chest must not mark it as given, though the popup showed it before.
    save->ChallengeCompleted = save->IsChallengeChestRewardGiven = false;
    double before = Money();
    G::CommanderManager().GetCommander(1)->LevelUp();
    ASSERT_TRUE(Opens());
    EXPECT_EQ(game->Get<Image>("UIPopupChestRewards/layerOpacity").color.a, 0.85f) << "dark again";
    game->Tap("claimButton");
    game->Run(1_s);
    EXPECT_EQ(Money(), before + 100);
    EXPECT_FALSE(save->IsChallengeChestRewardGiven);
}

TEST_F(ChestRewards, ReturnFromThePanelThatHeldThem) {
    G::CommanderManager().GetCommander(1)->LevelUp();
    ASSERT_TRUE(Opens());
    game->Tap("claimButton");
    game->Run(2_s);
    // The ordinary opening above shows the parent and the sibling index to which the popup has to
    // return.
    UIPopup& popup = *G::Popup()->Queue().GetPopupInstance("UIPopupChestRewards");
    SceneObject* home = popup.object->Parent();
    int place = popup.object->SiblingIndex();

    for (bool isPanelClosed : {false, true}) {
        SceneObject* panel = game->Make(R"({"name": "panel", "at": "stretch"})");
        User().ChestRewardSaves.back()->IsClaimed = false;
        G::Popup()->floatingMainMenu->ShowChestReward("321", nullptr, "Commander_Bronze", panel, "LEVEL UP!",
                                                      false);
        ASSERT_TRUE(game->RunUntil([&] { return popup.isActive; }));
        EXPECT_EQ(popup.object->Parent(), panel);
        game->Run(3_s);
        // Two ways to end: the panel is switched off under the open popup, which leaves the chest
        // unclaimed, or the chest is claimed.
        isPanelClosed ? panel->SetActive(false) : game->Tap("claimButton");
        game->Run(2_s);
        EXPECT_EQ(popup.object->Parent(), home);
        EXPECT_EQ(popup.object->SiblingIndex(), place);
        EXPECT_EQ(User().ChestRewardSaves.back()->IsClaimed, !isPanelClosed);
    }
}

TEST_F(ChestRewards, LeadOnWithAKeyOnceTheChapterIsReadAndTheNextOneLocked) {
    SetContent({{"Money", "100"}, {"Key", "1"}, {"Money", "50"}});
    struct Case {
        bool isRead, isNextOpen;
    };
    // The case that leads on comes last, because it moves the player to chapter 02, while each
    // round sets up the current chapter and expects to start from 01.
    for (auto [isRead, isNextOpen] : {Case{false, false}, {true, true}, {true, false}}) {
        G::Chapter().CurrentChapter()->Save().Completed = isRead;
        G::Chapter().GetChapter(1010102)->Save().Unlocked = isNextOpen;
        bool leadsOn = isRead && !isNextOpen;
        int level = 3;
        auto save = User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, level);
        save->IsChallengeChestRewardGiven = false;
        double money = Money(), keys = User().Player.Key;
        Pass(level);
        ASSERT_TRUE(Opens());
        game->Tap("claimButton");
        game->Run(6_s);
        // The content is 100, a key and 50. When the key leads on, just the 100 before it is
        // booked at this point; otherwise it is 100 + 50 = 150.
        EXPECT_EQ(Money(), money + (leadsOn ? 100 : 150));
        EXPECT_EQ(User().Player.Key, keys + 1);
        EXPECT_EQ(G::Chapter().CurrentChapter()->ChapterNumber(), leadsOn ? "02" : "01");
        EXPECT_EQ(game->IsShown("UIPopupChapterMenuSwitch"), leadsOn);
    }
}

// Over the result of a level, in which the next one may have been chosen meanwhile.
TEST_F(ChestRewards, LeadOutOfALevelOnlyWhoWaits) {
    SetContent({{"Key", "1"}});
    for (bool isWaiting : {false, true}) {
        SCOPED_TRACE(isWaiting);
        G::Chapter().GoToChapter(ChapterManager::ChapterOneID);
        G::Chapter().CurrentChapter()->Save().Completed = true;
        game->LoadLevel(3);
        game->WaitForLevel();
        game->Tap("StartButton");
        game->Run(2_s);
        User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 3)->IsChallengeChestRewardGiven =
            false;
        G::GameHiddenObject()->UI_ButtonSuccessPressed();
        ASSERT_TRUE(game->RunUntil([&] { return game->IsShown("HOResult/homeButton"); }));
        ASSERT_TRUE(Opens());
        game->Tap("claimButton");
        game->Run(2_s);
        // Tapped 2 s after the claim, before the key has led anywhere. The player's own choice
        // must win: the result panel is still shown and the chapter is still 01.
        if (!isWaiting) game->Tap("HOResult/continueButton");
        game->Run(8_s);
        EXPECT_EQ(game->IsShown("_UIPopupStory"), isWaiting);
        EXPECT_EQ(game->IsShown("HOResult"), !isWaiting);
        EXPECT_EQ(G::Chapter().CurrentChapter()->ChapterNumber(), isWaiting ? "02" : "01");
        game->ClosePopups();
        if (!isWaiting) game->Tap("HOResult/homeButton");
        game->Run(4_s);
    }
}

TEST_F(ChestRewards, AreExplainedOnce) {
    struct Case {
        Rewards rewards;
        const char* texts;  // each is tapped away
    };
    // The order matters, as an explanation is shown once: the first chest uses up the introduction
    // and the second the key's text, so the fourth, with the same content as the second, shows
    // nothing. The texts end with a space because the loop below adds one.
    const Case cases[] = {
        {{{"Money", "100"}}, "Your first chest! Take what is in it: more wait at later levels. "},
        {{{"Money", "100"}, {"Key", "1"}}, "A gold key! Take it: it opens the next chapter. "},
        {{{"Shard", "s01e01c01-a-letter-to-nobody-02"}},
         "A shard: a lost page from another story. Collect what is yours. "},
        {{{"Money", "100"}, {"Key", "1"}}, ""},
    };
    G::Tutorial().isTutorialEnabled(true);
    auto save = User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 3);
    for (const Case& c : cases) {
        SetContent(c.rewards);
        save->IsChallengeChestRewardGiven = false;
        Pass(3);
        ASSERT_TRUE(Opens()) << c.texts;
        std::string texts;
        // Leaving the last text also takes the chest, so the claim button is tapped only when
        // there was no text.
        while (UIPopupChestRewards::myInstance() && G::Tutorial().isTutorialRunning()) {
            texts += game->TextOf("tutorialText") + " ";
            game->Key("Escape");
            game->Run(3_s);
        }
        EXPECT_EQ(texts, c.texts);
        if (texts.empty()) game->Tap("claimButton");
        EXPECT_TRUE(save->IsChallengeChestRewardGiven) << c.texts;
        game->Run(3_s);
        EXPECT_EQ(game->IsShown("UIPopupPlayShard"), c.rewards[0].first == std::string("Shard"));
        // Closes what the reward opened before the next case, with a limit so that a popup that
        // stays cannot hang the test.
        for (int i = 0; i < 9 && G::Popup()->IsPopupActive(); ++i) game->Key("Escape"), game->Run(3_s);
    }
}

TEST_F(ChestRewards, OfferNoStoryThatWasReadBefore) {
    const char* story = "s01e01c01-a-letter-to-nobody-02";
    SetContent({{"Shard", story}});
    // An unread shard opens UIPopupPlayShard, as the test above shows; once marked as played it
    // must not.
    User().GetShardSaveByFilename(story)->Played = true;  // it was bought
    Pass(3);
    ASSERT_TRUE(Opens());
    game->Tap("claimButton");
    game->Run(3_s);
    EXPECT_FALSE(game->IsShown("UIPopupPlayShard"));
}

TEST_F(ChestRewards, ExplainTheirKeyOnThePageThatItLeadsTo) {
    SetContent({{"Key", "1"}});
    G::Chapter().CurrentChapter()->Save().Completed = true;
    game->LoadLevel(3);
    game->WaitForLevel();
    game->Tap("StartButton");
    game->Run(2_s);
    G::GameHiddenObject()->UI_ButtonSuccessPressed();
    ASSERT_TRUE(Opens());
    for (TutorialType known :
         {TutorialType::Tutorial_ChestReward_Introduction, TutorialType::Tutorial_ChestReward_Collect_Key})
        G::Tutorial().GetTutorial(known)->SetCompleted(true);
    // Turned on after the chest is open and the two earlier steps are marked as completed, so that
    // neither of them holds up the explanation expected on the next page.
    G::Tutorial().isTutorialEnabled(true);
    game->Tap("claimButton");
    game->Run(9_s);
    EXPECT_TRUE(G::Tutorial().GetTutorial(TutorialType::Tutorial_ChestReward_Show_Key)->IsRunning());
}

TEST_F(ChestRewards, LeadToTheChapterOfTheirKeyFromWhereverOneHasTurned) {
    SetContent({{"Key", "1"}});
    for (const char* pressed : {"pageMain/nextChapterButton", "pageMain/ladderButton"}) {
        SCOPED_TRACE(pressed);
        GoToPage(PanelMenuType::main);
        G::Chapter().GoToChapter(ChapterManager::ChapterOneID);
        G::Chapter().CurrentChapter()->Save().Completed = true;
        game->Run(2_s);
        User().GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, 3)->IsChallengeChestRewardGiven =
            false;
        Pass(3);
        ASSERT_TRUE(Opens());
        game->Tap("claimButton");
        game->Run(2_s);
        // The player turns elsewhere 2 s after the claim. Both ways must still end on the main
        // page with the chapter menu open, in the chapter of the key.
        game->Tap(pressed);
        game->Run(6_s);
        EXPECT_TRUE(game->IsShown("pageMain"));
        EXPECT_TRUE(game->IsShown("UIPopupChapterMenuSwitch"));
        EXPECT_EQ(G::Chapter().CurrentChapter()->ChapterNumber(), "02");
        game->ClosePopups();
    }
}
