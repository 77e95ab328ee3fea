/*
 * Gives event and parameter names as constants, so that a misspelt name fails to compile where a
 * misspelt text would pass. They are plain C strings that convert to the std::string that LogEvent
 * takes: an AnalyticsEvent constant as its name, and AnalyticsParameter constants as the first
 * halves of the pairs in its parameters. Being inline, each has one definition however many files
 * include the header.
 */
#pragma once

// Events and parameters that the analytics service has reports of its own for.
namespace AnalyticsEvent {
inline constexpr const char* AppOpen = "app_open";
inline constexpr const char* EarnVirtualCurrency = "earn_virtual_currency";
inline constexpr const char* LevelUp = "level_up";
inline constexpr const char* Login = "login";
inline constexpr const char* Share = "share";
inline constexpr const char* SignUp = "sign_up";
inline constexpr const char* SpendVirtualCurrency = "spend_virtual_currency";
inline constexpr const char* TutorialBegin = "tutorial_begin";
inline constexpr const char* TutorialComplete = "tutorial_complete";
inline constexpr const char* UnlockAchievement = "unlock_achievement";
}  // namespace AnalyticsEvent

namespace AnalyticsParameter {
inline constexpr const char* AchievementId = "achievement_id";
inline constexpr const char* ContentType = "content_type";
inline constexpr const char* ItemId = "item_id";
inline constexpr const char* ItemName = "item_name";
inline constexpr const char* Level = "level";
inline constexpr const char* Method = "method";
inline constexpr const char* Value = "value";
inline constexpr const char* VirtualCurrencyName = "virtual_currency_name";
}  // namespace AnalyticsParameter
