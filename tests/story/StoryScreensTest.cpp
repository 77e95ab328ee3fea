/*
 * Presses its way through the story's screens as a player would and checks what is shown, paid and
 * sent: chapter and episode lists, ratings, quizzes, the story menu and its timeline. The fixture
 * fixes the clock, starts the whole game and waits for the sign-in; Open then builds the home menu
 * at a page and Go changes pages. Taps and keys start animations and requests, so a Run follows
 * where a check needs their end, and is left out where the test looks at the moment of the press
 * itself.
 */
#include <gtest/gtest.h>

#include "audio/AudioController.h"
#include "backend/records/RateRequests.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/ui/Toggle.h"
#include "story/features/QuestionManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "story/screens/IconLock.h"
#include "story/screens/UIPanelChapterQuestion.h"
#include "support/PlayerGame.h"

namespace {

struct StoryScreens : testing::Test {
    PlayerGame game;

    StoryScreens() {
        // A fixed clock lets the quiz tests name later moments exactly, such as 12:00:30 for
        // thirty seconds on.
        game.SetDate("20260105 12:00:00");
        game.StartAll();
        game.Run(2_s);  // until the player is signed in
    }

    // The home scene's menu at this page.
    void Open(PanelMenuType page) {
        // Current and target state are set alike, so no change of state is under way when the menu
        // is built.
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
        game.Make(R"({"at": "stretch", "template": "HomeMenu"})");
        game.Run(1_s);
        Go(page);
    }
    void Go(PanelMenuType page) {
        G::UI()->menu->OnGotoPanel(page);
        game.Run(2_s);
    }
    // Buttons are numbered by place in the episode, not by ID: the ID without its last two digits
    // is the episode, so 1010101 is looked up in 10101 and gives "ButtonChapter 0". The last
    // chapter has a button name of its own, whatever its type. The ID must belong to an existing
    // episode.
    std::string ButtonOf(int chapterID) {
        const std::vector<Chapter*> chapters = G::Episode().GetEpisode(chapterID / 100)->Chapters();
        if (chapterID == chapters.back()->ID()) return "ButtonChapterBonus";
        auto found = std::ranges::find(chapters, chapterID, [](Chapter* each) { return each->ID(); });
        return "ButtonChapter " + std::to_string(found - chapters.begin());
    }
    // Counts from 0 upwards and stops at the first number without an active object, so "Timeline
    // 0" to "Timeline 3" give 4 and a gap would end the count early. One active object among
    // several of the same name is enough, which lets hidden copies stay in the scene.
    int CountShown(const std::string& name) {
        int count = 0;
        auto hasNext = [&] {
            return std::ranges::any_of(SceneObject::FindAll(name + " " + std::to_string(count)),
                                       &SceneObject::IsActive);
        };
        while (hasNext()) ++count;
        return count;
    }
};

constexpr int First = ChapterManager::ChapterOneID;

}  // namespace

TEST_F(StoryScreens, AChapterIsPaidForOnceAndThenPlayed) {
    // Adding the difference leaves exactly 3 keys, whatever the start gave; one chapter later it
    // must be 2.
    G::Player().AddCurrencyValue(CurrencyType::Key, 3 - G::Player().Key());
    Open(PanelMenuType::chapter);
    Chapter& chapter = *G::Chapter().GetChapter(First);
    std::string button = ButtonOf(First);
    EXPECT_EQ(game.TextOf(button + "/textKeysNeeded"), "1");
    // The chapter is still locked at the start of the second pass, which proves that cancelling
    // bought nothing.
    for (const char* answer : {"buttonCancel", "buttonOK"}) {
        EXPECT_FALSE(chapter.Unlocked());
        game.Tap(button);
        game.Run(1_s);
        game.Tap(answer);
        // The same answer is pressed twice in a row; the second press must not take another key.
        game.TapAt(*game.Find(answer));
        game.Run(0.6_s);
    }
    EXPECT_TRUE(chapter.Unlocked());
    EXPECT_EQ(G::Player().Key(), 2);
    EXPECT_TRUE(game.IsShown(button + "/iconLock")) << "it is opening";
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown(button + "/iconLock"));

    game.Tap(button);
    game.TapAt(*game.Find(button));
    EXPECT_EQ(chapter.PlayNumber(), 1);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::loadDialogue);
}

TEST(IconLock, OpensAsItsKindOfChapterDoes) {
    TestGame game;
    SceneObject* made = game.Load("IconLock");
    IconLock& lock = *made->GetComponent<IconLock>();
    struct Case {
        ChapterType type;
        float bow;  // to which side it falls
    };
    for (const Case& c : {Case{ChapterType::Bonus, 24}, {ChapterType::Normal, -24}}) {
        lock.chapterType = c.type;
        // Puts the lock back, since the second case uses the object that the first has opened.
        lock.ResetAnimation();
        game.Run(0.2_s);
        bool isOpen = false;
        lock.StartAnimationLockOpen([&] { isOpen = true; });
        game.Run(0.5_s);
        EXPECT_FALSE(isOpen);
        game.Run(1_s);
        EXPECT_TRUE(isOpen);
        EXPECT_FLOAT_EQ(made->Find("bow")->LocalRotation().z, c.bow);
    }
}

TEST_F(StoryScreens, ChaptersFurtherOnAreShownWithoutAPrice) {
    Open(PanelMenuType::chapter);
    std::string later = ButtonOf(First + 1);
    EXPECT_TRUE(game.IsShown(later + "/iconLock"));
    EXPECT_FALSE(game.IsShown(later + "/panelPrice"));
    game.Tap(later);
    game.Run(1_s);
    EXPECT_FALSE(G::Popup()->IsPopupActive());
}

// A stale response may belong to the chapter that a button showed before.
TEST_F(StoryScreens, ALikeRaisesTheCountOfItsChapterOnly) {
    G::Tutorial().isTutorialEnabled(false);
    Chapter& chapter = *G::Chapter().GetChapter(First);
    G::Chapter().ForceUnlock(&chapter);
    // The rating panel belongs to a chapter that was read and whose reward was taken; the next
    // chapter has neither, and its panel is checked to be hidden at the end.
    chapter.Save().Completed = chapter.Save().ChapterRewardGiven = true;
    Open(PanelMenuType::chapter);
    std::string button = ButtonOf(First), other = ButtonOf(First + 1);
    int likes = std::stoi(game.TextOf(button + "/textLikes"));
    EXPECT_GT(likes, 0) << "others have read it, too";

    game.ClosePopups();  // what home has to say
    game.Tap(button + "/panelRating");
    game.Run(1_s);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home) << "the chapter below is not opened";
    EXPECT_FALSE(game.IsShown("buttonSubmit"));
    // A change of mind: the like has to switch the dislike off, and only then is the rating sent.
    game.Tap("toggleDislike");
    game.Tap("toggleLike");
    EXPECT_FALSE(game.Get<Toggle>("toggleDislike").IsOn());
    game.Tap("buttonSubmit");
    // A second press must not send a second request; the count below rises by one.
    game.Tap("buttonSubmit");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("UIPopupChapterRate"));
    EXPECT_EQ(game.backend.Requests("ChapterRate", "rate").size(), 1u);
    EXPECT_EQ(game.TextOf(button + "/textLikes"), std::to_string(likes + 1));
    EXPECT_FALSE(game.IsShown(other + "/panelRating"));
}

TEST_F(StoryScreens, AChapterThatIsLockedAgainIsOfferedToBeReadAgain) {
    Chapter& chapter = *G::Chapter().GetChapter(First);
    // Completed but not Unlocked: such a chapter opens the popup with the replay button, and
    // reading it again costs one key even when the button is pressed twice.
    chapter.Save().Completed = chapter.Save().ChapterRewardGiven = true;
    G::Player().Save().isLoginShown = true;  // or home would offer an account now
    G::Player().AddCurrencyValue(CurrencyType::Key, 5);
    double keys = G::Player().Key();
    Open(PanelMenuType::chapter);
    game.Tap(ButtonOf(First));
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("UIPopupChapter"));
    game.Tap("buttonReplay");
    game.TapAt(*game.Find("buttonReplay"));
    game.Run(1_s);
    EXPECT_TRUE(chapter.Unlocked());
    EXPECT_EQ(G::Player().Key(), keys - 1);
}

TEST_F(StoryScreens, EpisodesLeadToTheirChaptersAndBack) {
    Open(PanelMenuType::episode);
    game.Tap("Button Episode 1");
    game.Run(0.5_s);
    // Nothing of the first episode has been read yet, so the second shows that it is closed and
    // offers no purchase.
    EXPECT_TRUE(game.IsShown("textLocked"));
    EXPECT_FALSE(game.IsShown("buttonUnlock"));
    game.Tap("Button Episode 0");
    game.Run(0.5_s);
    game.Tap("buttonChapters");
    game.Run(2_s);
    // The last chapter's button has no number, so CountShown misses it and one is added.
    EXPECT_EQ(CountShown("ButtonChapter") + 1, int(G::Episode().GetEpisode(First / 100)->Chapters().size()));
    EXPECT_TRUE(game.IsShown("ButtonChapterBonus")) << "the last one";
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("pageEpisode"));
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("pageMain"));
}

TEST_F(StoryScreens, AChapterOfAnotherEpisodeIsWhereThePlayerStays) {
    constexpr int before = 1010201, last = 1010202;
    G::Tutorial().isTutorialEnabled(false);  // the first press would explain the chapter
    G::Chapter().GetChapter(last)->Save().Unlocked = true;
    G::Episode().GetEpisode(last / 100)->Save().Unlocked = true;
    Open(PanelMenuType::episode);
    game.Tap("Button Episode 1");
    game.Run(0.5_s);
    game.Tap("buttonChapters");
    game.Run(2_s);
    G::Chapter().GetChapter(before)->Save().Completed = true;
    game.Tap(ButtonOf(last));
    // Looked at without a Run: the press itself has to move both chapter and episode, here to
    // 1010202 and 1010202 / 100 = 10102.
    EXPECT_EQ(G::Chapter().CurrentChapter()->ID(), last);
    EXPECT_EQ(G::Episode().CurrentEpisode()->ID(), last / 100) << "the next start would begin elsewhere";
    EXPECT_EQ(G::Chapter().PreviousVisibleChapter(), before);
}

TEST_F(StoryScreens, AllChaptersLeadToTheirGamesOnceTheirStoriesHaveFaded) {
    Open(PanelMenuType::chapter);
    game.Tap("toggleGames");
    EXPECT_TRUE(game.IsShown("ButtonChapter 0")) << "it fades";
    game.Tap("toggleGames");  // refused
    game.Run(1_s);
    EXPECT_FALSE(G::UI()->isStoryMode);
    EXPECT_FALSE(game.IsShown("ButtonChapter 0"));
    size_t chapters = G::Episode().GetEpisode(First / 100)->Chapters().size();
    // These buttons are numbered throughout, the last chapter included, so nothing is added here.
    EXPECT_EQ(CountShown("ButtonMiniGame"), int(chapters));
    game.Tap("ButtonMiniGame 1");  // only the first one is open
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("pageChapter"));
    game.Tap("toggleGames");
    Go(PanelMenuType::main);  // while it changes
    // Coming back after a change that was cut short must show the chapters again, with the toggle
    // still usable.
    Go(PanelMenuType::chapter);
    EXPECT_TRUE(game.IsShown("ButtonChapter 0"));
    game.Tap("toggleGames");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("ButtonMiniGame 1/buttonMiniGameStart"));
    game.Tap("ButtonMiniGame 0/buttonMiniGameStart");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("pageMiniGame"));
}

TEST_F(StoryScreens, TheNextEpisodeCostsNothingWhicheverWayOneGoes) {
    Episode& next = *G::Episode().GetEpisode(10102);
    Open(PanelMenuType::episode);
    for (Chapter* chapter : G::Episode().GetEpisode(10101)->Chapters()) chapter->Save().Completed = true;
    // With both key balances empty, an unlocking that charged keys would fail.
    G::Player().Save().Key = G::Player().Save().FreeKey = 0;
    game.Tap("Button Episode 1");
    game.Run(0.5_s);
    game.Tap("buttonUnlock");
    EXPECT_TRUE(next.Unlocked());

    next.Save().Unlocked = false;
    G::Chapter().GoToChapter(First);
    G::Chapter().GoToChapter(1010201);
    EXPECT_TRUE(next.Unlocked());
}

TEST_F(StoryScreens, AQuizWaitsForWhoeverLeavesItsPage) {
    G::Chapter().GoToChapter(First);
    Open(PanelMenuType::quiz);
    // The page is left in two ways, by refreshing the panel and by the back key. The clock then
    // jumps a minute, longer than the thirty seconds after which an open question has run out in
    // the test of payment, and the question must still be the same.
    for (bool isCovered : {true, false}) {
        game.SetDate("20260105 12:00:00");
        game.Tap("Button Quiz Level 0");
        game.Run(1_s);
        ChapterQuestion* question = G::Question().CurrentQuestion();
        isCovered ? G::UI()->menu->RefreshActivePanel() : game.Key("Escape");
        game.Run(1_s);
        game.SetDate("20260105 12:01:00");
        game.Run(1_s);
        EXPECT_EQ(G::Question().CurrentQuestion(), question) << (isCovered ? "by the inventory" : "back key");
    }
}

TEST_F(StoryScreens, AQuizLetsNobodyHearWhichAnswersAreRight) {
    G::Chapter().GoToChapter(First);
    Open(PanelMenuType::quiz);
    game.Tap("Button Quiz Level 0");
    game.Run(1_s);
    // Indexed by the bool: place 0 holds the sound after a wrong answer, place 1 after a right
    // one. A place stays empty if no clip is set, so silence for both passes as well.
    std::string heard[2];
    for (bool isRight : {false, true}) {
        // Asked for again on each pass, because an answer leads on to another question.
        const auto& answers = G::Question().CurrentQuestion()->Answers;
        auto answer = std::ranges::find(answers, isRight, &ChapterQuestionAnswer::CorrectAnswer);
        game.Tap("Button Quiz Answer " + std::to_string(answer - answers.begin()));
        game.Run(0.5_s);
        if (auto clip = AudioController::SFXSource()->Clip()) heard[isRight] = clip->name;
    }
    EXPECT_EQ(heard[false], heard[true]);
}

TEST_F(StoryScreens, AQuizIsPaidForOnceAndEndsWithItsLastQuestion) {
    G::Chapter().GoToChapter(First);
    G::Player().AddCurrencyValue(CurrencyType::Money, 1000 - G::Player().Money());
    Open(PanelMenuType::quiz);
    int quizzes = CountShown("Button Quiz Level");
    Go(PanelMenuType::quiz);
    EXPECT_EQ(CountShown("Button Quiz Level"), quizzes) << "listed again";

    int shown = 0;
    G::Question().OnQuestionShown += [&] { ++shown; };
    game.Tap("Button Quiz Level 0");
    game.Run(1_s);
    EXPECT_EQ(G::Player().Money(), 900);
    EXPECT_EQ(shown, 1);
    std::string question = game.TextOf("textQuestion");
    game.Tap("Button Quiz Answer 0");
    game.TapAt(*game.Find("Button Quiz Answer 0"));
    EXPECT_EQ(shown, 2) << "the second of two quick taps was not meant for the next question";
    EXPECT_NE(game.TextOf("textQuestion"), question);
    question = game.TextOf("textQuestion");
    // Thirty seconds after the fixed start. The question changes without a tap, which makes it the
    // third one shown.
    game.SetDate("20260105 12:00:30");
    game.Run(1_s);
    EXPECT_NE(game.TextOf("textQuestion"), question) << "the time is out";
    question = game.TextOf("textQuestion");
    // The third question is the last, so further taps must neither show another nor change the
    // text.
    for (int i = 0; i < 3; ++i) game.Tap("Button Quiz Answer 0");
    EXPECT_EQ(shown, 3);
    EXPECT_EQ(game.TextOf("textQuestion"), question) << "the last one stays";
    game.Tap("pageQuiz/buttonClose");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("pageMain"));

    Go(PanelMenuType::quiz);
    double money = G::Player().Money();
    game.Tap("Button Quiz Level 0");
    EXPECT_EQ(shown, 4);
    EXPECT_EQ(G::Player().Money(), money) << "bought already";
}

TEST_F(StoryScreens, AQuestionCanBeAnsweredOutsideTheQuizPage) {
    G::Chapter().GoToChapter(First);
    G::Question().BuyQuiz(*G::Chapter().CurrentChapter()->QuizList.Current, true);
    G::Question().StartQuiz();
    ChapterQuestion& question = *G::Question().CurrentQuestion();
    game.Load("UIPanelChapterQuestion")->GetComponent<UIPanelChapterQuestion>()->Show();
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("textQuestion"), question.Question());
    game.Tap("Button Option 1");
    EXPECT_EQ(question.GetAnswer(), question.Answers[1].get());
    game.Tap("buttonClose");
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
}

// ---- The story menu

TEST_F(StoryScreens, StarsAreSentWhenThePlayerSaysSo) {
    // Marked as done so that this tutorial does not step in between the presses.
    G::Tutorial().GetTutorial(TutorialType::TutorialStory_PreStoryRate)->SetCompleted(true);
    game.LoadScene("SceneStoryMenu");
    game.Run(1_s);
    game.Tap("Button Story 0");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("_textAveRate"));
    // Choosing a star is not yet a rating: no request may go out before the button is pressed.
    game.Tap("star4");
    EXPECT_EQ(game.backend.Requests("StoryRate", "rate").size(), 0u);
    game.Tap("_buttonRateStory");
    game.Run(2_s);
    EXPECT_EQ(game.TextOf("_textAveRate"), "4.00/5");

    game.Key("Escape");
    game.Run(2_s);
    game.Tap("Button Story 1");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("panelRatingGO")) << "nobody can have read it";
    EXPECT_FALSE(game.Get<Button>("_buttonPlayStory").interactable);
    EXPECT_EQ(game.TextOf("textStartTime"), "Opens with the first snow");

    game.Key("Escape");
    game.Run(2_s);
    EXPECT_EQ(CountShown("Button Story"), 2);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupConfirmation")) << "asks whether to quit";
}

TEST_F(StoryScreens, TheTimelineListsEachEntryOnce) {
    game.LoadScene("SceneStoryBackground");
    game.Run(1_s);
    // Stops here if the loading panel does not go away, as the presses below need the page behind
    // it.
    ASSERT_TRUE(game.RunUntil([&] { return !game.Find("loading/panelLoading")->IsActive(); }));
    game.Run(1_s);
    EXPECT_EQ(CountShown("Timeline"), 4);
    game.Tap("_toggleStorySynopsis");
    game.Run(0.2_s);
    game.TapAt(*game.Find("_toggleStoryBackground"));  // refused while the pages change
    game.Run(2_s);
    // The synopsis stays, so the press during the change was dropped and not kept for later; the
    // next one, after the change, does work.
    EXPECT_TRUE(game.IsShown("_textSynopsis"));
    EXPECT_FALSE(game.IsShown("_timelineScrollview"));
    game.Tap("_toggleStoryBackground");
    game.Run(2_s);
    EXPECT_TRUE(game.IsShown("_timelineScrollview"));
}
