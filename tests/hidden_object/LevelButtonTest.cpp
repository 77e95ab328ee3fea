/*
 * Fills a single level button from several saves in turn, compares its star, score and state with
 * them, and then taps it to see the popup of its level open.
 */
#include "core/records/save/UserData.h"
#include "hidden_object/screens/ButtonMiniGameLevelNew.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"

TEST(LevelButton, ShowsWhatWasReachedAndOpensTheLevel) {
    PlayerGame game;
    game.AcceptAgreement();
    game.StartAll();
    game.ShowFloatingMenu();
    G::Tutorial().isTutorialEnabled(false);
    auto save = [](int level) { return G::Data().UserData->GetLevelMenuChallengeSave(1010101, level); };
    save(1)->ChallengeCompleted = true;
    save(2)->Star = "Yellow";
    save(2)->StarRating = 3.25f;
    save(2)->OldHighScore = 1740;
    auto& button = *game.Load("ButtonMiniGameLevelNew")->GetComponent<ButtonMiniGameLevelNew>();
    struct Case {
        int level;
        size_t star;
        float part;
        const char* score;
    };
    // One button after the other, as the ladder's pool gives them out again.
    for (const Case& c : {Case{2, 2, 0.25f, "1740"}, {3, 6, 1, ""}, {1, 6, 1, "0"}}) {
        // The order matters: level 2 leaves a part of a star and a score behind, which must be
        // gone when level 3 is shown.
        button.Init(save(c.level), save(c.level)->GetChallengeDB());
        EXPECT_EQ(button.starIcon->sprite, button.starSprites[c.star]) << c.level;
        // A rating of 3.25 fills a quarter of the star. Both numbers are exact as floats, so they
        // can be compared directly.
        EXPECT_EQ(button.starIcon->fillAmount, c.part) << c.level;
        EXPECT_EQ(button.scorePlayerText->GetText(), c.score) << c.level;
        // Level 1 needs nothing before it and 2 follows a completed level, but 3 waits for 2.
        EXPECT_EQ(button.GetComponent<Button>()->interactable, c.level < 3) << c.level;
    }
    save(1)->ChallengeCompleted = true;
    // The loop has left the button with level 1, so it gets level 2 back before the tap.
    button.Init(save(2), save(2)->GetChallengeDB());
    G::Data().UserData->GetChapterSave(1010101)->Unlocked = true;
    game.Tap("ButtonMiniGameLevelNew");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    EXPECT_EQ(game.TextOf("_UIPopupMiniGame/headerText"), "LEVEL 2");
}
