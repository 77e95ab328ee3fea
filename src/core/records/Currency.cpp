/*
 * Describes each currency as a row of texts, flags and pointers to fields of PlayerSave. Such a
 * pointer names a field and holds no amount: it gives a value only when applied to a save. What a
 * row leaves out keeps the default of the struct, which for `amount` and `shown` is null, so
 * callers have to check before they use them.
 */
#include "core/records/Currency.h"

#include "core/records/save/PlayerSaves.h"

Currency Currency::Of(CurrencyType type) {
    using Save = PlayerSave;
    switch (type) {
        case CurrencyType::Money:
            return {.name = "CurrencyCashNotes",
                    .icon = "icon_currency_cash",
                    .amount = &Save::Money,
                    .shown = &Save::Money,
                    .isSpent = true};
        case CurrencyType::Vivuziv:
            return {.name = "Vivuziv",
                    .icon = "icon_currency_vivuziv",
                    .amount = &Save::VivUziv,
                    .shown = &Save::VivUziv,
                    .isSpent = true};
        case CurrencyType::FreeVivuziv:
            return {.icon = "icon_currency_vivuziv", .amount = &Save::FreeVivUziv};
        case CurrencyType::Key:
            return {.name = "CurrencyKey",
                    .icon = "item_key",
                    .amount = &Save::Key,
                    .shown = &Save::Key,
                    .isSpent = true};
        case CurrencyType::FreeKey: return {.icon = "item_key", .amount = &Save::FreeKey};
        case CurrencyType::PlatinumKey:
            return {.name = "CurrencyPlatinumKey",
                    .icon = "item_platinum_key",
                    .amount = &Save::PlatinumKey,
                    .isSpent = true};
        // The two pointers differ here: `amount` is the total, while `shown` is a separate field.
        case CurrencyType::Exp: return {.amount = &Save::TotalExp, .shown = &Save::Exp, .isSpent = true};
        // There is no `amount`, so code that reads or changes a currency through that pointer has
        // to leave this one out.
        case CurrencyType::Energy: return {.shown = &Save::Energy};
        case CurrencyType::Life: return {.name = "Life", .plural = "Lives", .icon = "icon_indicator_energy"};
        case CurrencyType::Icon:
        case CurrencyType::Advertisement: return {};
        case CurrencyType::None:
        case CurrencyType::RealCash:
        case CurrencyType::StandardOffer:
        case CurrencyType::SpecialOffer:
        case CurrencyType::OneTimeOffer: return {.isPaidInStore = true};
    }
    // Reached only by a number outside the enum. A default in the switch would silence the warning
    // about a forgotten currency.
    return {};
}

CurrencyType Currency::OfReward(RewardType type) {
    // Goes by name, so the two enums need not agree in their numbers: RewardType::Money gives
    // CurrencyType::Money.
    return ParseEnum<CurrencyType>(EnumName(type));
}
