/*
 * Links the sub-chapters of a chapter into a chain through Prev and Next and moves a current
 * position along it. AddSubChapter builds the chain, and the other methods walk it from
 * FirstSubChapter. The position lives in currentSubChapter, while the save keeps the ID of the
 * last one set, from which MoveToLastSubChapter can restore it. A dialogue played by its file name
 * takes precedence over the position in CurrentSubChapter.
 */
#include "core/util/ListUtil.h"
#include "story/managers/ChapterManager.h"

// The sub-chapters of a chapter, and the one where the player is.

// ---- Building it

void Chapter::AddSubChapter(SubChapter* subChapter) {
    if (!subChapter) return;
    // A bonus part is listed even while it is locked, so that Chapter::Reset can reach it, but it
    // joins the chain only when unlocked.
    if (subChapter->Type() == SubChapterType::Bonus) {
        BonusSubChapters.push_back(subChapter);
        if (!subChapter->Save().Unlocked) return;  // travelling in time opens it only meanwhile
    }
    if (subChapter->Type() == SubChapterType::Shard) ShardSubChapters.push_back(subChapter);

    if (currentSubChapter)
        currentSubChapter->AddNode(*subChapter);
    else
        currentSubChapter = subChapter;
    // The head is looked up again after each addition, because AddNode decides where the new part
    // goes.
    FirstSubChapter = currentSubChapter->GetFirstSubChapter();
    if (CDebug::IsUsingDebugLog())
        Log("Chapter[", ID(), "].AddSubChapter(", *currentSubChapter,
            ") = ", currentSubChapter->GetStringNodes());
}

// Moves to the first part that is not completed and tells whether there is one. With parts 1, 2
// and 3, of which 1 and 2 are completed, it stops at 3 and returns true. The save is not written
// on this path.
bool Chapter::AvailableSubChapter() {
    Log("Chapter[", ID(), "].CurrentSubChapter : ", Ref<SubChapter>(currentSubChapter));
    currentSubChapter = FirstSubChapter;
    // In an empty chapter the null pointer converts to false, and an uncompleted first part to
    // true.
    if (!currentSubChapter || !currentSubChapter->Completed()) return currentSubChapter;
    while (currentSubChapter && currentSubChapter->Completed()) currentSubChapter = currentSubChapter->Next;
    Log("_currentSubChapter = ", Ref<SubChapter>(currentSubChapter));
    if (currentSubChapter) return true;
    // The loop has run off the end and left the position null, so it is put back on the last saved
    // part.
    MoveToLastSubChapter();
    return false;
}

std::vector<SubChapter*> Chapter::SubChapters() const {
    std::vector<SubChapter*> linked;
    for (SubChapter* each = FirstSubChapter; each; each = each->Next) linked.push_back(each);
    return linked;
}

// Searches the manager's list by chapter, so unlike SubChapters() it does not depend on the links
// and also finds locked bonus parts.
std::vector<SubChapter*> Chapter::AllSubChapters() const {
    return ListUtil::FindAll(G::Chapter().SubChapters, &SubChapter::ChapterID, ID());
}

std::vector<std::string> Chapter::DialogueFiles() const {
    return ListUtil::ToArray(SubChapters(), [](const SubChapter* part) { return part->DialogueFile(); });
}

// ---- Where the player is

SubChapter* Chapter::CurrentSubChapter() const {
    return G::Chapter().subChapterFileName.empty() ? currentSubChapter : G::Chapter().FindPlayedFile();
}

// A null clears the position but leaves the saved ID as it was.
void Chapter::SetCurrentSubChapter(SubChapter* subChapter) {
    currentSubChapter = subChapter;
    if (subChapter) save->LastSubChapterId = subChapter->ID();
}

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
    Log("MoveToLastSubChapter : ", Ref<SubChapter>(FirstSubChapter), ", ", LastSubChapterID());
    std::vector<SubChapter*> parts = SubChapters();
    // An ID that is not in the chain keeps the present position, and the first part is taken only
    // when there is none.
    auto last = std::ranges::find(parts, LastSubChapterID(), &SubChapter::ID);
    if (last != parts.end())
        SetCurrentSubChapter(*last);
    else if (!currentSubChapter)
        MoveFirst();
    Log("MoveToLastSubChapter.Result : ", Ref<SubChapter>(CurrentSubChapter()), ", ",
        Ref<SubChapter>(currentSubChapter));
}

// A dialogue that is played by the name of its file does not count here.
bool Chapter::IsStartOfSubChapter() const {
    return currentSubChapter && !currentSubChapter->Prev && !currentSubChapter->Started();
}

// The first call also rules out a null position, so it has to stay in front of Completed().
bool Chapter::IsEndOfSubChapter() const {
    return IsEndOfSubChapterForChapterEnded() && currentSubChapter->Completed();
}

bool Chapter::IsEndOfSubChapterForChapterEnded() const {
    return currentSubChapter && !currentSubChapter->Next;
}
