/*
 * Shows a level's chest as closed or open, and opens it when its rewards can be shown. Init stores
 * the state and draws it; from then on Update tries at most every half second while the chest is
 * unlocked and not yet opened. OpenByItself checks that nothing else has the player's attention,
 * then goes through ButtonPressedChest, the same way that a click takes.
 */
#include "economy/rewards/ButtonChestItem.h"

#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(ButtonChestItem)

void ButtonChestItem::Start() {
    buttonOpenChest->AddListener({this, &ButtonChestItem::ButtonPressedChest}, true);
}

void ButtonChestItem::Init(std::shared_ptr<LevelMenuChallengeSave> save, std::string templateId,
                           bool unlocked, bool opened, std::string newColor) {
    // The save must not be null: the label below reads its level.
    mySave = std::move(save);
    rewardTemplateId = std::move(templateId);
    isUnlocked = unlocked;
    isOpened = opened;
    color = std::move(newColor);
    ShowState();
    G::TableLocalization()->SetStringFormat(textLevel, {"String-UI-Main", "Lv. {0}", {mySave->Level}});
}

void ButtonChestItem::ShowState() {
    imageChestClosed->object->SetActive(!isOpened);
    imageChestOpen->object->SetActive(isOpened);
}

void ButtonChestItem::Update() {
    if (!IsWaiting() || Time::Now() < nextTryAt) return;
    OpenByItself();
}

// One after the other, and never over something else that the player looks at.
void ButtonChestItem::OpenByItself() {
    // Set before the early returns, so that a blocked try waits its half second too.
    nextTryAt = Time::Now() + 0.5;
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (menu && menu->HOResult->IsTelling()) return;
    const PopupQueue& queue = G::Popup()->Queue();
    const UIPopup* mine = object->GetComponentInParents<UIPopup>();
    bool isInFront = !queue.ListPopupActive.empty() && queue.ListPopupActive.back() == mine &&
                     mine->AcceptsInput() && !queue.IsRequested("UIPopupChestRewards");
    if (isInFront || !queue.IsPopupActive()) ButtonPressedChest();
}

void ButtonChestItem::ButtonPressedChest() {
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (!IsWaiting() || !menu) return;
    // A refusal leaves isOpened false, so Update keeps trying.
    if (!menu->ShowChestReward(rewardTemplateId, mySave, color, nullptr, "Your Reward", true)) return;
    isOpened = true;
    ShowState();
}
