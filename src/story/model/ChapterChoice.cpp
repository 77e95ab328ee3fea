/*
 * Links a choice of a sub-chapter to its save and pays its rewards once. Rewarded in the save is
 * the state that counts: AddReward copies it to the new reward, FetchReward sets it and Reset
 * clears it. UpdateExpressionType separately prices the expression on offer.
 */
#include "story/model/ChapterChoice.h"

#include "characters/CharacterManager.h"

ChapterChoice::ChapterChoice(std::shared_ptr<const ChapterChoiceDB> given)
    : row(std::move(given)),
      save(G::Data().UserData->GetChapterChoiceSave(row->ChoiceNumber, row->SubChapterId)) {}

void ChapterChoice::AddReward(std::shared_ptr<Reward> reward) {
    reward->Rewarded = Rewarded();
    Rewards.push_back(std::move(reward));
}

void ChapterChoice::FetchReward() {
    if (!Choosen() || Rewarded()) return;
    // Set before the rewards are paid, so a call from within finds the choice already rewarded and
    // returns.
    save->Rewarded = true;
    for (const auto& reward : Rewards) reward->FetchReward();
}

void ChapterChoice::Reset() {
    save->Count = 0;
    save->Rewarded = false;
    for (const auto& reward : Rewards) reward->Reset();
}

void ChapterChoice::UpdateExpressionType() {
    CDebug::Log("UpdateExpressionType");
    CharExpression* offered = AvailableExpression;
    if (!offered) return CDebug::LogWarning("No available expression for this ChapterChoice !!!");

    // An InventoryID of 4 overrides the offered type with Inventory, 0 keeps it. Without a price
    // for that type the expression stays unchanged.
    ExpressionType type = InventoryID() > 0 ? ExpressionType::Inventory : offered->ExpressionType;
    auto price = G::Character().GetExpressionPriceDB(type);
    if (!price) return CDebug::LogError("priceDB of '", type, "' is NULL!!!");
    offered->ExpressionType = type;
    offered->Row().CurrencyType = price->CurrencyType;
    offered->Row().Price = price->Price;
    CDebug::Log("Price Updated...\n", *offered);
}

std::string ChapterChoice::ToString() const {
    std::string text = CDebug::Join("ChapterChoiceDB : ", *row, "\nChapterChoiceSave : ", *save,
                                    "\nRewards : ", Rewards.size());
    for (const auto& reward : Rewards) text += CDebug::Join("\n\nReward[", reward->Type, "] : ", *reward);
    return text;
}
