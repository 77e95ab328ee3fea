/*
 * Fills one item of the interface with a reward or an inventory thing and animates it. Both Init
 * methods begin with Clear, which brings a used item back to a known state, and then switch on
 * only the parts they need. The label starts at 0 where a count is to follow; AnimateScore then
 * runs it up to the amount, taken from the reward if there is one and else from the stored
 * quantity.
 */
#include "economy/rewards/RewardItem.h"

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/CollectionRewards.h"
#include "economy/rewards/RewardLook.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialType.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/AnimationUtil.h"

REGISTER_CLASS(RewardItem)

void RewardItem::InitWithReward(std::shared_ptr<Reward> newReward, bool willAnimate) {
    Clear();
    reward = std::move(newReward);
    // Clear has just made the object active, so hiding it must come after that call.
    if (reward->Type == RewardType::Exp) return object->SetActive(false);
    if (nameText) nameText->SetText(ShownName(*reward));
    // A music album shows its cover alone: this returns before the amount is set, so the quantity
    // stays 0 and its panel hidden.
    if (reward->Type == RewardType::MusicAlbum) return FetchCover();

    if (auto item = dynamic_cast<const ActiveItemReward*>(reward.get()); item && item->Item()) {
        textDescription->SetText(item->Item()->GetDurationText());
        textDescription->object->SetActive(true);
    }
    infinity->SetActive(reward->Type == RewardType::UnlimitedBooster);
    quantity = ShownAmount(*reward);
    ShowPicture(ShownPicture(*reward));
    quantityLabel->SetText(willAnimate ? "0" : ShownAmountText(*reward, "f0"));
}

void RewardItem::InitWithInventory(int inventoryID, double value) {
    Clear();
    // An unknown ID leaves the picture empty, but the amount is still shown.
    Inventory* inventory = G::Inventory().GetInventory(inventoryID);
    quantity = value;
    ShowPicture(inventory ? G::AssetBundle()->GetSprite(inventory->ImageName()) : nullptr);
    quantityLabel->SetText("0");
    G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_Icon);
}

void RewardItem::Clear() {
    // The old tweens must stop first, or a running count would go on writing into the label of the
    // new content.
    tween.Kill();
    wink.Kill();
    isAnimated = false;
    reward = nullptr;
    quantity = 0;
    object->SetActive(true);
    for (SceneObject* part : {panelLoading.Get(), textDescription->object, icon->object, panelQuantity.Get(),
                              imageMusicAlbum->object, infinity.Get()})
        part->SetActive(false);
}

void RewardItem::ShowPicture(std::shared_ptr<Sprite> picture) {
    icon->ShowSprite(std::move(picture));
    panelQuantity->SetActive(true);
}

void RewardItem::FetchCover() {
    auto album =
        FindRow(G::GameDB().DB->MusicAlbums, &MusicAlbumDB::Id, RoundToInt(reward->RewardValueInDouble));
    if (!album) return CDebug::LogError("[RewardItem].No music album for ", *reward);
    panelLoading->SetActive(true);
    // Holding the old reward in the callback keeps it alive, so its address cannot be reused by a
    // later one and comparing the pointers is reliable.
    auto onFetched = [this, asked = reward](std::shared_ptr<Sprite> cover) {
        if (reward != asked) return;  // it shows something else by now
        panelLoading->SetActive(false);
        imageMusicAlbum->ShowSprite(cover);
    };
    G::AssetBundle()->FetchSpriteAsync(album->ImageName, {this, onFetched});
}

// ---- Motion

void RewardItem::AnimateScore() {
    tween.Kill();
    Action onComplete(this, [this] { isAnimated = true; });
    tween = reward ? CountUp(quantityLabel, *reward, onComplete)
                   : AnimationUtil::AnimateScore(0, quantity, quantityLabel, onComplete);
}

void RewardItem::KillAnimateScore() {
    // Once the count has completed there is nothing left to stop.
    if (!isAnimated) tween.Kill();
}

void RewardItem::AnimateShowWink() {
    wink.Kill();
    canvasGroup->alpha = 0;
    quantityLabel->SetText(reward ? ShownAmountText(*reward) : FormatNumber(quantity, "n0"));
    // The steps run one after another, 1.5 seconds in all: fade in, rise by 50, fade out. The
    // target height is worked out here, from where the item is at the call.
    Sequence steps(object);
    steps.Append(FadeTo(canvasGroup, 1, 0.5_s))
        .Append(MoveWorldYTo(object, object->Position().y + 50, 0.5_s))
        .Append(FadeTo(canvasGroup, 0, 0.5_s));
    wink = steps;
}

void RewardItem::AnimateScaleUp(Action onComplete) {
    object->SetLocalScale({});
    object->SetActive(true);
    ScaleTo(object, 1, 0.3_s).SetEase(Ease::OutBack).OnComplete(std::move(onComplete));
}
