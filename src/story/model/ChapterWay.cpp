/*
 * Keeps the parts of a chapter as a chain of Prev and Next links, with FirstSubChapter as its head
 * and currentSubChapter as the position in it. AddSubChapter grows the chain and ClearSubChapters
 * takes it apart for a new build. The Move methods change the position through
 * SetCurrentSubChapter, which also saves the ID, and AvailableSubChapter looks for the next part
 * to play. The chapter does not delete the parts, it just links them.
 */
#include "core/util/ListUtil.h"
#include "story/managers/ChapterManager.h"

// The sub-chapters of a chapter, and the one where the player is.

// ---- Building it

void Chapter::AddSubChapter(SubChapter* subChapter) {
    if (!subChapter) return;
    if (subChapter->Type() == SubChapterType::Bonus) {
        BonusSubChapters.push_back(subChapter);
        if (!subChapter->Save().Unlocked) return;  // travelling in time opens it only meanwhile
    }
    if (subChapter->Type() == SubChapterType::Shard) ShardSubChapters.push_back(subChapter);

    // The first part becomes the position, and later ones are linked to it through AddNode without
    // moving it.
    if (currentSubChapter)
        currentSubChapter->AddNode(*subChapter);
    else
        currentSubChapter = subChapter;
    FirstSubChapter = currentSubChapter->GetFirstSubChapter();
    if (CDebug::IsUsingDebugLog())
        Log("Chapter[", ID(), "].AddSubChapter(", *currentSubChapter,
            ") = ", currentSubChapter->GetStringNodes());
}

// Skips the completed parts from the head on. If none is left, which includes an empty chapter, it
// returns false after going back to the saved part.
bool Chapter::AvailableSubChapter() {
    currentSubChapter = FirstSubChapter;
    while (currentSubChapter && currentSubChapter->Completed()) currentSubChapter = currentSubChapter->Next;
    if (currentSubChapter) return true;
    MoveToLastSubChapter();
    return false;
}

void Chapter::ClearSubChapters() {
    // SubChapters() returns a list of its own, so the links can be cut while looping. Links that
    // stayed would carry over into the next build and mislead the checks for the start and the
    // end.
    for (SubChapter* subChapter : SubChapters()) subChapter->Prev = subChapter->Next = nullptr;
    FirstSubChapter = currentSubChapter = nullptr;
    BonusSubChapters.clear();
    ShardSubChapters.clear();
}

std::vector<SubChapter*> Chapter::SubChapters() const {
    std::vector<SubChapter*> linked;
    for (SubChapter* each = FirstSubChapter; each; each = each->Next) linked.push_back(each);
    return linked;
}

// Includes locked bonus parts, which AddSubChapter leaves out of the chain.
std::vector<SubChapter*> Chapter::AllSubChapters() const {
    return ListUtil::FindAll(G::Chapter().SubChapters, &SubChapter::ChapterID, ID());
}

std::vector<std::string> Chapter::DialogueFiles() const {
    return ListUtil::ToArray(SubChapters(), [](const SubChapter* part) { return part->DialogueFile(); });
}

// ---- Where the player is

SubChapter* Chapter::CurrentSubChapter() const {
    // While a file name is set, the part comes from the manager, so it may differ from
    // currentSubChapter.
    return G::Chapter().subChapterFileName.empty() ? currentSubChapter : G::Chapter().FindPlayedFile();
}

void Chapter::SetCurrentSubChapter(SubChapter* subChapter) {
    currentSubChapter = subChapter;
    if (subChapter) save->LastSubChapterId = subChapter->ID();
}

// At the last part nothing changes and nothing is saved. The step starts from CurrentSubChapter(),
// so it also moves on from a dialogue played by its file name.
void Chapter::MoveNext() {
    SubChapter* current = CurrentSubChapter();
    if (current && current->Next) SetCurrentSubChapter(current->Next);
}

void Chapter::MovePrevious() {
    SubChapter* current = CurrentSubChapter();
    if (current && current->Prev) SetCurrentSubChapter(current->Prev);
}

void Chapter::MoveFirst() {
    SetCurrentSubChapter(FirstSubChapter);
}

void Chapter::MoveToLastSubChapter() {
    for (SubChapter* subChapter : SubChapters())
        if (subChapter->ID() == LastSubChapterID()) return SetCurrentSubChapter(subChapter);
    // Reached when the saved ID is not in the chain: a present position is kept, and a null one
    // goes to the first part.
    if (!currentSubChapter) MoveFirst();
}

// A dialogue that is played by the name of its file does not count here.
bool Chapter::IsStartOfSubChapter() const {
    return currentSubChapter && !currentSubChapter->Prev && !currentSubChapter->Started();
}

bool Chapter::IsEndOfSubChapter() const {
    // The check for the end comes first because it also guards against a null position.
    return IsEndOfSubChapterForChapterEnded() && currentSubChapter->Completed();
}

bool Chapter::IsEndOfSubChapterForChapterEnded() const {
    return currentSubChapter && !currentSubChapter->Next;
}
