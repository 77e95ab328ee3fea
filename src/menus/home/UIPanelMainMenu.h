/*
 * Declares the page with its widgets, its public handlers and the private steps that fill the
 * card. The handlers are bound to buttons and events while the page lives, and
 * ButtonPressedContinueStory serves both a tap and the end of the lock's animation.
 */
#pragma once

#include "platform/ui/Text.h"
#include "story/screens/IconLock.h"
#include "ui/framework/NotifBadge.h"
#include "ui/framework/UIPanel.h"
#include "ui/widgets/ButtonExtension.h"

// Declarations are enough here, as the class uses both types only by pointer or reference.
class Chapter;
class GameItemBundle;

// An older home page, built around a card on which the story goes on. The home scene shows it when
// HomeMenu.json names its template HomePageStory as the main page.
class UIPanelMainMenu : public UIPanel {
public:
    // The widgets below are listed by name in FIELDS, so a renamed or added one must be changed in
    // both places. One in OPTIONAL may be null and needs a check before use.
    CLASS(UIPanelMainMenu, UIPanel)
    FIELDS(panelPrice, iconLoading, newsNotif, iconLock, iconLockBonus, imageContinueStory, imageTitle,
           imageCurrency, imageFrame, buttonContinueStory, buttonNews, buttonInviteFriends, buttonStory,
           buttonGame, buttonCharacterGallery, buttonStoryBackground, buttonExit, buttonQuiz,
           buttonTechUpgrade, textChapterTitle, textChapterNumber, textKeyNeeded, textButtonGame,
           textButtonStory, textButtonNews, textButtonFriends, textButtonCharacterGallery, textButtonTimeline)
    OPTIONAL(buttonTechUpgrade)

    void Show() override;
    void UpdateUI() override;
    void UpdateLocalization() override;
    // Does nothing without a current chapter.
    void UpdateContinueChapterPanel();

    void ButtonPressedContinueStory();
    void UnlockChapter();  // for its first price
    void ButtonPressedChapters();
    void ButtonPressedEpisodes();
    void ShowPopupOnDevelopment();

    // Subscribed from OnEnable to OnDisable; ignores null and chapters other than the current one.
    void OnChapterUnlocked(Chapter* chapter);
    void OnNewsDisplayed();

    Ref<SceneObject> panelPrice, iconLoading;
    Ref<UnreadBadge> newsNotif;
    // One for each chapter type; no more than one of them is visible.
    Ref<IconLock> iconLock, iconLockBonus;
    // The story picture is transparent, and the title inactive, until their sprites have arrived.
    Ref<Image> imageContinueStory, imageTitle, imageCurrency, imageFrame;
    Ref<ButtonExtension> buttonContinueStory;
    Ref<Button> buttonNews, buttonInviteFriends, buttonStory, buttonGame, buttonCharacterGallery,
        buttonStoryBackground, buttonExit, buttonQuiz, buttonTechUpgrade;
    Ref<Text> textChapterTitle, textChapterNumber, textKeyNeeded, textButtonGame, textButtonStory,
        textButtonNews, textButtonFriends, textButtonCharacterGallery, textButtonTimeline;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void BindButtons();
    void OpenChapters(bool isStoryMode);
    void ShowPrice(const Chapter& chapter);
    void ShowPicture(const Chapter& chapter);
    void OnBundleMeetsRequirement(GameItemBundle& bundle);
};
