#include "economy/shop/GameItemDiscount.h"

#include <optional>

#include "core/engine/CDebug.h"
#include "core/util/ODateTime.h"
#include "economy/rewards/RewardFactory.h"
#include "ui/localization/LocalizationManager.h"

static std::optional<DateTime> Read(const std::string& time) {
    return DateTime::Parse(time, "yyyyMMdd HH:mm:ss");
}

GameItemDiscount::GameItemDiscount(std::shared_ptr<const GameItemDiscountDB> row)
    : Reward(RewardFactory::CreateReward(row->ValueType, ::ToText(row->Value))), row(std::move(row)) {}

std::string GameItemDiscount::Name() const {
    return G::Localization().GetValue(row->Name);
}

DateTime GameItemDiscount::StartTime() const {
    return Read(row->StartTime).value_or(ODateTime::Epoch);
}

DateTime GameItemDiscount::EndTime() const {
    return Read(row->EndTime).value_or(ODateTime::Epoch);
}

bool GameItemDiscount::IsOpen(DateTime time) const {
    std::optional<DateTime> start = Read(row->StartTime), end = Read(row->EndTime);
    return start && end && *start <= time && time <= *end;
}

std::string GameItemDiscount::ToText() const {
    return CDebug::Join("GameItemDiscountDB : ", *row);
}
