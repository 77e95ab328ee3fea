#pragma once

#include "accounts/UIPanelSettingNew.h"
#include "core/engine/EventItem.h"
#include "economy/rewards/ButtonChestItem.h"
#include "economy/shop/UIPanelGameShopNew.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// The panels of the floating menu that take each other's place.
ENUM(PanelType, None = -1, Inventory, GameShop, MusicJuke, TimeTravel, HOResult, StoryBackground)

// The status bar: who plays, what the player owns, and the way to shops and settings. Other screens reach it
// as G::Popup()->floatingMainMenu->panelStatus.
class UIStatus : public Component {
public:
    CLASS(UIStatus, Component)
    FIELDS(extraGO, nonHOMenuGO, hoMenuGO, hiddenForGameShopGO, currencyContainerGO, extraButton,
           avatarButton, keyButton, platinumKeyButton, cashButton, vivuzivButton, panelProgressChestRT,
           imageChestBar, chestRewardButtons, panelGameShopNew, uiSetting, textKey, textMoney, textVivuziv)
    OPTIONAL(panelGameShopNew, uiSetting)

    // ---- What is shown
    void UpdateUI();
    void UpdatePlayerEXP();
    void UpdatePlayerMoney();
    void SetupChestRewards();
    void UpdateUnlimitedLives(bool isOn);
    void UpdateUnlimitedHints(bool isOn);
    void PlayVivuzivEffect();
    void Reset();  // closes what was opened from here

    // ---- The player presses. The first time, a tutorial explains the amount.
    void UI_PressedKey();
    void UI_PressedPlatinumKey();
    void UI_PressedMoney();
    void UI_PressedVivuziv();
    void UI_PressedXP();
    void UI_PressedSetting();
    void UI_PressedMusic();
    void OpenAvatar();
    // The shop for Vivuziv without a tutorial, below `tempParent` while it is open; none leaves it where it
    // is.
    void ShowVivuzivShop(SceneObject* tempParent = nullptr);

    // ---- Panels
    void OpenPanels(PanelType type);
    void RestorePanels();
    void CloseAllPanels();
    UIPanelSettingNew* GetUIPanelSetting() const;  // none until there is one

    // ---- The look for other scenes
    void SetButtonActive(bool value);
    void ShowHideEditButton(bool isShow);
    void ShowOnlyExtraMenu(bool extraOnly);
    void UpdateExtraButton();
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
    Ref<UIPanelGameShopNew> panelGameShopNew;              // both lie in the floating menu, below its strip
    Ref<UIPanelSettingNew> uiSetting;

    Ref<Text> textKey, textMoney, textVivuziv;

protected:
    void Start() override;
};
