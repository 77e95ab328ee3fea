#include "story/model/Chapter.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/ListUtil.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

double Chapter::GetUnlockPrice(CurrencyType currencyType) const {
    for (const auto& price : G::GameDB().DB->ChapterUnlockPrices)
        if (price->ChapterId == ID() && price->CurrencyType == currencyType) return price->Price;
    return -1;
}

static ChapterSave& SaveOf(const Chapter& chapter) {
    return *G::Data().UserData->GetChapterSave(chapter.ID());
}

bool Chapter::Unlocked() const {
    return SaveOf(*this).Unlocked;
}
bool Chapter::Played() const {
    return SaveOf(*this).Played;
}
bool Chapter::Completed() const {
    return SaveOf(*this).Completed;
}

void Chapter::Unlock() {
    SaveOf(*this).Unlocked = true;
    if (currentSubChapter) G::Data().UserData->GetSubChapterSave(currentSubChapter->ID())->Unlocked = true;
}

void Chapter::Start() {
    ChapterSave& save = SaveOf(*this);
    save.Started = save.Played = true;
    if (currentSubChapter) G::Data().UserData->GetSubChapterSave(currentSubChapter->ID())->Started = true;
}

std::vector<SubChapter*> Chapter::SubChapters() const {
    std::vector<SubChapter*> regular = AllSubChapters();
    std::erase_if(regular, [](SubChapter* subChapter) { return !subChapter->IsRegular(); });
    return regular;
}

std::vector<SubChapter*> Chapter::AllSubChapters() const {
    return ListUtil::FindAll(G::Chapter().SubChapters, &SubChapter::ChapterID, ID());
}
