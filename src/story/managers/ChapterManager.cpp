/*
 * Builds the chapters, sub-chapters and choices from the database rows, keeps track of the current
 * chapter and finds its neighbours. SetUp fills both lists and then asks the current episode which
 * chapter was played last. A change of episode makes that choice anew, and the chapter found is
 * written back into the save of its episode. While subChapterFileName is set, CurrentChapter
 * answers from that file instead. The searches for visible chapters walk episode by episode from
 * the current one and give 0 when they find nothing.
 */
#include "story/managers/ChapterManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/Invoker.h"
#include "core/util/ListUtil.h"
#include "story/managers/EpisodeManager.h"

REGISTER_CLASS(ChapterManager)
READABLE_FROM_G(Chapter, ChapterManager, CurrentChapter, GetChapter, GetChapterSave)
READABLE(Chapter, ID, ChapterNumber, Unlocked, Started, Played, Completed)
READABLE(ChapterSave, Unlocked, HOUnlocked, Started, Played, Completed, ShardsAmount)

ChapterManager& G::Chapter() {
    return ChapterManager::Instance();
}

// SetUp reads the current episode to choose a chapter, so the episodes are needed first.
Engines ChapterManager::Dependencies() {
    return {&G::Episode()};
}

void ChapterManager::PreInit() {
    Super::PreInit();
    auto onEpisodeChanged = [this] {
        // The episode can change before SetUp has built the chapters. Such a change can be
        // skipped, as SetUp ends with the same choice.
        if (Initialized()) ChooseCurrentChapter();
    };
    G::Episode().OnCurrentEpisodeChanged += {this, onEpisodeChanged};
}

// ---- Building them

void ChapterManager::SetUp() {
    currentChapter = nullptr;
    // The chapters go first, because they were given plain pointers to sub-chapters that the
    // second list owns.
    Chapters.clear();
    SubChapters.clear();
    for (const auto& row : G::GameDB().DB->Chapters) AddChapter(row);
    CDebug::LogWarning("[ChapterManager].ChapterList[", Chapters.size(),
                       "] ###############################\n");
    ChooseCurrentChapter();
}

void ChapterManager::AddChapter(const std::shared_ptr<const ChapterDB>& row) {
    // The chapter lives on the heap, so references and pointers to it stay valid while the list
    // grows.
    Chapters.push_back(std::make_unique<::Chapter>(row));
    ::Chapter& chapter = *Chapters.back();
    for (const auto& part : FindRows(G::GameDB().DB->SubChapters, &SubChapterDB::ChapterId, row->Id))
        AddSubChapter(chapter, part);
    chapter.AvailableSubChapter();
}

// SubChapters owns the part and the chapter gets a plain pointer, while the choices belong to the
// part itself.
void ChapterManager::AddSubChapter(::Chapter& chapter, const std::shared_ptr<const SubChapterDB>& row) {
    SubChapters.push_back(std::make_unique<SubChapter>(row));
    SubChapter& part = *SubChapters.back();
    chapter.AddSubChapter(&part);
    for (const auto& choice :
         FindRows(G::GameDB().DB->ChapterChoices, &ChapterChoiceDB::SubChapterId, row->Id))
        part.AddChoice(std::make_unique<ChapterChoice>(choice));
}

// ---- The current one

SubChapter* ChapterManager::FindPlayedFile() const {
    return subChapterFileName.empty() ? nullptr : FindFile(subChapterFileName);
}

SubChapter* ChapterManager::FindFile(const std::string& dialogueFile) const {
    for (const auto& part : SubChapters)
        if (part->DialogueFile() == dialogueFile) return part.get();
    return nullptr;
}

::Chapter* ChapterManager::CurrentChapter() const {
    // A played file whose chapter can't be found gives null, without falling back to the stored
    // chapter.
    const SubChapter* part = FindPlayedFile();
    return part ? GetChapter(part->ChapterID()) : currentChapter.Get();
}

SubChapter* ChapterManager::CurrentSubChapter() const {
    const ::Chapter* chapter = CurrentChapter();
    return chapter ? chapter->CurrentSubChapter() : nullptr;
}

void ChapterManager::SetCurrentChapter(::Chapter* chapter) {
    currentChapter = chapter;
    // Null clears the current chapter but leaves the save alone, so LastChapterID still names the
    // former one.
    if (!chapter) return;
    if (::Episode* episode = chapter->GetEpisode())
        episode->Save().LastChapterID = chapter->ID();
    else
        CDebug::LogError("[ChapterManager].Chapter '", chapter->ID(), "' doens't belong to any Episode !!!");
}

// Without a current episode the former choice stays. An unknown LastChapterID leads to the first
// chapter of the episode, which SetCurrentChapter then saves, and an episode without chapters
// clears the choice.
void ChapterManager::ChooseCurrentChapter() {
    const ::Episode* episode = G::Episode().CurrentEpisode();
    if (!episode) return CDebug::LogError("[ChapterManager].Failed to get CurrentEpisode !!!");
    ::Chapter* chapter = GetChapter(episode->LastChapterID());
    std::vector<::Chapter*> ofEpisode = episode->Chapters();
    if (!chapter && !ofEpisode.empty()) chapter = ofEpisode.front();
    if (!chapter)
        CDebug::LogWarning("[ChapterManager].No chapters loaded for episode '", episode->ID(), "' !!!");
    SetCurrentChapter(chapter);
}

::Chapter* ChapterManager::ActiveChapter() const {
    const ::Episode* episode = G::Episode().CurrentEpisode();
    if (!episode) {
        CDebug::LogError("[ChapterManager].curEpisode is NULL !!!");
        return nullptr;
    }
    ::Chapter* last = GetChapter(episode->LastChapterID());
    CDebug::Log("[ChapterManager].lastChapter : ", Ref<::Chapter>(last));
    // A last chapter that was started wins, completed or not. Otherwise the uncompleted chapter
    // with the lowest ID is taken, and when there is none, the last one after all, which may be
    // null.
    if (last && last->Started()) return last;
    ::Chapter* lowest = nullptr;
    for (::Chapter* chapter : episode->Chapters())
        if (!chapter->Completed() && (!lowest || chapter->ID() < lowest->ID())) lowest = chapter;
    ::Chapter* active = lowest ? lowest : last;
    CDebug::Log("[ChapterManager].getActiveChapter : ", Ref<::Chapter>(active));
    return active;
}

// ---- Finding others

::Chapter* ChapterManager::GetChapter(int id) const {
    return ListUtil::FindByID(Chapters, id);
}

SubChapter* ChapterManager::GetSubChapter(int id) const {
    return ListUtil::FindByID(SubChapters, id);
}

std::shared_ptr<ChapterSave> ChapterManager::GetChapterSave(int id) const {
    return G::Data().UserData->GetChapterSave(id);
}

int ChapterManager::CalcTotalCompleted(const std::vector<::Chapter*>& chapters) const {
    return int(std::ranges::count_if(chapters, &::Chapter::Completed));
}

static bool IsOpen(const Chapter& chapter) {
    return chapter.Save().Unlocked || chapter.Save().HOUnlocked;
}

// Episodes after the present one count only once all chapters before them are open.
int ChapterManager::NextVisibleChapter(int chapterID) const {
    if (chapterID == -1) chapterID = CurrentChapter() ? CurrentChapter()->ID() : 0;
    const EpisodeManager& episodes = G::Episode();
    for (auto episode = episodes.CurrentEpisode(); episode;
         episode = episodes.GetNextEpisode(episode->ID())) {
        if (!episode->IsAvailable()) continue;
        // Both flags start afresh in each episode. isReached stays true from the first chapter
        // that is open or past its first load.
        bool isReached = false, areAllOpen = true;
        for (const ::Chapter* chapter : episode->Chapters()) {
            isReached |= IsOpen(*chapter) || !chapter->FirstLoad();
            // areAllOpen covers the chapters before this one, as it is updated afterwards. If an
            // episode begins with a locked 1010100 and 1010101, a search after 1010100 still
            // returns 1010101 when it is visible, because the prologue counts as open.
            if (chapter->ID() > chapterID && chapter->IsVisible() && (isReached || areAllOpen))
                return chapter->ID();
            areAllOpen &= IsOpen(*chapter) || chapter->ID() == PrologueID;
        }
        if (!areAllOpen) return 0;
    }
    return 0;
}

int ChapterManager::PreviousVisibleChapter() const {
    // Without a current chapter this is 0, and no positive ID lies below it, so the result is 0
    // too.
    int current = CurrentChapter() ? CurrentChapter()->ID() : 0;
    const EpisodeManager& episodes = G::Episode();
    for (auto episode = episodes.CurrentEpisode(); episode;
         episode = episodes.GetPreviousEpisode(episode->ID())) {
        if (!episode->IsAvailable()) continue;
        std::vector<::Chapter*> chapters = episode->Chapters();
        // Backwards, to meet the nearest earlier chapter first.
        for (auto chapter = chapters.rbegin(); chapter != chapters.rend(); ++chapter) {
            int id = (*chapter)->ID();
            if (id < current && (*chapter)->IsVisible() && id != PrologueID) return id;
        }
    }
    return 0;
}

::Chapter* ChapterManager::GetNextChapter(int chapterID) const {
    // An explicit ID steps through the whole list in database order and doesn't ask whether the
    // neighbour is visible.
    return chapterID ? ListUtil::FindNeighbour(Chapters, chapterID, 1) : GetChapter(NextVisibleChapter());
}

::Chapter* ChapterManager::GetPreviousChapter(int chapterID) const {
    return chapterID ? ListUtil::FindNeighbour(Chapters, chapterID, -1)
                     : GetChapter(PreviousVisibleChapter());
}
