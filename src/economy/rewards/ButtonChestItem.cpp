#include "economy/rewards/ButtonChestItem.h"

#include "platform/base/Time.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(ButtonChestItem)

void ButtonChestItem::Start() {
    buttonOpenChest->AddListener({this, &ButtonChestItem::ButtonPressedChest}, true);
}

void ButtonChestItem::Init(std::shared_ptr<LevelMenuChallengeSave> save, std::string templateId,
                           bool unlocked, bool opened, std::string newColor) {
    mySave = std::move(save);
    rewardTemplateId = std::move(templateId);
    isUnlocked = unlocked;
    isOpened = opened;
    color = std::move(newColor);
    ShowState();
    OpenByItself();
}

void ButtonChestItem::ShowState() {
    imageChestClosed->object->SetActive(!isOpened);
    imageChestOpen->object->SetActive(isOpened);
}

void ButtonChestItem::Update() {
    if (!isUnlocked || isOpened || Time::Now() < nextTryAt) return;
    OpenByItself();
}

// One after the other, and never over something that the player looks at.
void ButtonChestItem::OpenByItself() {
    nextTryAt = Time::Now() + 0.5;
    if (!G::Popup()->IsPopupActive()) ButtonPressedChest();
}

void ButtonChestItem::ButtonPressedChest() {
    if (!isUnlocked || isOpened) return;
    UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    if (!menu || !menu->ShowChestReward(rewardTemplateId, mySave, color, nullptr, "Your Reward", true))
        return;
    isOpened = true;
    ShowState();
}
