#include <gtest/gtest.h>

#include <map>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "core/config/IGameConfig.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "economy/shop/UIPanelGameItemBundle.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/LoadingCover.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Application.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

constexpr int One = ChapterManager::ChapterOneID, Two = 1010102, Three = 1010103;

struct HomePage : testing::Test {
    PlayerGame game;

    HomePage() {
        game.StartAll();
        G::UI()->ChangeState(StateMenu::home);
        game.Run(4_s);
    }
    UIPanelMainMenuNew& Page() const { return *UIPanelMainMenuNew::myInstance(); }
    static PlayerSave& Player() { return G::Player().Save(); }
    static std::shared_ptr<LevelMenuChallengeSave> Level(int chapter, int level) {
        return G::Data().UserData->GetLevelMenuChallengeSave(chapter, level);
    }
    static void Pass(double days) {
        ODateTime::SetWrapTime(ODateTime::WrapTime() + TimeSpan::FromSeconds(days * 86400));
    }
    void Refresh() {
        Page().Show();
        game.Run(5_s);
    }
    static void KnowGames() {
        G::Tutorial().GetTutorial(TutorialType::Tutorial_MainMenu_GamesPopup_3)->SetCompleted(true);
    }
    static void Read(int chapter) {
        ChapterSave& save = G::Chapter().GetChapter(chapter)->Save();
        save.Completed = save.ChapterRewardGiven = true;
    }
    // The present chapter is read, there is no key to the next one, and the levels before this one are won.
    static void LeadToLevel(int level) {
        Read(One);
        Player().Key = Player().FreeKey = 0;
        Player().isLoginShown = true;
        for (int won = 1; won < level; ++won) Level(One, won)->ChallengeCompleted = true;
        Level(One, level);
    }
    static void BeginDaysAgo(double days) {
        Player().StartedPlayingSince = ODateTime::Now().AddDays(-days).ticks;
    }
    void TakeGiftOfTheDay() {
        game.Tap("UIPopupDailyLogin/ButtonClaim");
        const char* claim = "UIPopupChestRewards/claimButton";  // what was in it
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown(claim); }));
        game.Run(1_s);
        game.Tap(claim);
        game.RunUntil([&] { return !game.IsShown("UIPopupChestRewards"); });
    }
    // Home shows all its doors.
    void SettleIn() {
        BeginDaysAgo(9);
        for (int chapter : {One, Two, Three}) Read(chapter);
        Page().UpdatingUI();
        game.Frame();
    }
    void OpenChapters() {
        for (int id : {One, Two, Three}) G::Chapter().ForceUnlock(G::Chapter().GetChapter(id));
        Refresh();
    }
};

}  // namespace

TEST_F(HomePage, TurnsToTheChaptersThatAreOpen) {
    OpenChapters();
    std::string walk;
    auto note = [&] {
        walk += (game.IsShown("prevChapterButton") ? "<" : "") + game.TextOf("chapterNumberText") + " " +
                game.TextOf("chapterTitleText") + (game.IsShown("nextChapterButton") ? "> " : " ");
    };
    for (const char* button : {"nextChapterButton", "nextChapterButton", "prevChapterButton"}) {
        note();
        game.Tap(button);
        game.Run(0.1_s);
    }
    note();
    EXPECT_EQ(walk,
              "CHAPTER 1 Page Forty> <CHAPTER 2 The Floor That Is Not Listed> "
              "<CHAPTER 3 Oil for One More Night> <CHAPTER 2 The Floor That Is Not Listed> ");
}

TEST_F(HomePage, EndsWithThePictureOfTheChapterChosenLast) {
    OpenChapters();
    const std::vector<int> walks[] = {{Two}, {Two, Three}, {Three, Two}, {Two, Three}, {One, Three, One}};
    // Answers overlap, or the clean-up of one with the next.
    for (double pause : {0.0, 0.05, 0.3, 1.0})
        for (const auto& walk : walks) {
            for (int chapter : walk) {
                G::Chapter().GoToChapter(chapter);
                Page().Show();
                game.Run(Seconds(pause));
            }
            game.Run(2_s);
            const Chapter& last = *G::Chapter().CurrentChapter();
            const Image& image = *Page().imageBackground;
            bool isMoving = last.ID() == Three;
            EXPECT_EQ(image.object->ChildCount(), isMoving ? 1 : 0) << last.Name() << ", pause " << pause;
            EXPECT_EQ(image.IsEnabled(), !isMoving) << last.Name() << ", pause " << pause;
            if (!isMoving) {
                EXPECT_EQ(image.sprite->name, last.ImageName()) << "pause " << pause;
            }
        }
}

TEST_F(HomePage, LeadsToAllThatIsToReadAndBack) {
    const std::pair<const char*, const char*> contents[] = {{"chapter", "ButtonChapter 0"},
                                                            {"episode", "pageEpisode"},
                                                            {"quiz", "pageQuiz"},
                                                            {"storyBackground", "timeline"},
                                                            {"storyMenu", "_panelListStory"}};
    for (const auto& [entry, opens] : contents) {
        G::UI()->isStoryMode = false;  // as when the player comes from the levels
        game.Tap("contentsButton");
        game.Run(1_s);
        game.Tap("UIPopupContents/" + std::string(entry));
        game.Run(2_s);
        EXPECT_TRUE(game.IsShown(opens)) << entry;
        bool asksToQuit = opens == std::string("_panelListStory");  // where the key leads out of the game
        asksToQuit ? game.Tap("buttonHome") : game.Key("Escape");
        game.Run(3_s);
        ASSERT_TRUE(game.IsShown("pageMain")) << entry;
    }

    G::Chapter().CurrentChapter()->QuizList.Clear();
    game.Tap("contentsButton");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupContents/sideStories"));
    EXPECT_TRUE(game.IsShown("UIPopupContents/chapter"));
    EXPECT_FALSE(game.IsShown("UIPopupContents/quiz")) << "the page would be empty";
}

TEST_F(HomePage, LeadsToTheSideStoriesWhosePagesWereFound) {
    Level(One, 10)->ChallengeCompleted = true;  // which has brought the pages 1 and 2
    G::Data().UserData->GetShardSave(3)->Collected = true;
    for (int page : {1, 3}) G::Data().UserData->GetShardSave(page)->Played = true;
    G::Chapter().GoToChapter(Three);
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("contentsNotif"), "1");
    game.Tap("contentsButton");
    game.Run(1_s);
    game.Tap("UIPopupContents/sideStories");
    ASSERT_TRUE(game.Opens("UIPopupChapterShards"));
    EXPECT_EQ(game.TextOf("UIPopupChapterShards/textChapter"), "CHAPTER 1") << "the other one was read";
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), Three);

    for (int chapter : {One, Two, Three}) Read(chapter);
    game.Tap("contentsButton");
    game.Run(1_s);
    game.Tap("UIPopupContents/sideStories");
    ASSERT_TRUE(game.Opens("UIPopupChapterShards"));
    game.Run(1_s);
    game.Tap("UIPopupChapterShards/playButton");
    game.Run(8_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::loadDialogue);
    EXPECT_EQ(G::Chapter().subChapterFileName, "s01e01c01-a-letter-to-nobody-02");
    G::UI()->ChangeState(StateMenu::home);
    game.Run(4_s);
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), Three) << "home stays where it was";
    EXPECT_FALSE(game.IsShown("contentsNotif"));
}

TEST_F(HomePage, WaitsForNothingThatNobodyHasUsed) {
    for (const StockRefill* stock : {G::StatusBar()->lives.Get(), G::StatusBar()->hints.Get()})
        EXPECT_EQ(stock->textTimer->GetText(), "") << EnumName(stock->type);
}

TEST_F(HomePage, GainsItsDoorsOneAfterTheOther) {
    auto doors = [&] {
        Page().UpdatingUI();
        std::string shown;
        for (const char* door :
             {"ladder", "techUpgrade", "map", "news", "awards", "watchAdsVivuziv", "goldenTicket"})
            if (game.IsShown(door + std::string("Button"))) shown += door + std::string(" ");
        return shown;
    };
    EXPECT_EQ(doors(), "");
    G::Chapter().ForceUnlock(G::Chapter().GetChapter(One));
    EXPECT_EQ(doors(), "ladder ");
    Level(One, 1)->ChallengeCompleted = true;
    EXPECT_EQ(doors(), "ladder techUpgrade ");
    BeginDaysAgo(2);
    EXPECT_EQ(doors(), "ladder techUpgrade map ");
    Read(One);
    EXPECT_EQ(doors(), "ladder techUpgrade map news ");
    Read(Two);
    EXPECT_EQ(doors(), "ladder techUpgrade map news awards watchAdsVivuziv ");
    Read(Three);
    std::string days;
    for (int day : {0, 1, 2, 3}) {
        BeginDaysAgo(day + 0.5);
        days += doors() + "| ";
    }
    EXPECT_EQ(days,
              "ladder techUpgrade | ladder techUpgrade map news | "
              "ladder techUpgrade map news awards watchAdsVivuziv | "
              "ladder techUpgrade map news awards watchAdsVivuziv goldenTicket | ");
}

TEST_F(HomePage, LeadsToTheCastAndTheAwards) {
    SettleIn();
    const std::pair<const char*, StateMenu> doors[] = {{"castButton", StateMenu::characterGallery},
                                                       {"awardsButton", StateMenu::characterAward}};
    for (const auto& [button, state] : doors) {
        game.Tap(button);
        game.Run(3_s);
        EXPECT_EQ(G::UI()->currentStateMenu, state) << button;
        game.Tap("buttonHome");
        game.Run(4_s);
        game.ClosePopups();
        ASSERT_TRUE(game.IsShown("pageMain")) << button;
    }
}

TEST_F(HomePage, CountsWhatWaitsInTheLocker) {
    G::Tutorial().isTutorialEnabled(false);
    EXPECT_FALSE(game.IsShown("avatarButton/lockerNotif"));
    G::Inventory().Inventories.front()->SetValue(10);
    game.Run(1.1_s);
    EXPECT_EQ(game.TextOf("avatarButton/lockerNotif/label"), "2") << "keys that the signs make";
    for (int i : {0, 1}) G::Data().UserData->GetTrophySave(G::Trophy().Trophies[i]->ID())->Unlocked = true;
    game.Run(1.1_s);
    EXPECT_EQ(game.TextOf("avatarButton/lockerNotif/label"), "4");
    game.Tap("lockerNotif/plate");
    EXPECT_TRUE(game.Opens("UIPanelInventoryNew"));
    game.ClosePopups();

    G::UI()->ChangeState(StateMenu::storyMenu);
    game.Run(4_s);
    G::Inventory().Inventories.front()->SetValue(0);
    game.Run(1.1_s);
    EXPECT_EQ(game.TextOf("avatarButton/lockerNotif/label"), "2") << "it opens there, too";
}

TEST_F(HomePage, HasTheShopsPicturesFetchedBeforeItOpens) {
    G::StatusBar()->ShowVivuzivShop(nullptr);
    game.Run(0.5_s);
    EXPECT_TRUE(game.Get<Image>("GameShopItem 0/picture").sprite);
}

TEST_F(HomePage, LeavesNewPlayersAloneWithDailyRewardsAtFirst) {
    auto isAsked = [&] {
        int asked = 0;
        Page().ShowDailyLogin([&] { ++asked; });
        return asked == 0;  // else it goes on at once
    };
    EXPECT_FALSE(isAsked());
    Level(One, 2)->ChallengeCompleted = true;
    Level(One, 3);
    EXPECT_FALSE(isAsked());
    Level(One, 4)->ChallengeCompleted = true;
    EXPECT_FALSE(isAsked()) << "the first one from level 3 on counts";
    Level(One, 3)->ChallengeCompleted = true;
    EXPECT_TRUE(isAsked());
    Level(One, 3)->ChallengeCompleted = false;
    Pass(1.1);
    EXPECT_TRUE(isAsked());
}

TEST_F(HomePage, AsksOnceForTheDailyRewardHoweverOftenItShows) {
    Level(One, 3)->ChallengeCompleted = true;
    Page().Show();
    Refresh();
    game.Tap("UIPopupDailyLogin/ButtonClaim");
    game.Run(6_s);
    Pass(0.01);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupDailyLogin"));
}

TEST_F(HomePage, CanBePressedAsSoonAsTheDailyRewardHasFaded) {
    Level(One, 3)->ChallengeCompleted = true;
    Refresh();
    game.Tap("UIPopupDailyLogin/closeButton");
    const CanvasGroup& gift = *game.Find("UIPopupDailyLogin")->GetComponent<CanvasGroup>();
    ASSERT_TRUE(game.RunUntil([&] { return gift.alpha < 0.1f; }));
    game.Tap("playButton");
    EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
}

TEST_F(HomePage, HasOneGiftAtATime) {
    G::Tutorial().isTutorialEnabled(false);
    Level(One, 3)->ChallengeCompleted = true;
    Page().Show();
    Player().Level = 3;
    game.Run(8_s);
    TakeGiftOfTheDay();
    game.Run(2.5_s);
    EXPECT_FALSE(game.IsShown("panelGlobalReward")) << "the player may want to go on";
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("panelGlobalReward")) << "also for who stays at home";
}

TEST_F(HomePage, KeepsTheRowOfGiftsWhenAChaptersRewardHasWaited) {
    Level(One, 3)->ChallengeCompleted = true;
    G::Chapter().GetChapter(One)->Save().Completed = true;  // the game was ended there
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupChapterComplete"));
    game.Key("Escape");
    game.Run(2_s);
    Pass(0.01);  // it keeps a distance from other popups
    EXPECT_TRUE(game.Opens("UIPopupDailyLogin"));
}

TEST_F(HomePage, AsksForOneThingASittingOnceTheGiftIsTaken) {
    G::Tutorial().isTutorialEnabled(false);
    Level(One, 3)->ChallengeCompleted = true;
    Player().NumGamePlayed = 5;
    Player().NextDailyOfferAvailableAt = 0;
    Refresh();
    TakeGiftOfTheDay();
    ASSERT_TRUE(game.Opens("UIPopupFacebookLike"));
    game.ClosePopups();
    Refresh();
    EXPECT_FALSE(G::Popup()->IsPopupActive()) << "the offer can wait";

    Pass(1.1);
    Refresh();
    game.Tap("UIPopupDailyLogin/ButtonClaim");
    EXPECT_TRUE(game.Opens("UIPopupDailyOffer"));
}

TEST_F(HomePage, TeachesRightAfterTheGiftOfTheDay) {
    Level(One, 3)->ChallengeCompleted = true;
    G::Tutorial().GetTutorial(TutorialType::Tutorial_ChestReward_Introduction)->SetCompleted(true);
    G::Tutorial().GetTutorial(TutorialType::Tutorial_ChestReward_Collect_Key)->SetCompleted(true);
    G::Tutorial().ResetTutorial("Tutorial_MainMenu_StoryPopup_1");
    Refresh();
    TakeGiftOfTheDay();
    game.Run(4_s);
    EXPECT_TRUE(game.IsShown("UIPopupChapterMenuSwitch"));
}

TEST_F(HomePage, TeachesNobodyWhoHasAlreadyChosenAWay) {
    for (const char* name : {"Tutorial_MainMenu_StoryPopup_1", "Tutorial_MainMenu_StoryPopup_3"})
        G::Tutorial().ResetTutorial(name);
    for (const char* chosen : {"castButton", ""}) {
        G::UI()->ChangeState(StateMenu::characterGallery);
        game.Run(4_s);
        G::UI()->ChangeState(StateMenu::home);
        game.Run(0.5_s);
        ASSERT_TRUE(game.RunUntil([] { return !G::Popup()->Cover().IsShown(); }));
        game.Run(0.7_s);
        *chosen ? game.Tap(chosen) : game.PressAt({700, 300});
        game.Run(5_s);
        EXPECT_FALSE(game.IsShown("UIPopupChapterMenuSwitch")) << "the player is doing something";
        game.Release();
        game.Run(4_s);
        EXPECT_EQ(game.IsShown("UIPopupChapterMenuSwitch"), !*chosen);
    }
}

TEST_F(HomePage, KeepsTheDailyRewardFromWhoHasJustReadAChapter) {
    Level(One, 3)->ChallengeCompleted = true;
    game.Tap("contentsButton");
    game.Run(1_s);
    Page().Show();  // asks, but something else is open until the player goes to read
    G::Statistic().AddStatisticValue("NumOfChapterCompleted", 1);
    Page().Show();
    game.Key("Escape");
    game.Run(1_s);
    Pass(0.01);  // it keeps a distance from other popups
    game.Run(4_s);
    EXPECT_FALSE(game.IsShown("UIPopupDailyLogin"));
    game.ClosePopups();
    Refresh();
    EXPECT_TRUE(game.IsShown("UIPopupDailyLogin"));
}

TEST_F(HomePage, HasAGiftForWhoLeavesTheGameOpenOvernight) {
    Level(One, 3)->ChallengeCompleted = true;
    for (int day = 1; day <= 2; ++day) {
        Application::ReportPause(true);
        Pass(day - 1);
        Application::ReportPause(false);
        ASSERT_TRUE(game.Opens("UIPopupDailyLogin")) << day;
        game.Tap("UIPopupDailyLogin/ButtonClaim");
        game.Run(6_s);
    }
    Application::ReportPause(true);
    Application::ReportPause(false);
    game.Run(3_s);
    EXPECT_FALSE(game.IsShown("UIPopupDailyLogin")) << "it was taken today";
}

TEST_F(HomePage, OffersSomethingOnceADayUnlessThereIsNothing) {
    Player().StartedPlayingSince = ODateTime::Now().AddDays(10).ticks;  // no daily reward in between
    Pass(1.1);
    int64_t due = Player().NextDailyOfferAvailableAt;
    auto items = std::exchange(G::GameItem().GameItems, {});
    Refresh();
    EXPECT_EQ(Player().NextDailyOfferAvailableAt, due);

    G::GameItem().GameItems = std::move(items);
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupDailyOffer"));
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_GT(Player().NextDailyOfferAvailableAt, ODateTime::Now().AddDays(0.9).ticks);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupDailyOffer"));
    Pass(-5);  // the clock was ahead
    Refresh();
    EXPECT_TRUE(game.IsShown("UIPopupDailyOffer"));
}

TEST_F(HomePage, OffersABundleInTurnWithTheOthersAndOnlyToWhoKnowsTheLevels) {
    G::GameDB().DB->GameItemBundles[0]->StartTime = "20240101 00:00:00";
    Rebuild(G::GameItemBundle());
    G::Statistic().SetStatisticValue("NumOfChapterCompleted", 1);
    auto offerOfTheDay = [&] {
        Player().StartedPlayingSince = ODateTime::Now().ticks;  // no daily reward in between
        Page().Show();
        std::string offer;
        for (Seconds time : {1_s, 4_s}) {
            EXPECT_EQ(offer, "") << "before the player has seen the page";
            game.Run(time);
            for (const char* name : {"UIPanelGameItemBundle", "UIPopupDailyOffer"})
                if (game.IsShown(name)) offer += name;
        }
        if (!offer.empty()) game.Key("Escape");
        game.Run(2_s);
        Refresh();
        EXPECT_FALSE(game.IsShown("UIPanelGameItemBundle") || game.IsShown("UIPopupDailyOffer")) << offer;
        Pass(1.1);
        G::Popup()->panelGameItemBundle()->isDisplayedOnce = false;  // the next run
        return offer;
    };
    EXPECT_EQ(offerOfTheDay(), "") << "the game is new";
    EXPECT_EQ(offerOfTheDay(), "UIPopupDailyOffer") << "no level is won";
    G::Tutorial().isTutorialEnabled(false);
    for (int chapter : {One, Two, Three}) Level(chapter, 1)->ChallengeCompleted = true;
    for (const char* offer : {"UIPopupDailyOffer", "UIPanelGameItemBundle", "UIPopupDailyOffer"})
        EXPECT_EQ(offerOfTheDay(), offer);
}

TEST_F(HomePage, LeadsOnceToTheGamesOwnPage) {
    Player().NumGamePlayed = 5;
    Refresh();
    game.Tap("UIPopupFacebookLike/goToButton");
    EXPECT_EQ(game.openedLinks, std::vector<std::string>{G::GameConfig().FacebookPageUrl()});
    EXPECT_TRUE(Player().HasLikedFacebook);
    game.ClosePopups();
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupFacebookLike"));
}

TEST_F(HomePage, OffersGuestsAnAccountAfterTheFirstChapter) {
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));

    Read(One);
    Player().Key = Player().FreeKey = 0;
    Refresh();
    EXPECT_TRUE(game.IsShown("UIPopupChapterMenuSwitch")) << "the levels are explained";
    game.ClosePopups();
    game.Run(5_s);
    EXPECT_FALSE(G::Popup()->IsPopupActive()) << "one thing is enough";

    G::Tutorial().GetTutorial(TutorialType::Tutorial_MainMenu_GamesPopup_4)->SetCompleted(true);
    Page().Show();
    Refresh();
    ASSERT_TRUE(game.IsShown("UIPopupLogin"));
    EXPECT_EQ(Page().gameLevelText->GetText(), "Lv. 1") << "looking for level 3 must not begin it";
    game.Tap("buttonLoginGuest");
    game.Run(1_s);
    game.Tap("UIPopupConfirmation/buttonOK");
    game.Run(6_s);
    EXPECT_FALSE(game.IsShown("UIPopupLogin")) << "one answer is enough";
    Pass(1);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));
}

// Its own are closed while the chapter is read.
TEST_F(HomePage, LeadsFromAChapterToTheLevelsThatThePlayerHasComeTo) {
    LeadToLevel(4);
    G::Chapter().GetChapter(One)->Save().HOUnlocked = true;
    G::Chapter().ForceUnlock(G::Chapter().GetChapter(Two));
    G::Chapter().GoToChapter(Two);
    G::Tutorial().isTutorialEnabled(false);
    Page().Show();
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Run(1_s);
    game.Tap("GamesButton");
    game.Run(3_s);
    EXPECT_EQ(game.TextOf("_UIPopupMiniGame/chapterText"), "CHAPTER 1");
    EXPECT_EQ(game.TextOf("_UIPopupMiniGame/headerText"), "LEVEL 4");

    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupChapterMenuSwitch"));
    EXPECT_TRUE(game.IsShown("ButtonMiniGameContainer")) << "where the others are";
}

TEST_F(HomePage, AsksForNothingOverAnOffer) {
    UIPanelGameItemBundle& offer = *G::Popup()->panelGameItemBundle();
    offer.Show();
    Read(One);
    Player().Key = Player().FreeKey = 0;
    G::Tutorial().isTutorialEnabled(false);
    Refresh();
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));
    offer.Hide();
    game.Run(5_s);
    EXPECT_TRUE(game.IsShown("UIPopupLogin"));
}

TEST_F(HomePage, PaysForFiveFilmsAndThenCountsDown) {
    SettleIn();
    double before = G::Player().VivUziv();
    for (int film = 1; film <= 5; ++film) {
        game.Tap("watchAdsVivuzivButton");
        game.Run(1_s);
        game.Tap("UIPopupRewardedAds/buttonWatch");
        game.Run(4_s);
        EXPECT_EQ(G::Player().VivUziv(), before + 3 * film);
    }
    EXPECT_FALSE(Page().watchAdsVivuzivButton->interactable);
    EXPECT_EQ(Page().watchAdsVivuzivText->GetText(), "00:30:00");
    Pass(0.51 / 24);
    game.Run(1_s);
    EXPECT_TRUE(Page().watchAdsVivuzivButton->interactable);
    EXPECT_EQ(Page().watchAdsVivuzivText->GetText(), "Earn gems");
}

TEST_F(HomePage, LeavesTheWayToTheNextChapterFree) {
    LeadToLevel(3);
    Player().Key = 1;
    Player().isLoginShown = false;  // that question waits as well
    Refresh();
    EXPECT_EQ(game.TextOf("playButton"), "Next chapter");
    EXPECT_FALSE(G::Popup()->IsPopupActive());
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());

    Player().Key = 0;
    Refresh();
    EXPECT_EQ(game.TextOf("playButton"), "Play levels");
    EXPECT_TRUE(game.IsShown("UIPopupChapterMenuSwitch")) << "now the levels are explained";
}

TEST_F(HomePage, KeepsItsDoorsInTheirPlaces) {
    std::map<std::string, Vector2> places;
    auto compare = [&] {
        for (const char* door :
             {"contentsButton", "mapButton", "techUpgradeButton", "castButton", "nonStandardOfferButton"}) {
            if (!game.IsShown(door)) continue;
            Vector2 place = game.MiddleOf(*game.Find(door));
            EXPECT_EQ(places.try_emplace(door, place).first->second, place) << door;
        }
    };
    compare();
    SettleIn();
    compare();
    Level(One, 1)->ChallengeCompleted = true;
    Refresh();
    compare();
    G::Chapter().GoToChapter(1010104);
    Refresh();
    compare();
    EXPECT_EQ(places.size(), 5u);
}

TEST_F(HomePage, CallsToTheUpgradeThatIsFree) {
    auto complete = [](TutorialType lesson) { G::Tutorial().GetTutorial(lesson)->SetCompleted(true); };
    complete(TutorialType::TutorialHO_4);  // the invitation
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("availableTechUpgradeText"), "1");
    complete(TutorialType::TutorialHO_6);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("techUpgradeActiveIconGO"));
}

TEST_F(HomePage, CountsWhatTheWorkshopBehindItsButtonHasFinished) {
    for (int chapter : {One, Two, Three}) Read(chapter);
    Player().Key = Player().FreeKey = Player().PlatinumKey = 0;
    G::Chapter().GetChapter(Three)->Save().HOUnlocked = true;
    auto upgrade = [](int chapter) {  // of the belt and of the commander
        G::Chapter().GoToChapter(chapter);
        const CommanderData& commander = *G::CommanderManager().GetSelectedCommander();
        for (Ability* ability : {G::ConveyorBeltManager().GetAbility("conveyorBelt_capacity"),
                                 commander.abilities.at("commander_extraTime")}) {
            ability->isFree = true;
            ability->BuyUpgrade();
        }
    };
    for (int chapter : {Three, Two}) upgrade(chapter);
    G::Chapter().GoToChapter(1010104);  // whose commander is that of chapter 2
    Refresh();
    game.ClosePopups();
    EXPECT_FALSE(game.IsShown("techUpgradeActiveIconGO"));
    Pass(1);
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("availableTechUpgradeText"), "2");
}

TEST_F(HomePage, LeadsBackToTheLevelsFromAChapterWithoutAny) {
    for (int chapter : {One, Two}) G::Chapter().GetChapter(chapter)->Save().HOUnlocked = true;
    LeadToLevel(4);
    Level(Two, 1)->ChallengeCompleted = true;
    Level(Two, 2);
    G::Chapter().GoToChapter(1010104);
    Refresh();
    game.ClosePopups();
    EXPECT_EQ(game.TextOf("pageMain/ladderButton/label"), "Lv. 4");
    game.Tap("pageMain/ladderButton");
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("pageMiniGame/chapterText"), "Chapter 1");
}

TEST_F(HomePage, ExplainsTheChestsAndThenTheLadder) {
    LeadToLevel(2);
    KnowGames();
    using enum TutorialType;
    for (TutorialType expected : {Chest_Rewards, TutorialHO_23}) {
        Refresh();
        const Tutorial* running = G::Tutorial().currentTutorial;
        ASSERT_TRUE(running) << EnumName(expected);
        EXPECT_EQ(running->Name(), EnumName(expected));
        game.Key("Escape");
        game.Run(3_s);
    }
    EXPECT_TRUE(game.IsShown("pageMiniGame"));
}

TEST_F(HomePage, KeepsTheSecondHalfOfALessonForWhoeverLeavesBeforeIt) {
    using enum TutorialType;
    FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, EnumName(Chest_Rewards_Bar))->IsEnabled = true;
    LeadToLevel(2);
    KnowGames();
    Refresh();
    game.Key("Escape");
    Page().GotoPanel(PanelMenuType::chapter);
    game.Run(2_s);
    EXPECT_FALSE(G::Tutorial().isTutorialRunning());
    Page().GotoPanel(PanelMenuType::main);
    game.Run(5_s);
    ASSERT_TRUE(G::Tutorial().currentTutorial);
    EXPECT_EQ(G::Tutorial().currentTutorial->Name(), EnumName(Chest_Rewards_Bar));
}

TEST_F(HomePage, InvitesToTheWorkshopAfterTheSecondLevel) {
    LeadToLevel(3);
    KnowGames();
    for (bool isAccepted : {false, true}) {
        SCOPED_TRACE(isAccepted);
        G::Tutorial().ResetTutorial("TutorialHO_4");
        Refresh();
        ASSERT_TRUE(G::Tutorial().currentTutorial);
        EXPECT_EQ(G::Tutorial().currentTutorial->Name(), "TutorialHO_4");
        game.Run(3_s);
        game.TapAt(isAccepted ? *Page().techUpgradeButton->object : *Page().playButton->object);
        game.Run(2_s);
        EXPECT_EQ(game.IsShown("UIPanelTechUpgrade"), isAccepted);
    }
}

TEST_F(HomePage, TakesUpChangesWhileAnotherPageIsShown) {
    Page().GotoPanel(PanelMenuType::chapter);
    game.Run(2_s);
    G::Chapter().ForceUnlock(G::Chapter().GetChapter(One));
    Read(One);
    Player().Key = Player().FreeKey = 0;
    Page().UpdatingUI();  // a chapter's popup has closed
    Page().GotoPanel(PanelMenuType::main);
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("playButton"), "Play levels") << "levels bring the key to chapter 2";
}

TEST(HomePageOnAllScreens, HasRoomForTheCommanderBesideTheWayOn) {
    for (auto [width, height] : {std::pair{1024, 768}, {1280, 720}, {2340, 1080}}) {
        PlayerGame game({.width = width, .height = height});
        game.StartAtHome();
        Rect figure = TestGame::PlaceOf(*game.Find("pageMain/imageActiveCommander"));
        EXPECT_LT(figure.x + figure.width, TestGame::PlaceOf(*game.Find("pageMain/prevChapterButton")).x)
            << width << " x " << height;
        Rect doors = TestGame::PlaceOf(*game.Find("pageMain/castButton"));
        EXPECT_GT(figure.x + figure.width / 2, doors.x + doors.width) << width << " x " << height;
    }
}
