/*
 * Works out where a player who wants to go on should be led, and takes them there. Find makes the
 * choice from the present chapter, the one begun, the next unread one and the levels that bring
 * its key. TurnBack and TurnToLevels move the present chapter according to that choice, while
 * Name, Remark and Follow turn a finished way into a label, a hint and an action. Chapters, saves
 * and keys are read anew at each call, so a way holds only until they change.
 */
#include "story/screens/WayOn.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "characters/inventory/UIPanelInventory.h"
#include "core/records/Ladder.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/ChapterOffer.h"

// ---- What there is to read

// Of the present story, in the order in which it is told.
static std::vector<Chapter*> ToldChapters() {
    std::vector<Chapter*> told;
    const Episode* current = G::Episode().CurrentEpisode();
    for (const auto& chapter : G::Chapter().Chapters) {
        const Episode* episode = chapter->GetEpisode();
        // Without a current episode no chapter counts as part of the story, and the list stays
        // empty.
        bool isInStory = current && episode && episode->StoryID() == current->StoryID();
        if (isInStory && episode->IsAvailable() && chapter->IsAvailable() && chapter->IsVisible())
            told.push_back(chapter.get());
    }
    return told;
}

// Reading again leads nowhere new.
static bool IsBegun(const Chapter& chapter) {
    // An unlocked chapter counts as begun even if the player has not started it.
    return !chapter.Completed() && (chapter.Started() || chapter.Unlocked());
}

// The prologue is read before all others, or left on purpose.
static bool IsDone(const Chapter* chapter) {
    return chapter->Completed() || chapter->ID() == ChapterManager::PrologueID;
}

// Since unlocked chapters count as begun, this leaves the available ones that still have to be
// opened. The prologue is never closed.
static bool IsClosed(const Chapter& chapter) {
    return chapter.IsAvailable() && !IsDone(&chapter) && !IsBegun(chapter);
}

static Chapter* FindFurthest() {
    std::vector<Chapter*> told = ToldChapters();
    // The search runs from the end: with 1 begun, 2 completed and 3 closed it gives 2. FindBegun
    // then returns nothing, because 2 is completed.
    auto last = std::find_if(told.rbegin(), told.rend(), [](const Chapter* chapter) {
        return chapter->Completed() || IsBegun(*chapter);
    });
    return last == told.rend() ? nullptr : *last;
}

// The present one, or else the furthest. Who has read a later one to its end left it on purpose.
static Chapter* FindBegun(Chapter* present) {
    Chapter* last = IsBegun(*present) ? present : FindFurthest();
    return last && !last->Completed() ? last : nullptr;
}

static bool CanRead(const Chapter& chapter) {
    return chapter.Unlocked() || CanUnlock(chapter);
}

static bool IsBonus(const Chapter& chapter) {
    return chapter.Type() == ChapterType::Bonus;
}

// Only a bonus chapter lets the story go on without it, and waits until nothing else is left.
static Chapter* FindUnread() {
    std::vector<Chapter*> unread = ToldChapters();
    std::erase_if(unread, IsDone);
    // If bonus B cannot be read and chapter 4 comes after it, B is skipped and 4 is returned, even
    // when 4 is closed too. If B alone is left, nothing matches and front() returns it.
    auto next = std::ranges::find_if(
        unread, [](const Chapter* chapter) { return CanRead(*chapter) || !IsBonus(*chapter); });
    if (next != unread.end()) return *next;
    return unread.empty() ? nullptr : unread.front();
}

bool WayOn::IsAllRead() {
    // This is also true when there is no chapter to tell, as all_of is on an empty range.
    return std::ranges::all_of(ToldChapters(), IsDone);
}

bool WayOn::LeadsToNextStory() const {
    return isStory && !closed && chapter != G::Chapter().CurrentChapter();
}

// ---- What there is to play

// A key is not spent on them before the chapter is read.
static bool CanPlayLevels(const Chapter& chapter) {
    bool canUnlock = chapter.Completed() && G::Player().PlatinumKey() >= 1;
    return chapter.IsHOAvailable() && (chapter.Save().HOUnlocked || canUnlock);
}

static bool HasLevelsLeft(const Chapter& chapter) {
    if (!CanPlayLevels(chapter)) return false;
    auto latest = G::Data().UserData->GetLatestLevel(chapter.ID());
    auto row = latest->GetChallengeDB();
    bool isLoopOpen = chapter.HOLoopsUnlocked() || G::Player().PlatinumKey() >= 1;
    // Only the latest level decides: it needs a row, must not be won yet and, if it loops, needs
    // open loops or a platinum key in hand.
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

// The next level whose chest gives that, from where the player stands, or one whose chest was not opened.
// 0: none.
static int NextLevelWith(RewardType reward, int chapterId) {
    // Levels already won whose chest is unopened go first, since their reward takes no more
    // winning.
    for (const auto& won : G::Data().UserData->LevelMenuChallengeSaves) {
        if (won->ChapterId != chapterId || !won->ChallengeCompleted || won->IsChallengeChestRewardGiven)
            continue;
        auto row = won->GetChallengeDB();
        if (row && HoldsInChest(*row, reward)) return won->Level;
    }
    auto latest = G::Data().UserData->GetLatestLevel(chapterId);
    auto row = latest->GetChallengeDB();
    // Bounds the search where rows loop and no chest holds the reward. If there were 20 regular
    // and 10 loop levels, a player at level 5 would be searched up to 30, one at 25 up to 35.
    int last = std::max(latest->Level, RegularLevels(chapterId)) + LoopLevels;
    for (int level = latest->Level; row && level <= last; row = row->GetLevelMenuChallenge(++level))
        if (HoldsInChest(*row, reward)) return level;
    return 0;
}

// Any currency other than the platinum key is treated as the plain key.
static RewardType KeyTo(const Chapter& closed) {
    bool isPlatinum = UnlockCurrency(closed) == CurrencyType::PlatinumKey;
    return isPlatinum ? RewardType::PlatinumKey : RewardType::Key;
}

static int LevelIn(const Chapter& chapter) {
    return G::Data().UserData->GetLatestLevel(chapter.ID())->Level;
}

// Where fewest levels are to be won for one, rather than behind another price.
static Chapter* FindNearest(RewardType key) {
    auto effort = [key](const Chapter& chapter) {
        // Pairs compare their first part first and false sorts before true, so unlocked levels at
        // distance 7 beat locked ones at distance 2. An unopened chest at level 3 with the player
        // at 8 gives -5 and goes ahead of both.
        return std::pair(!chapter.Save().HOUnlocked, NextLevelWith(key, chapter.ID()) - LevelIn(chapter));
    };
    Chapter* nearest = nullptr;
    for (const auto& chapter : G::Chapter().Chapters) {
        // A result of 0 means no such level and is filtered out here, or effort would take it for
        // a very short distance.
        bool hasKey = HasLevelsLeft(*chapter) && NextLevelWith(key, chapter->ID());
        if (hasKey && (!nearest || effort(*chapter) < effort(*nearest))) nearest = chapter.get();
    }
    return nearest;
}

// Levels that the story has passed: where the player has come furthest, or else the nearest.
static Chapter* FindLevelsBefore(const Chapter& present) {
    Chapter* furthest = nullptr;
    for (Chapter* chapter : ToldChapters()) {
        // Chapters from the present one on are left out. If the present one is not in the list,
        // all of it is searched.
        if (chapter == &present) break;
        bool hasLevels = HasLevelsLeft(*chapter);
        // On a tie the later chapter wins: levels 4, 6 and 6 give the third.
        if (hasLevels && (!furthest || LevelIn(*chapter) >= LevelIn(*furthest))) furthest = chapter;
    }
    return furthest;
}

// ---- The way

static bool IsKeyInIcons(const Chapter& closed) {
    // Keys in hand and keys in icons count together: with a price of 3, one in hand and two in
    // icons are enough.
    return KeyTo(closed) == RewardType::PlatinumKey &&
           G::Player().PlatinumKey() + G::Inventory().KeysInIcons() >=
               closed.GetUnlockPrice(CurrencyType::PlatinumKey);
}

static WayOn FindWayInto(Chapter* closed) {
    WayOn way{.chapter = closed, .closed = closed};
    // The way starts out as one to the closed chapter itself. Levels take its place only if it
    // cannot be unlocked yet, the icons do not cover the price and some level holds the key;
    // closed then still tells what the key is for.
    if (CanUnlock(*closed)) return way;
    way.isKeyInIcons = IsKeyInIcons(*closed);
    Chapter* played = way.isKeyInIcons ? nullptr : FindNearest(KeyTo(*closed));
    return played ? WayOn{played, false, false, closed} : way;
}

void WayOn::TurnBack() {
    Chapter* present = G::Chapter().CurrentChapter();
    if (!present) return;
    WayOn way = Find();
    // A completed chapter that is started again is being reread, and the player is left there.
    bool isReadAgain = present->Completed() && present->Started();
    Chapter* last = nullptr;
    // This holds both when the way shows the present chapter's price and when it leads to levels
    // for its key.
    if (way.closed == present)
        last = FindBegun(present);
    else if (way.isStory && present->Completed() && !isReadAgain)
        last = FindFurthest();
    if (last && last != present) G::Chapter().GoToChapter(last->ID());
}

WayOn WayOn::Find() {
    Chapter* present = G::Chapter().CurrentChapter();
    if (!present) return {};
    Chapter* unread = FindUnread();
    bool canRead = unread && CanRead(*unread);
    Chapter* begun = FindBegun(present);
    // What was begun goes before the next chapter, but not before one that the player looks at.
    if (IsClosed(*present) && !(begun && canRead && unread == present)) return FindWayInto(present);
    if (begun) return {begun};
    // FindBegun gives nothing when a later chapter is completed, so an earlier one already begun
    // can still arrive here. It is not called new.
    if (canRead) return {unread, true, unread != present && !IsBegun(*unread)};
    if (unread && IsKeyInIcons(*unread)) return FindWayInto(unread);
    // Levels that hold the missing key go before all others; the present or newest ones serve only
    // if there are none.
    Chapter* played = unread ? FindNearest(KeyTo(*unread)) : nullptr;
    if (!played) played = FindLevels(present);
    if (played) return {played, false};
    return unread ? WayOn{unread, true, true, unread} : WayOn{present};  // where its price stands
}

WayOn WayOn::In(Chapter* chapter) {
    // With no levels left, or no chapter at all, the way keeps its default and points to the
    // story.
    if (!chapter || !HasLevelsLeft(*chapter)) return {chapter};
    return {chapter, chapter->IsAvailable() && (IsBegun(*chapter) || chapter->IsStoryModeSelected())};
}

Chapter* WayOn::FindLevelsBeside() const {
    Chapter* present = G::Chapter().CurrentChapter();
    if (!isStory || !present) return chapter;
    Chapter* before = FindLevelsBefore(*present);
    // If a chapter had 20 regular levels, a player at level 20 would still be playing it, and one
    // at 21 would not.
    bool isPlayingBefore = before && LevelIn(*before) <= RegularLevels(before->ID());
    if (CanPlayLevels(*present) && (present->Save().HOUnlocked || !isPlayingBefore)) return present;
    // A closed chapter still at level 1 has no progress to show. With no earlier levels either,
    // the result is null.
    bool isNew = IsClosed(*present) && LevelIn(*present) == 1;
    return before || !present->IsHOAvailable() || isNew ? before : present;
}

void WayOn::TurnToLevels() {
    if (const Chapter* played = Find().FindLevelsBeside()) G::Chapter().GoToChapter(played->ID());
}

const char* WayOn::Name() const {
    // Tested before closed, because Find can set both when it leads to the price of the next
    // chapter.
    if (isNewChapter)
        return IsBonus(*chapter) ? "UIPopupStory_BonusChapter" : "UIPanelMainMenu_ButtonNextChapter";
    if (closed) return isStory && !isKeyInIcons ? "UIPopupStory_Unlock" : "UIPanelMainMenu_ButtonToKey";
    if (!isStory) return "UIPanelMainMenu_ButtonLevels";
    bool isNew = !chapter || !chapter->Completed() || chapter->Started();
    return isNew ? "UIPanelMainMenu_ButtonPlay" : "UIPopupChapter_ReplayButton";
}

static LocalizedString Say(const std::string& entry, Variants numbers = {}) {
    return {"String-UI-Main", entry, std::move(numbers)};
}

static LocalizedString SayPrice(const Chapter& closed) {
    CurrencyType currency = UnlockCurrency(closed);
    if (currency != CurrencyType::Key && currency != CurrencyType::PlatinumKey) return {};
    int price = int(closed.GetUnlockPrice(currency));
    // The entry is put together from the enumerator's name and the number: a price of 1 ends in
    // "Key", a price of 3 in "Keys". Renaming the enumerator changes which entry is looked up.
    return Say("UIPanelMainMenu_OpensWith" + EnumName(currency) + (price == 1 ? "" : "s"), {price});
}

static LocalizedString SayWhereKeyIs(const Chapter& played, RewardType key) {
    int level = NextLevelWith(key, played.ID());
    if (!level) return {};
    return Say("UIPanelMainMenu_Next" + EnumName(key), {G::UI()->GetChapterNumber(played), level});
}

LocalizedString WayOn::Remark() const {
    if (!chapter) return {};
    if (isKeyInIcons) return Say("UIPanelMainMenu_KeyInIcons");
    if (closed && !isStory) return SayWhereKeyIs(*chapter, KeyTo(*closed));
    if (IsClosed(*chapter)) return SayPrice(*chapter);
    if (IsAllRead()) return Say("UIPanelMainMenu_AllIsRead");
    // Find can lead to levels without setting closed, so the unread chapter is looked up again to
    // name the key they bring.
    const Chapter* unread = isStory ? nullptr : FindUnread();
    return unread ? SayWhereKeyIs(*chapter, KeyTo(*unread)) : LocalizedString();
}

void WayOn::Follow() const {
    if (!chapter) return;
    if (chapter->ID() == ChapterManager::PrologueID) {  // which has no page
        G::Chapter().ChapterStart(chapter->ID());
        return G::UI()->ChangeState(StateMenu::loadDialogue);
    }
    if (isKeyInIcons) return G::StatusBar()->panelInventory->OpenInventoryTo(PanelInventoryType::PlatinumKey);
    // The chapter must be current before the popup opens, as the popup is told only whether to
    // show story or levels.
    if (chapter != G::Chapter().CurrentChapter()) G::Chapter().GoToChapter(chapter->ID());
    G::Popup()->ShowPopupChapterMenuSwitch(isStory, nullptr);
}
