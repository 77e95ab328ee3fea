// The home page's button for a rewarded ad, which pays Vivuziv.

#include "core/util/Extensions.h"
#include "core/util/Timer.h"
#include "economy/shop/CurrencyAds.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

// Stopping the old countdown first keeps two of them from writing to the same label. The button is
// then set up as ready and locked again if the time has not come: with readyAt at 12:01:00 and now
// 12:00:00 it is disabled and counts down. Without a readyAt it stays disabled, and no countdown
// starts.
void UIPanelMainMenuNew::UpdateAds() {
    ads.Stop();
    if (!IsActiveAndEnabled()) return;  // an ad may end after the player has left

    ShowAdReady();
    std::optional<DateTime> readyAt = NextAdReadyAt(CurrencyType::Vivuziv);
    if (readyAt && ODateTime::Now() >= *readyAt) return;
    watchAdsVivuzivButton->interactable = false;
    if (readyAt) ads = StartRoutine(CountDown(*readyAt));
}

// Undoes both things that a wait leaves behind: the clock in the label and the disabled button.
void UIPanelMainMenuNew::ShowAdReady() {
    std::string vivuziv = G::Localization().GetCurrencyNameLocalized(CurrencyType::Vivuziv, true);
    G::TableLocalization()->SetStringFormat(
        watchAdsVivuzivText, {"String-UI-Main", "UIPanelMainMenu_ButtonWatchAdsVivuziv", {vivuziv}});
    watchAdsVivuzivButton->interactable = true;
}

Routine UIPanelMainMenuNew::CountDown(DateTime readyAt) {
    Timer timer(ODateTime::Now(), readyAt);
    // Two passes a second keep the clock close to the second. The loop ends by itself once readyAt
    // is past, and the button is then released.
    for (; ODateTime::Now() <= readyAt; co_await WaitReal(0.5_s))
        TableLocalizationManager::SetPlainText(watchAdsVivuzivText,
                                               TimeSpanExtensions::ToClockFormat(timer.TimeRemaining()));
    ShowAdReady();
}

void UIPanelMainMenuNew::OnClickWatchAdsVivuzivButton() {
    G::Popup()->ShowPopupRewardedAds(AdRewardTemplate(CurrencyType::Vivuziv),
                                     "UIPopupRewardedAds_ShowRewardedAds_Description",
                                     {this, &UIPanelMainMenuNew::WatchRewardedAd});
}

void UIPanelMainMenuNew::WatchRewardedAd() {
    // UpdateAds runs as the callback, so the button takes on the waiting time for the next ad.
    WatchAdFor(CurrencyType::Vivuziv, {this, &UIPanelMainMenuNew::UpdateAds});
}
