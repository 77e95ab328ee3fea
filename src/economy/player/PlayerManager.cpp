#include "economy/player/PlayerManager.h"

#include <regex>

#include "backend/GameDBEngine.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/Invoker.h"
#include "platform/text/Rounding.h"
#include "saves/DataManager.h"

REGISTER_CLASS(PlayerManager)
READABLE_FROM_G(Player, PlayerManager, Money, VivUziv, FreeVivUziv, Key, FreeKey, PlatinumKey, Exp, TotalExp,
                Energy)

PlayerManager& G::Player() {
    return PlayerManager::Instance();
}

PlayerManager::PlayerManager() : db(std::make_shared<PlayerDB>()) {}

static PlayerSave& Save() {
    return G::Data().UserData->Player;
}

Engines PlayerManager::Needs() {
    return {&G::GameDB(), &G::Data()};
}

void PlayerManager::SetUp() {
    db = {G::GameDB().DB, &G::GameDB().DB->Player};
}

// ---- Amounts

double PlayerManager::Money() const {
    return Save().Money;
}
double PlayerManager::VivUziv() const {
    return Save().VivUziv;
}
double PlayerManager::FreeVivUziv() const {
    return Save().FreeVivUziv;
}
double PlayerManager::Key() const {
    return Save().Key;
}
double PlayerManager::FreeKey() const {
    return Save().FreeKey;
}
double PlayerManager::PlatinumKey() const {
    return Save().PlatinumKey;
}
int PlayerManager::InventoryToPlatinumKeyRequired() const {
    return db->InventoryToPlatinumKeyRequired;
}
double PlayerManager::Exp() const {
    return Save().Exp;
}
double PlayerManager::TotalExp() const {
    return Save().TotalExp;
}
double PlayerManager::Energy() const {
    return Save().Energy;
}

double PlayerManager::GetCurrencyValue(CurrencyType type) const {
    switch (type) {
        case CurrencyType::Money: return Money();
        case CurrencyType::Vivuziv: return VivUziv();
        case CurrencyType::Key: return Key();
        case CurrencyType::Exp: return TotalExp();
        case CurrencyType::PlatinumKey: return PlatinumKey();
        case CurrencyType::FreeKey: return FreeKey();
        case CurrencyType::FreeVivuziv: return FreeVivUziv();
        default: return -1;
    }
}

bool PlayerManager::InsufficientCurrency(CurrencyType type, double value) const {
    switch (type) {
        case CurrencyType::Money:
        case CurrencyType::Vivuziv:
        case CurrencyType::Key:
        case CurrencyType::Exp:
        case CurrencyType::PlatinumKey: return GetCurrencyValue(type) < value;
        default: return false;
    }
}

// ---- Changes

void PlayerManager::AddCurrencyValue(CurrencyType type, double value, CurrencySource source) {
    double previous = GetCurrencyValue(type);
    Add(type, value, source);
    double current = GetCurrencyValue(type);
    CDebug::Log("[PlayerManager].OnCurrencyAdded[", type, "](val : ", value, ", prevVal : ", previous,
                ", curVal : ", current, ", currencySource : ", source, ")");
    OnCurrencyAdded(type, value, previous, current, source);
}

void PlayerManager::Add(CurrencyType type, double value, CurrencySource source) {
    switch (type) {
        case CurrencyType::Money: Save().Money += value; break;
        case CurrencyType::Vivuziv: AddVivuziv(value); break;
        case CurrencyType::FreeVivuziv: AddFreeVivuziv(value); break;
        case CurrencyType::Key: AddKey(RoundToEven(value), source); break;
        case CurrencyType::FreeKey: AddFreeKey(RoundToEven(value), source); break;
        case CurrencyType::PlatinumKey: Save().PlatinumKey += value; break;
        case CurrencyType::Energy: Save().Energy += value; break;
        case CurrencyType::Advertisement: Save().Advertisement += RoundToInt(value); break;
        case CurrencyType::Exp:
            Save().Exp += value;
            Save().TotalExp += std::max(value, 0.0);
            break;
        case CurrencyType::Life:
            Save().Lifes += value;
            G::Data().UserData->GetBoosterSave(BoosterType::lifes)->amount += int(value);
            break;
        default: break;
    }
}

void PlayerManager::AddVivuziv(double value) {
    value = std::max(value, -Save().VivUziv);
    Save().VivUziv += value;
    if (value < 0) AddFreeVivuziv(value);
}

void PlayerManager::AddFreeVivuziv(double value) {
    Save().FreeVivUziv = std::max(Save().FreeVivUziv + value, 0.0);
    if (value > 0) AddVivuziv(RoundToEven(value));
}

void PlayerManager::AddKey(double value, CurrencySource source) {
    value = std::max(value, -Save().Key);
    Save().Key += value;
    if (value < 0) AddFreeKey(value, source);
}

void PlayerManager::AddFreeKey(double value, CurrencySource source) {
    OnFreeKeyAdded(value, source);
    value = std::min(value, db->KeyGeneratorMaxValue - Save().FreeKey);
    Save().FreeKey = std::max(Save().FreeKey + value, 0.0);
    if (value > 0) AddKey(RoundToEven(value), source);
}

// ---- The agreement

bool PlayerManager::ShowPrivacyAgreement() const {
    return db->ShowPrivacyAgreement;
}

std::string PlayerManager::PrivacyAgreement() const {
    static const std::regex lineBreak("__LINEBREAK__");
    return std::regex_replace(db->PrivacyAgreement, lineBreak, "\n");
}

bool PlayerManager::PrivacyAgreementAccepted() const {
    return Save().PrivacyAgreementAccepted;
}
void PlayerManager::PrivacyAgreementAccepted(bool accepted) {
    Save().PrivacyAgreementAccepted = accepted;
}
