/*
 * Joins a booster's database row, which may be null, with the player's save for its type. Texts
 * come from the row and the amount from the save. The price list is a copy of database rows, built
 * at construction and again on a reset.
 */
#include "hidden_object/meta/Booster.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/Ability.h"

Booster::Booster(BoosterType type, std::shared_ptr<const BoosterDB> row)
    : _type(type), row(std::move(row)), save(G::Data().UserData->GetBoosterSave(type)) {
    UpdatePrice();
}

std::string Booster::Name() const {
    return row ? row->Name : "";
}

std::string Booster::IconName() const {
    return row ? row->IconName : "";
}

void Booster::SetAmount(int amount) {
    save->amount = amount;
    OnAmountChanged();
}

// Clearing first keeps a second call from listing each price twice. Without a row, or for
// randomBooster, the list stays empty.
void Booster::UpdatePrice() {
    listPrices.clear();
    if (!row || _type == BoosterType::randomBooster) return;
    for (const auto& price :
         FindRows(G::GameDB().DB->BoosterPrices, &BoosterPriceDB::BoosterType, row->BoosterType))
        listPrices.emplace_back(price->Currency, price->Value);
}

std::string Booster::GetValueAsString() const {
    return row ? FormatValueAsString(row->Value, row->ValueType) : "";
}

std::string Booster::FormatValueAsString(const std::string& value, const std::string& type) {
    return Ability::FormatAbilityValueAsString(value, type);
}

void Booster::Reset() {
    save->Reset();
    UpdatePrice();
}
