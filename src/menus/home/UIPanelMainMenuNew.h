#pragma once

#include "platform/text/DateTime.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/framework/NotifBadge.h"
#include "ui/framework/UIPanel.h"

class Ability;
class Chapter;

// The home page: where the story stands, and the ways on from there. Each time it is shown it also sees
// whether something waits for the player.
//
// It has five files: the page itself; its pictures (HomePictures.cpp); the popups that it requests by itself
// (HomeRequests.cpp); its tutorials (HomeTutorials.cpp); the button for rewarded ads (HomeRewardedAds.cpp).
class UIPanelMainMenuNew : public UIPanel {
public:
    CLASS(UIPanelMainMenuNew, UIPanel)
    FIELDS(imageBackground, imageActiveCommander, imageStarReq, techUpgradeBackground, chapterNumberText,
           chapterTitleText, nextChapterText, gameLevelText, availableTechUpgradeText, techUpgradeTimerText,
           watchAdsVivuzivText, playButton, contentsButton, mapButton, techUpgradeButton, ladderButton,
           prevChapterButton, nextChapterButton, newsButton, nonStandardOfferButton, watchAdsVivuzivButton,
           goldenTicketButton, castButton, awardsButton, newsNotif, panelTitleRT, containerLeftRT,
           techUpgradeActiveIconGO, VFXButtonContinueStory, toBeContinued)

    static Ref<UIPanelMainMenuNew>& myInstance();  // null before the home scene was first opened

    // ---- The page
    void Show() override;  // again after each change of the chapter
    void UpdatingUI();
    void UpdateMode();
    void UpdateShopOffer();
    void UpdateChapterNavigationButton();
    void UpdateAbilityStatus();
    void UpdatePanelSize();  // the plate, to the title
    void SetActiveCommander(std::shared_ptr<Sprite> sprite);
    void ShowUnlimitedRewardTimer();
    void OnNewsDisplayed();
    void ButtonPressedGame();
    void ButtonPressedPlayMiniGame();

    // ---- Popups that it requests by itself
    void ShowChapterRewards();
    void ShowDailyLogin();
    void ShowDailyLogin(Action callback);  // called when it has closed, or immediately when nothing waits
    void ShowDailyOffer();
    void ShowFacebookLikePopup();
    void ShowLoginPopup();

    // ---- Tutorials
    void CheckTutorial();
    void ShowTutorial_MainMenu_Introduction();
    Routine ShowTutorialChapterMenu();
    Routine ShowTutorialHO_4();

    // ---- Rewarded ads, for Vivuziv
    void UpdateAds();
    void OnClickWatchAdsVivuzivButton();

    Ref<Image> imageBackground;  // the chapter's picture, or what holds its animated background
    Ref<Image> imageActiveCommander, imageStarReq, techUpgradeBackground;
    Ref<Text> chapterNumberText, chapterTitleText, gameLevelText;
    Ref<Text> nextChapterText;  // only once this one is read, or it would lead past it
    Ref<Text> availableTechUpgradeText, techUpgradeTimerText, watchAdsVivuzivText;
    Ref<Button> playButton, contentsButton, mapButton, techUpgradeButton, ladderButton, prevChapterButton,
        nextChapterButton, newsButton, nonStandardOfferButton, watchAdsVivuzivButton, goldenTicketButton,
        castButton, awardsButton;
    Ref<UnreadBadge> newsNotif;
    Ref<SceneObject> panelTitleRT, containerLeftRT;
    Ref<SceneObject> techUpgradeActiveIconGO;  // finished upgrades wait
    Ref<SceneObject> VFXButtonContinueStory;   // the light around the play button
    Ref<SceneObject> toBeContinued;            // the last chapter is read

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    // The page
    void BindButtons();
    void OpenNews();
    void LeaveFor(StateMenu state);
    void OpenOffers();
    void TurnTo(int chapterID);
    void OnUpgradeChanged(Ability& ability);

    // Its pictures
    void FillScreen();
    void ShowBackground(const Chapter& chapter);
    Routine ShowPicture(std::string name, std::shared_ptr<Sprite> picture);
    Routine ShowAnimatedBackground(std::string name, std::shared_ptr<Template> animated);
    Routine CleanUpBackground(int keep);
    void ShowCommander(const Chapter& chapter);
    Routine ShowPortrait(int chapterID, std::shared_ptr<Sprite> portrait);

    // Popups that it requests by itself
    void RequestPopups();
    void OnDailyLoginEnded();

    // Tutorials
    Routine ShowChestProgress();
    Routine ShowChestBar();
    Routine ShowLadder();
    void IntroduceChapterMenu();

    // Rewarded ads
    void WatchRewardedAd();
    void ShowAdReady();
    Routine CountDown(DateTime readyAt);

    int prevChapterID = 0, nextChapterID = 0;  // 0: none
    std::string background;                    // the name of the latest one
    RoutineHandle ads, cleanUp;
};
