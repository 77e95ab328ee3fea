#include "economy/Wealth.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "platform/text/Format.h"
#include "platform/text/ParseNumber.h"

static constexpr double WorthOfExp = 5, WorthOfTicket = 100, WorthOfBooster = 100;

static double Worth(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::Money: return 1;
        case CurrencyType::Vivuziv: return 50;
        case CurrencyType::Key: return 500;
        case CurrencyType::PlatinumKey: return 3000;
        default: return 0;
    }
}

// Lives and torches come back by themselves.
static double WorthOfOne(const std::string& booster) {
    return booster == "lifes" || booster == "hintTorchlight" ? 0 : WorthOfBooster;
}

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

static double WorthOfTemplate(const std::string& id) {
    double worth = 0;
    for (const auto& row : FindRows(G::GameDB().DB->RewardTemplates, &RewardTemplateDB::Id, id))
        worth += Worth(ParseEnum<RewardType>(row->RewardType), row->Value) * row->Quantity;
    return worth;
}

static double Worth(const GameItemDB& item) {
    if (!item.RewardTemplateID.empty()) return WorthOfTemplate(item.RewardTemplateID);
    return Worth(ParseEnum<RewardType>(item.RewardType), ToText(item.Value));
}

void SetFairPrices(GameDB& tables) {
    tables.Player.KeyGeneratorInterval = 0;
    for (const auto& item : tables.GameItems) {
        double price = Worth(ParseEnum<CurrencyType>(item->CurrencyType));
        if (price > 0) item->Price = Worth(*item) / price;
        if (item->Name == "watch_ads") item->Value = 0;  // the save does not count these films
    }
    // All of them sell one key.
    for (const auto& discount : tables.GameItemDiscounts)
        discount->Price = Worth(CurrencyType::Key) / Worth(CurrencyType::Vivuziv);
    for (const auto& item : tables.VivuzivShopItems) {
        std::string value = item->Type == "Booster" ? item->SubType : "1";
        double worth = Worth(ParseEnum<RewardType>(item->Type), value) * item->ItemQuantity;
        item->VivuzivPrice = int(worth / Worth(CurrencyType::Vivuziv));
    }
}

double WorthOfPossessions(const UserData& user) {
    const PlayerSave& player = user.Player;
    double worth = player.Money * Worth(CurrencyType::Money) + player.VivUziv * Worth(CurrencyType::Vivuziv) +
                   player.Key * Worth(CurrencyType::Key) +
                   player.PlatinumKey * Worth(CurrencyType::PlatinumKey) + player.TotalExp * WorthOfExp;
    for (const auto& debt : player.Debts) worth += debt->Value * Worth(debt->CurrencyType);
    for (const auto& ticket : user.VotingTickets) worth += ticket->NumOfTicket * WorthOfTicket;
    for (const auto& booster : user.Boosters) worth += booster->amount * WorthOfOne(booster->BoosterType);
    return worth;
}

double WorthOfReceived(const UserData& user) {
    const GameDB& tables = *G::GameDB().DB;
    const PlayerSave& player = user.Player;
    double worth = player.AdsVivuzivReceivedToday * WorthOfTemplate("110") +
                   player.AdsCashReceivedToday * WorthOfTemplate("159");
    for (const auto& level : tables.PlayerLevels)
        if (level->Id <= player.Level) worth += WorthOfTemplate(level->RewardTemplateId);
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
    for (const auto& save : user.Trophies) {
        auto trophy = FindRow(tables.Trophies, &TrophyDB::Id, save->Id);
        if (save->Rewarded)
            worth +=
                trophy->ExpReward * WorthOfExp + trophy->PlatinumKeyReward * Worth(CurrencyType::PlatinumKey);
    }
    return worth;
}
