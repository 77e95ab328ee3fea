#include "story/model/Chapter.h"

#include "backend/GameDBEngine.h"
#include "core/data/DataManager.h"
#include "core/engine/G.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"

double Chapter::GetUnlockPrice(CurrencyType currencyType) const {
    for (const auto& price : G::GameDB().DB->ChapterUnlockPrices)
        if (price->ChapterId == ID() && price->CurrencyType == currencyType) return price->Price;
    return -1;
}

void Chapter::Unlock() {
    UserData& save = *G::Data().UserData;
    save.GetChapterSave(ID())->Unlocked = true;
    if (currentSubChapter) save.GetSubChapterSave(currentSubChapter->ID())->Unlocked = true;
}
