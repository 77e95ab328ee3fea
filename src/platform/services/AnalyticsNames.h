#pragma once

// Events and parameters that the analytics service has reports of its own for.
namespace AnalyticsEvent {
inline constexpr const char* AdImpression = "ad_impression";
inline constexpr const char* AppOpen = "app_open";
inline constexpr const char* BeginCheckout = "begin_checkout";
inline constexpr const char* EarnVirtualCurrency = "earn_virtual_currency";
inline constexpr const char* LevelEnd = "level_end";
inline constexpr const char* LevelStart = "level_start";
inline constexpr const char* LevelUp = "level_up";
inline constexpr const char* Login = "login";
inline constexpr const char* PostScore = "post_score";
inline constexpr const char* Purchase = "purchase";
inline constexpr const char* ScreenView = "screen_view";
inline constexpr const char* SelectContent = "select_content";
inline constexpr const char* SelectItem = "select_item";
inline constexpr const char* Share = "share";
inline constexpr const char* SignUp = "sign_up";
inline constexpr const char* SpendVirtualCurrency = "spend_virtual_currency";
inline constexpr const char* TutorialBegin = "tutorial_begin";
inline constexpr const char* TutorialComplete = "tutorial_complete";
inline constexpr const char* UnlockAchievement = "unlock_achievement";
inline constexpr const char* ViewItem = "view_item";
}  // namespace AnalyticsEvent

namespace AnalyticsParameter {
inline constexpr const char* AchievementId = "achievement_id";
inline constexpr const char* AdFormat = "ad_format";
inline constexpr const char* Character = "character";
inline constexpr const char* ContentType = "content_type";
inline constexpr const char* Currency = "currency";
inline constexpr const char* ItemCategory = "item_category";
inline constexpr const char* ItemId = "item_id";
inline constexpr const char* ItemName = "item_name";
inline constexpr const char* Level = "level";
inline constexpr const char* LevelName = "level_name";
inline constexpr const char* Method = "method";
inline constexpr const char* Price = "price";
inline constexpr const char* Quantity = "quantity";
inline constexpr const char* Score = "score";
inline constexpr const char* ScreenClass = "screen_class";
inline constexpr const char* ScreenName = "screen_name";
inline constexpr const char* Success = "success";
inline constexpr const char* TransactionId = "transaction_id";
inline constexpr const char* Value = "value";
inline constexpr const char* VirtualCurrencyName = "virtual_currency_name";
}  // namespace AnalyticsParameter
