/*
 * Expresses all that a save holds in one unit, money, so that wealth can be compared before and
 * after a purchase. SetFairPrices derives the prices in the tables from the same Worth functions
 * that the three sums at the end use, and this shared scale is what makes the sums balance.
 * Templates and prices are looked up in G::GameDB().DB, so the tables have to be in place there
 * before any of this is called, even for SetFairPrices, which gets its tables as an argument.
 */
#include "economy/Wealth.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"

// Used for prices and sums alike, so a change here moves both together.
static constexpr double WorthOfExp = 5, WorthOfTicket = 100, WorthOfBooster = 100;

// 0 means that the currency has no worth in money, as with advertisements. A caller that divides
// by the result needs one of the currencies listed here, or has to check first.
static double Worth(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Money: return 1;
        case CurrencyType::Vivuziv:
        case CurrencyType::Key:
        case CurrencyType::PlatinumKey: return 100;  // the chapters' page trades them one for one
        default: return 0;
    }
}

// Lives and torches come back by themselves.
static double WorthOfOne(const std::string& booster) {
    return booster == "lifes" || booster == "hintTorchlight" ? 0 : WorthOfBooster;
}

// What the value means depends on the type: an amount for currencies and experience, a name for a
// booster, and nothing for a ticket. "5" of VivUziv is worth 500, while the booster "lifes" is
// worth 0. Text that is not a number counts as an amount of 0.
static double Worth(RewardType type, const std::string& value) {
    double amount = ParseDouble(value, Culture::Invariant()).value_or(0);
    switch (type) {
        case RewardType::Money: return amount * Worth(CurrencyType::Money);
        case RewardType::VivUziv: return amount * Worth(CurrencyType::Vivuziv);
        case RewardType::Key: return amount * Worth(CurrencyType::Key);
        case RewardType::PlatinumKey: return amount * Worth(CurrencyType::PlatinumKey);
        case RewardType::Exp: return amount * WorthOfExp;
        case RewardType::VotingTicket: return WorthOfTicket;
        case RewardType::Booster: return WorthOfOne(value);
        default: return 0;
    }
}

// One id can have several rows, one per reward, and all are added up. Money of "50" twice and one
// Key make 50 * 2 + 100 = 200. Without a matching row the worth is 0.
static double WorthOfTemplate(const std::string& id) {
    double worth = 0;
    for (const auto& row : FindRows(G::GameDB().DB->RewardTemplates, &RewardTemplateDB::Id, id))
        worth += Worth(ParseEnum<RewardType>(row->RewardType), row->Value) * row->Quantity;
    return worth;
}

// A template takes precedence; the item's own type and value count only where none is named.
static double Worth(const GameItemDB& item) {
    if (!item.RewardTemplateID.empty()) return WorthOfTemplate(item.RewardTemplateID);
    return Worth(ParseEnum<RewardType>(item.RewardType), ToString(item.Value));
}

void SetFairPrices(GameDB& tables) {
    // What is gained or paid in these places appears in none of the sums, so anything but 0 would
    // shift the balance.
    tables.Player.KeyGeneratorInterval = 0;
    for (const auto& price : tables.TechUpgradeSpeedUpPrices) price->UpgradePriceVC = 0;
    for (const auto& shard : tables.Shards) shard->VivuzivPrice = 0;
    for (const auto& chapter : tables.Chapters) chapter->ChapterCashReward = 0;
    // Comes to 1500 in money whatever the currency: 1500 of Money, or 15 of one worth 100.
    // WorthOfStories adds the same amount back once the part is unlocked.
    for (const auto& price : tables.SubChapterUnlockPrices) price->Price = 1500 / Worth(price->CurrencyType);
    for (const auto& item : tables.GameItems) {
        double price = Worth(ParseEnum<CurrencyType>(item->CurrencyType));
        // What the item gives, divided by the worth of one unit of its currency: a booster costs
        // 100 of Money or 1 Vivuziv. Items paid for in a currency without worth keep their price,
        // which also avoids a division by zero.
        if (price > 0) item->Price = Worth(*item) / price;
        if (item->Name == "watch_ads") item->Value = 0;  // the save does not count these ads
    }
    for (const auto& discount : tables.GameItemDiscounts)
        discount->Price =
            Worth(discount->ValueType, ToString(discount->Value)) / Worth(discount->CurrencyType);
    for (const auto& item : tables.VivuzivShopItems) {
        // For a booster the name decides about the worth, so it is passed on; the other types are
        // valued as a single piece. The quantity is multiplied in afterwards for both.
        std::string value = item->Type == "Booster" ? item->SubType : "1";
        double worth = Worth(ParseEnum<RewardType>(item->Type), value) * item->ItemQuantity;
        item->VivuzivPrice = int(worth / Worth(CurrencyType::Vivuziv));
    }
}

// All that was paid for it.
static double WorthOf(const AbilitySave& ability) {
    // The type is what follows the last dash: "warehouse-1-warehouse_capacity" gives
    // "warehouse_capacity".
    std::string type = ability.ID.substr(ability.ID.rfind('-') + 1);
    // An upgrade is paid for when it begins, so one under way counts as a further level: at level
    // 1 with a start time set, prices up to level 2 are added.
    int paid = ability.Level + (ability.UpgradeStartTime > ODateTime::Epoch.ticks);
    double worth = 0;
    // A level can cost several currencies at once, each in a row of its own, and all of them
    // count.
    for (const auto& price : FindRows(G::GameDB().DB->AbilityPrices, &AbilityPriceDB::AbilityType, type))
        if (price->Level <= paid) worth += price->Value * Worth(price->Currency);
    return worth;
}

static double WorthOfStories(const UserData& user) {
    const GameDB& tables = *G::GameDB().DB;
    double worth = 0;
    for (const auto& chapter : user.Chapters) {
        worth += (chapter->HOUnlocked + chapter->HOLoopsUnlocked) * Worth(CurrencyType::PlatinumKey);
        // Only an unlocked chapter counts, and its prices in Vivuziv are left out.
        for (const auto& price :
             FindRows(tables.ChapterUnlockPrices, &ChapterUnlockPriceDB::ChapterId, chapter->Id))
            if (chapter->Unlocked && price->CurrencyType != CurrencyType::Vivuziv)
                worth += price->Price * Worth(price->CurrencyType);
    }
    for (const auto& part : user.SubChapters) {
        // A part without a row in the price table adds nothing.
        auto price = FindRow(tables.SubChapterUnlockPrices, &SubChapterUnlockPriceDB::SubChapterId, part->Id);
        if (part->Unlocked && price) worth += price->Price * Worth(price->CurrencyType);
    }
    return worth;
}

// As many signs as the divisor says make one platinum key; if that were 5, a sign would be worth
// 20.
static double WorthOfSign() {
    return Worth(CurrencyType::PlatinumKey) / G::GameDB().DB->Player.InventoryToPlatinumKeyRequired;
}

// Valued at its own price, so buying one leaves the possessions unchanged. An id that is not in
// the table counts as 0.
static double WorthOfTravel(int id) {
    auto item = FindRow(G::GameDB().DB->ActiveItems, &ActiveItemDB::Id, id);
    return item ? item->Price * Worth(item->CurrencyType) : 0;
}

double WorthOfPossessions(const UserData& user) {
    const PlayerSave& player = user.Player;
    double worth = player.Money * Worth(CurrencyType::Money) + player.VivUziv * Worth(CurrencyType::Vivuziv) +
                   player.Key * Worth(CurrencyType::Key) +
                   player.PlatinumKey * Worth(CurrencyType::PlatinumKey) + player.TotalExp * WorthOfExp;
    // A charge still to be taken is a negative debt: with 100 of Money and a debt of -10 the
    // player has 90. Without this step a purchase would look free until it is settled.
    for (const auto& debt : player.Debts) worth += debt->Value * Worth(debt->CurrencyType);
    for (const auto& ticket : user.VotingTickets) worth += ticket->NumOfTicket * WorthOfTicket;
    for (const auto& booster : user.Boosters) worth += booster->amount * WorthOfOne(booster->BoosterType);
    for (const auto& item : user.ActiveItems) worth += item->NumOfItem * WorthOfTravel(item->Id);
    return worth;
}

double WorthOfProgress(const UserData& user) {
    double worth = WorthOfStories(user);
    // Dereferenced because WorthOf takes one ability and includes an upgrade that is paid for but
    // not finished.
    for (const auto& ability : user.Abilities) worth += WorthOf(*ability);
    for (const auto& sign : user.Inventories) worth += sign->Value * WorthOfSign();
    for (const auto& album : user.MusicAlbums) {
        auto row = FindRow(G::GameDB().DB->MusicAlbums, &MusicAlbumDB::Id, album->Id);
        if (album->Bought) worth += row->Price * Worth(row->CurrencyType);
    }
    return worth;
}

double WorthOfReceived(const UserData& user) {
    const GameDB& tables = *G::GameDB().DB;
    const PlayerSave& player = user.Player;
    double worth = player.AdsVivuzivReceivedToday * WorthOfTemplate("110") +
                   player.AdsCashReceivedToday * WorthOfTemplate("159");
    // Levels are not recorded one by one, so every level up to the current one counts as rewarded,
    // that one included.
    for (const auto& level : tables.PlayerLevels)
        if (level->Id <= player.Level) worth += WorthOfTemplate(level->RewardTemplateId);
    // The ids in the save have to come from the same tables: from here on the rows found for them
    // are used directly.
    for (const auto& save : user.GameItems)
        worth += save->totalBought * Worth(*FindRow(tables.GameItems, &GameItemDB::Id, save->ID));
    for (const auto& save : user.GameItemBundlePacks) {
        auto pack = FindRow(tables.GameItemBundlePacks, &GameItemBundlePackDB::Id, save->ID);
        worth += save->totalClaimed * WorthOfTemplate(pack->RewardTemplateId);
    }
    for (const auto& save : user.PlayerMissionSaves) {
        auto mission = FindRow(tables.PlayerMissions, &PlayerMissionDB::Id, save->Id);
        worth += save->TotalRewardClaimed * WorthOfTemplate(mission->RewardTemplateID);
    }
    for (const auto& save : user.GlobalRewards) {
        auto present = FindRow(tables.GlobalRewards, &GlobalRewardDB::Id, save->Id);
        if (save->Rewarded) worth += WorthOfTemplate(present->RewardTemplateId);
    }
    // Of the three rewards, the time travel is an item's id and not an amount, so it is valued
    // through that item's price.
    for (const auto& save : user.Trophies) {
        auto trophy = FindRow(tables.Trophies, &TrophyDB::Id, save->Id);
        if (save->Rewarded)
            worth += trophy->ExpReward * WorthOfExp +
                     trophy->PlatinumKeyReward * Worth(CurrencyType::PlatinumKey) +
                     WorthOfTravel(int(trophy->TimeTravelReward));
    }
    for (const auto& level : user.LevelMenuChallengeSaves)
        if (level->IsChallengeChestRewardGiven)
            worth += WorthOfTemplate(level->GetChallengeDB()->ChallengeChestRewardTemplateId);
    // The chest's entry in the save names its template itself, so no table of chests is needed
    // here.
    for (const auto& chest : user.ChestRewardSaves)
        if (chest->IsClaimed) worth += WorthOfTemplate(chest->RewardTemplateId);
    return worth;
}
