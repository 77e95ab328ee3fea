#include "story/managers/ChapterManager.h"

#include "accounts/TrackingManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/Invoker.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(ChapterManager)
READABLE_FROM_G(Chapter, ChapterManager, CurrentChapter, GetChapter)
READABLE(Chapter, ID)

ChapterManager& G::Chapter() {
    return ChapterManager::Instance();
}

Engines ChapterManager::Needs() {
    return {&G::GameDB()};
}

void ChapterManager::SetUp() {
    currentChapter = nullptr;
    Chapters.clear();
    for (const auto& row : G::GameDB().DB->Chapters) Chapters.push_back(std::make_unique<Chapter>(row));
    if (!Chapters.empty()) SetCurrentChapter(Chapters.front().get());

    SubChapters.clear();
    for (const auto& row : G::GameDB().DB->SubChapters) {
        SubChapters.push_back(std::make_unique<SubChapter>(row));
        Chapter* chapter = GetChapter(row->ChapterId);
        if (chapter && !chapter->CurrentSubChapter()) chapter->SetCurrentSubChapter(SubChapters.back().get());
    }
}

Chapter* ChapterManager::GetChapter(int id) const {
    return ListUtil::FindByID(Chapters, id);
}

static bool Pay(Chapter& chapter, CurrencyType type) {
    double price = chapter.GetUnlockPrice(type);
    if (price < 0) {
        CDebug::LogError("Chapter[", chapter.ID(), "] has no price with type '", type, "'");
        return false;
    }
    if (G::Player().InsufficientCurrency(type, price)) {
        if (type == CurrencyType::PlatinumKey)
            G::Popup()->ShowNotEnougPlatinumKeyPopup(type, &chapter);
        else
            G::Popup()->ShowNotEnoughCurrencyPopup(type);
        return false;
    }
    G::Player().AddCurrencyValue(type, -price);
    G::Tracking()->TrackEventSpendVirtualCurrency(chapter.Name(), type, price);
    return true;
}

bool ChapterManager::UnlockChapter(Chapter* chapter, CurrencyType type, bool force) {
    if (!chapter) {
        CDebug::LogError("Chapter NULL !!!");
        return false;
    }
    if (!force && !Pay(*chapter, type)) return false;
    chapter->Unlock();
    OnChapterUnlocked(chapter);
    return true;
}

bool ChapterManager::ChapterStart(Chapter* chapter) {
    if (!chapter || !chapter->Unlocked()) {
        CDebug::LogError("Chapter ", chapter ? chapter->ID() : 0, " is locked !!!");
        return false;
    }
    chapter->Start();
    SetCurrentChapter(chapter);
    return true;
}
