#include "economy/shop/CurrencyAds.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/PerGame.h"

namespace {

struct AdPlacement {
    CurrencyType currency;
    const char* rewardTemplate;
    std::vector<int64_t> PlayerSave::*readyAt;
    void (PlayerManager::*update)();  // brings that list in order
    int PlayerSave::*receivedToday;
    int64_t (PlayerManager::*interval)() const;
};
const AdPlacement allFilms[] = {
    {CurrencyType::Money, "159", &PlayerSave::ListAdsCashReadyAt, &PlayerManager::UpdateAdsCashReadyAt,
     &PlayerSave::AdsCashReceivedToday, &PlayerManager::AdsCashGeneratorInterval},
    {CurrencyType::Vivuziv, "110", &PlayerSave::ListAdsVivuzivReadyAt,
     &PlayerManager::UpdateAdsVivuzivReadyAt, &PlayerSave::AdsVivuzivReceivedToday,
     &PlayerManager::AdsVivuzivGeneratorInterval},
    {CurrencyType::Life, "158", &PlayerSave::ListAdsLifeReadyAt, &PlayerManager::UpdateAdsLifeReadyAt,
     &PlayerSave::AdsLifeReceivedToday, &PlayerManager::AdsLifeGeneratorInterval},
};

const AdPlacement* Find(CurrencyType currency) {
    for (const AdPlacement& films : allFilms)
        if (films.currency == currency) return &films;
    return nullptr;
}

// A film that runs: who asks for another one meanwhile would take its answer away.
struct Showing {
    const AdPlacement& films;
    Action onPaid;
    const char* asker;
};
PerGame<std::weak_ptr<Showing>> current;

void Pay(const AdPlacement& films) {
    PlayerManager& player = G::Player();
    player.ResetAdsReceivedToday();
    player.AddCurrencyValue(CurrencyType::Advertisement, -1);
    PlayerSave& save = player.Save();
    ++(save.*films.receivedToday);
    (player.*films.update)();
    if (std::vector<int64_t>& readyAt = save.*films.readyAt; !readyAt.empty())
        readyAt.front() = ODateTime::Now().AddSeconds(double((player.*films.interval)())).ticks;
    (player.*films.update)();
    RewardFactory::FetchRewardFromTemplate(films.rewardTemplate);
}

void OnRewardedAdEnded(const Showing& showing, AdsStatus status) {
    CDebug::LogNotice("[", showing.asker, "].Ads Shown : ", status);
    current->reset();
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    Pay(showing.films);
    showing.onPaid();
}

}  // namespace

const char* AdRewardTemplate(CurrencyType currency) {
    const AdPlacement* films = Find(currency);
    return films ? films->rewardTemplate : "";
}

std::optional<DateTime> NextAdReadyAt(CurrencyType currency) {
    const AdPlacement* films = Find(currency);
    if (!films) return {};
    PlayerManager& player = G::Player();
    player.ResetAdsReceivedToday();
    (player.*films->update)();
    const std::vector<int64_t>& readyAt = player.Save().*films->readyAt;
    if (readyAt.empty()) return {};
    return DateTime(readyAt.front());
}

void WatchAdFor(CurrencyType currency, Action onPaid, const char* asker) {
    ThirdPartyManager* services = G::ThirdParty();
    if (!services || G::UI()->IsBlocked() || !current->expired()) return;
    std::optional<DateTime> readyAt = NextAdReadyAt(currency);
    if (!readyAt || *readyAt > ODateTime::Now()) return G::Popup()->ShowAdsUnavailable();

    // The callback alone keeps it: once that has been dropped, the next film may begin.
    std::shared_ptr<Showing> showing(new Showing{*Find(currency), std::move(onPaid), asker});
    *current = showing;
    services->Ads.ShowAdmobRewardedAd([showing](AdsStatus status) { OnRewardedAdEnded(*showing, status); });
}
