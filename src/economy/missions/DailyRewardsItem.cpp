/*
 * Fills one reward view with picture, amount and colours. Init stores the reward first, because
 * AmountText and SetGrayscale both read it.
 */
#include "economy/missions/DailyRewardsItem.h"

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/RewardLook.h"
#include "platform/text/Format.h"

REGISTER_CLASS(DailyRewardsItem)

void DailyRewardsItem::Init(std::shared_ptr<Reward> reward) {
    _reward = std::move(reward);
    if (std::shared_ptr<Sprite> picture = ShownPicture(*_reward)) rewardIcon->sprite = picture;
    // Without a new picture the icon keeps the sprite it had, and is switched off only when it has
    // none at all.
    rewardIcon->SetEnabled(rewardIcon->sprite != nullptr);
    rewardAmountText->SetText(AmountText());
    infinityIcon->object->SetActive(_reward->Type == RewardType::UnlimitedBooster);
    // Hidden by default; DailyItem shows it again after Init for the first NFT reward.
    nftBonusText->object->SetActive(false);
    SetGrayscale(_reward->RewardCategory == RewardCategory::NFT && !G::User().Save().NFTWalletConnected);
}

std::string DailyRewardsItem::AmountText() const {
    // The quantity is divided by 60 for display: 1800 reads "30min".
    if (_reward->Type == RewardType::UnlimitedBooster)
        return FormatNumber(_reward->RewardQuantity / 60, "n0") + "min";
    if (_reward->Type != RewardType::Shard) return ShownAmountText(*_reward);
    const auto& db = G::GameDB().DB;
    // A shard's amount is shown only if its RewardValue matches a FileName in the database;
    // otherwise, or without a database, the text stays empty.
    bool isKnown = db && FindRow(db->Shards, &ShardDB::FileName, _reward->RewardValue);
    return isKnown ? FormatNumber(_reward->RewardQuantity, "n0") : "";
}

void DailyRewardsItem::SetGrayscale(bool isGray) {
    for (Image* image : {infinityIcon.Get(), rewardIcon.Get(), itemFrame.Get()})
        image->material = isGray ? grayscale : nullptr;
    nftBonusText->color = isGray ? Color::White : goldTextColor;
    bool isGold = _reward->Type == RewardType::VivUziv;
    rewardAmountText->color = isGray ? Color::Gray : isGold ? goldTextColor : blueTextColor;
}
