#pragma once

#include "core/records/db/StoryRows.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

class CharExpression;

// An option of the story that has a price, an icon or a reward.
class ChapterChoice : public RefTarget {
public:
    explicit ChapterChoice(std::shared_ptr<const ChapterChoiceDB> row);

    int ChoiceNumber() const { return row->ChoiceNumber; }  // its number at the dialogue's node
    int SubChapterID() const { return row->SubChapterId; }
    ::CurrencyType CurrencyType() const { return row->CurrencyType; }
    double Price() const { return row->Price; }
    int InventoryID() const { return row->InventoryId; }  // the icon that it gives; 0 for none
    double InventoryQty() const { return row->InventoryQty; }
    const std::string& RewardTemplateID() const { return row->RewardTemplateId; }
    int Count() const { return save->Count; }  // how often it was taken in this play
    bool Rewarded() const { return save->Rewarded; }
    bool Choosen() const { return Count() > 0; }
    ChapterChoiceSave& Save() const { return *save; }

    void AddReward(std::shared_ptr<Reward> reward);
    void FetchReward();  // once it has been taken
    void Reset();
    void UpdateExpressionType();  // gives the offered portrait its price
    std::string ToString() const override;

    RewardList Rewards;
    Ref<CharExpression> AvailableExpression;  // the portrait that it offers

private:
    std::shared_ptr<const ChapterChoiceDB> row;
    std::shared_ptr<ChapterChoiceSave> save;
};
