#pragma once

#include "story/screens/PopupStoryItem.h"
#include "ui/popups/UIPopup.h"

class Chapter;

// The story's side of a chapter: what it is, whether it can be played, and what may be taken along. Mostly it
// is a page of UIPopupChapterMenuSwitch.
class UIPopupStory : public UIPopup {
public:
    CLASS(UIPopupStory, UIPopup)
    FIELDS(headerText, descText, quoteText, keyAmountText, unlockPriceText, playButton, unlockButton,
           comingSoonButton, vivuzivShopButton, shardButton, shardIcon, unlockPriceIcon, buttonLock, items,
           chapterBGImage, iconLoading)

    void Show() override;
    void UpdatingUI();
    void OnClickUnlockButton();
    void OnClickPlayButton();
    void OnClickVivuzivShopButton();
    void OnClickShardButton();

    Ref<Text> headerText, descText, quoteText, keyAmountText, unlockPriceText;
    Ref<Button> playButton, unlockButton, comingSoonButton, vivuzivShopButton, shardButton;
    Ref<Image> shardIcon, unlockPriceIcon;
    Ref<SceneObject> buttonLock;  // over the play area
    std::vector<Ref<PopupStoryItem>> items;
    Ref<Image> chapterBGImage;
    Ref<SceneObject> iconLoading;

protected:
    void Awake() override;
    void OnDisable() override;

private:
    void ShowPicture(const Chapter& chapter);
    void ShowWay(const Chapter& chapter);
    void CheckTutorial();
    void OnClickPopupStoryItemButton(PopupStoryItem& pressed);
    void OpenGameShop();
    UIPopup& Frame();  // the popup of which it is a page, or itself

    std::string shownPicture;
    double unlockedAt = -1;  // in real time
};
