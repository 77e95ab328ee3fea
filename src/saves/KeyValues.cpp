/*
 * Writes key values into the current save, either replacing the stored text or, when the value
 * starts with a sign, changing the stored number.
 */
#include "core/records/save/UserData.h"
#include "platform/text/ParseNumber.h"
#include "saves/DataManager.h"

void UserData::SetKeyValue(const std::string& key, const std::string& value) {
    std::string& stored = G::Data().UserData->GetKeyValue(key)->value;
    if (!value.starts_with('+') && !value.starts_with('-')) {
        stored = value;
        return;
    }
    // Unsigned, because a sum beyond the range of int goes round.
    auto present = unsigned(ParseInt(stored).value_or(0));
    // With "5" stored, "-7" gives "-2". Text that is no number counts as 0.
    auto change = unsigned(ParseInt(std::string_view(value).substr(1)).value_or(0));
    stored = std::to_string(int(value[0] == '+' ? present + change : present - change));
}

void UserData::SetKeyValues(const std::vector<std::pair<std::string, std::string>>& values) {
    for (const auto& [key, value] : values) SetKeyValue(key, value);
}
