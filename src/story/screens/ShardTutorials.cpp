#include "story/screens/ShardTutorials.h"

#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;

void PlayShardAfterWarning(const Action& play) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Completed()) return play();
    auto step = std::make_shared<TutorialData>(Tutorial_MainMenu_PlayShardNotification);
    step->IsShowCheckbox_ShowThisAgain = true;
    step->CallbackExit = play;
    G::Popup()->ShowTutorialWithData(step);
}

void ExplainShards(Seconds delay) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->IsAvailable()) return;
    auto step = std::make_shared<TutorialData>(Tutorial_Popup_Collect_Shard);
    step->timeDelay = delay;
    G::Popup()->ShowTutorialWithData(step);
}
