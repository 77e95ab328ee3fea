/*
 * Maps currencies and rewards to picture names through two switches, one for each enum. Free and
 * paid kinds share a picture.
 */
#include "ui/framework/RewardIcons.h"

const char* IconOf(CurrencyType type) {
    switch (type) {
        case CurrencyType::Money: return "icon_currency_cash";
        case CurrencyType::Vivuziv:
        case CurrencyType::FreeVivuziv: return "icon_currency_vivuziv";
        case CurrencyType::Key:
        case CurrencyType::FreeKey: return "item_key";
        case CurrencyType::PlatinumKey: return "item_platinum_key";
        case CurrencyType::Life: return "icon_indicator_energy";
        // An empty string rather than null, so the result can go straight into a std::string.
        default: return "";
    }
}

const char* IconOf(RewardType type) {
    switch (type) {
        case RewardType::VivUziv:
        case RewardType::FreeVivUziv: return "icon_currency_vivuziv";
        case RewardType::Key:
        case RewardType::FreeKey: return "item_key";
        case RewardType::Exp: return "icon_collectible_xp";
        case RewardType::Money: return "icon_currency_cash";
        case RewardType::PlatinumKey: return "item_platinum_key";
        case RewardType::TimeTravel: return "item_time_travel";
        // Boosters share the picture of energy, which is not the one that CurrencyType::Life has
        // above.
        case RewardType::Booster:
        case RewardType::Energy: return "button_ability_energy";
        default: return "";
    }
}
