/*
 * Keeps a receipt among the save's DueReceipts until the game can give what it stands for. Add
 * files a new one and calls GiveDue, which moves each receipt it can honour to Receipts and gives
 * the goods.
 */
#include "accounts/Receipts.h"

#include "accounts/ThirdPartyManager.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/shop/GameItemManager.h"
#include "saves/DataManager.h"

static void Give(const RewardData& gift) {
    std::shared_ptr<Reward> reward = RewardFactory::CreateGift(gift.Type, gift.RewardValue);
    reward->Name = gift.Name;
    reward->OneTimeReward = gift.OneTimeReward;
    reward->FetchReward();
}

static void Give(GameItem& item) {
    item.BuySuccess();
    // Guarded by itself, so that an error in the reward does not keep OnPurchaseSuccess from being
    // called.
    TryRun("a paid item", [&] { item.FetchReward(); });
    G::ThirdParty()->IAP.OnPurchaseSuccess(&item);
}

void Receipts::Add(const ReceiptSave& receipt) {
    UserData& save = *G::Data().UserData;
    if (!save.HasReceived(receipt.Id))
        save.Player.DueReceipts.push_back(std::make_shared<ReceiptSave>(receipt));
    // Runs even when this receipt was already received: others that are due get another try.
    GiveDue();
}

void Receipts::GiveDue() {
    UserData& save = *G::Data().UserData;
    // Walks a table of its own, as the erase below changes DueReceipts.
    for (const std::shared_ptr<ReceiptSave>& receipt : Table<ReceiptSave>(save.Player.DueReceipts)) {
        bool isPaid = !receipt->ProductId.empty();
        GameItem* item = isPaid ? G::GameItem().GetGameItemByID(receipt->ProductId) : nullptr;
        bool isKnown = isPaid ? item != nullptr : receipt->Gift.Type < RewardType::Last;
        if (!isKnown) continue;  // only a newer version of the game has it

        std::erase(save.Player.DueReceipts, receipt);
        // In one step with the goods: a save holds both or neither.
        save.Player.Receipts.push_back(receipt);
        TryRun("what the player received", [&] { item ? Give(*item) : Give(receipt->Gift); });
    }
}
