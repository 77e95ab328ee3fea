#include "dialogue/panels/RewardInventoryItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/Inventory.h"
#include "platform/ui/UiTween.h"
#include "story/managers/ChapterManager.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/tutorial/TutorialType.h"

REGISTER_CLASS(RewardInventoryItem)

void RewardInventoryItem::Init(Inventory* inventory) {
    if (!inventory) return;
    isShown = true;
    if (!home) home = object->Parent();
    object->SetActive(true);
    inventoryImage->sprite = G::AssetBundle()->GetSprite(inventory->ImageName());
    amountText->color = inventory->InvColor();
    AnimateShow();
}

void RewardInventoryItem::MoveInto(SceneObject& box) {
    object->SetParent(&box, Placement::KeepLocal);
    object->SetAnchoredPosition({});
}

void RewardInventoryItem::AnimateShow() {
    fade.Kill();
    rise.Kill();
    canvasGroup->alpha = 0;
    inventoryImageRT->SetAnchoredPosition(initPos);
    CancelCall("ShowFade");
    CallLater("ShowFade", 1_s);
}

// Not in the prologue: there is nothing to do with them yet.
static void ExplainIcons() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (chapter && chapter->ID() != ChapterManager::PrologueID)
        G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_Icon);
}

void RewardInventoryItem::ShowFade() {
    if (!isShown) return;
    fade = FadeTo(canvasGroup, 1, 1_s);
    fade.OnComplete({this, ExplainIcons});
    rise = MoveTo(inventoryImageRT, showPos, 1_s);
}

// The box that it lies in may close before it has faded.
void RewardInventoryItem::AnimateHide() {
    if (!isShown) return;
    isShown = false;
    fade.Kill();
    rise.Kill();
    object->SetParent(home, Placement::KeepWorld);
    fade = FadeTo(canvasGroup, 0, 1_s);
    fade.OnComplete({this, [this] { object->SetActive(false); }});
    rise = MoveTo(inventoryImageRT, showPos + Vector2{0, itemHeight}, 1_s);
}
