/*
 * Runs rewarded ads for a few currencies and pays out when one has been watched. A table ties each
 * currency to its reward template and to the save fields and player methods that keep its ready
 * times. WatchAdFor checks the time through NextAdReadyAt, starts the ad and leaves a RunningAd in
 * its callback. OnRewardedAdEnded then decides by the status whether Pay and the caller's onPaid
 * follow.
 */
#include "economy/shop/CurrencyAds.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/PerGame.h"

namespace {

// The member pointers let Pay and NextAdReadyAt serve every currency with the same code. A new
// placement needs only a new row in the table.
struct AdPlacement {
    CurrencyType currency;
    const char* rewardTemplate;
    std::vector<int64_t> PlayerSave::*readyAt;
    void (PlayerManager::*update)();  // brings that list in order
    int PlayerSave::*receivedToday;
    int64_t (PlayerManager::*interval)() const;
};
const AdPlacement adPlacements[] = {
    {CurrencyType::Money, "159", &PlayerSave::ListAdsCashReadyAt, &PlayerManager::UpdateAdsCashReadyAt,
     &PlayerSave::AdsCashReceivedToday, &PlayerManager::AdsCashGeneratorInterval},
    {CurrencyType::Vivuziv, "110", &PlayerSave::ListAdsVivuzivReadyAt,
     &PlayerManager::UpdateAdsVivuzivReadyAt, &PlayerSave::AdsVivuzivReceivedToday,
     &PlayerManager::AdsVivuzivGeneratorInterval},
    {CurrencyType::Life, "158", &PlayerSave::ListAdsLifeReadyAt, &PlayerManager::UpdateAdsLifeReadyAt,
     &PlayerSave::AdsLifeReceivedToday, &PlayerManager::AdsLifeGeneratorInterval},
};

const AdPlacement* Find(CurrencyType currency) {
    for (const AdPlacement& placement : adPlacements)
        if (placement.currency == currency) return &placement;
    return nullptr;
}

// An ad that runs. Another one meanwhile would replace its callback.
struct RunningAd {
    const AdPlacement& placement;
    Action onPaid;
    const char* asker;
};
// Watches the running ad without owning it, so an expired pointer means that a new one may start.
PerGame<std::weak_ptr<RunningAd>> current;

void Pay(const AdPlacement& placement) {
    PlayerManager& player = G::Player();
    // Comes before the counting below, or the reset for a new day could wipe out the ad just
    // watched.
    player.ResetAdsReceivedToday();
    player.AddCurrencyValue(CurrencyType::Advertisement, -1);
    PlayerSave& save = player.Save();
    ++(save.*placement.receivedToday);
    (player.*placement.update)();
    // The first entry is the slot this ad used up. It becomes ready again after the interval: with
    // 600 seconds, an ad paid at 10:10 sets it to 10:20. The update before this line prepares the
    // list, and the one after it takes in the changed time.
    if (std::vector<int64_t>& readyAt = save.*placement.readyAt; !readyAt.empty())
        readyAt.front() = ODateTime::Now().AddSeconds(double((player.*placement.interval)())).ticks;
    (player.*placement.update)();
    RewardFactory::FetchRewardFromTemplate(placement.rewardTemplate);
}

void OnRewardedAdEnded(const RunningAd& ad, AdsStatus status) {
    CDebug::LogNotice("[", ad.asker, "].Ads Shown : ", status);
    // The callback still holds the ad while this runs, so without the reset onPaid could not start
    // another one.
    current->reset();
    // Any status that is turned down here ends without payment, and the cooldown stays as it was.
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    Pay(ad.placement);
    ad.onPaid();
}

}  // namespace

const char* AdRewardTemplate(CurrencyType currency) {
    const AdPlacement* placement = Find(currency);
    return placement ? placement->rewardTemplate : "";
}

std::optional<DateTime> NextAdReadyAt(CurrencyType currency) {
    const AdPlacement* placement = Find(currency);
    if (!placement) return {};
    PlayerManager& player = G::Player();
    player.ResetAdsReceivedToday();
    (player.*placement->update)();
    const std::vector<int64_t>& readyAt = player.Save().*placement->readyAt;
    // No entry means no time to offer, which WatchAdFor treats like a currency without ads.
    if (readyAt.empty()) return {};
    return DateTime(readyAt.front());
}

void WatchAdFor(CurrencyType currency, Action onPaid, const char* asker) {
    ThirdPartyManager* services = G::ThirdParty();
    if (!services || G::UI()->IsBlocked() || !current->expired()) return;
    std::optional<DateTime> readyAt = NextAdReadyAt(currency);
    // A time equal to now counts as ready. Past this check Find cannot return null, because
    // NextAdReadyAt gives a time only for a currency in the table.
    if (!readyAt || *readyAt > ODateTime::Now()) return G::Popup()->ShowAdsUnavailable();

    // The callback alone keeps it alive: once that has been dropped, the next ad may begin.
    std::shared_ptr<RunningAd> ad(new RunningAd{*Find(currency), std::move(onPaid), asker});
    *current = ad;
    services->Ads.ShowAdmobRewardedAd([ad](AdsStatus status) { OnRewardedAdEnded(*ad, status); });
}
