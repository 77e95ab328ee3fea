/*
 * Keeps the amounts in the status bar up to date and turns presses on it into shops and settings.
 * Start subscribes UpdateUI to the currency event, so later changes reach the texts without a call
 * from elsewhere. Most shop presses go through OpenDoor and the popup queue, while the Vivuziv
 * shop is a panel of its own that ShowVivuzivShop opens through OpenPanels. Where a panel is
 * optional and not set, ShowPopupOnDevelopment takes its place.
 */
#include "ui/menus/status/UIStatus.h"

#include "accounts/TrackingManager.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"
#include "ui/menus/Doors.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIStatus)

// ---- What is shown

void UIStatus::Start() {
    G::Currency().OnCurrencyChanged += {this, &UIStatus::UpdateUI};
    // The event tells only of changes, so the first amounts have to be fetched here.
    UpdateUI();
}

void UIStatus::UpdateUI() {
    // Before the player's data is there the texts keep what they have; a later currency event or
    // call fills them in.
    if (!G::Player().Initialized()) return;
    textKey->SetText(Format("{0:f0}", G::Player().Key()));
    textVivuziv->SetText(Format("{0:n0}", G::Player().VivUziv()));
    UpdatePlayerMoney();
}

void UIStatus::UpdatePlayerEXP() {}

void UIStatus::UpdatePlayerMoney() {
    textMoney->SetText(Format("{0:n0}", G::Player().Money()));
}

void UIStatus::SetupChestRewards() {}
void UIStatus::UpdateUnlimitedLives(bool) {}
void UIStatus::UpdateUnlimitedHints(bool) {}
void UIStatus::PlayVivuzivEffect() {}

void UIStatus::Reset() {
    extraGO->SetActive(false);
}

// ---- The player presses

void UIStatus::UI_PressedKey() {
    // The name given to OpenDoor is the same class name that ShowPanelGameShop requests. The
    // reward type picks the page.
    OpenDoor("UIPanelGameShop", [] { G::Popup()->ShowPanelGameShop(RewardType::Key); });
}

void UIStatus::UI_PressedPlatinumKey() {
    OpenDoor("UIPanelGameShop", [] { G::Popup()->ShowPanelGameShop(RewardType::PlatinumKey); });
}

void UIStatus::UI_PressedMoney() {
    OpenDoor("UIPanelGameShop", [] { G::Popup()->ShowPanelGameShop(RewardType::Money); });
}

void UIStatus::UI_PressedVivuziv() {
    ShowVivuzivShop();
}

void UIStatus::UI_PressedXP() {
    OpenDoor("UIPanelGameShop", [] { G::Popup()->ShowPanelGameShop(RewardType::Exp); });
}

void UIStatus::UI_PressedSetting() {
    // A blocked interface swallows the press before tracking, so only presses that lead to
    // something are counted.
    if (G::UI()->IsBlocked()) return;
    uiSetting ? uiSetting->Show() : ShowPopupOnDevelopment();
    G::Tracking()->DoTrack("SettingsTapped");
}

void UIStatus::UI_PressedMusic() {
    ShowPopupOnDevelopment();
}

void UIStatus::OpenAvatar() {
    ShowPopupOnDevelopment();
}

void UIStatus::ShowVivuzivShop(SceneObject* tempParent) {
    if (!panelGameShopNew) return ShowPopupOnDevelopment();
    // The panel gets its new parent before it shows. Without `tempParent` this step is skipped.
    if (tempParent) panelGameShopNew->InitHierarchy(tempParent);
    OpenPanels(PanelType::GameShop);
}

// ---- Panels

void UIStatus::OpenPanels(PanelType type) {
    // The type is remembered even when no panel opens for it; here only GameShop has one to show.
    currentPanelType = type;
    if (type == PanelType::GameShop && panelGameShopNew) panelGameShopNew->Show();
}

void UIStatus::RestorePanels() {}
void UIStatus::CloseAllPanels() {}

UIPanelSettingNew* UIStatus::GetUIPanelSetting() const {
    return uiSetting;
}

// ---- The look for other scenes

void UIStatus::SetButtonActive(bool value) {
    // All five buttons are dereferenced without a check, and none is in the header's OPTIONAL
    // list, so each must be set. `extraButton` is not among them and keeps its state.
    for (Button* button : {&*avatarButton, &*keyButton, &*platinumKeyButton, &*cashButton, &*vivuzivButton})
        button->interactable = value;
}

void UIStatus::ShowHideEditButton(bool) {}
void UIStatus::ShowOnlyExtraMenu(bool) {}
void UIStatus::UpdateExtraButton() {}
void UIStatus::ShowAutoPlay(bool, bool) {}
void UIStatus::OnShowHOResult() {}
void UIStatus::OnHideHOResult() {}

void UIStatus::OnShowHideLevelMenuPopup(bool isShow) {
    isShowingLevelMenu = isShow;
}

void UIStatus::StartShard(std::string) {}
