#include "story/managers/ChapterManager.h"

#include "backend/GameDBEngine.h"
#include "core/engine/G.h"
#include "core/records/db/GameDB.h"
#include "core/util/Invoker.h"

REGISTER_CLASS(ChapterManager)
READABLE_FROM_G(Chapter, ChapterManager, CurrentChapter, GetChapter)
READABLE(Chapter, ID)

ChapterManager& G::Chapter() {
    return ChapterManager::Instance();
}

void ChapterManager::PreInit() {
    Super::PreInit();
    WaitFor({&G::GameDB()});
}

void ChapterManager::InitializeEngine() {
    if (!CanInitialize()) return;
    CreateChapters();
    Super::InitializeEngine();
}

void ChapterManager::CreateChapters() {
    currentChapter = nullptr;
    Chapters.clear();
    for (const auto& row : G::GameDB().DB->Chapters) Chapters.push_back(std::make_unique<::Chapter>(row));
    if (!Chapters.empty()) SetCurrentChapter(Chapters.front().get());

    SubChapters.clear();
    for (const auto& row : G::GameDB().DB->SubChapters) {
        SubChapters.push_back(std::make_unique<SubChapter>(row));
        ::Chapter* chapter = GetChapter(row->ChapterId);
        if (chapter && !chapter->CurrentSubChapter()) chapter->SetCurrentSubChapter(SubChapters.back().get());
    }
}

Chapter* ChapterManager::GetChapter(int id) const {
    for (const auto& chapter : Chapters)
        if (chapter->ID() == id) return chapter.get();
    return nullptr;
}
