/*
 * Gives a discount's database row its reward, localized name and readable times; the times are
 * parsed anew at each call.
 */
#include "economy/shop/GameItemDiscount.h"

#include "core/engine/CDebug.h"
#include "core/util/TimeUtil.h"
#include "economy/rewards/RewardFactory.h"
#include "ui/localization/LocalizationManager.h"

// The reward reads the row before the pointer is moved away, because the header declares Reward
// above the private row. Keep that order.
GameItemDiscount::GameItemDiscount(std::shared_ptr<const GameItemDiscountDB> row)
    : Reward(RewardFactory::CreateReward(row->ValueType, row->Value)), row(std::move(row)) {}

std::string GameItemDiscount::Name() const {
    return G::Localization().GetValue(row->Name);
}

DateTime GameItemDiscount::StartTime() const {
    return TimeUtil::ReadDateTime(row->StartTime).value_or(ODateTime::Epoch);
}

DateTime GameItemDiscount::EndTime() const {
    return TimeUtil::ReadDateTime(row->EndTime).value_or(ODateTime::Epoch);
}

bool GameItemDiscount::IsOpen(DateTime time) const {
    std::optional<DateTime> start = TimeUtil::ReadDateTime(row->StartTime),
                            end = TimeUtil::ReadDateTime(row->EndTime);
    // One unreadable end closes the discount.
    return start && end && *start <= time && time <= *end;
}

std::string GameItemDiscount::ToString() const {
    return CDebug::Join("GameItemDiscountDB : ", *row);
}
