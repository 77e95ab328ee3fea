/*
 * Ties the saved state of a paid option to the icon it gives. The rewarded flag exists both in the
 * save and in Reward, and the methods here change the two together.
 */
#include "story/model/KeldDialogue.h"

#include "economy/rewards/RewardFactory.h"

static std::shared_ptr<Reward> CreateIcon(int id) {
    auto icon = RewardFactory::CreateReward(RewardType::Inventory, id);
    icon->OneTimeReward = true;
    return icon;
}

KeldDialogue::KeldDialogue(const std::string& id, int choiceNumber)
    : save(G::Data().UserData->GetKeldDialogueSave(id, choiceNumber)) {
    Reward = CreateIcon(InventoryID());
    Reward->Rewarded = Rewarded();
}

void KeldDialogue::SetInventoryID(int id) {
    save->InventoryId = id;
    Reward = CreateIcon(id);
    save->Rewarded = false;
}

void KeldDialogue::SetRewarded(bool isRewarded) {
    save->Rewarded = Reward->Rewarded = isRewarded;
}

// An option that was not taken, or was already rewarded, is left alone. One without an icon is
// still marked as rewarded.
void KeldDialogue::FetchReward() {
    if (Value() <= 0 || Rewarded()) return;
    if (InventoryID() > 0) Reward->FetchReward();  // many options have none
    SetRewarded(true);
}

// Bought is left as it is, so the purchase outlasts the play.
void KeldDialogue::Reset() {
    save->Value = 0;
    Reward->Reset();
    save->Rewarded = false;
}

std::string KeldDialogue::ToString() const {
    return CDebug::Join("KeldDialogueSave : ", *save, "\nReward : ", *Reward);
}
