#include "story/screens/ChapterOffer.h"

#include "backend/AssetBundleManager.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "story/managers/ChapterManager.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialManager.h"

void ShowKeyPrice(const Chapter& chapter, Image* key, Text* price) {
    bool isBonus = chapter.Type() == ChapterType::Bonus;
    key->sprite = G::AssetBundle()->GetSprite(isBonus ? "icon_key_platinum_small" : "icon_key_normal-small");
    CurrencyType currency = isBonus ? CurrencyType::PlatinumKey : CurrencyType::Key;
    price->SetText(FormatNumber(chapter.GetUnlockPrice(currency), "n0"));
}

bool ExplainBonusChapter(const Chapter& chapter) {
    if (chapter.GetUnlockCurrencyType(CurrencyType::PlatinumKey) != CurrencyType::PlatinumKey) return false;
    if (!G::Tutorial().CheckTutorialIsAvailable(TutorialType::TutorialChapter_Bonus)) return false;
    G::Popup()->ShowTutorial(TutorialType::TutorialChapter_Bonus);
    return true;
}

bool IsNextChapter(const Chapter& chapter) {
    return &chapter == G::Chapter().ActiveChapter() || chapter.Completed();
}

void UnlockNextChapter(Chapter* chapter) {
    if (chapter && IsNextChapter(*chapter)) G::Chapter().UnlockChapterAt(chapter, 0, false);
}
