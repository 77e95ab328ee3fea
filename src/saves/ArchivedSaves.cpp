/*
 * Keeps the saves of players who are not playing in the device's Preferences, one record for each
 * account and one for all guests. DataManager puts a save here at a sign-out, looks it up when it
 * resolves a load, and drops it once that save wins. During the same step purchases can leave the
 * guest's save for an account's: the goods are taken back and the receipt passed on. The class has
 * no state besides the store, so the form of the keys ties its methods together.
 */
#include "saves/ArchivedSaves.h"

#include <algorithm>
#include <functional>

#include "core/records/Currency.h"
#include "core/records/db/GameDB.h"
#include "platform/base/Log.h"
#include "platform/data/Preferences.h"
#include "platform/text/ParseNumber.h"

// Keys look like "UserData.Damaged-1", "KeptGame.<user>" and "DeletedUser.<user>": the first is a
// mark inside the key, the others are prefixes.
static const std::string Damaged = ".Damaged-", Archived = "KeptGame.", Deleted = "DeletedUser.";

// All guests are one.
static std::string NameOf(const UserSave& player) {
    return player.IsGuestUser ? "" : player.UserId;
}

static std::string KeyOf(const UserSave& player) {
    return Archived + NameOf(player);
}

static bool IsDamagedCopy(const std::string& key) {
    return key.find(Damaged) != key.npos;
}

std::string ArchivedSaves::KeepDamaged(const std::string& key) {
    std::string copy;
    // The empty copy forces a first round; if "UserData.Damaged-1" is taken, the next round tries
    // "UserData.Damaged-2", so no earlier copy is overwritten.
    for (int number = 1; copy.empty() || Preferences::Has(copy); ++number)
        copy = key + Damaged + std::to_string(number);
    Preferences::Copy(key, copy);
    Preferences::Flush();
    return copy;
}

// Needs save.UserData, and replaces what was kept for that player. It does not flush: that is up
// to the caller.
void ArchivedSaves::Keep(const CloudData& save) {
    Preferences::SetRecord(KeyOf(save.UserData->User), save);
}

static CloudData Read(const std::string& key) {
    std::shared_ptr<CloudData> save;
    // If reading fails, save stays null and callers get an empty CloudData, so they have to test
    // its UserData.
    TryRun("reading a kept game", [&] { save = Preferences::GetRecord<CloudData>(key); });
    return save ? *save : CloudData();
}

CloudData ArchivedSaves::Find(const UserSave& player) {
    return Read(KeyOf(player));
}

static bool AnyIs(const std::function<bool(const UserData&)>& sought) {
    for (const std::string& key : Preferences::Keys()) {
        CloudData save = key.starts_with(Archived) ? Read(key) : CloudData();
        if (save.UserData && sought(*save.UserData)) return true;
    }
    return false;
}

// No two begin at the same moment.
bool ArchivedSaves::Contains(const UserData& save) {
    int64_t start = save.Player.StartedPlayingSince;
    return AnyIs([=](const UserData& archived) { return archived.Player.StartedPlayingSince == start; });
}

bool ArchivedSaves::HasReceived(const std::string& receipt) {
    return AnyIs([&](const UserData& archived) { return archived.HasReceived(receipt); });
}

void ArchivedSaves::Forget(const UserSave& player) {
    Preferences::Delete(KeyOf(player));
}

// As far as it is still there.
static void RevokeReward(UserData& save, const std::string& rewardType, const std::string& value,
                         double count) {
    // The member pointer is null for a reward that is no currency; then only boosters are handled,
    // and other types stay as they are.
    auto type = ParseEnum<RewardType>(rewardType);
    if (double PlayerSave::*amount = Currency::Of(Currency::OfReward(type)).amount) {
        // With value "50" and count 3, 150 is taken: 200 becomes 50, and 100 becomes 0. A value
        // that is no number takes nothing.
        double given = ParseDouble(value, Culture::Invariant()).value_or(0) * count;
        save.Player.*amount = std::max(save.Player.*amount - given, 0.0);
    } else if (type == RewardType::Booster) {
        int& amount = save.GetBoosterSave(ParseEnum<BoosterType>(value))->amount;
        amount = std::max(amount - int(count), 0);
    }
}

static void RevokeReward(UserData& save, const std::string& rewardTemplateId) {
    for (const auto& reward :
         FindRows(GameDB::Current()->RewardTemplates, &RewardTemplateDB::Id, rewardTemplateId))
        RevokeReward(save, reward->RewardType, reward->Value, reward->Quantity);
}

// With what its pack has brought besides.
static void RevokePurchase(UserData& save, const GameItemDB& item) {
    --save.GetGameItemSave(item.Id)->totalBought;
    if (item.RewardTemplateID.empty()) return RevokeReward(save, item.RewardType, ToString(item.Value), 1);
    RevokeReward(save, item.RewardTemplateID);
    for (const auto& pack :
         FindRows(GameDB::Current()->GameItemBundlePacks, &GameItemBundlePackDB::GameItemId, item.Id)) {
        auto bought = save.GetGameItemBundlePackSave(pack->Id);
        // A pack that was never claimed has given nothing to take back.
        if (bought->totalClaimed > 0) RevokeReward(save, pack->RewardTemplateId);
        bought->Reset();
    }
}

void ArchivedSaves::MovePurchases(UserData& to) {
    // The bare prefix is the guests' key, as NameOf is empty for them.
    CloudData guest = Read(Archived);
    if (!guest.UserData) return;
    // More was played there: the player may come back to it, and finds what was paid for.
    bool isLeftThere = guest.UserData->IsAheadOf(to);
    Table<ReceiptSave>& receipts = guest.UserData->Player.Receipts;
    // Goes through a copy, because the loop erases from the original.
    for (const std::shared_ptr<ReceiptSave>& receipt : Table<ReceiptSave>(receipts)) {
        if (receipt->ProductId.empty()) continue;  // gifts were for the guest
        auto item = FindRow(GameDB::Current()->GameItems, &GameItemDB::ProductID, receipt->ProductId);
        // Say the guest has receipts A and B, and the account has A. If the guest is ahead, only A
        // leaves; otherwise both do, and B alone becomes due.
        if (!item || (isLeftThere && !to.HasReceived(receipt->Id))) continue;
        std::erase(receipts, receipt);
        RevokePurchase(*guest.UserData, *item);
        if (!to.HasReceived(receipt->Id)) to.Player.DueReceipts.push_back(receipt);
    }
    // Without this the next call would find the same receipts in the guest's save again.
    Keep(guest);
}

void ArchivedSaves::ForgetAll(const UserSave& player) {
    Forget(player);
    for (const std::string& key : Preferences::Keys())
        if (IsDamagedCopy(key)) Preferences::Delete(key);
    // What guests buy is for whoever plays anyway. Only where it was asked for: the store tells all the
    // player's devices of a purchase.
    if (!player.IsGuestUser && Preferences::GetText("UserToDelete") == player.UserId)
        Preferences::SetInt(Deleted + player.UserId, 1);
}

// Only the key counts, not its value. Holds protects it, so the mark outlives DataManager::Clear.
bool ArchivedSaves::WasDeletedHere(const std::string& userId) {
    return Preferences::Has(Deleted + userId);
}

// Votes that the server has not counted yet are for all players together: whoever signs in next sends them.
bool ArchivedSaves::Holds(const std::string& key) {
    return key.starts_with(Archived) || key.starts_with(Deleted) || IsDamagedCopy(key) ||
           key == "UncountedVotes";
}
