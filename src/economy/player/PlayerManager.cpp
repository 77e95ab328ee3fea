/*
 * Keeps the player's amounts in the save and changes them through AddCurrencyValue, which passes
 * each currency to its own rule and then raises OnCurrencyAdded. Purchase queues the price as a
 * transaction; OnTransaction leads to Processing, which takes the price and fetches the rewards.
 * SetUp must have read the tables before Begin gives the first amounts and starts the generators.
 * From then on the update drives the generators and raises a level-up event that is due.
 */
#include "economy/player/PlayerManager.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "characters/CharExpression.h"
#include "core/config/OnlineConfig.h"
#include "core/engine/CDebug.h"
#include "core/records/Currency.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "economy/player/StatisticEngine.h"
#include "platform/base/Time.h"
#include "platform/text/Rounding.h"
#include "saves/DataManager.h"

REGISTER_CLASS(PlayerManager)
READABLE_FROM_G(Player, PlayerManager, Money, VivUziv, FreeVivUziv, Key, FreeKey, PlatinumKey, Exp, TotalExp,
                Energy, Lifes, Level, Advertisement, NumGamePlayed)

PlayerManager& G::Player() {
    return PlayerManager::Instance();
}

// The default table lets the tuning getters work before SetUp replaces it.
PlayerManager::PlayerManager() : db(std::make_shared<PlayerDB>()) {
    G::Data().OnTransaction += {this, &PlayerManager::Processing};
}
PlayerManager::~PlayerManager() = default;

PlayerSave& PlayerManager::Save() const {
    return G::Data().UserData->Player;
}

Engines PlayerManager::Dependencies() {
    return {&G::GameDB(), &G::Data(), G::ThirdParty()};
}

// Begin asks the statistic engine whether this is the first session, so that one has to start
// earlier.
Engines PlayerManager::StartsAfter() {
    return {&G::Statistic()};
}

void PlayerManager::SetUp() {
    CDebug::Log("[PlayerManager].Try Initializing PlayerManager : ", Initialized(),
                ", GameDB : ", G::GameDB().Initialized(), ", Data : ", G::Data().Initialized());
    const std::shared_ptr<GameDB>& tables = G::GameDB().DB;
    // This pointer shares ownership of the whole GameDB while pointing at its Player part, so the
    // tables live as long as `db` does.
    db = {tables, &tables->Player};
    G::SetOnlineConfig(OnlineConfig(tables->OnlineConfig));
    // Without this a second SetUp would list the levels twice. It destroys the old ones, so a
    // PlayerLevel pointer must not be kept across it.
    PlayerLevels.clear();
    for (const std::shared_ptr<PlayerLevelDB>& row : tables->PlayerLevels)
        PlayerLevels.push_back(std::make_unique<PlayerLevel>(row));
}

// At each start, also after a pause.
void PlayerManager::Begin() {
    // The initial values come before the generators, because a timer is not started for a supply
    // that is already full.
    if (G::Statistic().IsFirstSession) GiveInitialValues();
    StartGenerators();
}

void PlayerManager::GiveInitialValues() {
    const std::pair<CurrencyType, double> initialValues[] = {
        {CurrencyType::Vivuziv, InitialVivuziv()},   {CurrencyType::Money, InitialMoney()},
        {CurrencyType::Exp, InitialExp()},           {CurrencyType::Key, InitialKey()},
        {CurrencyType::Advertisement, InitialAds()}, {CurrencyType::PlatinumKey, InitialPlatinumKey()},
        {CurrencyType::FreeKey, InitialFreeKey()},   {CurrencyType::Life, InitialLifes()},
    };
    // Free keys count into the total as well: with 2 initial keys and 3 free ones, if the maximum
    // allows 3, the player starts with 5 keys.
    for (auto [type, value] : initialValues) AddCurrencyValue(type, value);
    G::Data().UserData->GetBoosterSave(BoosterType::hintTorchlight)->amount = 2;
    if (CDebug::IsUsingDebugLog()) CDebug::Log("[PlayerManager].PLAYER INIT VALUE : ", Describe());
}

void PlayerManager::UpdateEngine() {
    UpdateGenerators();
    if (fireOnLevelUpAt && Time::Now() >= *fireOnLevelUpAt) FireOnLevelUp();
}

std::string PlayerManager::Describe() const {
    return "PlayerDB : " + WriteJson(*db) + "\nPlayerSave : " + WriteJson(Save()) + "\n";
}

// ---- Amounts

double PlayerManager::GetCurrencyValue(CurrencyType type) const {
    // `amount` is a pointer to a member of the save, and null for currencies that have none.
    auto amount = Currency::Of(type).amount;
    return amount ? Save().*amount : -1;
}

bool PlayerManager::InsufficientCurrency(CurrencyType type, double value) const {
    // What is owed counts as spent already: with 10 owned, 4 owed and a price of 7, only 6 are
    // left and the answer is true. Currencies that are not spent are never insufficient.
    return Currency::Of(type).isSpent && GetCurrencyValue(type) - G::Data().Owed(type) < value;
}

// ---- Changes

void PlayerManager::AddCurrencyValue(CurrencyType type, double value, CurrencySource source) {
    // Read before and after the whole change, so the two amounts may differ by something other
    // than `value`: taking 8 from 5 vivuziv reports 5 and 0.
    double previous = GetCurrencyValue(type);
    Add(type, value, source);
    double current = GetCurrencyValue(type);
    CDebug::Log("[PlayerManager].OnCurrencyAdded[", type, "](val : ", value, ", prevVal : ", previous,
                ", curVal : ", current, ", currencySource : ", source, ")");
    OnCurrencyAdded(type, value, previous, current, source);
}

// Listeners hear of a change before it is made, and may change the same amount: it is read again afterwards.
void PlayerManager::Add(CurrencyType type, double value, CurrencySource source) {
    switch (type) {
        case CurrencyType::Money: return AddMoney(value, source);
        case CurrencyType::Vivuziv: return AddVivuziv(value, source);
        case CurrencyType::FreeVivuziv: return AddFreeVivuziv(value, source);
        case CurrencyType::Key: return AddKey(RoundToEven(value), source);
        case CurrencyType::FreeKey: return AddFreeKey(RoundToEven(value), source);
        case CurrencyType::PlatinumKey: return AddPlatinumKey(value, source);
        case CurrencyType::Exp: return AddExp(value, source);
        case CurrencyType::Life: return AddLife(value, source);
        case CurrencyType::Energy:
            OnEnergyAdded(value, source);
            Save().Energy += value;
            return;
        case CurrencyType::Advertisement:
            OnAdvertisementAdded(RoundToInt(value), source);
            Save().Advertisement += RoundToInt(value);
            return;
        case CurrencyType::None:
        case CurrencyType::RealCash:
        case CurrencyType::Icon:
        case CurrencyType::StandardOffer:
        case CurrencyType::SpecialOffer:
        case CurrencyType::OneTimeOffer: return;
    }
}

void PlayerManager::AddMoney(double value, CurrencySource source) {
    OnMoneyAdded(value, source);
    Save().Money += value;
}

void PlayerManager::AddVivuziv(double value, CurrencySource source) {
    // Limited before the event, so listeners hear what can really be taken: -8 with 5 owned
    // becomes -5.
    value = std::max(value, -VivUziv());
    OnVivUzivAdded(value, source);
    // The limit is needed again, as a listener may have spent some in between.
    Save().VivUziv = std::max(VivUziv() + value, 0.0);
    // The total contains the free part, so spending lowers both: 10 with 4 free, less 6, leaves 4
    // with 0 free. AddFreeVivuziv calls back only for values above 0, so the two cannot call each
    // other endlessly.
    if (value < 0) AddFreeVivuziv(value, source);
    CDebug::Log("[PlayerManager].VIVUZIV : ", VivUziv(), ", FREE : ", FreeVivUziv());
}

void PlayerManager::AddFreeVivuziv(double value, CurrencySource source) {
    OnFreeVivUzivAdded(value, source);
    Save().FreeVivUziv = std::max(FreeVivUziv() + value, 0.0);
    // A free one is also one of the total, which has to grow with it.
    if (value > 0) AddVivuziv(RoundToEven(value), source);
}

void PlayerManager::AddKey(double value, CurrencySource source) {
    value = std::max(value, -Key());
    OnKeyAdded(value, source);
    Save().Key = std::max(Key() + value, 0.0);
    // Works as for vivuziv: the free keys go first, and a negative value does not come back here.
    if (value < 0) AddFreeKey(value, source);
    CDebug::Log("[PlayerManager].KEY : ", Key(), ", FREE : ", FreeKey());
}

void PlayerManager::AddFreeKey(double value, CurrencySource source) {
    OnFreeKeyAdded(value, source);
    // Listeners have heard the full value, but only what fits is added: 3 free keys, a maximum of
    // 5 and a value of 4 give 2, and the total grows by 2 as well.
    double accepted = std::min(value, KeyGeneratorMaxValue() - FreeKey());
    Save().FreeKey = std::max(FreeKey() + accepted, 0.0);
    if (accepted > 0) AddKey(RoundToEven(accepted), source);
}

void PlayerManager::AddPlatinumKey(double value, CurrencySource source) {
    OnPlatinumKeyAdded(value, source);
    // Read after the event, so that a listener's own change does not count as part of this one.
    double previous = PlatinumKey();
    Save().PlatinumKey += value;
    OnAfterPlatinumKeyAdded(previous, PlatinumKey());
}

void PlayerManager::AddExp(double value, CurrencySource source) {
    OnExpAdded(value, source);
    double previous = Exp();
    // A loss lowers Exp alone: -20 leaves TotalExp as it is.
    Save().TotalExp += std::max(value, 0.0);
    Save().Exp += value;
    // Must follow the addition, as it judges by the new amount; the event below then reports Exp
    // as the check has left it.
    CheckLevel();
    OnAfterExpAdded(previous, Exp());
}

void PlayerManager::AddLife(double value, CurrencySource source) {
    OnLifesAdded(value, source);
    Save().Lifes += value;
    // The booster holds whole lives, so a value of 1.5 adds 1 here but 1.5 to Lifes.
    int& lifes = G::Data().UserData->GetBoosterSave(BoosterType::lifes)->amount;
    lifes = SaturatingAdd(lifes, std::trunc(value));
}

// ---- Buying

bool PlayerManager::Purchase(IPurchasable& item, bool force) {
    std::string name = item.Name();
    CDebug::Log("[PlayerManager].Purchase : ", name, ", force : ", force, ", Bought : ", item.Bought());
    if (item.Bought()) {
        OnPurchase(item, false, "Item '" + name + "' already bought !!!");
        return false;
    }
    CurrencyType currency = item.CurrencyType();
    double price = item.Price();
    // Checked before anything is changed, so a refused purchase leaves the item and the save
    // alone. Free items and forced ones skip both this check and the transaction.
    if (!force && price > 0 && InsufficientCurrency(currency, price)) {
        OnPurchase(item, false,
                   CDebug::Join("insufficient(price : ", price, ", own : ", GetCurrencyValue(currency), ")"));
        return false;
    }
    // Owed before it is owned, in case that what follows from it writes the save.
    if (!force && price > 0) G::Data().AddTransaction(Transaction(currency, -price));
    item.SetBought(true);
    item.OnBuy();
    // Raised last, so listeners find the item bought and OnBuy done.
    OnPurchase(item, true, "Item '" + name + "' has been purchased successfuly...");
    return true;
}

void PlayerManager::Processing(const Transaction& transaction) {
    std::string given;
    double before = GetCurrencyValue(transaction.Currency());
    AddCurrencyValue(transaction.Currency(), transaction.Price());
    // What was really taken can be less than the price: a price of 8 with 5 vivuziv owned takes 5,
    // and a refund must return 5, not 8.
    double paid = before - GetCurrencyValue(transaction.Currency());
    // A transaction without rewards, such as one from Purchase, has nothing that could fail, so
    // its price is never returned.
    bool isGiven = transaction.Rewards().empty();
    for (const std::shared_ptr<Reward>& reward : transaction.Rewards()) {
        given += "[" + ::ToString(reward->Type) + "," + ::ToString(reward->RewardValueInDouble) + "]";
        double formerly = reward->CurrentRewardValue;
        // The player has paid: one that fails must not take the others with it.
        TryRun("a bought reward", [&] { reward->FetchReward(); });
        // A reward counts as given when fetching it has changed its current value. One success
        // among several is enough to keep the whole price.
        if (reward->CurrentRewardValue != formerly) isGiven = true;
    }
    if (!isGiven) {
        CDebug::LogError("[Transaction].Nothing was given, so the price goes back : ", given);
        AddCurrencyValue(transaction.Currency(), paid);
    }
    // Called after a refund too, so it does not tell whether anything was given.
    transaction.OnProcessed()();
    CDebug::Log("[Transaction].Processing = currency : [", transaction.Currency(), "], value : [",
                transaction.Price(), "], rewards : ", given);
}
