#include "story/screens/WayOn.h"

#include <algorithm>

#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/ChapterOffer.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"

// ---- What there is to read

static bool CanBeRead(const Chapter& chapter) {
    return chapter.Unlocked() || CanUnlock(chapter);
}

// In the order in which the story tells them. The prologue is read before all others, or left on purpose.
static Chapter* FindUnread() {
    const Episode* current = G::Episode().CurrentEpisode();
    for (const auto& chapter : G::Chapter().Chapters) {
        const Episode* episode = chapter->GetEpisode();
        bool isInStory = current && episode && episode->StoryID() == current->StoryID();
        bool isThere = isInStory && episode->IsAvailable() && chapter->IsAvailable() && chapter->IsVisible();
        if (isThere && !chapter->Completed() && chapter->ID() != ChapterManager::PrologueID)
            return chapter.get();
    }
    return nullptr;
}

// ---- What there is to play

static bool CanOpenLevels(const Chapter& chapter) {
    return chapter.IsHOAvailable() && (chapter.Save().HOUnlocked || G::Player().PlatinumKey() >= 1);
}

static bool HasLevelsLeft(const Chapter& chapter) {
    if (!CanOpenLevels(chapter) || !(chapter.Completed() || chapter.Save().HOUnlocked)) return false;
    auto latest = G::Data().UserData->GetLatestLevel(chapter.ID());
    auto row = latest->GetChallengeDB();
    bool isLoopOpen = chapter.HOLoopsUnlocked() || G::Player().PlatinumKey() >= 1;
    return row && !latest->ChallengeCompleted && (!row->IsLooping || isLoopOpen);
}

// Those of the present chapter, or the newest ones.
static Chapter* FindLevels(Chapter* present) {
    if (HasLevelsLeft(*present)) return present;
    const auto& chapters = G::Chapter().Chapters;
    auto found = std::find_if(chapters.rbegin(), chapters.rend(),
                              [](const auto& chapter) { return HasLevelsLeft(*chapter); });
    return found == chapters.rend() ? nullptr : found->get();
}

// ---- The way

WayOn WayOn::Find() {
    Chapter* present = G::Chapter().CurrentChapter();
    if (!present || present->Started()) return In(present);
    Chapter* prologue = G::Chapter().GetChapter(ChapterManager::PrologueID);
    if (prologue && prologue->Started() && !prologue->Completed()) return {prologue};
    if (present->Unlocked() && !present->Completed()) return In(present);

    Chapter* unread = FindUnread();
    WayOn story = {unread ? unread : present, true, unread && unread != present};
    if (unread && CanBeRead(*unread)) return story;
    Chapter* played = FindLevels(present);
    return played ? WayOn{played, false} : story;
}

WayOn WayOn::In(Chapter* chapter) {
    if (!chapter || !CanOpenLevels(*chapter)) return {chapter};
    return {chapter, chapter->IsAvailable() && chapter->IsStoryModeSelected()};
}

const char* WayOn::Name() const {
    if (!isStory) return "UIPopupMiniGame_Play";
    if (isNewChapter) return "UIPanelMainMenu_ButtonNextChapter";
    bool isNew = !chapter || !chapter->Completed() || chapter->Started();
    return isNew ? "UIPanelMainMenu_ButtonPlay" : "UIPopupChapter_ReplayButton";
}

void WayOn::Follow() const {
    if (!chapter) return;
    if (chapter->ID() == ChapterManager::PrologueID) {  // which has no page
        G::Chapter().ChapterStart(chapter->ID());
        return G::UI()->ChangeState(StateMenu::loadDialogue);
    }
    if (chapter != G::Chapter().CurrentChapter()) G::Chapter().GoToChapter(chapter->ID());
    G::Popup()->ShowPopupChapterMenuSwitch(isStory, nullptr);
}
