#pragma once

#include "story/screens/ChapterPage.h"
#include "story/screens/PopupStoryItem.h"

class Chapter;

// The story's side of a chapter: what it is, whether it can be played, and what may be taken along.
class UIPopupStory : public ChapterPage {
public:
    CLASS(UIPopupStory, ChapterPage)
    FIELDS(descText, contentsText, keyAmountText, platinumKeyAmountText, platinumKeyUseText, unlockPriceText,
           shardButton, shardIcon, unlockPriceIcon, bonusButton, bonusText, bonusPriceText, bonusPriceIcon,
           bonusReadIcon, buttonLock, items, chapterBGImage, iconLoading, bonusChapter)

    void Show() override;
    void UpdatingUI();
    void OnClickUnlockButton();
    void OnClickPlayButton();
    void OnClickVivuzivShopButton();
    void OnClickShardButton();

    Ref<Text> descText, contentsText, keyAmountText, unlockPriceText;
    Ref<Text> platinumKeyAmountText, platinumKeyUseText;
    Ref<Button> shardButton;
    Ref<Image> shardIcon, unlockPriceIcon;
    Ref<Button> bonusButton;  // a part that ends the chapter for whoever buys it
    Ref<Text> bonusText, bonusPriceText;
    Ref<Image> bonusPriceIcon;
    Ref<SceneObject> bonusReadIcon;  // in place of the price, once it is bought
    Ref<SceneObject> buttonLock;     // over the play area
    std::vector<Ref<PopupStoryItem>> items;
    Ref<Image> chapterBGImage;
    Ref<SceneObject> iconLoading;
    Ref<SceneObject> bonusChapter;  // says that it is one, and so why another key opens it

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void ShowPicture(const Chapter& chapter);
    void ShowButtons(const Chapter& chapter);
    void ShowKeys(bool isPlatinumNeeded);
    void ShowBonus(const Chapter& chapter);
    void OnClickBonusButton();
    void CheckTutorial();
    void OnClickPopupStoryItemButton(PopupStoryItem& pressed);
    void OpenGameShop();

    std::string shownPicture;
};
