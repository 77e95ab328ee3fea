/*
 * Moves the player through chapters and their parts. ChapterStart opens a chapter and
 * SubChapterStart its current part; SubChapterComplete then goes to the next part, or to
 * ChapterComplete after the last. Moving on only sets the position and raises OnNextSubChapter.
 * Alongside runs a history of played parts with indexSubChapterHistory as the place in it, which
 * must be kept in step with the current part. A non-empty subChapterFileName marks a side story,
 * which leaves that history alone.
 */
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"
#include "platform/text/ParseNumber.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"

// The player's progress through the chapters.

// ---- Starting

void ChapterManager::ContinueStory() {
    ChooseCurrentChapter();
    ::Chapter* chapter = ActiveChapter();
    SetCurrentChapter(chapter);  // also a locked one: it is the next to be unlocked
    if (chapter)
        ChapterStart(chapter);
    else
        CDebug::LogError("[ChapterManager].No More Chapter...");
}

bool ChapterManager::ChapterStart(int chapterID) {
    // Starting by id ends any side story. The overload that takes a chapter leaves the file name
    // as it is.
    subChapterFileName.clear();
    ::Chapter* chapter = GetChapter(chapterID);
    if (!chapter) CDebug::LogError("[ChapterManager].Chapter ", chapterID, " Not found!!!");
    return chapter && ChapterStart(chapter);
}

bool ChapterManager::ChapterStart(::Chapter* chapter) {
    if (!chapter) {
        CDebug::LogError("[ChapterManager].Chapter NULL !!!");
        return false;
    }
    CDebug::Log("[ChapterManager].StartChapter(", chapter->ID(), ")");
    if (!chapter->Unlocked()) {
        CDebug::LogError("[ChapterManager].Chapter ", chapter->Name(), " still locked!!!");
        return false;
    }
    chapter->Start();
    const SubChapter* part = chapter->CurrentSubChapter();
    const std::vector<int>& history = chapter->ListSubChapterHistory();
    // Finds the place in the history again: with 101, 102, 103 and current part 102 the index
    // becomes 1. A part that is not in it gives 0.
    auto found = std::ranges::find(history, part ? part->ID() : 0);
    indexSubChapterHistory = found == history.end() ? 0 : int(found - history.begin());
    // Its episode may become the current one, with a chapter of its own.
    if (chapter->IsStartOfSubChapter()) OnChapterStarted(chapter);
    SetCurrentChapter(chapter);
    SubChapterStart();
    return true;
}

// The history works like that of a browser: the player can go back through it, and playing something else
// there truncates the rest.
void ChapterManager::SubChapterStart() {
    ::Chapter* chapter = CurrentChapter();
    SubChapter* part = chapter ? chapter->CurrentSubChapter() : nullptr;
    if (!part) return CDebug::LogError("[ChapterManager].Subchapter is null, cannot start!");
    if (!part->Unlocked()) part->Unlock();
    part->Start();
    if (!subChapterFileName.empty()) return;  // side stories are no part of it

    std::vector<int>& history = chapter->Save().ListSubChapterHistory;
    size_t index = size_t(indexSubChapterHistory);
    // With history 101, 102, 103 and index 1, playing 105 cuts it to 101, and the next line makes
    // it 101, 105. Playing 102 again changes nothing.
    if (index < history.size() && history[index] != part->ID()) history.resize(index);
    // A part is listed once at most, so one that is already there is not added a second time.
    if (std::ranges::find(history, part->ID()) == history.end()) history.push_back(part->ID());
}

// ---- Going on

void ChapterManager::SubChapterComplete() {
    ::Chapter* chapter = CurrentChapter();
    SubChapter* part = chapter ? chapter->CurrentSubChapter() : nullptr;
    if (!part) return;
    CDebug::Log("[ChapterManager].CompleteChapter[", chapter->ID(), ",", part->ID(), ",",
                chapter->IsEndOfSubChapter(), "](", *chapter, ")");
    // Without this, a part could be completed in a chapter that was never begun.
    if (!chapter->Started()) return;
    part->Complete();
    // Points behind the part just completed, where SubChapterStart will add or compare the next
    // one.
    if (subChapterFileName.empty()) ++indexSubChapterHistory;
    if (chapter->IsEndOfSubChapter()) return ChapterComplete();
    CDebug::Log("[ChapterManager].CompleteChapter.CurrentChapter.Sub = ", part->ID());
    MoveNext();
}

void ChapterManager::MoveNext() {
    CDebug::Log("[ChapterManager].ChapterManager.MoveNext");
    ::Chapter* chapter = CurrentChapter();
    if (!chapter) return CDebug::LogError("[ChapterManager].No current chapter");
    chapter->MoveNext();
    OnNextSubChapter(chapter->CurrentSubChapter());
}

// Uses the current chapter without a check, so callers must have made sure that there is one.
void ChapterManager::PlayNow(SubChapter* subChapter) {
    CurrentChapter()->SetCurrentSubChapter(subChapter);
    OnNextSubChapter(subChapter);
}

// The number comes from dialogues.
void ChapterManager::SubChapterCompleteAndGoTo(int subChapterNumber) {
    ::Chapter* chapter = CurrentChapter();
    // Ids are the chapter's id times 100 plus the number: chapter 12 and number 5 give 1205. A
    // number of 100 would give 1300, which falls into the range of chapter 13.
    bool isNumber = subChapterNumber >= 0 && subChapterNumber <= 99;
    SubChapter* target =
        chapter && isNumber ? GetSubChapter(chapter->ID() * 100 + subChapterNumber) : nullptr;
    if (!target)
        return CDebug::LogError("[ChapterManager].No sub-chapter ", subChapterNumber, " in chapter ",
                                chapter ? chapter->ID() : 0);
    if (SubChapter* present = chapter->CurrentSubChapter()) present->Complete();
    ++indexSubChapterHistory;
    PlayNow(target);
}

void ChapterManager::GotoSubChapter(int subChapterID) {
    SubChapter* target = GetSubChapter(subChapterID);
    ::Chapter* chapter = target ? GetChapter(target->ChapterID()) : nullptr;
    if (!chapter) return;
    subChapterFileName.clear();  // a side story would be played instead
    SetCurrentChapter(chapter);
    // ChapterStart reads the current part to find its place in the history and to start it, so the
    // target has to be set before.
    chapter->SetCurrentSubChapter(target);
    // ChapterStart refuses a locked chapter, and a jump is meant to work for those as well.
    chapter->Save().Unlocked = true;
    ChapterStart(chapter);
    if (G::UI()->currentStateMenu != StateMenu::playDialogue)
        return G::UI()->ChangeState(StateMenu::loadDialogue);
    UIDialogue* stage = UIDialogue::myInstance();
    if (!stage) return OnNextSubChapter(target);
    KD::EndDialogue();
    stage->HideAllCharacters();
    // While a dialogue is on screen, the new part is announced only from this callback, after the
    // old scene has been cleared.
    stage->HideBackground({stage, [this, target] { OnNextSubChapter(target); }}, 1.5_s);
}

void ChapterManager::SubChapterHistoryNext() {
    StepInHistory(1);
}

void ChapterManager::SubChapterHistoryPrev() {
    StepInHistory(-1);
}

void ChapterManager::StepInHistory(int step) {
    const ::Chapter* chapter = CurrentChapter();
    if (!chapter) return;
    int index = indexSubChapterHistory + step;
    // Null also for one that the story no longer has.
    SubChapter* part = GetSubChapter(ListUtil::SafeGet(chapter->ListSubChapterHistory(), index));
    if (!part) return;
    // Stored only once the part has been found, so a step beyond either end leaves the place as it
    // was.
    indexSubChapterHistory = index;
    PlayNow(part);
}

// ---- The end of a chapter

void ChapterManager::ChapterComplete() {
    if (::Chapter* chapter = CurrentChapter()) {
        chapter->Complete();
        RaiseCompleted(*chapter);
    } else {
        CDebug::LogError("[ChapterManager].No current chapter");
    }
}

// A listener may make another chapter the current one.
void ChapterManager::RaiseCompleted(::Chapter& chapter) {
    G::Inventory().CheckAllChapterInventories();  // its last icons have just been given
    OnChapterCompleted(&chapter);
    CDebug::LogNotice("[ChapterManager].STATISTIC : ", chapter.GenerateStatistic());
    OnFetchReward(&chapter);
    // Comes last, so that what the listeners and rewards have changed by then is saved too.
    G::Data().SaveToCloud();
}

// Completes a chapter without playing it, unlocking it by force if need be, and then raises the
// same events as a chapter that was played to its end.
void ChapterManager::FinishChapter(int chapterID) {
    ::Chapter* chapter = GetChapter(chapterID);
    if (!chapter) return CDebug::LogError("[ChapterManager].Chapter '", chapterID, "' not found !!!");
    if (!chapter->Unlocked()) UnlockChapter(chapter, CurrencyType::None, true);
    // One without parts is completed once it is unlocked.
    if (chapter->FirstSubChapter || !chapter->Completed()) chapter->Complete();
    RaiseCompleted(*chapter);
}

// ---- Other chapters

bool ChapterManager::GoToChapter(int chapterID, bool isChapterNumber) {
    if (chapterID <= 0) return false;
    if (isChapterNumber) {
        // Chapter numbers are stored as text with at least two digits, so 7 is looked up as 07. If
        // no row matches, the id becomes 0.
        std::string number = Format("{0:00}", chapterID);
        auto row = FindRow(G::GameDB().DB->Chapters, &ChapterDB::ChapterNumber, number);
        chapterID = row ? row->Id : 0;
    }
    ::Chapter* chapter = GetChapter(chapterID);
    if (!chapter) return false;
    const ::Chapter* present = CurrentChapter();
    // Within the same episode only the chapter changes. Otherwise the episode is made current
    // first, and unlocked by force if it is still locked.
    if (!present || present->EpisodeID() != chapter->EpisodeID()) {
        ::Episode* episode = chapter->GetEpisode();
        G::Episode().SetCurrentEpisode(episode);
        if (episode && !episode->Unlocked()) G::Episode().ForceUnlock(episode);
        G::UI()->currentEpisodeID = chapter->EpisodeID();
    }
    // After the episode, since changing that may bring a current chapter of its own.
    SetCurrentChapter(chapter);
    return true;
}

bool ChapterManager::GoToNeighbour(bool useChapterNumber, int step) {
    const ::Chapter* chapter = CurrentChapter();
    if (!chapter) return false;
    if (!useChapterNumber) return GoToChapter(chapter->ID() + step);
    // The number is text: 07 is parsed to 7, and a step of 1 then looks for 8. One that cannot be
    // parsed gives false, as does a step down to 0, which GoToChapter rejects.
    std::optional<int> number = ParseInt(chapter->ChapterNumber());
    return number && GoToChapter(*number + step, true);
}

bool ChapterManager::GoToNextChapter(bool useChapterNumber) {
    return GoToNeighbour(useChapterNumber, 1);
}

bool ChapterManager::GoToPrevChapter(bool useChapterNumber) {
    return GoToNeighbour(useChapterNumber, -1);
}
