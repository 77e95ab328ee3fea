/*
 * Tells the player which currency has run out and offers two ways to more of it, the shop or a
 * rewarded ad. Show stores the currency and the callback, from which the texts, the icons and the
 * ad offer are then filled. Both ways out read the stored currency again after hiding. HideFinish
 * stops the countdown of the ad and hands control back through the callback.
 */
#include "economy/shop/UIPopupNotEnoughCurrency.h"

#include "core/util/Extensions.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/shop/CurrencyAds.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "ui/localization/LocalizationManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupNotEnoughCurrency)

void UIPopupNotEnoughCurrency::DescribeMethods(MethodList& list) {
    list.Add("Show", With<CurrencyType, Action>(&UIPopupNotEnoughCurrency::Show));
}

void UIPopupNotEnoughCurrency::Awake() {
    Super::Awake();
    goToShopButton->OnClick += {this, &UIPopupNotEnoughCurrency::OnClickGoToShop};
    watchAdButton->OnClick += {this, &UIPopupNotEnoughCurrency::OnShowPopupRewardedAds};
    closeButton->OnClick += {this, &UIPopupNotEnoughCurrency::Hide};
}

// The currencies that the popup can explain. Show logs an error for others and returns without
// calling their callback.
static bool IsSupported(CurrencyType type) {
    return type == CurrencyType::Money || type == CurrencyType::Vivuziv || type == CurrencyType::Key ||
           type == CurrencyType::Life;
}

void UIPopupNotEnoughCurrency::Show(CurrencyType currencyType, Action callback) {
    if (!IsSupported(currencyType))
        return CDebug::LogError("Currency ", currencyType, " is not supported for this popup yet.");
    // A request that comes while the popup is open or moving is dropped together with its
    // callback, so the one stored first stays in force.
    if (isAnimating || isActive) return;
    // Has to be set before FillTexts and FillAdsOffer, which take the currency from this field and
    // not from a parameter.
    _type = currencyType;
    _callback = std::move(callback);
    FillTexts();
    UIPopup::Show();
    FillAdsOffer();
}

// ---- Content

static std::string NameOf(CurrencyType type, bool isPlural) {
    return G::Localization().GetCurrencyNameLocalized(type, isPlural);
}

static void Write(Text* text, const char* entry, Variants arguments) {
    G::TableLocalization()->SetStringFormat(text, {"String-UI-Popup", entry, std::move(arguments)});
}

void UIPopupNotEnoughCurrency::FillTexts() {
    Write(title, "UIPopupNotEnoughCurrency_Title", {NameOf(_type, true)});
    Write(description, "UIPopupNotEnoughCurrency_Desc", {NameOf(_type, true)});
    Write(goToShopButtonText, "UIPopupNotEnoughCurrency_GoToShopButton", {NameOf(_type, true)});
    for (Image* icon : {currencyIcon.Get(), IconCurrencyToBuy.Get(), IconCurrencyAds.Get()})
        icon->sprite = G::UI()->GetSpriteCurrency(_type);
}

void UIPopupNotEnoughCurrency::FillAdsOffer() {
    // No time at all means that there is no ad for this currency, and the offer is hidden. A time
    // in the past means that an ad can be watched now.
    std::optional<DateTime> readyAt = NextAdReadyAt(_type);
    adsOffer->SetActive(readyAt.has_value());
    if (!readyAt) return;

    RewardList rewards = RewardFactory::CreateRewardFromTemplate(AdRewardTemplate(_type));
    // An empty template counts as one. The quantity also picks the form of the name: 1 gives the
    // singular, 2 or more the plural.
    double quantity = rewards.empty() ? 1 : rewards.front()->RewardQuantity;
    Write(AdsDescText, "UIPopupNotEnoughCurrency_AdsDesc",
          {FormatNumber(quantity, "n0"), NameOf(_type, quantity >= 2)});
    watchAdButtonText->SetText(G::Localization().GetValue("UIPopupTimeTravelItem_WatchAdsText"));

    bool hasToWait = ODateTime::Now() < *readyAt;
    disabledAdGO->SetActive(hasToWait);
    // The countdown runs just when there is something to wait for; otherwise the cover is off
    // already.
    if (hasToWait) _timerCo = StartRoutine(CountDown(*readyAt));
}

Routine UIPopupNotEnoughCurrency::CountDown(DateTime readyAt) {
    while (ODateTime::Now() <= readyAt) {
        disabledAdButtonTimerText->SetText(TimeSpanExtensions::ToClockFormat(readyAt - ODateTime::Now()));
        // Real time, so a changed game speed does not slow the clock. Two looks a second keep it
        // close: a wait of 10 seconds gives about 20 updates.
        co_await WaitReal(0.5_s);
    }
    disabledAdGO->SetActive(false);
}

// ---- Ways out. The popup hides first, as a tutorial that begins would keep it open.

static void OpenShop(CurrencyType type, SceneObject* parent) {
    // Life has its own way, through a popup, and so does not need the status bar that the other
    // currencies depend on.
    if (type == CurrencyType::Life) return G::Popup()->ShowVivuzivShopPopup();
    UIStatus* status = G::StatusBar();
    if (!status) return;
    if (type == CurrencyType::Money) status->UI_PressedMoney();
    if (type == CurrencyType::Key) status->UI_PressedKey();
    if (type == CurrencyType::Vivuziv) status->ShowVivuzivShop(parent);
}

void UIPopupNotEnoughCurrency::OnClickGoToShop() {
    if (!AcceptsInput()) return;
    Hide();
    OpenShop(_type, object->Parent());
}

void UIPopupNotEnoughCurrency::OnShowPopupRewardedAds() {
    if (!AcceptsInput()) return;
    Hide();
    // The popup may be open for something else by the time the ad ends.
    Action watch([type = _type] { WatchAdFor(type, {}, "UIPopupNotEnoughCurrency"); });
    G::Popup()->ShowPopupRewardedAds(AdRewardTemplate(_type),
                                     "UIPopupRewardedAds_ShowRewardedAds_Description", watch);
}

void UIPopupNotEnoughCurrency::HideFinish() {
    UIPopup::HideFinish();
    _timerCo.Stop();
    // The field is emptied before the call, so a callback runs once and one that stores a new
    // callback here does not have it wiped afterwards.
    std::exchange(_callback, {})();
}
