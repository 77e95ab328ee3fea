#include "economy/rewards/AdsRewardItem.h"

REGISTER_CLASS(AdsRewardItem)

void AdsRewardItem::Init(std::shared_ptr<Sprite> icon, const std::string& amount) {
    object->SetActive(true);
    imageRewardedIcon->sprite = std::move(icon);
    imageRewardedIcon->object->SetActive(imageRewardedIcon->sprite != nullptr);
    textAmountRewarded->SetText(amount);
}
