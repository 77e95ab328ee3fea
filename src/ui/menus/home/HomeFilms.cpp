// The home page's button that pays Vivuziv for watching a film.

#include "economy/shop/CurrencyAds.h"
#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/menus/Doors.h"
#include "ui/menus/home/UIPanelMainMenuNew.h"
#include "ui/popups/UIPopupManager.h"

// Works out the button's state anew, on enabling and after a film. The former countdown is stopped
// first, or two of them would write into the same text.
void UIPanelMainMenuNew::UpdateAds() {
    ads.Stop();
    if (!IsActiveAndEnabled()) return;  // a film may end after the player has left

    std::optional<DateTime> readyAt = NextAdReadyAt(CurrencyType::Vivuziv);
    ShowFilmReady();
    // ShowFilmReady has just enabled the button, so this line must come after it. If the film is
    // ready at 12:00 and it is 11:50, the button is off and the countdown starts at 00:10:00; from
    // 12:00 on it is on without a countdown. Without any time it stays off and nothing counts.
    watchAdsVivuzivButton->interactable = readyAt && ODateTime::Now() >= *readyAt;
    if (!readyAt || watchAdsVivuzivButton->interactable) return;
    _timer = Timer(ODateTime::Now(), *readyAt);
    ads = StartRoutine(CountDown(*readyAt));
}

void UIPanelMainMenuNew::ShowFilmReady() {
    std::string vivuziv = G::Localization().GetCurrencyNameLocalized(CurrencyType::Vivuziv, true);
    G::TableLocalization()->SetStringFormat(
        watchAdsVivuzivText, {"String-UI-Main", "UIPanelMainMenu_ButtonWatchAdsVivuziv", {vivuziv}});
    watchAdsVivuzivButton->interactable = true;
}

Routine UIPanelMainMenuNew::CountDown(DateTime readyAt) {
    while (ODateTime::Now() <= readyAt) {
        TimeSpan left = _timer.TimeRemaining();
        // Plain text replaces the entry set by ShowFilmReady, which a change of language would
        // otherwise write over the countdown. With 3725 seconds left it reads "01:02:05".
        TableLocalizationManager::SetPlainText(
            watchAdsVivuzivText,
            Format("{0:d2}:{1:d2}:{2:d2}", left.Hours(), left.Minutes(), left.Seconds()));
        co_await WaitReal(0.5_s);
    }
    // Brings back the label that the countdown replaced and enables the button.
    ShowFilmReady();
}

void UIPanelMainMenuNew::OnClickWatchAdsVivuzivButton() {
    OpenDoor("UIPopupRewardedAds", {this, [this] {
                                        G::Popup()->ShowPopupRewardedAds(
                                            AdRewardTemplate(CurrencyType::Vivuziv),
                                            "UIPopupRewardedAds_ShowRewardedAds_Description",
                                            {this, &UIPanelMainMenuNew::WatchFilm});
                                    }});
}

void UIPanelMainMenuNew::WatchFilm() {
    // UpdateAds runs as the callback, so the next waiting time shows without the page being opened
    // again.
    WatchAdFor(CurrencyType::Vivuziv, {this, &UIPanelMainMenuNew::UpdateAds});
}
