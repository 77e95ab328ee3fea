/*
 * Plays chapter one to its end in a running game and checks which pages follow and in what order.
 * OpenChapter takes the game into the dialogue scene; ChapterEnd builds on it, records answers and
 * completes the chapter in its constructor, so that a test only waits for popups and taps through
 * them. The completion page comes first, then new characters and rewards, and the home scene last.
 * The fixtures and the tests act on the same managers behind G::, so a balance or a choice set in
 * one place is seen by the pages later.
 */
#include <gtest/gtest.h>

#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardItem.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/object/Scenes.h"
#include "story/managers/ChapterManager.h"
#include "story/model/ChapterFinds.h"
#include "support/PlayerGame.h"

namespace {

// A chapter in its own scene.
struct OpenChapter : PlayerGame {
    OpenChapter() {
        AcceptAgreement();
        StartAll();
        ShowFloatingMenu();
        chapter = G::Chapter().GetChapter(ChapterManager::ChapterOneID);
        G::Player().Save().Money = G::Player().Save().VivUziv = 1000;
        G::Chapter().ForceUnlock(chapter);
        G::Chapter().ChapterStart(chapter);
        G::UI()->ChangeState(StateMenu::loadDialogue);
        // Loading takes game time, so the button has to be waited for before it can be tapped.
        RunUntil([this] { return IsShown("loadingDialogue/buttonPlay"); });
        Tap("loadingDialogue/buttonPlay");
        Run(5_s);
    }

    // Set in the constructor body above, so it is ready before the constructor of a derived
    // fixture uses it.
    Chapter* chapter = nullptr;
};

// Its last line has just been read.
struct ChapterEnd : OpenChapter {
    explicit ChapterEnd(std::vector<int> answers, bool knowsEverybody = false) {
        // The position in the list is the part and the value is the choice: {1, 2} takes choice 1
        // in the first part and choice 2 in the second. More answers than parts make at() throw.
        for (size_t part = 0; part < answers.size(); ++part) Answer(part, answers[part]);
        // This has to happen before the chapter is completed, since the pages that introduce
        // characters are chosen after that. With knowsEverybody the game skips them and goes
        // straight to the rewards.
        for (Character* character : NewCharacters(*chapter))
            if (knowsEverybody) character->Reset();
        G::Chapter().ChapterComplete();
    }

    void Answer(size_t part, int number) {
        SubChapter* asked = chapter->SubChapters().at(part);
        // The part is made current before its choice is recorded, and each part gets a key of its
        // own ("answer0", "answer1"), so one answer does not replace another.
        chapter->SetCurrentSubChapter(asked);
        G::Chapter().ChooseChoice(*asked->GetChapterChoice(number), "answer" + std::to_string(part), 1);
    }

    // "Inventory-1 x2"; experience keeps its item hidden.
    std::string Rewards(const char* popup) const {
        // Each entry ends in a blank, the last one too, so expected texts must end in one as well.
        // The popup has to exist, since the result of Find is used unchecked.
        std::string shown;
        for (const RewardItem* item : Find(popup)->GetComponentsInChildren<RewardItem>())
            shown += item->reward->Name + " x" + FormatNumber(item->reward->RewardQuantity) + " ";
        return shown;
    }

    bool IsHome() const { return Scenes::Active()->Name() == "SceneHome"; }
};

}  // namespace

// Not by the small menu, and not after a look into the shop either.
TEST(ChapterEnd, LetsNobodyLeaveBeforeItIsComplete) {
    OpenChapter game;
    G::Tutorial().isTutorialEnabled(false);
    auto isShown = [&](const char* button) { return game.RunUntil([&] { return game.IsShown(button); }); };
    // Used for both readings of the chapter. A failed ASSERT in here leaves only the lambda, and
    // the test goes on after it.
    auto end = [&] {
        ASSERT_TRUE(isShown("extraButton")) << "while the chapter is read";
        game.Run(2_s);
        // Opens the small menu before the chapter ends, so that the checks below show both the
        // button and the opened entries disappear.
        game.Tap("extraButton");
        UIDialogue::myInstance()->ShowChapterEnded();
        ASSERT_TRUE(isShown("UIPopupChapterEnded/continueButton"));
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("extraButton"));
        EXPECT_FALSE(game.IsShown("storyBackgroundButton"));
    };
    end();
    game.Tap("UIPopupChapterEnded/timeTravelButton");
    game.Run(1_s);
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Vivuziv);
    ASSERT_TRUE(isShown("goToShopButton"));
    game.Run(1_s);
    game.Tap("goToShopButton");
    ASSERT_TRUE(isShown("panelGameShopNew/closeButton"));
    game.Run(1_s);
    game.Tap("panelGameShopNew/closeButton");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupChapterEnded/continueButton"));
    EXPECT_FALSE(game.IsShown("extraButton"));

    // With time on the item the same button now starts the chapter again, which is why end() can
    // wait for the small menu a second time.
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    game.Tap("UIPopupChapterEnded/timeTravelButton");
    game.Run(1_s);
    end();
    game.Tap("UIPopupChapterEnded/continueButton");
    EXPECT_TRUE(isShown("popupChapterComplete/closeButton"));
}

TEST(ChapterEnd, TellsWhoWasNewAndWhatAnswersBroughtBeforeItLeadsHome) {
    struct Case {
        std::vector<int> answers;
        const char* brought;
        int keys;  // for all signs of the chapter
    };
    const Case cases[] = {{{1, 2}, "Inventory-1 x2 ", 0},
                          {{2, 3}, "Inventory-2 x2 Inventory-4 x3 Booster-hintTorchlight x1 ", 1}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.brought);
        ChapterEnd game(c.answers);
        // Read after the chapter was completed but before the first tap. In the second case a key
        // for the signs is shown later, yet the total still rises by just one, so that key is
        // already contained in this number.
        double keys = G::Player().PlatinumKey();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("popupChapterComplete/closeButton"); }));
        EXPECT_FALSE(game.IsShown("extraButton")) << "who left by it would miss what follows";
        game.Tap("popupChapterComplete/closeButton");
        ASSERT_TRUE(game.Opens("UIPopupUnlockedChar"));
        game.Run(6_s);
        EXPECT_FALSE(game.IsShown("UIPopupChapterMenuSwitch")) << "the levels wait until the player is home";

        std::string brought;
        // Taps through one page per new character. The text is overwritten on each turn, so what
        // remains is the last page, the one expected to list the rewards.
        for (; game.IsShown("UIPopupUnlockedChar/nextBtn"); game.Run(3_s)) {
            brought = game.Rewards("UIPopupUnlockedChar");
            game.Tap("UIPopupUnlockedChar/nextBtn");
        }
        EXPECT_EQ(brought, c.brought);
        EXPECT_EQ(game.IsShown("UIPopupReward"), c.keys > 0);
        if (c.keys > 0) {
            EXPECT_EQ(game.Rewards("UIPopupReward"), "PlatinumKey-1 x1 ");
            EXPECT_FALSE(game.IsHome());
            game.Tap("UIPopupReward/buttonOK");
        }
        EXPECT_TRUE(game.RunUntil([&] { return game.IsHome(); }));
        EXPECT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
        EXPECT_EQ(G::Player().PlatinumKey(), keys + 1) << "the chapter's own, given with the first tap";
    }
}

TEST(ChapterEnd, TellsWhatAnswersBroughtAlsoWhenNobodyWasNew) {
    ChapterEnd game({2, 3}, true);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("popupChapterComplete/closeButton"); }));
    game.Tap("popupChapterComplete/closeButton");
    // With the same answers as the second case above, the rewards that stood on the last character
    // page now get a popup of their own, followed by the one with the key. Both popups have the
    // same name, so the short run after each tap lets the first give way.
    for (const char* page :
         {"Inventory-2 x2 Inventory-4 x3 Booster-hintTorchlight x1 ", "PlatinumKey-1 x1 "}) {
        ASSERT_TRUE(game.Opens("UIPopupReward"));
        EXPECT_EQ(game.Rewards("UIPopupReward"), page);
        game.Tap("UIPopupReward/buttonOK");
        game.Run(0.5_s);
    }
    EXPECT_TRUE(game.RunUntil([&] { return game.IsHome(); }));
}
