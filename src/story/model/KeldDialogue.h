#pragma once

#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// A paid option of a dialogue, as the player took it.
class KeldDialogue : public RefTarget {
public:
    KeldDialogue(const std::string& id, int choiceNumber);

    // Read here, written in Save().
    const std::string& ID() const { return save->Id; }
    int ChoiceNumber() const { return save->ChoiceNumber; }
    double Price() const { return save->Price; }
    ::CurrencyType CurrencyType() const { return save->CurrencyType; }
    int Value() const { return save->Value; }  // how often it was taken in this play
    double NumOfInventory() const { return save->NumOfInventory; }
    int ChapterID() const { return save->ChapterId; }
    int SubChapterID() const { return save->SubChapterId; }
    int InventoryID() const { return save->InventoryId; }
    bool Bought() const { return save->Bought; }  // for good: later plays get it for nothing
    bool Rewarded() const { return save->Rewarded; }
    KeldDialogueSave& Save() const { return *save; }

    void SetInventoryID(int id);  // the icon that it gives, not given yet
    void SetRewarded(bool isRewarded);
    void Buy() { save->Bought = true; }
    void FetchReward();  // the icon, once it has been taken
    void Reset();
    std::string ToString() const override;

    std::shared_ptr<::Reward> Reward;

private:
    std::shared_ptr<KeldDialogueSave> save;
};
