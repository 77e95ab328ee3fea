/*
 * Switches the item on and fills in the icon and the amount given.
 */
#include "economy/rewards/AdsRewardItem.h"

REGISTER_CLASS(AdsRewardItem)

void AdsRewardItem::Init(std::shared_ptr<Sprite> icon, const std::string& amount) {
    object->SetActive(true);
    imageRewardedIcon->ShowSprite(std::move(icon));
    textAmountRewarded->SetText(amount);
}
