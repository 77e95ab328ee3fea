/*
 * Decides when the shard tutorials come up. The warning before playing uses its own displayed flag
 * as memory, so taps alternate between warning and playing as long as the current chapter is not
 * completed.
 */
#include "story/screens/ShardTutorials.h"

#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;

void PlayShardAfterWarning(const Action& play) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    Tutorial* warning = G::Tutorial().GetTutorial(Tutorial_MainMenu_PlayShardNotification);
    bool mayWarn = G::Tutorial().isTutorialEnabled() && warning && warning->IsAvailable();
    // With no current chapter, a completed one, or the tutorial disabled or unavailable, the shard
    // plays at once.
    if (!chapter || chapter->Completed() || !mayWarn) return play();
    if (warning->isDisplayed()) {  // it will come again, but between two warnings the shard plays
        warning->Reset();
        return play();
    }
    // `play` is not handed to the tutorial, so closing it starts nothing. The player has to tap
    // again.
    auto step = std::make_shared<TutorialData>(Tutorial_MainMenu_PlayShardNotification);
    step->IsShowCheckbox_ShowThisAgain = true;
    G::Popup()->ShowTutorialWithData(step);
}

void ExplainShards(Seconds delay) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->IsAvailable()) return;
    auto step = std::make_shared<TutorialData>(Tutorial_Popup_Collect_Shard);
    step->timeDelay = delay;
    G::Popup()->ShowTutorialWithData(step);
}
