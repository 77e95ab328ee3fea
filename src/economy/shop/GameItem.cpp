/*
 * Joins a shop row with the player's saved purchase count and answers what the item costs, whether
 * it can still be bought and what it gives. Rewards are built once in the constructor, and
 * FetchReward later hands out either the template's list or the single one.
 */
#include "economy/shop/GameItem.h"

#include "core/engine/CDebug.h"
#include "economy/rewards/RewardFactory.h"

// The row is moved in first, since the save lookup and the rewards read from it.
GameItem::GameItem(std::shared_ptr<const GameItemDB> itsRow)
    : row(std::move(itsRow)), save(G::Data().UserData->GetGameItemSave(row->Id)) {
    Reward = RewardFactory::CreateReward(RewardType(), row->Value);
    ListReward = RewardFactory::CreateRewardFromTemplate(row->RewardTemplateID, false);
}

CurrencyType GameItem::CurrencyType() const {
    return ParseEnum<::CurrencyType>(row->CurrencyType);
}

RewardType GameItem::RewardType() const {
    return ParseEnum<::RewardType>(row->RewardType);
}

bool GameItem::IsAvailable() const {
    // A quota of -1 means no limit. With a quota of 3 the item is available at 2 bought and no
    // longer at 3.
    return row->Quota == -1 || save->totalBought < row->Quota;
}

GameItemDiscount* GameItem::GetCurrentDiscount(DateTime time) const {
    // When several discounts are open, the one added first wins.
    for (GameItemDiscount* discount : GameItemDiscounts)
        if (discount->IsOpen(time)) return discount;
    return nullptr;
}

Price GameItem::PriceAt(const GameItemDiscount* discount) const {
    return discount ? ::Price(discount->CurrencyType(), discount->Price()) : ::Price(CurrencyType(), Price());
}

void GameItem::FetchReward() {
    if (RewardTemplateID().empty())
        Reward->FetchReward();
    else
        RewardFactory::FetchRewardFromList(ListReward);
}

std::string GameItem::ToString() const {
    const GameItemDiscount* discount = GetCurrentDiscount();
    return CDebug::Join("GameItemDB : ", *row, "\nDiscount[", GameItemDiscounts.size(),
                        "] : ", discount ? discount->ToString() : "");
}
