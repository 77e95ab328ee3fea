/*
 * Runs a panel whose toggles each switch a page on. However a tab is chosen, ShowPage reads the
 * toggles and sets the pages to match, and ShowTutorial follows. Closing goes through Hide, which
 * also tidies the status bar, and ends in HideFinish, where a stored callback runs.
 */
#include "characters/inventory/UIPanelInventory.h"

#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "characters/inventory/belongings/PanelInventoryPlatinumKeys.h"
#include "characters/inventory/trophies/PanelInventoryAchievements.h"
#include "characters/inventory/trophies/PanelInventoryTrophies.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialType.h"

REGISTER_CLASS(UIPanelInventory)

void UIPanelInventory::Awake() {
    Super::Awake();
    for (Toggle* toggle : toggles) toggle->OnValueChanged += {this, &UIPanelInventory::OnToggleChanged};
    ShowPage();
}

// ---- It opens

void UIPanelInventory::OpenInventoryTo(PanelInventoryType type) {
    // No handler is relied on here: the page is set before the panel shows, and the tutorial comes
    // after.
    toggles[size_t(type)]->SetOnSilently(true);
    ShowPage();
    Show();
    ShowTutorial(int(type));
}

void UIPanelInventory::OpenInventoryAvatar(Character& character) {
    OpenInventoryTo(PanelInventoryType::Avatar);
    // Comes after opening, as Show updates the portraits and the scrolling should have the last
    // word.
    avatars->ShowAppearance(character);
}

void UIPanelInventory::Show() {
    Super::Show();
    // All four are updated at once, because ShowPage later just switches pages on and off.
    avatars->UpdateUI();
    achievements->UpdateUI();
    trophies->UpdateUI();
    platinumKeys->UpdateUI();
}

// ---- Its tabs

void UIPanelInventory::OnToggleChanged(bool isSelected) {
    // The toggle that goes off reports as well; the one that goes on does the work.
    if (!isSelected) return;
    ShowPage();
    // The event does not say which toggle it came from, so the one that is on is looked up.
    for (size_t i = 0; i < toggles.size(); ++i)
        if (toggles[i]->IsOn()) ShowTutorial(int(i));
}

void UIPanelInventory::ShowPage() {
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(toggles[i]->IsOn());
}

void UIPanelInventory::ShowTutorial(int type) {
    using enum TutorialType;
    static constexpr TutorialType tutorials[] = {
        TutorialInventory_PostAvatar, TutorialInventory_PostAchievement, TutorialInventory_PostTrophies,
        TutorialInventory_PostPlatinumKeys};
    // A number outside 1 to 3 falls back to the first tutorial: 2 gives the trophies, 7 the
    // avatar.
    G::Popup()->ShowTutorial(tutorials[type >= 1 && type <= 3 ? type : 0]);
}

// ---- It closes

void UIPanelInventory::Hide() {
    if (G::UI()->IsBlocked()) return;
    // PanelInventoryAvatar shows the edit button in the status bar, which is not part of this
    // panel.
    if (UIStatus* status = G::StatusBar()) {
        status->HidePreviewAvatar();
        status->ShowHideEditButton(false);
    }
    Super::Hide();
}

void UIPanelInventory::Hide(Action callback) {
    _callback = std::move(callback);
    Hide();
}

void UIPanelInventory::HideFinish() {
    // The callback is taken out before it runs, so it runs once, and a new one that it may store
    // through Hide is not lost.
    std::exchange(_callback, {})();
    Super::HideFinish();
}
