/*
 * Shows an inventory icon with its amount, lets it rise, and later fades it out. Init fills it and
 * starts the animation, MoveInto may put it into a line, and AnimateHide returns it to its first
 * parent. The flag isShown links them: a delayed ShowFade does nothing once the item is hidden.
 */
#include "dialogue/panels/RewardInventoryItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/Inventory.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialType.h"
#include "platform/text/Format.h"
#include "platform/ui/UiTween.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(RewardInventoryItem)

void RewardInventoryItem::Init(Inventory* inventory, double amount) {
    if (!inventory) return;
    isShown = true;
    // Kept from the first call only, since MoveInto changes the parent.
    if (!home) home = object->Parent();
    object->SetActive(true);
    inventoryImage->sprite = G::AssetBundle()->GetSprite(inventory->ImageName());
    amountText->color = inventory->InvColor();
    amountText->SetText("+" + FormatNumber(amount, "n0"));
    G::TableLocalization()->SetStringFormat(
        textMeaning, {"String-Tutorial", "{0}: {1}", {inventory->Type(), inventory->Name()}});
    AnimateShow();
    G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_Icon);
}

void RewardInventoryItem::MoveInto(SceneObject& line) {
    object->SetParent(&line, Placement::KeepLocal);
    object->SetAnchoredPosition({});
    for (SceneObject* row : {object, inventoryImageRT.Get()}) row->SetWidth(line.Size().x);
}

void RewardInventoryItem::AnimateShow() {
    // A hide may still be fading; left running, it would end by deactivating the item that is
    // shown anew.
    fade.Kill();
    rise.Kill();
    canvasGroup->alpha = 0;
    inventoryImageRT->SetAnchoredPosition(initPos);
    // A call still waiting from an earlier show would otherwise start the fade too soon.
    CancelCall("ShowFade");
    CallLater("ShowFade", 1_s);
}

void RewardInventoryItem::ShowFade() {
    if (!isShown) return;
    fade = FadeTo(canvasGroup, 1, 1_s);
    rise = MoveTo(inventoryImageRT, showPos, 1_s);
}

// The box that it lies in may close before it has faded.
void RewardInventoryItem::AnimateHide() {
    if (!isShown) return;
    isShown = false;
    fade.Kill();
    rise.Kill();
    if (object->Parent() != home) canvasGroup->alpha = 1;  // whoever taps early sees it, too
    // Keeps its place on the screen while the parent changes.
    object->SetParent(home, Placement::KeepWorld);
    inventoryImageRT->SetAnchoredPosition(showPos);
    fade = FadeTo(canvasGroup, 0, 1_s);
    fade.OnComplete({this, [this] { object->SetActive(false); }});
    rise = MoveTo(inventoryImageRT, showPos + Vector2{0, itemHeight}, 1_s);
}
