#pragma once

#include "accounts/settings/UIPanelSettingNew.h"
#include "core/engine/EventQueueEngine.h"
#include "economy/shop/UIPanelGameShopNew.h"
#include "menus/status/AutoPlayPanel.h"
#include "menus/status/BoosterRecharge.h"
#include "menus/status/ChestProgress.h"
#include "menus/status/CurrencyCounter.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/InputField.h"

class PreviewAvatarExpression;
class UIPanelInventory;
class UIPanelMusicJukeBox;

// The panels of the floating menu that take each other's place.
ENUM(PanelType, None = -1, Inventory, GameShop, MusicJuke, TimeTravel, HOResult, StoryBackground)

// The status bar (HUD): who plays, what the player owns, and the way to shops and settings. Other screens
// reach it as G::StatusBar().
class UIStatus : public Component, public EventQueueEngine::ISubscriber {
public:
    CLASS(UIStatus, Component)
    FIELDS(extraGO, nonExtraGO, nonHOMenuGO, hoMenuGO, hiddenForGameShopGO, currencyContainerGO,
           statusBGImage, extraButton, avatarButton, expButton, keyButton, platinumKeyButton, cashButton,
           vivuzivButton, editNameButton, settingButton, screenCaptureButton, musicPlayerButton,
           storyBackgroundButton, affiliateButton, autoplayButton, homeButton, exitChapterButton,
           panelProgressChestRT, imageChestBar, chestRewardButtons, panelGameShopNew, uiSetting, imagesAvatar,
           imagesAvatarCircle, textNameInput, textNameHO, textLevel, textEXP, imageEXPBar, amounts,
           panelTimerKey, textTimerKey, vivuzivAnimator, lives, hints, chests, panelDialogueAutoPlay,
           musicOnGO, musicOffGO, canvasGroup, panelInventory, panelMusic, previewAvatar)
    METHODS(UI_PressedChangeAvatar, HideMenu, ShowTutorialGear, UpdateMusicButtonUI)
    OPTIONAL(panelGameShopNew, uiSetting, musicOnGO, musicOffGO, panelInventory, panelMusic, previewAvatar)

    // ---- What is shown
    void UpdateUI();
    void UpdatePlayerEXP();
    void UpdatePlayerMoney();
    void SetupChestRewards();
    void UpdateUnlimited();  // lives and hints that cost nothing for a while
    void UpdateUnlimitedLives(bool isOn);
    void UpdateUnlimitedHints(bool isOn);
    void PlayVivuzivEffect();
    void Reset();  // closes what was opened from here

    // ---- The player presses. The first time, a tutorial explains the amount.
    void UI_PressedKey() { Press(&UIStatus::keyButton); }
    void UI_PressedMoney() { Press(&UIStatus::cashButton); }
    void UI_PressedVivuziv() { Press(&UIStatus::vivuzivButton); }
    void UI_PressedXP() { Press(&UIStatus::expButton); }
    void UI_PressedSetting() { Press(&UIStatus::settingButton); }
    void UI_PressedMusic() { Press(&UIStatus::musicPlayerButton); }
    void OpenAvatar() { Press(&UIStatus::avatarButton); }
    void UI_PressedChangeAvatar();  // all portraits of the avatar's character
    // The shop for Vivuziv without a tutorial. It lies in `tempParent` while it is open, else among the
    // popups.
    void ShowVivuzivShop(SceneObject* tempParent = nullptr);

    // ---- Panels
    void OpenPanels(PanelType type);
    void RestorePanels();
    void CloseAllPanels();
    UIPanelSettingNew* GetUIPanelSetting() const { return uiSetting; }

    // ---- A portrait over everything
    void PreviewAvatarExpression(std::shared_ptr<Sprite> sprite);
    void HidePreviewAvatar();

    // ---- The look for other scenes
    void SetButtonActive(bool value);
    void ShowHideEditButton(bool isShow);
    void ShowOnlyExtraMenu(bool extraOnly);
    void UpdateExtraButton();
    void HideMenu();       // and the shop
    void HideExtraMenu();  // and its button
    void ShowTutorialGear();
    void UpdateMusicButtonUI();
    void ShowAutoPlay(bool isShow, bool playAnimation);
    void OnShowHOResult();
    void OnHideHOResult();
    void OnShowHideLevelMenuPopup(bool isShow);

    void StartShard(std::string shardFileName);  // a side story

    PanelType currentPanelType = PanelType::None;  // opened last
    bool isShowingLevelMenu = false;

    // ---- Parts that others show, hide, point at or let things fly to
    Ref<SceneObject> extraGO;  // the small menu
    Ref<SceneObject> nonHOMenuGO, hoMenuGO, hiddenForGameShopGO, currencyContainerGO;
    Ref<Button> extraButton, avatarButton, keyButton, platinumKeyButton, cashButton, vivuzivButton;
    Ref<SceneObject> panelProgressChestRT;
    Ref<Image> imageChestBar;
    std::vector<Ref<ButtonChestItem>> chestRewardButtons;  // bronze, silver, gold
    Ref<CanvasGroup> canvasGroup;                          // for fades of the strip
    Ref<UIPanelGameShopNew> panelGameShopNew;              // these lie in the floating menu, below its strip
    Ref<UIPanelInventory> panelInventory;
    Ref<UIPanelMusicJukeBox> panelMusic;
    Ref<UIPanelSettingNew> uiSetting;
    Ref<::PreviewAvatarExpression> previewAvatar;  // above it

    // ---- The rest of its template
    Ref<SceneObject> nonExtraGO;  // all but the small menu
    Ref<Image> statusBGImage;
    Ref<Button> expButton, editNameButton;
    // In the small menu
    Ref<Button> settingButton, screenCaptureButton, musicPlayerButton, storyBackgroundButton, affiliateButton,
        autoplayButton, homeButton, exitChapterButton;
    std::vector<Ref<Image>> imagesAvatar, imagesAvatarCircle;  // in the normal layout and in the levels' one
    Ref<InputField> textNameInput;
    Ref<Text> textNameHO;
    Ref<Text> textLevel, textEXP;
    Ref<Image> imageEXPBar;
    std::vector<Ref<CurrencyCounter>> amounts;
    Ref<SceneObject> panelTimerKey;  // until the next free key
    Ref<Text> textTimerKey;
    Ref<Animator> vivuzivAnimator;
    Ref<BoosterRecharge> lives, hints;
    Ref<ChestProgress> chests;
    Ref<AutoPlayPanel> panelDialogueAutoPlay;
    Ref<SceneObject> musicOnGO, musicOffGO;

    bool Accept(const ClassInfo& eventType) override;
    void OnEventCalled(EventItem& item) override;

protected:
    void OnEnable() override;
    void Start() override;
    void OnDisable() override;

private:
    // The portrait and the name
    void UpdateAvatar();
    void UpdateName();
    std::string FindName() const;
    void EditName();
    void OnNameEdited(std::string name);

    void ShowExperience(const char* format);
    void OnCurrencyChanged(double shown, double missing, CurrencyType type);
    Routine KeepUpToDate();
    void ShowKeyTimer();

    // What buttons do (UIStatusControls.cpp)
    struct Control;
    static const Control controls[];
    void BindControls();
    void Press(Ref<Button> UIStatus::*button);
    void Press(const Control& control);
    void OpenInventory();
    template <RewardType page>
    void OpenShop();
    void OpenVivuzivShop() { OpenPanels(PanelType::GameShop); }
    void OpenSetting();
    void OpenMusic();
    void ToggleExtraMenu();
    void ExplainExtraMenu();
    void OpenStoryBackground();
    void TakeScreenshot();
    void InviteFriends();
    void ToggleAutoPlay();
    void GoHome();
    void ExitChapter();
    void LeavePanels(PanelType next);
    bool HidePanels(PanelType next);
    Routine OpenOnceFree(PanelType type);

    RoutineHandle opening;                   // of a panel, once the one before has gone
    std::optional<std::string> shownAvatar;  // its ID; empty for the player without one
};

namespace G {
UIStatus* StatusBar();  // null until the floating menu was first shown, and while the game quits
}
