/*
 * Holds what the views of a chapter share: the names of its parts, its price in keys, and the
 * rules for offering and unlocking it. Views ask IsNextChapter whether to offer a chapter, and
 * UnlockNextChapter applies the same test before it unlocks.
 */
#include "story/screens/ChapterOffer.h"

#include "backend/AssetBundleManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/Format.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"

// Parts that follow each other under one name are told as one.
std::string PartNames(const Chapter& chapter) {
    std::string names, last;
    for (const SubChapter* part : chapter.SubChapters()) {
        std::string name = part->Name();
        // Only direct repeats are dropped: A, A, B, A becomes A, B, A. An empty name leaves `last`
        // alone, so A, empty, A is still one A.
        if (name.empty() || name == last) continue;
        last = name;
        names += (names.empty() ? "" : "<br>") + G::TableLocalization()->GetLocalizedString(name);
    }
    return names;
}

void ShowKeyPrice(const Chapter& chapter, Image* key, Text* price) {
    bool isBonus = chapter.Type() == ChapterType::Bonus;
    key->sprite = G::AssetBundle()->GetSprite(isBonus ? "icon_key_platinum_small" : "icon_key_normal-small");
    CurrencyType currency = isBonus ? CurrencyType::PlatinumKey : CurrencyType::Key;
    price->SetText(FormatNumber(chapter.GetUnlockPrice(currency), "n0"));
}

bool ExplainBonusChapter(const Chapter& chapter) {
    // Decides by the currency and not by the chapter's type. True means that the tutorial was
    // opened and the caller should stop.
    if (chapter.GetUnlockCurrencyType(CurrencyType::PlatinumKey) != CurrencyType::PlatinumKey) return false;
    TutorialManager& tutorials = G::Tutorial();
    if (!tutorials.isTutorialEnabled() ||
        !tutorials.CheckTutorialIsAvailable(TutorialType::TutorialChapter_Bonus))
        return false;
    G::Popup()->ShowTutorial(TutorialType::TutorialChapter_Bonus);
    return true;
}

bool IsNextChapter(const Chapter& chapter) {
    // Completed chapters count as well, so one that is locked again can be bought for another
    // play.
    return &chapter == G::Chapter().ActiveChapter() || chapter.Completed();
}

void UnlockNextChapter(Chapter* chapter) {
    // Tested again because the player may answer a popup long after it opened, when another
    // chapter may be the active one.
    if (chapter && IsNextChapter(*chapter)) G::Chapter().UnlockChapter(chapter, 0, false);
}
